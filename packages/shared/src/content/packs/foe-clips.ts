import type { AnimationClip } from "../../model/animations";
import { freezeWhole } from "../../model/freeze-whole";
import type { GenrePackContribution } from "./expand-pack";
import { packCharacterSheetAssetId, packCharacterSlug } from "./pack-paths";
import type { GenrePack } from "./pack-record";

/** A human notices a blow after a quarter of a second, and needs as long again to have done something about it. */
const DRAWS_BACK_MS = 500;
/** The moment to strike back. */
const CATCHES_BREATH_MS = 800;
/** All that a fight shows of a foe. */
const FIGHTING = new Set(["idle", "walk", "attack", "cast", "hurt", "defeat"]);

const prepared = new WeakMap<GenrePackContribution, GenrePackContribution>();

/**
 * In projects, the people whom a pack only ever sets against the player fight with clips of their own, in which a blow
 * can be seen coming; beasts and machines strike without warning. Whoever else wears their sheets moves as the sheets
 * say.
 */
export function withFoesToWatch(pack: GenrePack, contribution: GenrePackContribution): GenrePackContribution {
  const known = prepared.get(contribution);
  if (known) return known;
  const { animations, database } = contribution;
  const setOfSheet = setsOfFoes(pack);
  const foeClips = animations.flatMap((clip) => {
    const setId = setOfSheet.get(clip.assetId);
    return setId && FIGHTING.has(clip.action) ? [clipOfFoe(clip, setId)] : [];
  });
  const enemies = database.enemies.map((enemy) => {
    const animationSetId = setOfSheet.get(enemy.spriteAssetId ?? "");
    return animationSetId ? { ...enemy, animationSetId } : enemy;
  });
  const foes = {
    ...contribution,
    animations: [...animations, ...foeClips],
    database: { ...database, enemies },
  };
  freezeWhole(foes);
  prepared.set(contribution, foes);
  return foes;
}

/** By the sheets that they wear. */
function setsOfFoes({ id: packId, characters, database: { enemies, actors } }: GenrePack) {
  const heroes = new Set(actors.map(({ spriteAssetId }) => spriteAssetId));
  const worn = new Set(enemies.map(({ spriteAssetId }) => spriteAssetId));
  return new Map(
    characters
      .map(
        ({ id }) => [packCharacterSheetAssetId(packId, id), `${packCharacterSlug(packId, id)}-foe`] as const,
      )
      .filter(([sheetId]) => worn.has(sheetId) && !heroes.has(sheetId)),
  );
}

function clipOfFoe(clip: AnimationClip, setId: string): AnimationClip {
  const { phases } = clip;
  const durationOf = (index: number, durationMs: number) => {
    if (phases?.startupFrames.includes(index)) return DRAWS_BACK_MS / phases.startupFrames.length;
    if (phases?.recoveryFrames.includes(index)) return CATCHES_BREATH_MS / phases.recoveryFrames.length;
    return durationMs;
  };
  return {
    ...clip,
    id: `${setId}${clip.id.slice(clip.id.indexOf("."))}`,
    name: clip.name.replace(" — ", " as a foe — "),
    ownerId: setId,
    frames: clip.frames.map((frame, index) => ({
      ...frame,
      durationMs: durationOf(index, frame.durationMs),
    })),
  };
}
