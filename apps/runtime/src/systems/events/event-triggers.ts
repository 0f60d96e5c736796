import { mapIndex } from "@halvane/shared/maps/cells";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { Point } from "@halvane/shared/model/identifiers";
import type { EventPage, EventTrigger } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { entryBody, type GameWorld, type RuntimeEventVisual } from "../../core/game-world";
import { authoredAction, isSprite, showsObject } from "./event-appearance";
import type { EventRuns } from "./event-runs";
import type { EventSystemCallbacks } from "./event-system";

type TriggerCallbacks = Pick<EventSystemCallbacks, "state" | "currentMap" | "reportQuestEvent">;

/** In tile widths. */
const TOUCH_REACH = 0.72;
/** In tile widths: three cells lie between the player and the foe whom he fled from. */
const GOT_AWAY = 4;
/** Bodies that rest against each other may be a fraction apart. */
const CONTACT_PIXELS = 2;
const SIDES: readonly Point[] = [
  { x: 0, y: -1 },
  { x: 1, y: 0 },
  { x: 0, y: 1 },
  { x: -1, y: 0 },
];
/** The engine's notice, followed by the name of the animation. */
const GESTURE_ENDS = "animationcomplete-";
const TOUCHED: readonly EventTrigger[] = ["player-touch", "event-touch"];
const ENTERED: readonly EventTrigger[] = ["map-enter", "automatic"];

const isSpoken = ({ type }: EventCommand) => type === "showText";

/** The number of the cell at a pixel of the map; −1 off the map. */
function cellAt(map: GameMap, x: number, y: number): number {
  return mapIndex(map, Math.floor(x / map.tileWidth), Math.floor(y / map.tileHeight));
}

/** Starts the pages of events: those spoken to, those walked into, and those that a map begins with. */
export class EventTriggers {
  readonly #world: GameWorld;
  readonly #callbacks: TriggerCallbacks;
  readonly #runs: EventRuns;
  readonly #activePage: (visual: RuntimeEventVisual) => EventPage | undefined;
  /** Where the player stood in the frame before, if he was free to walk and started nothing there. */
  readonly #placeBefore = { x: 0, y: 0 };
  #knowsPlaceBefore = false;

  constructor(
    world: GameWorld,
    callbacks: TriggerCallbacks,
    runs: EventRuns,
    activePage: (visual: RuntimeEventVisual) => EventPage | undefined,
  ) {
    this.#world = world;
    this.#callbacks = callbacks;
    this.#runs = runs;
    this.#activePage = activePage;
  }

  /** The nearest event alone answers, also when it has nothing to say. */
  async interact(): Promise<void> {
    const visual = this.#nearestInReach();
    if (!visual) return;
    const page = this.#activePage(visual);
    if (page?.trigger !== "interaction") return;
    const { event } = visual;
    this.#answer(visual, page);
    this.#callbacks.reportQuestEvent({ kind: "speak", eventId: event.id });
    this.#callbacks.reportQuestEvent({ kind: "activate-event", eventId: event.id });
    await this.#runs.run(event, page.commands);
  }

  /** An event that the player stands in starts once, until he has left it; also where he stands in several. */
  checkTouchEvents(): void {
    const world = this.#world;
    const placeBefore = this.#knowsPlaceBefore ? this.#placeBefore : undefined;
    this.#knowsPlaceBefore = false;
    if (!world.player || world.busy || world.battleMode) return;
    this.#getAway();
    const ahead = this.#sidesAhead();
    for (const visual of world.eventVisuals) {
      const { event } = visual;
      if (!this.#isTouched(visual, ahead)) {
        world.touchedEventIds.delete(event.id);
        continue;
      }
      const page = world.touchedEventIds.has(event.id) ? undefined : this.#activePage(visual);
      if (!page || !TOUCHED.includes(page.trigger) || event.id === world.fledEventId) continue;
      world.touchedEventIds.add(event.id);
      void this.#runs.run(event, page.commands, placeBefore);
      return;
    }
    Object.assign(this.#placeBefore, this.#callbacks.state.playerPosition);
    this.#knowsPlaceBefore = true;
  }

  /** His foe stands near, and would walk right into him again. */
  #getAway(): void {
    const world = this.#world;
    const foe = world.fledEventId && world.eventVisuals.find(({ event }) => event.id === world.fledEventId);
    if (!foe || !TOUCHED.includes(this.#activePage(foe)?.trigger ?? "signal")) return;
    if (this.#distanceTo(foe) >= GOT_AWAY * this.#callbacks.currentMap().tileWidth)
      world.fledEventId = undefined;
  }

  /** Who arrives in reach of an event has not walked into it: two doors would pass him on for ever. */
  arrive(): void {
    this.#world.fledEventId = undefined;
    const touched = this.#world.eventVisuals.filter(
      (visual) =>
        this.#isTouched(visual, SIDES) && TOUCHED.includes(this.#activePage(visual)?.trigger ?? "signal"),
    );
    this.#world.touchedEventIds = new Set(touched.map(({ event }) => event.id));
  }

  /**
   * One after the other, each once the event that led here and those before it have ended. The first begins at once: it
   * may darken a map that nobody is to see, or heal a party that has come here fallen. Whoever has fled from the fight
   * of one is back on its map, and not drawn into it again.
   */
  async runMapStartEvents(map: GameMap): Promise<void> {
    const world = this.#world;
    const { mapLoadSerial: serial, fledEventId } = world;
    for (const event of map.events) {
      const free = this.#runs.untilFree();
      if (free) await free;
      if (world.mapLoadSerial !== serial) return;
      const visual = world.eventVisuals.find((candidate) => candidate.event === event);
      const page = visual && event.id !== fledEventId ? this.#activePage(visual) : undefined;
      if (page && ENTERED.includes(page.trigger)) await this.#runs.run(event, page.commands);
    }
  }

  /** Makes the event's gesture. Where that ends in resting, the event then stands as before. */
  #answer(visual: RuntimeEventVisual, page: EventPage): void {
    const { event, object, assetId, setKey, direction } = visual;
    const { animations } = this.#world;
    if (!animations || !assetId || !isSprite(object)) return;
    const key = setKey ?? assetId;
    const authored = page.animationAction ?? event.animationAction;
    // No door opens to say that it is locked.
    if (!authored && visual.seenThrough !== undefined && page.commands.every(isSpoken)) return;
    const gesture = authored ?? (showsObject(assetId) ? "opening" : "interact");
    const clip = animations.play(object, key, gesture, direction, true);
    if (!clip || clip.loop || clip.endBehavior !== "idle") return;
    object.once(`${GESTURE_ENDS}${clip.id}`, () =>
      animations.play(object, key, authoredAction(event, page), direction),
    );
  }

  #nearestInReach(): RuntimeEventVisual | undefined {
    if (!this.#world.player) return undefined;
    const { tileWidth } = this.#callbacks.currentMap();
    let nearest: RuntimeEventVisual | undefined;
    let shortest = Number.POSITIVE_INFINITY;
    for (const visual of this.#world.eventVisuals) {
      const distance = this.#distanceTo(visual);
      if (distance >= shortest) continue;
      if (distance > visual.event.interactionRange * tileWidth && !this.#restsAgainst(visual)) continue;
      if (!visual.object.visible || !this.#activePage(visual)) continue;
      nearest = visual;
      shortest = distance;
    }
    return nearest;
  }

  /**
   * The feet are near each other, or the bodies are: those of large figures keep the player further off. So does a
   * blocked cell, such as that of a door in a wall: it has to lie right beside him, on one of these sides.
   */
  #isTouched(visual: RuntimeEventVisual, sides: readonly Point[]): boolean {
    const map = this.#callbacks.currentMap();
    if (this.#distanceTo(visual) <= TOUCH_REACH * map.tileWidth || this.#restsAgainst(visual)) return true;
    const own = entryBody(this.#world.player!);
    if (!own) return false;
    // Feet stand on the lower edge of their cell.
    const cell = cellAt(map, visual.object.x, visual.object.y - 1);
    if (!map.collision[cell]) return false;
    const { center, halfWidth, halfHeight } = own;
    return sides.some(
      ({ x, y }) =>
        cellAt(
          map,
          center.x + x * (halfWidth + CONTACT_PIXELS),
          center.y + y * (halfHeight + CONTACT_PIXELS),
        ) === cell,
    );
  }

  /** As near as the bodies let the player come, however large they are. */
  #restsAgainst({ object }: RuntimeEventVisual): boolean {
    const own = entryBody(this.#world.player!);
    const other = entryBody(object);
    return (
      own !== null &&
      other?.enable === true &&
      Math.max(own.left, other.left) - Math.min(own.right, other.right) <= CONTACT_PIXELS &&
      Math.max(own.top, other.top) - Math.min(own.bottom, other.bottom) <= CONTACT_PIXELS
    );
  }

  /** Where the player walks, also if something stops him; none while he stands. */
  #sidesAhead(): Point[] {
    const { x, y } = entryBody(this.#world.player!)?.velocity ?? { x: 0, y: 0 };
    return SIDES.filter((side) => side.x * x + side.y * y > 0);
  }

  #distanceTo({ object }: RuntimeEventVisual): number {
    const { x, y } = this.#world.player!;
    return Math.hypot(object.x - x, object.y - y);
  }
}
