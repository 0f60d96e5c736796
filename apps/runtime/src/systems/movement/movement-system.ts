/*
 * Steers the player's sprite from keyboard or gamepad, plays the matching animation, performs the
 * dodge and starts random battles. update() takes a vector from turn(), which also sets the
 * player's direction, and scales it by the actor's speed, running and terrain before it chooses an
 * animation. The direction, the last encounter tile and the remaining steps are kept in the shared
 * GameWorld, not in the system itself. Stats, terrain, obstacles and troops come in through the
 * callbacks.
 */
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameplaySettings } from "@halvane/shared/model/manifest";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Stats } from "@halvane/shared/model/stats";
import type { EnemyTroop } from "@halvane/shared/model/troops";
import { rollEncounterSteps, stepEncounterCounter } from "@halvane/shared/rules/encounters";
import type { RandomSource } from "@halvane/shared/rules/random";
import type Phaser from "phaser";
import { directionFromVector, directionVector } from "../../core/directions";
import { type EntitySprite, entryBody, type GameWorld } from "../../core/game-world";
import { invulnerabilitySpan, totalDuration } from "../../visual/figures/clip-timing";
import type { AnimatedRecord } from "../callbacks";
import { type Box, footprintOf, tweenActionMotion } from "./action-motion";

export type MovementMode = GameplaySettings["movementMode"];

export interface MovementCallbacks {
  movementMode(): MovementMode;
  currentActor(): Actor;
  /** The actor's stats, including current statuses. */
  battleStats(actor: Actor): Stats;
  /**
   * The speed is divided by this, so 2 means half the speed. Without the callback, the cost is 1.
   */
  terrainCost?(x: number, y: number): number;
  setKeyOf(owner: AnimatedRecord): string | undefined;
  /** Locks the player's actions for the animation's duration. */
  playPlayerAction(action: string): AnimationClip | undefined;
  /** The walls and event bodies around a sprite. */
  motionObstacles(sprite: EntitySprite): Box[];
  /** In tiles. */
  playerPosition(): Readonly<Point>;
  random: RandomSource;
  troopById(troopId: string): EnemyTroop | undefined;
  startTroopBattle(troop: EnemyTroop): void;
}

const RUN_FACTOR = 1.45;
/**
 * The dodge covers 2.75 footprints but at least 24 pixels: a footprint of 16 gives 44, while one
 * of 8 would give 22 and is raised to 24.
 */
const DODGE = {
  msWithoutClip: 400,
  longestMs: 420,
  shortestDistance: 24,
  footprints: 2.75,
  ease: "Sine.easeOut",
} as const;
const FOOTPRINT_WITHOUT_BODY = 16;

/** Limits the movement to one axis and keeps its length, which depends on the stick's tilt. */
function fourWayVector(x: number, y: number): Point {
  // A vector on a single axis is returned as it is. Its length is limited later, in turn().
  if (x === 0 || y === 0) return { x, y };
  const length = Math.min(1, Math.hypot(x, y));
  // A tie goes to the horizontal axis, so right and down held together move the player right.
  return Math.abs(y) > Math.abs(x) ? { x: 0, y: Math.sign(y) * length } : { x: Math.sign(x) * length, y: 0 };
}

/** Moves the controlled character, and counts the steps until the next random encounter. */
export class MovementSystem {
  readonly #scene: Phaser.Scene;
  readonly #world: GameWorld;
  readonly #callbacks: MovementCallbacks;

  constructor(scene: Phaser.Scene, world: GameWorld, callbacks: MovementCallbacks) {
    this.#scene = scene;
    this.#world = world;
    this.#callbacks = callbacks;
  }

  get eightWay(): boolean {
    const mode = this.#callbacks.movementMode();
    return mode === "eight-direction" || mode === "free";
  }

  /**
   * Sets velocity and animation from the current input. turn() has to run before the animation is
   * chosen, because it updates the direction that the animation is played in. An actor without a
   * set key still moves, but no animation is started.
   */
  update(): void {
    const world = this.#world;
    const { keys, player, gamepad } = world;
    if (!keys || !player) return;
    const { x, y } = this.turn();
    const moving = x !== 0 || y !== 0;
    const running = moving && (keys.run.isDown || gamepad?.run === true);
    const actor = this.#callbacks.currentActor();
    const speed =
      (this.#callbacks.battleStats(actor).movementSpeed * (running ? RUN_FACTOR : 1)) /
      (this.#callbacks.terrainCost?.(player.x, player.y) ?? 1);
    player.setVelocity(x * speed, y * speed);
    const setKey = this.#callbacks.setKeyOf(actor);
    if (!setKey) return;
    // A gesture may play to its end while the player stands still. As soon as he moves, the walk
    // or run animation replaces it.
    if (!moving && this.#makesGesture()) return;
    const action = running ? "run" : moving ? "walk" : "idle";
    world.animations?.play(player, setKey, action, world.playerDirection);
  }

  /** Turns the player in the steered direction, and returns the movement as a vector of at most length 1. */
  turn(): Point {
    const world = this.#world;
    const { keys, gamepad } = world;
    if (!keys) return { x: 0, y: 0 };
    // Opposite keys cancel each other out, so left and right together count as no key on that
    // axis.
    let x = held(keys.right, keys.cursorRight) - held(keys.left, keys.cursorLeft);
    let y = held(keys.down, keys.cursorDown) - held(keys.up, keys.cursorUp);
    const byKeyboard = x !== 0 || y !== 0;
    // The stick counts just when the keys give no movement; the two are not added up.
    if (!byKeyboard && gamepad) ({ x, y } = gamepad.move);
    if (this.#callbacks.movementMode() === "four-direction") ({ x, y } = fourWayVector(x, y));
    // Returning here keeps the last direction, so a player who stops goes on facing the same way.
    // It also avoids a division by 0 for the keyboard below.
    if (x === 0 && y === 0) return { x, y };
    const length = Math.hypot(x, y);
    // Keys have no tilt, so their vector is brought to length 1, and a diagonal (1, 1) becomes
    // about (0.71, 0.71). A stick's vector is shortened if it is longer than 1 but not lengthened,
    // so a slight tilt still means walking slowly.
    const divisor = byKeyboard ? length : Math.max(1, length);
    x /= divisor;
    y /= divisor;
    world.playerDirection = directionFromVector(x, y, world.playerDirection, this.eightWay);
    return { x, y };
  }

  halt(): void {
    this.#world.player?.setVelocity(0, 0);
  }

  /** Stops the walk animation while an event runs. */
  rest(): void {
    const { player, animations, playerDirection } = this.#world;
    if (!player) return;
    // A fallen character stays on the ground.
    if (player.angle !== 0 || animations?.currentClipFrame(player)?.clip.action === "defeat") return;
    if (this.#makesGesture()) return;
    const setKey = this.#callbacks.setKeyOf(this.#callbacks.currentActor());
    if (setKey) animations?.play(player, setKey, "idle", playerDirection);
  }

  #makesGesture(): boolean {
    const { player, playerGestureClipId } = this.#world;
    // Phaser keeps currentAnim after an animation has ended, so without isPlaying a finished
    // gesture would block the idle animation for good.
    if (!player || !playerGestureClipId || !player.anims.isPlaying) return false;
    return player.anims.currentAnim?.key === playerGestureClipId;
  }

  /**
   * Plays the dodge animation, pushes the player in the direction he faces, and makes him
   * invulnerable for a while. The push and the default invulnerability both last protectedMs: 400
   * ms without a clip, otherwise the clip's duration up to 420 ms.
   */
  performDodge(): void {
    const world = this.#world;
    const { player, combat } = world;
    if (!player) return;
    const clip = this.#callbacks.playPlayerAction("dodge");
    const durationMs = clip ? totalDuration(clip) : DODGE.msWithoutClip;
    const protectedMs = Math.min(DODGE.longestMs, durationMs);
    // A clip with movement events brings its own motion, so the tween is left out; otherwise the
    // player would be moved twice.
    const movesItself = clip?.frames.some(({ events }) => events.some(({ type }) => type === "movement"));
    if (!movesItself) {
      const vector = directionVector(world.playerDirection);
      const distance = Math.max(DODGE.shortestDistance, Math.round(footprintSize(player) * DODGE.footprints));
      tweenActionMotion(
        this.#scene,
        player,
        vector.x * distance,
        vector.y * distance,
        protectedMs,
        DODGE.ease,
        () => this.#callbacks.motionObstacles(player),
      );
    }
    const fighter = combat?.combatants[0];
    if (combat && fighter) {
      // The end is measured on the combat clock. A span defined by the clip takes precedence, and
      // protectedMs applies if there is no clip or it defines no span.
      fighter.invulnerableUntilMs = combat.timeMs + ((clip && invulnerabilitySpan(clip)) ?? protectedMs);
    }
  }

  /** Returns true if the player's last step has started a battle. */
  checkRandomEncounter(map: GameMap): boolean {
    const troop = this.#troopMetOn(map);
    if (troop) this.#callbacks.startTroopBattle(troop);
    return troop !== undefined;
  }

  /**
   * Finds the troop that the current step leads to, if any. Calls on the same tile change nothing,
   * so this can be called again and again while the player stands still.
   */
  #troopMetOn(map: GameMap): EnemyTroop | undefined {
    const world = this.#world;
    // Tiles crossed in the meantime aren't recorded, so afterwards the whole distance counts as
    // one step at most.
    if (world.busy || world.battleMode) return;
    const position = this.#callbacks.playerPosition();
    const x = Math.round(position.x);
    const y = Math.round(position.y);
    const before = world.lastEncounterTile;
    if (before && before.x === x && before.y === y) return;
    // Has to be stored before the arrival check below, or the next call would again take the
    // player for newly arrived.
    world.lastEncounterTile = { x, y };
    // Arriving on a map doesn't count as a step.
    if (!before) return;
    // A used-up counter is rolled anew on the next step, and that step already counts toward the
    // new number. If the roll gives 0 too, the step passes without an encounter.
    if (world.encounterStepsRemaining <= 0) {
      world.encounterStepsRemaining = rollEncounterSteps(map.encounterSteps, this.#callbacks.random);
      if (world.encounterStepsRemaining <= 0) return;
    }
    const step = stepEncounterCounter(map, x, y, world.encounterStepsRemaining, this.#callbacks.random);
    world.encounterStepsRemaining = step.stepsRemaining;
    return step.triggered && this.#callbacks.troopById(step.triggered.troopId);
  }
}

function held(key: { isDown: boolean }, twin: { isDown: boolean }): number {
  return key.isDown || twin.isDown ? 1 : 0;
}

/** The larger side of the body on the ground. */
function footprintSize(player: EntitySprite): number {
  // A dynamic Arcade body has sourceWidth and is measured by footprintOf; another kind of body is
  // measured by its own width and height.
  const body = entryBody(player);
  const footprint = body && "sourceWidth" in body ? footprintOf(player, body) : body;
  return footprint ? Math.max(footprint.width, footprint.height) : FOOTPRINT_WITHOUT_BODY;
}
