import { clipCells, keepCellPositions } from "@halvane/shared/animation/renumber-cells";
import { renumbered, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";

/**
 * Renumbers the frames of clips that were cut from the sheets in `before`, so that they show the same pictures on the
 * sheets in `after`, which may have more columns.
 */
export function renumberFrames(
  clips: AnimationClip[],
  before: readonly Asset[],
  after: readonly Asset[],
): AnimationClip[] {
  const sheetsBefore = new Map(before.map((sheet) => [sheet.id, sheet]));
  let result = clips;
  for (const sheet of after) {
    const sheetBefore = sheetsBefore.get(sheet.id);
    if (sheetBefore && sheetBefore !== sheet) result = renumberOn(sheet, sheetBefore, result);
  }
  return result;
}

function renumberOn(sheet: Asset, sheetBefore: Asset, clips: AnimationClip[]): AnimationClip[] {
  const [before, after] = [spriteSheetGrid(sheetBefore), spriteSheetGrid(sheet)];
  if (before.columns === after.columns) return clips;
  const cells = clipCells(clips.filter(({ assetId }) => assetId === sheet.id));
  if (!keepCellPositions(cells, before, after)) return clips;
  const numberOf = (cell: number) => renumbered(cell, before.columns, after.columns);
  return clips.map((clip) => {
    if (clip.assetId !== sheet.id) return clip;
    return { ...clip, frames: clip.frames.map((frame) => ({ ...frame, frame: numberOf(frame.frame) })) };
  });
}
