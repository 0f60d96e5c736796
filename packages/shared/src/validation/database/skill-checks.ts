import type { AnimationClip } from "../../model/animations";
import { checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";

export function* checkSkills({ database, animations, records, memory }: CheckedProject): Issues {
  const actions = memory.getOrCompute(actionsOf, animations);
  const battleAnimationIds = new Set(database.battleAnimations.map((animation) => animation.id));
  for (const skill of database.skills) {
    const location = `Skill: ${skill.name}`;
    const { battleAnimationId, animationAction } = skill;
    yield* checkAssetReference(records.assets, skill.iconAssetId, location, "Skill icon");
    yield* checkAssetReference(records.assets, skill.effectAssetId, location, "Skill effect");
    yield* checkAssetReference(records.assets, skill.projectileAssetId, location, "Skill projectile");
    if (battleAnimationId && !battleAnimationIds.has(battleAnimationId)) {
      yield error(
        `skill-battle-animation-missing:${skill.id}`,
        location,
        `Battle animation "${battleAnimationId}" does not exist.`,
        "Pick an animation from the library, or clear the field to fall back to the skill effect sheet.",
      );
    }
    if (animationAction && !actions.has(animationAction)) {
      yield error(
        `skill-animation:${skill.id}:${animationAction}`,
        location,
        `Animation action "${animationAction}" does not exist.`,
        "Choose an existing animation action.",
      );
    }
  }
}

function actionsOf(clips: readonly AnimationClip[]): ReadonlySet<string> {
  return new Set(clips.map((clip) => clip.action));
}
