import {
  GUARD_DAMAGE_LEAK,
  guardDamageMultiplier,
  meetsGuard,
  PARRY_STAGGER_MS,
  resolveGuard,
} from "@halvane/shared/combat/guard";
import type { Skill } from "@halvane/shared/model/skills";
import { directionVector } from "../../core/directions";
import type { EnemyVisual } from "../../core/game-world";
import { t } from "../../core/runtime-text";
import { endAttack } from "../../systems/battle/stagger";
import type { IncomingHit } from "../../systems/callbacks";
import { flashFigure } from "../../visual/figures/figure-tint";
import { guardAction } from "../../visual/figures/guard-action";
import { currentActor, setKeyOf } from "../actors";
import { aboveHead } from "../figures/figure-extras";
import type { GameScene } from "../game-scene";
import { playBattleSound } from "./battle-sounds";
import { showNumber } from "./floating-numbers";
import { stopForHit } from "./hit-stop";

const PARRY = { color: 0xffffff, flashMs: 120, stopMs: 110, numberColor: "#ffffff", height: 0.9 } as const;

/** Once a frame: the guard is up while its key is held and nothing else is done. */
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

/** What a blow from a place does to the controlled character, who may guard. */
export function resolveIncomingHit(scene: GameScene, skill: Skill, x: number, y: number): IncomingHit {
  const { guarding, guardStartedAt } = scene.world;
  const guard = resolveGuard({
    guarding,
    inArc: comesFromAhead(scene, x, y),
    nowMs: scene.time.now,
    parryWindowMs: scene.bundle.manifest.settings.gameplay.parryWindowMs,
    ...(guardStartedAt !== undefined && { guardStartedAtMs: guardStartedAt }),
  });
  if (guard === "none") return { skill, guard };
  const share = guardDamageMultiplier(guard, GUARD_DAMAGE_LEAK);
  const basePower = guard === "parry" ? 0 : Math.max(1, Math.round(skill.basePower * share));
  return { skill: { ...skill, basePower }, guard };
}

function comesFromAhead({ world }: GameScene, x: number, y: number): boolean {
  const { player, playerDirection } = world;
  return player ? meetsGuard(directionVector(playerDirection), { x: x - player.x, y: y - player.y }) : false;
}

/** Opens the moment to strike back; an attacker within reach staggers. */
export function rewardParry(scene: GameScene, attacker?: EnemyVisual): void {
  const { world, ui, bundle } = scene;
  const { combat, player } = world;
  world.counterUntil = scene.time.now + bundle.manifest.settings.gameplay.counterWindowMs;
  if (attacker && combat) {
    attacker.stunnedUntilMs = combat.timeMs + PARRY_STAGGER_MS;
    attacker.nextAttackAt = combat.timeMs + PARRY_STAGGER_MS;
    delete attacker.hasLostPatience;
    endAttack(attacker);
  }
  if (player) {
    flashFigure(scene, player, PARRY.color, PARRY.flashMs);
    const y = aboveHead(scene, player, PARRY.height);
    showNumber(scene, player.x, y, { amount: 0, color: PARRY.numberColor, large: true });
    playBattleSound(scene, "parry", player);
  }
  ui.showToast(t("game.combat.parried", "Parry! Counter now."), "success");
  stopForHit(scene, PARRY.stopMs);
}

/** By how much the next blow is stronger; only one is. */
export function takeCounterMultiplier({ world, time, bundle }: GameScene): number {
  if (time.now >= world.counterUntil) return 1;
  world.counterUntil = 0;
  return bundle.manifest.settings.gameplay.counterDamageMultiplier;
}
