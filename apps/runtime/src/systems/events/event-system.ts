import type { EventHost } from "@halvane/shared/events/host";
import { selectActiveEventPage } from "@halvane/shared/events/state";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { ActionButton } from "@halvane/shared/model/conditions";
import type { MoveRouteStep, MoveTarget } from "@halvane/shared/model/event-values";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { ownValue } from "@halvane/shared/model/own-value";
import type { QuestEvent } from "@halvane/shared/rules/quests";
import type Phaser from "phaser";
import type { EventObject, GameWorld, RuntimeEventVisual } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import type { RuntimeUi } from "../../ui/runtime-ui";
import { ownedByBattle } from "./event-appearance";
import { applyPage } from "./event-pages";
import { EventRoutes, type Mover } from "./event-routes";
import { EventTimer } from "./event-timer";
import type { MoveRouteOptions, RouteTarget } from "./move-route";
import { WanderingEvents } from "./wandering-events";

/** Who owns a run: a map event, or whatever stands in for one. */
export type EventOwner = Pick<MapEvent, "id" | "name">;

export interface EventSystemCallbacks {
  state: RuntimeState;
  bundle: ProjectBundle;
  ui: RuntimeUi;
  onStateChanged(state: RuntimeState): void;
  currentMap(): GameMap;
  /** A host for one run. */
  createHost(event: EventOwner): EventHost;
  reportQuestEvent(event: QuestEvent): void;
  reattachCamera(): void;
  updateHud(): void;
  isBlocked(map: GameMap, x: number, y: number): boolean;
  terrainCost(x: number, y: number): number;
  isButtonPressed(button: ActionButton): boolean;
}

const GATHERING = { durationMs: 260, ease: "Quad.easeOut" } as const;

/** Shows the events of the map as their pages want them, and moves them. It does not run their commands yet. */
export class EventSystem {
  readonly #scene: Phaser.Scene;
  readonly #world: GameWorld;
  readonly #callbacks: EventSystemCallbacks;
  readonly #pageHost: EventHost;
  readonly #timer: EventTimer;
  readonly #routes: EventRoutes;
  readonly #wandering: WanderingEvents;

  constructor(scene: Phaser.Scene, world: GameWorld, callbacks: EventSystemCallbacks) {
    this.#scene = scene;
    this.#world = world;
    this.#callbacks = callbacks;
    this.#pageHost = { isButtonPressed: (button) => callbacks.isButtonPressed(button) };
    this.#timer = new EventTimer(world, callbacks.state, () => callbacks.updateHud());
    this.#routes = new EventRoutes(scene, world, callbacks);
    this.#wandering = new WanderingEvents(world, callbacks);
  }

  async run(_event: EventOwner, _commands: readonly EventCommand[]): Promise<void> {}

  async runContributedCommonEvent(_label: string, _commonEventId: string): Promise<void> {}

  withoutBusyLock<Result>(body: () => Promise<Result>): Promise<Result> {
    return body();
  }

  async interact(): Promise<void> {}

  checkTouchEvents(): void {}

  async runMapStartEvents(_map: GameMap): Promise<void> {}

  /** −1: no page applies. */
  activePageIndex(event: MapEvent): number {
    this.#updatePartyLevels();
    return this.#selectPage(event);
  }

  /** Once a frame: whatever a page's conditions ask about may have changed. */
  refreshPages(): void {
    this.#updatePartyLevels();
    const world = this.#world;
    for (const visual of world.eventVisuals) {
      const { event } = visual;
      if (ownedByBattle(world, event.id)) continue;
      const pageIndex = this.#selectPage(event);
      if (pageIndex === visual.pageIndex) continue;
      visual.pageIndex = pageIndex;
      applyPage(this.#scene, world, visual);
      if (pageIndex >= 0) continue;
      world.moveRoutes.delete(event.id);
      this.#wandering.forget(visual);
    }
  }

  eraseEvent(_eventId: string): void {}

  startTimer(seconds: number): void {
    this.#timer.start(seconds);
  }

  stopTimer(): void {
    this.#timer.stop();
  }

  tickTimer(deltaMs: number): void {
    this.#timer.tick(deltaMs);
  }

  resolveMover(target: MoveTarget): Mover | undefined {
    return this.#routes.resolveMover(target);
  }

  moveTargetFor(object: EventObject, visual?: RuntimeEventVisual): RouteTarget {
    return this.#routes.moveTargetFor(object, visual);
  }

  setMoveRoute(target: MoveTarget, steps: readonly MoveRouteStep[], options: MoveRouteOptions): void {
    this.#routes.start(target, steps, options);
  }

  updateMoveRoutes(deltaMs: number): void {
    this.#routes.update(deltaMs);
  }

  updateAutonomousMovement(deltaMs: number): void {
    this.#wandering.update(deltaMs);
  }

  /** Ends when every follower stands where the player stood at the call. */
  async gatherFollowers(): Promise<void> {
    const { player, partyFollowers } = this.#world;
    if (!player) return;
    const { x, y } = player;
    await Promise.all(
      partyFollowers.map(
        ({ object, shadow }) =>
          new Promise<void>((resolve) => {
            this.#scene.tweens.add({
              targets: shadow ? [object, shadow] : object,
              x,
              y,
              duration: GATHERING.durationMs,
              ease: GATHERING.ease,
              onComplete: () => resolve(),
              onStop: () => resolve(),
            });
          }),
      ),
    );
  }

  waitForMovement(): Promise<void> {
    return this.#routes.waitForMovement();
  }

  #selectPage(event: MapEvent): number {
    return selectActiveEventPage(event.pages, this.#callbacks.state, event.id, this.#pageHost);
  }

  /** What conditions on levels read. Most frames change nothing. */
  #updatePartyLevels(): void {
    const { state } = this.#callbacks;
    const levels = state.partyActorLevels;
    let current = true;
    for (const actorId of state.partyActorIds) {
      if (ownValue(levels, actorId) !== (ownValue(state.actorLevel, actorId) ?? 1)) current = false;
    }
    for (const actorId in levels) if (!state.partyActorIds.includes(actorId)) current = false;
    if (current) return;
    state.partyActorLevels = Object.fromEntries(
      state.partyActorIds.map((actorId) => [actorId, ownValue(state.actorLevel, actorId) ?? 1]),
    );
  }
}
