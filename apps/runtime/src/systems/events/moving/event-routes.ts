import type { VisualDirection } from "@halvane/shared/model/directions";
import type { MoveRouteStep, MoveTarget } from "@halvane/shared/model/event-values";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type { SavedRoute } from "@halvane/shared/rules/save-data";
import { syncBodyPosition } from "../../../core/body-position";
import { feetOf } from "../../../core/cell-under";
import type { EventObject, GameWorld, RuntimeEventVisual } from "../../../core/game-world";
import type { EventSystemCallbacks } from "../event-system";
import {
  authoredAction,
  changeSheet,
  isSprite,
  ownedByBattle,
  restingAction,
} from "../showing/event-appearance";
import { MoveRoute, type MoveRouteEntry, type MoveRouteOptions, type RouteTarget } from "./move-route";
import { isHeldUp, stepAhead } from "./room-ahead";

export interface Mover {
  /** "player" or an event id. */
  key: string;
  object: EventObject;
  visual?: RuntimeEventVisual;
}

/** A move target other than "this event", which only the event's own run can resolve. */
export type NamedMover = Exclude<MoveTarget, { kind: "this-event" }>;

export function nameMover(target: MoveTarget, runningEventId: string): NamedMover {
  return target.kind === "this-event" ? { kind: "event", eventId: runningEventId } : target;
}

type RouteCallbacks = Pick<
  EventSystemCallbacks,
  "random" | "currentMap" | "isBlocked" | "currentActor" | "setKeyOf"
>;

const PLAYER_KEY = "player";
const PIXELS_PER_SECOND = 90;
const SHORTEST_WAIT_MS = 50;
const STUCK_AFTER_MS = 3000;
const NOWHERE: Readonly<Point> = { x: 0, y: 0 };

/** Moves the player and events along the move routes that commands give them. */
export class EventRoutes {
  readonly #scene: Phaser.Scene;
  readonly #world: GameWorld;
  readonly #callbacks: RouteCallbacks;
  /** Called after a mover was placed elsewhere without walking. The event is undefined for the player. */
  readonly #onPlaced: (visual?: RuntimeEventVisual) => void;
  /** Whether the event's commands are running. */
  readonly #isRunning: (eventId: string) => boolean;
  /** The route that `#canMove` checks. */
  #entry: MoveRouteEntry | undefined;
  #visual: RuntimeEventVisual | undefined;
  #map: GameMap | undefined;

  constructor(
    scene: Phaser.Scene,
    world: GameWorld,
    callbacks: RouteCallbacks,
    onPlaced: (visual?: RuntimeEventVisual) => void,
    isRunning: (eventId: string) => boolean,
  ) {
    this.#scene = scene;
    this.#world = world;
    this.#callbacks = callbacks;
    this.#onPlaced = onPlaced;
    this.#isRunning = isRunning;
  }

  resolveMover(target: NamedMover): Mover | undefined {
    const { player } = this.#world;
    if (target.kind === "player") return player && { key: PLAYER_KEY, object: player };
    const visual = this.#visualOf(target.eventId);
    return visual && { key: visual.event.id, object: visual.object, visual };
  }

  moveTargetFor(object: EventObject, visual?: RuntimeEventVisual): RouteTarget {
    return {
      x: object.x,
      y: object.y,
      direction: visual?.direction ?? this.#world.playerDirection,
      speed: PIXELS_PER_SECOND,
      opacity: object.alpha,
      walking: true,
      through: false,
      assetId: visual?.assetId,
      animationSetId: visual?.setKey,
    };
  }

  /**
   * Starts a route, which replaces the mover's previous one. Returns undefined and does nothing if the mover isn't on
   * the map.
   */
  start(
    target: NamedMover,
    steps: readonly MoveRouteStep[],
    options: MoveRouteOptions,
  ): MoveRoute | undefined {
    const mover = this.resolveMover(target);
    if (!mover) return undefined;
    const route = new MoveRoute(steps, options);
    this.#world.moveRoutes.set(mover.key, {
      route,
      target: this.moveTargetFor(mover.object, mover.visual),
      isNew: true,
      keepsWalking: this.#isRunning(mover.key),
    });
    return route;
  }

  /** Moves the player or an event to a tile at once, even if it is occupied. */
  place({ object, visual }: Omit<Mover, "key">, x: number, y: number, facing?: VisualDirection): void {
    this.#put(object, visual, feetOf(this.#callbacks.currentMap(), { x, y }));
    if (facing && visual) visual.direction = facing;
    else if (facing) this.#world.playerDirection = facing;
    this.#show(object, visual, visual?.direction ?? this.#world.playerDirection, false);
  }

  /** The routes in progress for a save, by "player" or event id. */
  get onTheirWay(): Record<string, SavedRoute> {
    const { tileWidth } = this.#callbacks.currentMap();
    const unfinished = [...this.#world.moveRoutes].filter(([, { route }]) => !route.finished);
    const entries = unfinished.map(([key, { route, target }]) => {
      const { steps, options, progress } = route;
      const { speed, walking, through } = target;
      const left = progress.left / tileWidth;
      return [key, { steps: [...steps], ...options, ...progress, left, speed, walking, through }];
    });
    return Object.fromEntries(entries);
  }

  goOn(key: string, saved: SavedRoute): void {
    const mover = this.resolveMover(
      key === PLAYER_KEY ? { kind: "player" } : { kind: "event", eventId: key },
    );
    if (!mover) return;
    const { steps, repeat, skipIfBlocked, speed, walking, through, ...progress } = saved;
    const left = progress.left * this.#callbacks.currentMap().tileWidth;
    const route = new MoveRoute(steps, { repeat, skipIfBlocked }, { ...progress, left });
    const target = { ...this.moveTargetFor(mover.object, mover.visual), speed, walking, through };
    this.#world.moveRoutes.set(key, { route, target });
  }

  update(deltaMs: number): void {
    const world = this.#world;
    if (world.moveRoutes.size === 0) return;
    this.#map = this.#callbacks.currentMap();
    // Use the player's position from the start of the frame, so that the player's own route doesn't affect the
    // others.
    const player = world.player ? { x: world.player.x, y: world.player.y } : NOWHERE;
    this.#startNewRoutes(player, this.#map);
    for (const [key, entry] of world.moveRoutes) {
      if (ownedByBattle(world, key)) continue;
      const visual = key === PLAYER_KEY ? undefined : this.#visualOf(key);
      const object = key === PLAYER_KEY ? world.player : visual?.object;
      if (visual && this.#isInterrupted(key, entry)) {
        this.#show(visual.object, visual, visual.direction, false);
        continue;
      }
      const isWalking = object && this.#advance(entry, object, visual, deltaMs, player, this.#map);
      if (object && !entry.route.finished) continue;
      if (isWalking) this.#stopSoon(key, entry, object, visual);
      else world.moveRoutes.delete(key);
    }
  }

  /**
   * Whether the mover stands still because its own event is running. Otherwise a guard would walk away while he speaks
   * to the player. Routes that started during the event continue.
   */
  #isInterrupted(key: string, entry: MoveRouteEntry): boolean {
    if (this.#isRunning(key)) return !entry.keepsWalking;
    entry.keepsWalking = false;
    return false;
  }

  /**
   * Starts the first moves of new routes, so that they continue the walks of previous ones. All start before anyone
   * moves, because movers who swap places must know where the others are going.
   */
  #startNewRoutes(player: Readonly<Point>, { tileWidth }: GameMap): void {
    for (const [key, entry] of this.#world.moveRoutes) {
      if (!entry.isNew || ownedByBattle(this.#world, key)) continue;
      entry.isNew = false;
      const { x, y } = key === PLAYER_KEY ? player : (this.#visualOf(key)?.object ?? entry.target);
      Object.assign(entry.target, { x, y });
      entry.route.walkOn(entry.target, player, tileWidth, this.#callbacks.random);
    }
  }

  /** Ends a walk in the next frame. Until then, another route can continue it. */
  #stopSoon(
    key: string,
    entry: MoveRouteEntry,
    object: EventObject,
    visual: RuntimeEventVisual | undefined,
  ): void {
    const walk = isSprite(object) && object.anims.currentAnim;
    this.#scene.time.delayedCall(0, () => {
      if (this.#world.moveRoutes.get(key) !== entry) return;
      this.#world.moveRoutes.delete(key);
      // A command may have replaced the sprite or started another animation.
      if (object.active && isSprite(object) && object.anims.currentAnim === walk)
        this.#show(object, visual, entry.target.direction, false);
    });
  }

  /**
   * Resolves when all routes have ended. Repeating routes don't count, because they never end. Routes other than `own`
   * don't count while they are stuck at an obstacle or paused by a battle, because the game would freeze. Takes a
   * moment even for a route that is blocked at once, because a loop of such routes would otherwise use up its passes
   * within seconds.
   */
  async waitForMovement(own: readonly (MoveRoute | undefined)[] = []): Promise<void> {
    const world = this.#world;
    // An event that waits for its own interrupted walk would wait forever.
    for (const entry of world.moveRoutes.values()) if (!entry.route.options.repeat) entry.keepsWalking = true;
    const mayEnd = ([key, { route }]: [string, MoveRouteEntry]) =>
      !route.options.repeat &&
      !route.finished &&
      !ownedByBattle(world, key) &&
      (own.includes(route) || route.blockedMs < STUCK_AFTER_MS);
    for (let delayMs = SHORTEST_WAIT_MS; [...world.moveRoutes].some(mayEnd); delayMs = 0) {
      await new Promise<void>((resolve) => this.#scene.time.delayedCall(delayMs, resolve));
    }
  }

  #visualOf(eventId: string): RuntimeEventVisual | undefined {
    for (const visual of this.#world.eventVisuals) if (visual.event.id === eventId) return visual;
    return undefined;
  }

  /** Returns whether the mover is shown walking. */
  #advance(
    entry: MoveRouteEntry,
    object: EventObject,
    visual: RuntimeEventVisual | undefined,
    deltaMs: number,
    player: Readonly<Point>,
    map: GameMap,
  ): boolean {
    const { route, target } = entry;
    target.x = object.x;
    target.y = object.y;
    this.#entry = entry;
    this.#visual = visual;
    const effect = route.update(
      target,
      deltaMs,
      player,
      map.tileWidth,
      this.#callbacks.random,
      this.#canMove,
    );
    if (effect.kind === "move") {
      object.setPosition(object.x + effect.dx, object.y + effect.dy);
    } else if (effect.kind === "jump") {
      this.#put(object, visual, feetOf(map, effect));
    } else if (effect.kind === "graphic" && visual && this.#scene.textures.exists(effect.assetId)) {
      changeSheet(this.#world, visual, effect.assetId, effect.animationSetId ?? effect.assetId);
      visual.isDisguised = true;
    }
    if (!visual && this.#world.busy && object.alpha !== target.opacity)
      this.#world.sceneOpacity = { value: target.opacity, isCarried: false };
    object.setAlpha(target.opacity);
    if (visual) visual.direction = target.direction;
    else this.#world.playerDirection = target.direction;
    if (effect.kind === "move") syncBodyPosition(object);
    const isWalking = effect.kind === "move" && target.walking;
    this.#show(object, visual, target.direction, isWalking);
    return isWalking;
  }

  /** Moves an object at once. The player's followers move along, so that they don't have to run across the map. */
  #put(object: EventObject, visual: RuntimeEventVisual | undefined, { x, y }: Readonly<Point>): void {
    const { player, partyFollowers } = this.#world;
    for (const follower of object === player ? partyFollowers : []) {
      follower.object.x += x - object.x;
      follower.object.y += y - object.y;
    }
    object.setPosition(x, y);
    syncBodyPosition(object);
    this.#onPlaced(visual);
  }

  #show(
    object: EventObject,
    visual: RuntimeEventVisual | undefined,
    direction: VisualDirection,
    walks: boolean,
  ): void {
    if (!isSprite(object)) return;
    const page = visual?.event.pages[visual.pageIndex];
    if (visual && !page) return;
    const resting = visual ? restingAction(authoredAction(visual.event, page)) : "idle";
    const setKey = visual ? visual.setKey : this.#callbacks.setKeyOf(this.#callbacks.currentActor());
    if (!setKey) return;
    if (walks) this.#world.animations?.play(object, setKey, "walk", direction);
    else this.#world.animations?.stand(object, setKey, resting, direction);
  }

  /** Checks the next step. If a wall or a character blocks it, the mover stops in the middle of its current cell. */
  readonly #canMove = (dx: number, dy: number): boolean => {
    const { route, target } = this.#entry!;
    if (target.through) return true;
    const map = this.#map!;
    const led = { route, feet: target, visual: this.#visual };
    const next = stepAhead(map, led);
    const { isBlocked } = this.#callbacks;
    return (
      !isBlocked(map, target.x + dx, target.y + dy) &&
      !isBlocked(map, next.x, next.y) &&
      !isHeldUp(map, this.#world, led)
    );
  };
}
