import { type AnimationClip, clipOwnerKey } from "../model/animations";

/** The figure that a sheet belongs to; none for a sheet whose clips are a set by themselves. */
export function figureOfSheet(assetId: string, clips: readonly AnimationClip[]): string | undefined {
  const ofSheet = clips.filter((clip) => clip.assetId === assetId);
  return ofSheet.some((clip) => clipOwnerKey(clip) === assetId) ? undefined : ofSheet[0]?.ownerId;
}

/** The sheet that shows a figure; the given one stays if it is the figure's own. */
export function sheetOf(
  figure: string,
  clips: readonly AnimationClip[],
  current: string | undefined,
): string | undefined {
  const own = clips.filter((clip) => clipOwnerKey(clip) === figure);
  if (own.some(({ assetId }) => assetId === current)) return current;
  return (own.find(({ action }) => action === "idle") ?? own[0])?.assetId;
}
