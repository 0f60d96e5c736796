import type { AnimationClip } from "../model/animations";
import { memoize } from "../model/memoize";
import type { Skill } from "../model/skills";
import { helpsAllies } from "./skill-targets";

export const DEFAULT_SHOT = "bow-release";
const DEFAULT_ATTACK = "sword-attack1";

/** The actions for ranged attacks, the best match first. */
export const SHOOTING = [DEFAULT_SHOT, "cast", "fire-projectile", "ranged-attack"];
const STRIKING = [
  DEFAULT_ATTACK,
  "sword-attack",
  "attack",
  "basic-attack",
  "hammer-attack1",
  "staff-attack",
  "knife-attack",
  "shield-bash",
];

/** A character without a shooting animation can throw with the general "attack". */
const THROWING = [...SHOOTING, "attack"];

/** The actions that count as attacks in a project with these skills. */
export const attackActions = memoize((skills: readonly Skill[]): ReadonlySet<string> => {
  const ofSkills = skills.flatMap((skill) => (helpsAllies(skill) ? [] : (skill.animationAction ?? [])));
  return new Set([...STRIKING, ...SHOOTING, ...ofSkills]);
});

/** The action that a skill plays by default. */
export function defaultAction({ animationAction, projectileAssetId }: Skill): string {
  return animationAction ?? (projectileAssetId ? DEFAULT_SHOT : DEFAULT_ATTACK);
}

/** The fallback actions for a skill whose own action has no clip, the best match first. */
export function substituteActions({ projectileAssetId }: Skill): readonly string[] {
  return projectileAssetId ? THROWING : STRIKING;
}

/**
 * Returns the skill with an action that has clips in the project: its own, or else the best fallback, or else none.
 */
export function withExistingAction(skill: Skill, clips: readonly AnimationClip[]): Skill {
  const isKnown = (action: string) => clips.some((clip) => clip.action === action);
  if (!skill.animationAction || isKnown(skill.animationAction)) return skill;
  const { animationAction: _, ...others } = skill;
  const substitute = substituteActions(skill).find(isKnown);
  return substitute ? { ...others, animationAction: substitute } : others;
}
