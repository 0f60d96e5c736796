import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { syncBodyPosition } from "../../../core/body-position";
import { directionFromVector } from "../../../core/directions";
import {
  type EntitySprite,
  type EventObject,
  entryBody,
  type GameWorld,
  type RuntimeEventVisual,
} from "../../../core/game-world";
import type { AnimationCatalog } from "../../../visual/figures/animation-catalog";
import { boxesMeet } from "../../movement/action-motion";
import type { EventSystemCallbacks } from "../event-system";
import { authoredAction, isSprite, ownedByBattle, restingAction } from "../showing/event-appearance";
import { barriersIn } from "../ways/closed-ways";
import { type Surroundings, Wanderer } from "./wandering";

type WanderingCallbacks = Pick<
  EventSystemCallbacks,
  "random" | "bundle" | "currentMap" | "isBlocked" | "terrainCost"
>;

interface Motion {
  wanderer: Wanderer;
  clip: SteadyClip;
  /** The walk animation is shown. */
  walks: boolean;
}

const BODY_WITHOUT_BODY = { widthTiles: 0.4, heightTiles: 0.25 } as const;
const SMALLEST = { halfWidth: 3, height: 4 } as const;
/** Slower movement, such as along a wall while the player stands behind it, would look like walking on the spot. */
const SLOWEST_WALK_TILES_PER_SECOND = 0.15;

/** Moves wandering events, which walk by themselves. */
export class WanderingEvents {
  readonly #world: GameWorld;
  readonly #callbacks: WanderingCallbacks;
  readonly #motions = new WeakMap<RuntimeEventVisual, Motion>();
  readonly #around: Surroundings;
  /** The event that `#canMove` checks. */
  #mover: RuntimeEventVisual | undefined;
  #map: GameMap | undefined;

  constructor(world: GameWorld, callbacks: WanderingCallbacks) {
    this.#world = world;
    this.#callbacks = callbacks;
    this.#around = {
      tileWidth: 0,
      tileHeight: 0,
      player: { x: 0, y: 0 },
      eightWay: callbacks.bundle.manifest.settings.gameplay.movementMode === "eight-direction",
      terrainCost: (x, y) => callbacks.terrainCost(x, y),
      random: callbacks.random,
    };
  }

  /** Returns the center of the event's movement in pixels, or undefined if it doesn't wander. */
  homeOf(visual: RuntimeEventVisual): Readonly<Point> | undefined {
    return visual.event.movement === "stationary" ? undefined : this.#motions.get(visual)?.wanderer.home;
  }

  /** Resets the event's movement. Its position at the next update becomes the new center. */
  forget(visual: RuntimeEventVisual): void {
    this.#motions.delete(visual);
  }

  /** Call this after the active pages have been updated in this frame. */
  update(deltaMs: number): void {
    const world = this.#world;
    if (!world.player || deltaMs <= 0) return;
    const map = this.#callbacks.currentMap();
    this.#map = map;
    this.#around.tileWidth = map.tileWidth;
    this.#around.tileHeight = map.tileHeight;
    this.#around.player = world.player;
    const still = world.busy || world.battleMode !== undefined;
    for (const visual of world.eventVisuals) {
      const { event, object } = visual;
      if (event.movement === "stationary" || !object.visible) continue;
      if (world.moveRoutes.has(event.id) || ownedByBattle(world, event.id)) continue;
      const motion = this.#motions.get(visual) ?? this.settle(visual);
      if (!still) this.#move(visual, motion, deltaMs);
      else if (motion.walks) this.#show(visual, motion, false);
    }
  }

  /** Makes the event's current position the center of its movement. */
  settle(visual: RuntimeEventVisual): Motion {
    const { event, object } = visual;
    const motion = {
      wanderer: new Wanderer(event, object.x, object.y),
      clip: new SteadyClip(),
      walks: false,
    };
    this.#motions.set(visual, motion);
    return motion;
  }

  #move(visual: RuntimeEventVisual, motion: Motion, deltaMs: number): void {
    const { event, object, pageIndex } = visual;
    const page = event.pages[pageIndex];
    if (!page) return;
    this.#mover = visual;
    const { x, y } = motion.wanderer.advance(object, page, this.#around, deltaMs, this.#canMove);
    if (x !== 0 || y !== 0) {
      object.setPosition(object.x + x, object.y + y);
      visual.direction = directionFromVector(x, y, visual.direction, this.#around.eightWay);
      syncBodyPosition(object);
    }
    const slowest = (SLOWEST_WALK_TILES_PER_SECOND * this.#around.tileWidth * deltaMs) / 1000;
    this.#show(visual, motion, Math.hypot(x, y) > slowest);
  }

  #show(visual: RuntimeEventVisual, motion: Motion, walks: boolean): void {
    motion.walks = walks;
    const { event, object, setKey, direction, pageIndex } = visual;
    const { animations } = this.#world;
    if (!animations || !setKey || !isSprite(object)) return;
    const authored = authoredAction(event, event.pages[pageIndex]);
    const walking = authored === "run" ? "run" : "walk";
    motion.clip.play(animations, object, setKey, walks ? walking : restingAction(authored), direction);
  }

  /**
   * Keeps the feet on the map and out of walls and other solid events. The player isn't an obstacle. An event that
   * already overlaps isn't an obstacle either, because the wandering event would otherwise be stuck.
   */
  readonly #canMove = (dx: number, dy: number): boolean => {
    const map = this.#map!;
    const mover = this.#mover!;
    const { object } = mover;
    const x = object.x + dx;
    const y = object.y + dy;
    const half = Math.max(SMALLEST.halfWidth, bodyWidth(object, map) / 2 - 1);
    const height = Math.max(SMALLEST.height, bodyHeight(object, map));
    if (x - half < 0 || x + half >= map.width * map.tileWidth) return false;
    if (y - height < 0 || y >= map.height * map.tileHeight) return false;
    // Like the player, it stays visible at the map's upper edge.
    if (dy < 0 && y < map.tileHeight) return false;
    const walls = this.#callbacks;
    if (walls.isBlocked(map, x - half, y - height) || walls.isBlocked(map, x + half, y - height))
      return false;
    if (walls.isBlocked(map, x - half, y - 1) || walls.isBlocked(map, x + half, y - 1)) return false;
    for (const other of this.#world.eventVisuals) {
      if (!isWithin(other.object, x, y, half * 2, height)) continue;
      if (other === mover || !other.object.visible) continue;
      if (!other.event.pages[other.pageIndex]?.collision) continue;
      if (!isWithin(other.object, object.x, object.y, half * 2, height)) return false;
    }
    const ground = { x: x - half, y: y - height, width: 2 * half, height };
    const groundNow = { ...ground, x: object.x - half, y: object.y - height };
    return !barriersIn(map, this.#world, ground).some(
      (barrier) => boxesMeet(ground, barrier) && !boxesMeet(groundNow, barrier),
    );
  };
}

function isWithin(other: Readonly<Point>, x: number, y: number, width: number, height: number): boolean {
  return Math.abs(other.x - x) < width && Math.abs(other.y - y) < height;
}

function bodyWidth(object: EventObject, map: GameMap): number {
  const body = entryBody(object);
  if (!body) return BODY_WITHOUT_BODY.widthTiles * map.tileWidth;
  return "sourceWidth" in body ? body.sourceWidth * Math.abs(object.scaleX) : body.width;
}

function bodyHeight(object: EventObject, map: GameMap): number {
  const body = entryBody(object);
  if (!body) return BODY_WITHOUT_BODY.heightTiles * map.tileHeight;
  return "sourceHeight" in body ? body.sourceHeight * Math.abs(object.scaleY) : body.height;
}

/** Plays an animation that is requested every frame, and looks it up only if something has changed. */
class SteadyClip {
  #setKey = "";
  #action = "";
  #direction: VisualDirection | undefined;
  #animation: EntitySprite["anims"]["currentAnim"] = null;

  play(
    catalog: AnimationCatalog,
    sprite: EntitySprite,
    setKey: string,
    action: string,
    direction: VisualDirection,
  ): void {
    const { anims } = sprite;
    const shown =
      this.#setKey === setKey &&
      this.#action === action &&
      this.#direction === direction &&
      this.#animation === anims.currentAnim &&
      (anims.isPlaying || anims.currentAnim === null);
    if (shown) return;
    catalog.play(sprite, setKey, action, direction);
    this.#setKey = setKey;
    this.#action = action;
    this.#direction = direction;
    this.#animation = anims.currentAnim;
  }
}
