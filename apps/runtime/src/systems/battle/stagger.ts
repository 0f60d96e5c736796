import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual } from "../../core/game-world";
import { dimFigure } from "../../visual/figures/figure-tint";

const LONGEST_STUN_MS = 600;
/** As many blows make an enemy reel before it strikes back, whatever hits it: nobody is beaten by one held key. */
const PATIENCE = { usual: 2, boss: 1 } as const;

/** Neither reels nor gives way: in the middle of some attacks, and when it has had enough. */
export function standsFirm({ attack, staggers, definition }: EnemyVisual): boolean {
  return attack?.skill.superArmor === true || staggers >= PATIENCE[definition.boss ? "boss" : "usual"];
}

/** A blow that has hurt keeps the enemy from moving for a moment; a heavier one for longer. */
export function stagger(enemy: EnemyVisual, timeMs: number, { hitstunMs }: Skill, strength = 1): void {
  if (standsFirm(enemy)) return;
  const until = timeMs + Math.min(LONGEST_STUN_MS, hitstunMs * strength);
  enemy.stunnedUntilMs = Math.max(enemy.stunnedUntilMs ?? 0, until);
  enemy.staggers += 1;
  if (standsFirm(enemy)) enemy.nextAttackAt = Math.min(enemy.nextAttackAt, enemy.stunnedUntilMs);
}

/** Over, broken off or parried. */
export function endAttack(enemy: EnemyVisual): void {
  delete enemy.attack;
  dimFigure(enemy.object);
}
