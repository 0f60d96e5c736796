import type { Skill } from "../model/skills";

/** Whether the skill is cast on party members. */
export function isAllySkill({ target }: Skill): boolean {
  return target === "self" || target === "selected-ally" || target === "all-allies";
}

/** Whether the skill helps allies. This includes all healing skills, because they never target an enemy. */
export function helpsAllies(skill: Skill): boolean {
  return isAllySkill(skill) || skill.basePower < 0;
}
