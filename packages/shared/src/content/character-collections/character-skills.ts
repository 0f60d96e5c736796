import { defaultAction, SHOOTING } from "../../combat/skill-actions";
import type { Actor } from "../../model/actors";
import type { AnimationClip } from "../../model/animations";
import { createId } from "../../model/record-ids";
import type { Skill } from "../../model/skills";
import { applySkillPreset, type SkillPreset } from "../../rules/skill-presets";
import { createStarterSkill } from "../new-project/starter-records";
import { hasAttackBox, hasProjectile } from "./character-collections";

const isRanged = ({ projectileAssetId }: Skill): boolean => projectileAssetId !== undefined;

/** The ids of the skills that the clips can animate. */
export function showableSkills(
  clips: readonly AnimationClip[],
  skills: readonly Skill[],
): ReadonlySet<string> {
  const actions = new Set(clips.map(({ action }) => action));
  return new Set(skills.filter((skill) => actions.has(defaultAction(skill))).map(({ id }) => id));
}

/**
 * A type of attack, melee or ranged. `shows` finds clips with such an attack, and `preferred` lists the best actions.
 */
interface FightingStyle {
  readonly isRanged: boolean;
  readonly shows: (clip: AnimationClip) => boolean;
  readonly preferred: readonly string[];
  /** The weapon type, from the action's name. */
  readonly preset: (action: string) => SkillPreset;
}

const MELEE: FightingStyle = {
  isRanged: false,
  shows: (clip) => hasAttackBox(clip) && !hasProjectile(clip),
  preferred: ["sword-attack1", "knife-attack", "hammer-attack1", "staff-attack", "shield-bash", "attack"],
  preset(action) {
    if (/knife|dagger/.test(action)) return "dagger";
    return (["hammer", "spear", "greatsword"] as const).find((weapon) => action.includes(weapon)) ?? "sword";
  },
};

const RANGED: FightingStyle = {
  isRanged: true,
  shows: hasProjectile,
  preferred: SHOOTING,
  preset: (action) => (/bow|arrow|shot/.test(action) ? "bow" : "spell"),
};

function bestClip(clips: readonly AnimationClip[], style: FightingStyle): AnimationClip | undefined {
  const candidates = clips.filter(style.shows);
  const action = style.preferred.find((name) => candidates.some((clip) => clip.action === name));
  return candidates.find((clip) => action === undefined || clip.action === action);
}

const projectileOf = ({ frames }: AnimationClip): string | undefined =>
  frames.flatMap(({ events }) => events).find((event) => event.type === "projectile")?.assetId;

function skillFrom(clip: AnimationClip, style: FightingStyle): Skill {
  const preset = style.preset(clip.action);
  const words = clip.action.replaceAll("-", " ").replace(/\d+$/, "").trimEnd();
  const name = words.charAt(0).toUpperCase() + words.slice(1);
  return {
    ...applySkillPreset(createStarterSkill(), preset, projectileOf(clip)),
    id: createId("skill"),
    name,
    animationAction: clip.action,
    description: `${name} using this character's authored animation.`,
    tags: ["character-studio"],
    element: preset === "spell" ? "arcane" : "physical",
  };
}

export interface CharacterSkills {
  readonly skillIds: string[];
  /** Skills that aren't in the database yet. */
  readonly newSkills: Skill[];
}

/**
 * Returns the skills of a character with these clips: the base actor's skills that the clips can animate. If these
 * include no melee or no ranged attack, a new skill is added for it, as long as a clip shows such an attack.
 */
export function characterActions(
  skills: readonly Skill[],
  clips: readonly AnimationClip[],
  base: Actor | undefined,
): CharacterSkills {
  const skillById = new Map(skills.map((skill) => [skill.id, skill]));
  const showable = showableSkills(clips, skills);
  const skillIds = (base?.skillIds ?? []).filter((id) => showable.has(id));
  const newSkills: Skill[] = [];
  for (const style of [MELEE, RANGED]) {
    const strikes = (skill: Skill | undefined) =>
      skill !== undefined && isRanged(skill) === style.isRanged && skill.basePower > 0;
    if (skillIds.some((id) => strikes(skillById.get(id)))) continue;
    const clip = bestClip(clips, style);
    if (!clip) continue;
    const known = skills.find((skill) => skill.animationAction === clip.action && strikes(skill));
    const skill = known ?? skillFrom(clip, style);
    if (!known) newSkills.push(skill);
    skillIds.push(skill.id);
  }
  return { skillIds: [...new Set(skillIds)], newSkills };
}
