import { ownValue } from "../model/own-value";
import type { Skill } from "../model/skills";
import { inOwnDirection } from "../text/own-direction";

interface SkillUser {
  name: string;
  alive: boolean;
  mp: number;
  /** The time at which each skill is ready again, by skill id. */
  cooldowns: Record<string, number>;
}

export function isCooling({ name }: Skill): string {
  return `${inOwnDirection(name)} is still on cooldown.`;
}

export function lacksMp(name: string): string {
  return `${inOwnDirection(name)} does not have enough MP.`;
}

/**
 * Pays for a skill and starts its cooldown. If the fighter can't use the skill, throws a message for the player and
 * changes nothing.
 */
export function activateSkill(user: SkillUser, skill: Skill, nowMs: number): void {
  if (!user.alive) throw new Error(`${inOwnDirection(user.name)} cannot act while defeated.`);
  if ((ownValue(user.cooldowns, skill.id) ?? 0) > nowMs) throw new Error(isCooling(skill));
  if (user.mp < skill.resourceCost) throw new Error(lacksMp(user.name));
  user.mp -= skill.resourceCost;
  user.cooldowns[skill.id] = nowMs + skill.cooldownMs;
}
