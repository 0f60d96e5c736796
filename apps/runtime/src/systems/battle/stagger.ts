import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual } from "../../core/game-world";
import { dimFigure } from "../../visual/figures/figure-tint";

const LONGEST_STUN_MS = 600;
/**
 * This boss's second attack is slow and has no super armor. If every hit interrupted it, players could win by holding
 * the attack key. So after a hit, the boss can't be interrupted until it has attacked.
 */
const PATIENT_BOSS_ID = "enemy-sci-fi-breach-captain";

/**
 * Whether hits can't interrupt the enemy: its skill has super armor, it is changing phase, or it must attack first
 * (see above).
 */
export function isUninterruptible({ attack, ignoresStagger, changesUntilMs }: EnemyVisual): boolean {
  return attack?.skill.superArmor === true || ignoresStagger === true || changesUntilMs !== undefined;
}

/** Stuns an enemy that was hurt; stronger hits stun it for longer. */
export function stagger(enemy: EnemyVisual, timeMs: number, { hitstunMs }: Skill, strength = 1): void {
  delete enemy.holdsBackUntilMs;
  if (isUninterruptible(enemy)) return;
  const until = timeMs + Math.min(LONGEST_STUN_MS, hitstunMs * strength);
  enemy.stunnedUntilMs = Math.max(enemy.stunnedUntilMs ?? 0, until);
  if (enemy.definition.id !== PATIENT_BOSS_ID) return;
  enemy.ignoresStagger = true;
  enemy.nextAttackAt = Math.min(enemy.nextAttackAt, enemy.stunnedUntilMs);
}

/** Call this when the attack has ended, was interrupted or was parried. */
export function endAttack(enemy: EnemyVisual): void {
  enemy.attack?.release?.mark?.destroy();
  delete enemy.attack;
  dimFigure(enemy.object);
}
