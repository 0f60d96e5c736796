import { ownValue } from "../model/own-value";
import type { Skill } from "../model/skills";
import { inOwnDirection } from "../text/own-direction";
import type { Combatant } from "./combatants";

/** A blow that comes too early or from too far. Players notice by themselves, and need no message. */
export class BadTiming extends Error {}

/** Anyone who pays for skills. */
type SkillUser = Pick<Combatant, "name" | "alive" | "mp" | "cooldowns">;

/** Throws, with a sentence for the player, when the user cannot use the skill now. */
export function requireReadySkill(user: SkillUser, skill: Skill, nowMs: number): void {
  requireAlive(user);
  if ((ownValue(user.cooldowns, skill.id) ?? 0) > nowMs) {
    throw new BadTiming(isCooling(skill));
  }
  if (user.mp < skill.resourceCost) throw new Error(lacksMp(user.name));
}

export function isCooling({ name }: Skill): string {
  return `${inOwnDirection(name)} is still on cooldown.`;
}

export function lacksMp(name: string): string {
  return `${inOwnDirection(name)} does not have enough MP.`;
}

export function requireAlive(user: SkillUser): void {
  if (!user.alive) throw new Error(`${inOwnDirection(user.name)} cannot act while defeated.`);
}

/** Pays for the skill and starts its cooldown, or throws and changes nothing. */
export function activateSkill(user: SkillUser, skill: Skill, nowMs: number): void {
  requireReadySkill(user, skill, nowMs);
  user.mp -= skill.resourceCost;
  user.cooldowns[skill.id] = nowMs + skill.cooldownMs;
}
