import type { AnimationClip } from "../../model/animations";
import { packCharacterSheetAssetId } from "./pack-paths";
import type { GenrePack } from "./pack-record";

/** A human notices a blow after a quarter of a second, and needs as long again to have done something about it. */
const DRAWS_BACK_MS = 440;
/** The moment to strike back. */
const CATCHES_BREATH_MS = 1000;

/** The people of a pack who only ever fight against the player; beasts and machines strike without warning. */
function sheetsOfFoes({ id: packId, characters, database: { enemies, actors } }: GenrePack): Set<string> {
  const people = new Set(characters.map(({ id }) => packCharacterSheetAssetId(packId, id)));
  for (const { spriteAssetId } of actors) if (spriteAssetId) people.delete(spriteAssetId);
  return new Set(
    enemies.flatMap(({ spriteAssetId = "" }) => (people.has(spriteAssetId) ? spriteAssetId : [])),
  );
}

/** The clips of a pack, in which foes draw back long enough to be seen, and take longer to come back from a blow. */
export function withFoesToWatch(clips: readonly AnimationClip[], pack: GenrePack): AnimationClip[] {
  const sheets = sheetsOfFoes(pack);
  return clips.map((clip) => (sheets.has(clip.assetId) ? slowedAroundBlow(clip) : clip));
}

function slowedAroundBlow(clip: AnimationClip): AnimationClip {
  const { phases } = clip;
  if (!phases) return clip;
  const { startupFrames, recoveryFrames } = phases;
  const frames = clip.frames.map((frame, index) => {
    if (startupFrames.includes(index)) return { ...frame, durationMs: DRAWS_BACK_MS / startupFrames.length };
    if (recoveryFrames.includes(index))
      return { ...frame, durationMs: CATCHES_BREATH_MS / recoveryFrames.length };
    return frame;
  });
  return { ...clip, frames };
}
