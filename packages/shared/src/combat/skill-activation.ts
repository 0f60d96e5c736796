import { ownValue } from "../model/own-value";
import type { Skill } from "../model/skills";
import { isolateBidi } from "../text/isolate-bidi";

interface SkillUser {
  name: string;
  alive: boolean;
  mp: number;
  /** The time at which each skill is ready again, by skill id. */
  cooldowns: Record<string, number>;
}

export function cooldownMessage({ name }: Skill): string {
  return `${isolateBidi(name)} is still on cooldown.`;
}

export function notEnoughMpMessage(name: string): string {
  return `${isolateBidi(name)} does not have enough MP.`;
}

/**
 * Pays for a skill and starts its cooldown. If the fighter can't use the skill, throws a message for the player and
 * changes nothing.
 */
export function activateSkill(user: SkillUser, skill: Skill, nowMs: number): void {
  if (!user.alive) throw new Error(`${isolateBidi(user.name)} cannot act while defeated.`);
  if ((ownValue(user.cooldowns, skill.id) ?? 0) > nowMs) throw new Error(cooldownMessage(skill));
  if (user.mp < skill.resourceCost) throw new Error(notEnoughMpMessage(user.name));
  user.mp -= skill.resourceCost;
  user.cooldowns[skill.id] = nowMs + skill.cooldownMs;
}
