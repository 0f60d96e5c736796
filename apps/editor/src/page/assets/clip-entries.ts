import type { ClipRequest } from "@halvane/shared/assets/asset-setup";

type ClipEntries = Pick<ClipRequest, "action" | "direction" | "framesPerSecond">;

const FIRST_ENTRIES: ClipEntries = { action: "idle", direction: "south", framesPerSecond: 10 };

let sheetId: string | undefined;
let entries = FIRST_ENTRIES;

/**
 * What the author last entered for a new clip of this sheet. It outlasts a visit to the studio, where each new clip
 * opens, because a figure takes many clips; the next sheet starts afresh.
 */
export function clipEntriesOf(assetId: string): ClipEntries {
  if (assetId !== sheetId) entries = FIRST_ENTRIES;
  sheetId = assetId;
  return entries;
}

export function keepClipEntries({ action, direction, framesPerSecond }: ClipEntries): void {
  entries = { action, direction, framesPerSecond };
}
