import type { Actor } from "../model/actors";
import { type AnimationClip, clipOwnerKey } from "../model/animations";
import type { ProjectBundle } from "../model/bundle";
import type { Item } from "../model/items";
import { memoize } from "../model/memoize";
import type { Skill } from "../model/skills";
import { type ActionSlot, equipmentActionSkillId, equipmentActionSkillIds } from "../rules/equipment";
import { attackActions } from "./skill-actions";
import { helpsAllies } from "./skill-targets";

export interface ActionSkillChoice {
  skill: Skill;
  source: "binding" | "equipment" | "learned";
}

/** Ranged attacks need a projectile that flies straight ahead. Melee attacks must not have one. */
export function skillFitsAction(skill: Skill, slot: ActionSlot): boolean {
  if (slot === "ranged") return Boolean(skill.projectileAssetId) && skill.target === "directional";
  return !skill.projectileAssetId;
}

/** Whether the actor has animations for all skills that the item grants. */
export function itemAnimationCompatible(item: Item, actor: Actor, bundle: ProjectBundle): boolean {
  const { skills } = bundle.database;
  return equipmentActionSkillIds([item]).every((skillId) =>
    canShowSkill(
      actor,
      skills.find(({ id }) => id === skillId),
      bundle,
    ),
  );
}

/**
 * Whether the actor has an animation for the skill. Skills without an action of their own use any attack animation.
 * Actors without attack animations can use all skills.
 */
export function canShowSkill(
  actor: Actor,
  skill: Skill | undefined,
  { animations, database }: ProjectBundle,
): boolean {
  const action = skill?.animationAction;
  if (!action || isAnimated(actor, action, animations)) return true;
  return ![...attackActions(database.skills)].some((attack) => isAnimated(actor, attack, animations));
}

/** Whether the actor has an animation for this action. */
export function isAnimated(actor: Actor, action: string, animations: readonly AnimationClip[]): boolean {
  const animationSet = actor.animationSetId ?? actor.spriteAssetId;
  return animationSet !== undefined && animatedActions(animations).has(`${animationSet} ${action}`);
}

/**
 * Returns the skill of an attack button: the player's choice, or else the equipment's skill, or else the first
 * learned attack skill.
 */
export function resolveActionSkill(
  skills: readonly Skill[],
  learnedIds: readonly string[],
  equipment: readonly Item[],
  slot: ActionSlot,
  boundId: string | undefined,
): ActionSkillChoice | undefined {
  const fitting = (id: string | undefined) =>
    id === undefined ? undefined : skills.find((skill) => skill.id === id && skillFitsAction(skill, slot));

  const isAvailable =
    boundId !== undefined &&
    (learnedIds.includes(boundId) || equipmentActionSkillIds(equipment).includes(boundId));
  const bound = isAvailable ? fitting(boundId) : undefined;
  if (bound) return { skill: bound, source: "binding" };

  const granted = fitting(equipmentActionSkillId(equipment, slot));
  if (granted) return { skill: granted, source: "equipment" };

  const learned = learnedIds.map(fitting).find((skill) => skill && !helpsAllies(skill));
  return learned && { skill: learned, source: "learned" };
}

/** Animation set and action of every clip. Projects have over a thousand clips, so the result is cached. */
const animatedActions = memoize(
  (clips: readonly AnimationClip[]) =>
    // Ids contain no spaces, so the pairs are unambiguous.
    new Set(clips.map((clip) => `${clipOwnerKey(clip)} ${clip.action}`)),
);
