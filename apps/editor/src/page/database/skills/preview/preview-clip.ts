import type { ProjectileEvent } from "@halvane/shared/combat/muzzle";
import { substituteActions } from "@halvane/shared/combat/skill-actions";
import { compileSkillClip } from "@halvane/shared/combat/skill-clips";
import { helpsAllies } from "@halvane/shared/combat/skill-targets";
import { type AnimationClip, type AnimationFrame, clipOwnerKey } from "@halvane/shared/model/animations";
import { diagonalToCardinal, type VisualDirection } from "@halvane/shared/model/directions";
import type { Skill } from "@halvane/shared/model/skills";

export interface PreviewCharacter {
  id: string;
  name: string;
  skillIds: readonly string[];
  spriteAssetId?: string | undefined;
  animationSetId?: string | undefined;
}

/**
 * The character that performs the skill: the chosen one, else the first one with the skill, else the first in the
 * list.
 */
export function performer<Character extends PreviewCharacter>(
  characters: readonly Character[],
  skillId: string,
  chosenId: string | undefined,
): Character | undefined {
  return (
    characters.find(({ id }) => id === chosenId) ??
    characters.find(({ skillIds }) => skillIds.includes(skillId)) ??
    characters[0]
  );
}

/** The clip that the game would play when this character uses the skill. */
export function previewClip(
  clips: readonly AnimationClip[],
  character: PreviewCharacter | undefined,
  skill: Skill,
  facing: VisualDirection,
): AnimationClip | undefined {
  const owner = character?.animationSetId ?? character?.spriteAssetId;
  const own = clips.filter((clip) => clipOwnerKey(clip) === owner);
  for (const action of [skill.animationAction, ...substituteActions(skill)]) {
    const towards = (direction: VisualDirection | undefined) =>
      own.find((clip) => clip.action === action && clip.direction === direction);
    const clip = towards(facing) ?? towards(diagonalToCardinal[facing]) ?? towards("south");
    if (clip) return compileSkillClip(clip, skill, facing);
  }
}

/** The time at which the projectile is launched, and the clip's frame and event that launch it, if there are any. */
export interface Release {
  atMs: number;
  frame?: AnimationFrame;
  event?: ProjectileEvent;
}

/** If no frame launches the projectile, it launches after the wind-up. */
export function releaseOf(clip: AnimationClip, skill: Skill): Release | undefined {
  let atMs = 0;
  for (const frame of clip.frames) {
    const event = frame.events.find(({ type }) => type === "projectile");
    if (event) return { atMs, frame, event: event as ProjectileEvent };
    atMs += frame.durationMs;
  }
  return skill.projectileAssetId && !helpsAllies(skill) ? { atMs: skill.castTimeMs } : undefined;
}
