import type { AnimationClip } from "../model/animations";
import type { Asset } from "../model/assets";
import type { ProjectBundle } from "../model/bundle";
import { renumbered, type SpriteSheetGrid, spriteSheetGrid } from "./sheet-grid";

/** That a battle animation can show. */
const LAST_CELL = 4095;

export const shownCells = (clips: readonly AnimationClip[]) =>
  clips.flatMap(({ frames }) => frames.map(({ frame }) => frame));

/** Whether cells stay in their row and column when the sheet gets another grid. Those that are gone already don't count. */
export const keepPlaces = (cells: readonly number[], before: SpriteSheetGrid, after: SpriteSheetGrid) =>
  cells.every((cell) => {
    const row = Math.floor(cell / before.columns);
    return cell % before.columns < after.columns && (row < after.rows || row >= before.rows);
  });

/**
 * Counts a sheet's cells by the columns of another grid, in a draft of the project: whatever shows one of them goes on
 * showing it, by its new number. Where that can't be, because a row or column on show is gone, the pictures were put in
 * other rows, and are still in their order.
 */
export function countColumns(
  project: ProjectBundle,
  draft: ProjectBundle,
  sheet: Asset,
  after: SpriteSheetGrid,
  before = spriteSheetGrid(sheet),
): void {
  const { assets, animations, database } = project;
  const sheets = countedAlike(project, sheet, after);
  const isTheirs = ({ assetId }: { assetId: string }) => sheets.has(assetId);
  const effects = database.battleAnimations.flatMap(({ frames }) => frames.filter(isTheirs));
  const cells = [...shownCells(animations.filter(isTheirs)), ...effects.map(({ frameIndex }) => frameIndex)];
  const moves = keepPlaces(cells, before, after);
  const numberOf = (cell: number) => (moves ? renumbered(cell, before.columns, after.columns) : cell);

  // Found in the stored lists: asking those being edited would make a draft of every record.
  for (const [index, { id }] of assets.entries()) {
    if (sheets.has(id)) draft.assets[index]!.metadata.columns = after.columns;
  }
  for (const [index, clip] of animations.entries()) {
    if (!isTheirs(clip)) continue;
    for (const [position, { frame }] of clip.frames.entries()) {
      draft.animations[index]!.frames[position]!.frame = numberOf(frame);
    }
  }
  for (const [index, { frames }] of database.battleAnimations.entries()) {
    for (const [position, frame] of frames.entries()) {
      if (!isTheirs(frame)) continue;
      const shown = draft.database.battleAnimations[index]!.frames[position]!;
      shown.frameIndex = Math.min(LAST_CELL, numberOf(frame.frameIndex));
    }
  }
}

/** Records of one file, and weapons, which show the cells that have the same numbers as those of their bearers. */
function countedAlike(
  { assets, animations }: ProjectBundle,
  sheet: Asset,
  { frameWidth, frameHeight }: SpriteSheetGrid,
): ReadonlySet<string> {
  const isCutSo = ({ path, metadata }: Asset) =>
    path === sheet.path && metadata.frameWidth === frameWidth && metadata.frameHeight === frameHeight;
  const sheets = new Set([sheet.id, ...assets.filter(isCutSo).map(({ id }) => id)]);
  // Goes on with the sheets that it adds.
  for (const id of sheets) {
    for (const { assetId, overlays = [] } of animations) {
      const together = [assetId, ...overlays.map((overlay) => overlay.assetId)];
      if (together.includes(id)) for (const other of together) sheets.add(other);
    }
  }
  return sheets;
}
