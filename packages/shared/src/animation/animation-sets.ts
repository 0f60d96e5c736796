import { type AnimationClip, clipOwnerKey } from "../model/animations";

/** Returns the character that a sheet belongs to, or undefined if the sheet has its own animation set. */
export function characterOfSheet(assetId: string, clips: readonly AnimationClip[]): string | undefined {
  const ofSheet = clips.filter((clip) => clip.assetId === assetId);
  return ofSheet.some((clip) => clipOwnerKey(clip) === assetId) ? undefined : ofSheet[0]?.ownerId;
}

/**
 * Returns the current sheet if it belongs to the character. Otherwise returns the sheet with the character's idle
 * clip, or else that of the first clip.
 */
export function sheetOf(
  figure: string,
  clips: readonly AnimationClip[],
  current: string | undefined,
): string | undefined {
  const own = clips.filter((clip) => clipOwnerKey(clip) === figure);
  if (own.some(({ assetId }) => assetId === current)) return current;
  return (own.find(({ action }) => action === "idle") ?? own[0])?.assetId;
}
