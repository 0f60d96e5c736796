import {
  GUARD_DAMAGE_LEAK,
  type GuardResult,
  isFromAhead,
  PARRY_STAGGER_MS,
  resolveGuard,
} from "@halvane/shared/combat/guard";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import { directionVector } from "../../core/directions";
import type { EnemyVisual } from "../../core/game-world";
import { t } from "../../core/runtime-text";
import { endAttack } from "../../systems/battle/stagger";
import { flashFigure } from "../../visual/figures/figure-tint";
import { guardAction } from "../../visual/figures/guard-action";
import { currentActor, setKeyOf } from "../actors";
import type { GameScene } from "../game-scene";
import { playBattleSound } from "./battle-sounds";
import { showNumber } from "./floating-numbers";
import { stopForHit } from "./hit-stop";

const PARRY = { color: 0xffffff, flashMs: 120, stopMs: 110 } as const;

/** Updates the guard once a frame. The player guards while the key is held and no other action runs. */
export function updateGuard(scene: GameScene, locked: boolean): void {
  const { world } = scene;
  const { keys, player, gamepad } = world;
  if (!keys || !player) return;
  const wanted = keys.guard.isDown || gamepad?.guard === true;
  const guarding = wanted && !world.busy && !locked && !world.playerSwing;
  if (guarding === world.guarding) return;
  world.guarding = guarding;
  world.guardStartedAt = guarding ? scene.time.now : undefined;
  if (!guarding) return;
  player.setVelocity(0, 0);
  const setKey = setKeyOf(scene, currentActor(scene));
  if (!setKey) return;
  const { animations, playerDirection } = world;
  animations?.play(player, setKey, guardAction(animations, setKey, playerDirection), playerDirection, true);
}

/**
 * Checks an attack against the player's guard: a parry, a block that weakens the attack, or no guard. `offset` is the
 * attack's origin relative to the player.
 */
export function guardAgainst(
  { world, time, bundle }: GameScene,
  skill: Skill,
  offset: Readonly<Point>,
): { guard: GuardResult; hit: Skill } {
  const { guarding, guardStartedAt, playerDirection } = world;
  const guard = resolveGuard({
    guarding,
    inArc: isFromAhead(directionVector(playerDirection), offset),
    nowMs: time.now,
    parryWindowMs: bundle.manifest.settings.gameplay.parryWindowMs,
    ...(guardStartedAt !== undefined && { guardStartedAtMs: guardStartedAt }),
  });
  if (guard !== "block") return { guard, hit: skill };
  return {
    guard,
    hit: { ...skill, basePower: Math.max(1, Math.round(skill.basePower * GUARD_DAMAGE_LEAK)) },
  };
}

/** Starts the counter window after a parry, and staggers the attacker unless the attack was a projectile. */
export function rewardParry(scene: GameScene, attacker?: EnemyVisual): void {
  const { world, ui, bundle } = scene;
  const { combat, player } = world;
  world.counterUntil = scene.time.now + bundle.manifest.settings.gameplay.counterWindowMs;
  if (attacker && combat) {
    attacker.stunnedUntilMs = combat.timeMs + PARRY_STAGGER_MS;
    attacker.nextAttackAt = combat.timeMs + PARRY_STAGGER_MS;
    delete attacker.ignoresStagger;
    endAttack(attacker);
  }
  if (player) {
    flashFigure(scene, player, PARRY.color, PARRY.flashMs);
    showNumber(scene, player, "parried", 0);
    playBattleSound(scene, "parry", player);
  }
  ui.showToast(t("game.combat.parried", "Parry! Counter now."), "success");
  stopForHit(scene, PARRY.stopMs);
}

/** The damage multiplier of a counter. Only the first hit after a parry gets it. */
export function takeCounterMultiplier({ world, time, bundle }: GameScene): number {
  if (time.now >= world.counterUntil) return 1;
  world.counterUntil = 0;
  return bundle.manifest.settings.gameplay.counterDamageMultiplier;
}
