/*
 * Turns a held flee key or gamepad button into escape attempts, one for each full hold. The start
 * of the hold and the number of failures live on the shared world, not in this class. update()
 * runs the timer and calls attempt(), which refuses, fails or succeeds; on success it hands over
 * to the onEscape callback, which has to do the rest.
 */
import { escapeChance } from "@halvane/shared/combat/escape";
import type { RandomSource } from "@halvane/shared/rules/random";
import type Phaser from "phaser";
import { type GameWorld, presentFollowers } from "../../core/game-world";
import { t } from "../../core/runtime-text";
import type { RuntimeUi } from "../../ui/runtime-ui";
import type { RecordLookups } from "../callbacks";

interface EscapeCallbacks extends Pick<RecordLookups, "actorById" | "statsOf"> {
  ui: RuntimeUi;
  random: RandomSource;
}

const HOLD_MS = 600;

/** Escape attempts: the player holds a key, and tries again for as long as it is held. */
export class EscapeAttempts {
  readonly #scene: Phaser.Scene;
  readonly #world: GameWorld;
  readonly #callbacks: EscapeCallbacks;
  readonly #onEscape: () => void;

  constructor(scene: Phaser.Scene, world: GameWorld, callbacks: EscapeCallbacks, onEscape: () => void) {
    this.#scene = scene;
    this.#world = world;
    this.#callbacks = callbacks;
    this.#onEscape = onEscape;
  }

  /** From 0 to 1. */
  get holdProgress(): number {
    const { escapeHeldSince } = this.#world;
    // Compares with undefined because 0 is a valid start time.
    if (escapeHeldSince === undefined) return 0;
    return Math.min(1, (this.#scene.time.now - escapeHeldSince) / HOLD_MS);
  }

  /** Call this every frame. */
  update(): void {
    const world = this.#world;
    const { keys, gamepad, combat, finishingBattle, busy } = world;
    const wanted = keys?.flee.isDown || gamepad?.flee;
    if (!wanted || !combat || finishingBattle || busy) {
      // Letting go, or being busy, throws the progress away; the next hold starts from 0.
      world.escapeHeldSince = undefined;
      return;
    }
    // Sets the start on the first frame of the hold only. Setting it on each frame would keep the
    // progress at 0.
    world.escapeHeldSince ??= this.#scene.time.now;
    if (this.holdProgress < 1) return;
    // Cleared before the attempt, so that the next one needs another full hold.
    world.escapeHeldSince = undefined;
    this.attempt();
  }

  /**
   * Checks the battle again because it can also be called without update(). A forbidden attempt
   * ends before the draw and doesn't count as failed.
   */
  attempt(): void {
    const world = this.#world;
    const { ui, random } = this.#callbacks;
    if (!world.combat || world.finishingBattle) return;
    if (!world.battleEscapable) {
      ui.showToast(t("battle.escape.forbidden", "There is no escape from this."), "error");
      return;
    }
    // With a chance of 0.3, a draw of 0.29 escapes and a draw of 0.3 fails.
    if (random() >= this.#chance()) {
      world.failedEscapes += 1;
      ui.showToast(t("battle.escape.failed", "Could not get away!"), "error", { isBrief: true });
      return;
    }
    ui.showToast(t("battle.escape.succeeded", "Escaped!"), "info");
    this.#onEscape();
  }

  /**
   * Weighs the summed agility of the controlled actor and the present followers against that of
   * the living enemies. Ids without an actor record add nothing. Each failure counted so far goes
   * in as well.
   */
  #chance(): number {
    const { controlledActorId, enemyVisuals, failedEscapes } = this.#world;
    const { actorById, statsOf } = this.#callbacks;
    const party = [controlledActorId, ...presentFollowers(this.#world).map(({ actorId }) => actorId)]
      .flatMap((actorId) => actorById(actorId) ?? [])
      .map((actor) => statsOf(actor).agility);
    const enemies = enemyVisuals
      .filter(({ combatant }) => combatant.alive)
      .map(({ combatant }) => combatant.stats.agility);
    return escapeChance({
      partyAgility: sum(party),
      enemyAgility: sum(enemies),
      failedAttempts: failedEscapes,
    });
  }
}

function sum(numbers: readonly number[]): number {
  return numbers.reduce((total, number) => total + number, 0);
}
