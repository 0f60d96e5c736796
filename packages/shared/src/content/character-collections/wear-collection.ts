import type { Actor } from "../../model/actors";
import type { ProjectBundle } from "../../model/bundle";
import { createId } from "../../model/record-ids";
import type { Skill } from "../../model/skills";
import { type CharacterArt, missingFrom } from "./available-art";
import type { CharacterCollection } from "./character-collections";
import { type CharacterSkills, characterActions, showableSkills } from "./character-skills";

/** The files that a collection needs: sheets, portrait, and the assets of its frame events. */
export function collectionAssetIds({ asset, portraitId, clips }: CharacterCollection): Set<string> {
  const fromFrames = clips.flatMap(({ frames }) =>
    frames.flatMap(({ events }) => events.flatMap((event) => ("assetId" in event ? [event.assetId] : []))),
  );
  const ids = [asset?.id, portraitId, ...clips.map(({ assetId }) => assetId), ...fromFrames];
  return new Set(ids.filter((id) => id !== undefined));
}

/** The collection's records that aren't in the project yet. */
export function recordsToInstall(
  { assets, animations }: Pick<ProjectBundle, "assets" | "animations">,
  collection: CharacterCollection,
  available: CharacterArt,
): CharacterArt {
  const needed = collectionAssetIds(collection);
  return {
    assets: missingFrom(
      assets,
      available.assets.filter(({ id }) => needed.has(id)),
    ),
    animations: missingFrom(animations, collection.clips),
  };
}

/**
 * The fields that give an actor a collection's look. If the collection has no portrait, the actor's portrait is
 * removed.
 */
export const appearanceOf = ({
  key,
  asset,
  portraitId,
}: CharacterCollection): Pick<Actor, "spriteAssetId" | "animationSetId" | "portraitAssetId"> => ({
  spriteAssetId: asset?.id,
  animationSetId: key,
  portraitAssetId: portraitId,
});

export interface NewCharacter extends CharacterSkills {
  readonly actor: Actor;
}

/** Copies `base` with the collection's look, and without skills that its clips can't animate. */
export function characterLike(
  base: Actor,
  name: string,
  collection: CharacterCollection,
  skills: readonly Skill[],
): NewCharacter {
  const actions = characterActions(skills, collection.clips, base);
  const showable = showableSkills(collection.clips, skills);
  const actor: Actor = {
    ...structuredClone(base),
    ...appearanceOf(collection),
    id: createId("actor"),
    name,
    nickname: "",
    description: `An original character using the ${collection.name} collection.`,
    startingEquipment: {},
    skillIds: actions.skillIds,
    learnedSkills: base.learnedSkills.filter(({ skillId }) => showable.has(skillId)),
  };
  return { ...actions, actor };
}
