import type { EventHost } from "@halvane/shared/events/host";
import { selectActiveEventPage } from "@halvane/shared/events/state";
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { ActionButton } from "@halvane/shared/model/conditions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { QuestEvent } from "@halvane/shared/rules/quests";
import type { RandomSource } from "@halvane/shared/rules/random";
import type { SaveData } from "@halvane/shared/rules/save-data";
import type Phaser from "phaser";
import { updatePartyLevels } from "../../core/actor-progress";
import { placeAt } from "../../core/cell-under";
import { type GameWorld, pageMark, type RuntimeEventVisual } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import { t } from "../../core/runtime-text";
import type { RuntimeUi } from "../../ui/runtime-ui";
import type { AnimatedRecord } from "../callbacks";
import { EventRoutes } from "./moving/event-routes";
import { GivingWay } from "./moving/giving-way";
import { WanderingEvents } from "./moving/wandering-events";
import { type EventRun, EventRuns } from "./running/event-runs";
import { EventTimer } from "./running/event-timer";
import { isSprite, ownedByBattle } from "./showing/event-appearance";
import { applyPage } from "./showing/event-pages";
import { EventTriggers } from "./starting/event-triggers";

/** Who owns a run: a map event, or whatever stands in for one. */
export type EventOwner = Pick<MapEvent, "id" | "name">;

export interface EventSystemCallbacks {
  random: RandomSource;
  state: RuntimeState;
  bundle: ProjectBundle;
  ui: RuntimeUi;
  onStateChanged(state: RuntimeState): void;
  currentMap(): GameMap;
  /** For the author; the player reads a notice. */
  onEventFailure(event: EventOwner, error: unknown): void;
  /** The game as it is now; `place`: where the player is to stand instead. */
  captureSave(place?: Readonly<Point>): SaveData;
  /** A host for one run. */
  createHost(run: EventRun): EventHost;
  /** Nothing when all that the commands can show is there. */
  untilThere(commands: readonly EventCommand[]): Promise<void> | undefined;
  /** Nothing when the screen is open. */
  untilInSight(): Promise<void> | undefined;
  reportQuestEvent(event: QuestEvent): void;
  /** Gives back what scenes borrow: the view, and the player's looks. */
  endCutscene(): void;
  updateHud(): void;
  currentActor(): Actor;
  setKeyOf(owner: AnimatedRecord): string | undefined;
  /** The event shows another page. */
  completeEvent(visual: RuntimeEventVisual): void;
  isBlocked(map: GameMap, x: number, y: number): boolean;
  terrainCost(x: number, y: number): number;
  isButtonPressed(button: ActionButton): boolean;
}

/** Runs the events of the map, shows them as their pages want it, and moves them. */
export class EventSystem {
  readonly timer: EventTimer;
  readonly runs: EventRuns;
  readonly triggers: EventTriggers;
  readonly routes: EventRoutes;
  readonly wandering: WanderingEvents;
  readonly givingWay = new GivingWay();
  readonly #scene: Phaser.Scene;
  readonly #world: GameWorld;
  readonly #callbacks: EventSystemCallbacks;
  readonly #pageHost: EventHost;

  constructor(scene: Phaser.Scene, world: GameWorld, callbacks: EventSystemCallbacks) {
    this.#scene = scene;
    this.#world = world;
    this.#callbacks = callbacks;
    this.#pageHost = { isButtonPressed: (button) => callbacks.isButtonPressed(button) };
    this.runs = new EventRuns(world, callbacks, () => this.refreshPages());
    this.triggers = new EventTriggers(
      world,
      callbacks,
      this.runs,
      ({ event }) => event.pages[this.activePageIndex(event)],
    );
    this.timer = new EventTimer(world, callbacks.state, () => callbacks.updateHud());
    this.wandering = new WanderingEvents(world, callbacks);
    this.routes = new EventRoutes(scene, world, callbacks, (visual) => this.settleMover({ visual }));
  }

  /** For a plugin, which is told of a failure. */
  async runContributedCommonEvent(
    label: string,
    commonEventId: string,
    beginsWithMap: boolean,
  ): Promise<void> {
    const commonEvent = this.#callbacks.bundle.commonEvents.find(({ id }) => id === commonEventId);
    if (!commonEvent) {
      throw new Error(
        t("event.error.missingCommonEvent", 'Common event "{id}" does not exist.', { id: commonEventId }),
      );
    }
    const id = `plugin-hook.${commonEventId}`;
    const mark = pageMark(this.#callbacks.state.currentMapId, id);
    await this.runs.execute({ id, name: label }, commonEvent.commands, beginsWithMap ? { mark } : {});
  }

  /** Another game takes over, or none: what runs stops where it is, what was to follow never begins. */
  abandonRuns(): void {
    // The map's own events that still wait for their turn belong to this visit.
    this.#world.mapLoadSerial += 1;
    this.runs.abandonAll();
  }

  /** After an event has brought the player to another place; `run`: the one that has led him to another map. */
  arrive(run?: EventRun): void {
    if (run) this.runs.arrive(run);
    this.triggers.arrive();
  }

  /** −1: no page applies. */
  activePageIndex(event: MapEvent): number {
    updatePartyLevels(this.#callbacks.state);
    return this.#selectPage(event);
  }

  /** Once a frame: whatever a page's conditions ask about may have changed. */
  refreshPages(): void {
    updatePartyLevels(this.#callbacks.state);
    const world = this.#world;
    for (const visual of world.eventVisuals) {
      const { event } = visual;
      if (ownedByBattle(world, event.id)) continue;
      const pageIndex = this.#selectPage(event);
      if (pageIndex === visual.pageIndex) continue;
      const pageBefore = event.pages[visual.pageIndex];
      visual.pageIndex = pageIndex;
      applyPage(this.#scene, this.#callbacks.currentMap(), world, visual, pageBefore);
      if (pageIndex >= 0) {
        this.#callbacks.completeEvent(visual);
        continue;
      }
      world.moveRoutes.delete(event.id);
      this.wandering.forget(visual);
    }
  }

  /** For the current visit: the next map load brings the event back. */
  eraseEvent(eventId: string): void {
    const world = this.#world;
    world.moveRoutes.delete(eventId);
    const index = world.eventVisuals.findIndex(({ event }) => event.id === eventId);
    const visual = world.eventVisuals[index];
    if (!visual) return;
    if (isSprite(visual.object)) world.overlays?.clear(visual.object);
    visual.object.destroy();
    visual.shadow?.destroy();
    world.eventVisuals.splice(index, 1);
  }

  /** Where the event stands, in tiles. */
  placeOf({ object }: RuntimeEventVisual): Point {
    return placeAt(this.#callbacks.currentMap(), object);
  }

  /** About which place it walks by itself, in tiles. */
  postOf(visual: RuntimeEventVisual): Point | undefined {
    const home = this.wandering.homeOf(visual);
    return home && placeAt(this.#callbacks.currentMap(), home);
  }

  /** He has come to where he now belongs, and walks about there; the player can have been put into an event. */
  settleMover({ visual }: { visual?: RuntimeEventVisual | undefined }): void {
    if (visual) this.wandering.settle(visual);
    else this.triggers.isPut();
  }

  #selectPage(event: MapEvent): number {
    return selectActiveEventPage(event.pages, this.#callbacks.state, event.id, this.#pageHost);
  }
}
