import { type AnimationClip, clipOwnerKey } from "../model/animations";

/** The character that a sheet belongs to. Undefined if the sheet's clips are a set of their own. */
export function figureOfSheet(assetId: string, clips: readonly AnimationClip[]): string | undefined {
  const ofSheet = clips.filter((clip) => clip.assetId === assetId);
  return ofSheet.some((clip) => clipOwnerKey(clip) === assetId) ? undefined : ofSheet[0]?.ownerId;
}

/** The sheet of a character. The given sheet is kept if it belongs to the character. */
export function sheetOf(
  figure: string,
  clips: readonly AnimationClip[],
  current: string | undefined,
): string | undefined {
  const own = clips.filter((clip) => clipOwnerKey(clip) === figure);
  if (own.some(({ assetId }) => assetId === current)) return current;
  return (own.find(({ action }) => action === "idle") ?? own[0])?.assetId;
}
