import { type AnimationClip, clipOwnerKey } from "../model/animations";

/** The figure that a sheet belongs to; none for a sheet whose clips are a set by themselves. */
export function figureOf(assetId: string, clips: readonly AnimationClip[]): string | undefined {
  const ofSheet = clips.filter((clip) => clip.assetId === assetId);
  return ofSheet.some((clip) => clipOwnerKey(clip) === assetId) ? undefined : ofSheet[0]?.ownerId;
}
