import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual } from "../../core/game-world";
import { dimFigure } from "../../visual/figures/figure-tint";

const LONGEST_STUN_MS = 600;
/** His second attack takes time and no armour covers it: without patience whoever holds the attack key beats him. */
const PATIENT_BOSS_ID = "enemy-sci-fi-breach-captain";

/** Neither reels nor gives way: some attacks are not broken off by blows, and no boss's change of phase is. */
export function standsFirm({ attack, hasLostPatience, changesUntilMs }: EnemyVisual): boolean {
  return attack?.skill.superArmor === true || hasLostPatience === true || changesUntilMs !== undefined;
}

/** A blow that has hurt keeps the enemy from moving for a moment; a heavier one for longer. */
export function stagger(enemy: EnemyVisual, timeMs: number, { hitstunMs }: Skill, strength = 1): void {
  delete enemy.holdsBackUntilMs;
  if (standsFirm(enemy)) return;
  const until = timeMs + Math.min(LONGEST_STUN_MS, hitstunMs * strength);
  enemy.stunnedUntilMs = Math.max(enemy.stunnedUntilMs ?? 0, until);
  if (enemy.definition.id !== PATIENT_BOSS_ID) return;
  enemy.hasLostPatience = true;
  enemy.nextAttackAt = Math.min(enemy.nextAttackAt, enemy.stunnedUntilMs);
}

/** Over, broken off or parried. */
export function endAttack(enemy: EnemyVisual): void {
  delete enemy.attack;
  dimFigure(enemy.object);
}
