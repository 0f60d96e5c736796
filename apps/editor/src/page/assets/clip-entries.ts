import type { ClipRequest } from "@halvane/shared/assets/asset-setup";

type ClipEntries = Pick<ClipRequest, "action" | "direction" | "framesPerSecond">;

const FIRST_ENTRIES: ClipEntries = { action: "idle", direction: "south", framesPerSecond: 10 };

let sheetId: string | undefined;
let entries = FIRST_ENTRIES;

/**
 * The values that the author last entered for a new clip of this sheet. A character needs many clips, and each new
 * clip opens in the studio, so the values are kept until the author returns. A different sheet starts with the
 * defaults.
 */
export function clipEntriesOf(assetId: string): ClipEntries {
  if (assetId !== sheetId) entries = FIRST_ENTRIES;
  sheetId = assetId;
  return entries;
}

export function keepClipEntries({ action, direction, framesPerSecond }: ClipEntries): void {
  entries = { action, direction, framesPerSecond };
}
