import { keepCellPositions, LAST_EFFECT_CELL } from "@halvane/shared/animation/renumber-cells";
import { renumbered, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { BattleAnimation } from "@halvane/shared/model/battle-animations";

type Animation = AnimationClip | BattleAnimation;

/**
 * Renumbers the frames of clips and battle animations that use the sheets in `before`, so that they show the same
 * pictures on the sheets in `after`, which may have more columns.
 */
export function renumberFrames(
  animations: Animation[],
  before: readonly Asset[],
  after: readonly Asset[],
): Animation[] {
  const sheetsBefore = new Map(before.map((sheet) => [sheet.id, sheet]));
  let result = animations;
  for (const sheet of after) {
    const sheetBefore = sheetsBefore.get(sheet.id);
    if (sheetBefore && sheetBefore !== sheet) result = renumberOn(sheet, sheetBefore, result);
  }
  return result;
}

function renumberOn(sheet: Asset, sheetBefore: Asset, animations: Animation[]): Animation[] {
  const [before, after] = [spriteSheetGrid(sheetBefore), spriteSheetGrid(sheet)];
  if (before.columns === after.columns) return animations;
  const cells: number[] = [];
  const renumberedAnimations = animations.map((animation) =>
    withCells(animation, sheet.id, (cell) => {
      cells.push(cell);
      return renumbered(cell, before.columns, after.columns);
    }),
  );
  return keepCellPositions(cells, before, after) ? renumberedAnimations : animations;
}

/** Replaces the numbers of the cells on one sheet. The frames of a battle animation can be from several sheets. */
function withCells(animation: Animation, sheetId: string, numberOf: (cell: number) => number): Animation {
  if (!("assetId" in animation)) {
    const frames = animation.frames.map((frame) => {
      if (frame.assetId !== sheetId) return frame;
      return { ...frame, frameIndex: Math.min(LAST_EFFECT_CELL, numberOf(frame.frameIndex)) };
    });
    return { ...animation, frames };
  }
  if (animation.assetId !== sheetId) return animation;
  return {
    ...animation,
    frames: animation.frames.map((frame) => ({ ...frame, frame: numberOf(frame.frame) })),
  };
}
