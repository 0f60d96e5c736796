import type { AnimationClip } from "../model/animations";
import { memoize } from "../model/memoize";
import type { Skill } from "../model/skills";
import { helpsAllies } from "./skill-targets";

export const DEFAULT_SHOT = "bow-release";
const DEFAULT_ATTACK = "sword-attack1";

/** The fittest first. */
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

/** Whoever has nothing better makes the gesture of a blow. */
const THROWING = [...SHOOTING, "attack"];

/** All that is an attack in a project with these skills. */
export const attackActions = memoize((skills: readonly Skill[]): ReadonlySet<string> => {
  const ofSkills = skills.flatMap((skill) => (helpsAllies(skill) ? [] : (skill.animationAction ?? [])));
  return new Set([...STRIKING, ...SHOOTING, ...ofSkills]);
});

/** The action that a skill plays. */
export function usualAction({ animationAction, projectileAssetId }: Skill): string {
  return animationAction ?? (projectileAssetId ? DEFAULT_SHOT : DEFAULT_ATTACK);
}

/** The actions that a skill is animated from when its own has no clip, the fittest first. */
export function substituteActions({ projectileAssetId }: Skill): readonly string[] {
  return projectileAssetId ? THROWING : STRIKING;
}

/** The skill with an action that somebody in the project can do: its own, else the fittest in its place. */
export function withKnownAction(skill: Skill, clips: readonly AnimationClip[]): Skill {
  const isKnown = (action: string) => clips.some((clip) => clip.action === action);
  if (!skill.animationAction || isKnown(skill.animationAction)) return skill;
  const { animationAction: _, ...others } = skill;
  const substitute = substituteActions(skill).find(isKnown);
  return substitute ? { ...others, animationAction: substitute } : others;
}
