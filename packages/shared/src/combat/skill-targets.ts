import type { Skill } from "../model/skills";

/** Cast on a member of the party. */
export function isAllySkill({ target }: Skill): boolean {
  return target === "self" || target === "selected-ally" || target === "all-allies";
}

/** Strikes nobody: what heals is never thrown at an enemy. */
export function helpsAllies(skill: Skill): boolean {
  return isAllySkill(skill) || skill.basePower < 0;
}
