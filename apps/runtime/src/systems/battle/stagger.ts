import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual } from "../../core/game-world";

const LONGEST_STUN_MS = 600;

/** A blow that has hurt keeps the enemy from moving for a moment; a heavier one for longer. */
export function stagger(enemy: EnemyVisual, timeMs: number, { hitstunMs }: Skill, strength = 1): void {
  const until = timeMs + Math.min(LONGEST_STUN_MS, hitstunMs * strength);
  enemy.stunnedUntilMs = Math.max(enemy.stunnedUntilMs ?? 0, until);
}
