import type { AnimationClip } from "../model/animations";
import type { Asset } from "../model/assets";
import type { ProjectBundle } from "../model/bundle";
import { renumbered, type SpriteSheetGrid, spriteSheetGrid } from "./sheet-grid";

/** The highest cell number that a battle animation can have. */
export const LAST_EFFECT_CELL = 4095;

export const clipCells = (clips: readonly AnimationClip[]) =>
  clips.flatMap(({ frames }) => frames.map(({ frame }) => frame));

/** Whether the new grid has the row and column of every cell. Rows that were already missing don't count. */
export const keepCellPositions = (
  cells: readonly number[],
  before: SpriteSheetGrid,
  after: SpriteSheetGrid,
) =>
  cells.every((cell) => {
    const row = Math.floor(cell / before.columns);
    return cell % before.columns < after.columns && (row < after.rows || row >= before.rows);
  });

/** How many columns of a sheet are used by animations. */
export function usedColumns(project: ProjectBundle, sheet: Asset): number {
  const { columns } = spriteSheetGrid(sheet);
  const cells = cellsOf(project, withItsWeapons(sheet, project.animations));
  return cells.reduce((most, cell) => Math.max(most, (cell % columns) + 1), 0);
}

/**
 * Renumbers a sheet's cells in a draft of the project after the number of columns changes, so that animations still
 * show the same pictures. If a used row or column doesn't exist in the new grid, no cell is renumbered, because the
 * frames were probably rearranged in the same order.
 */
export function renumberCells(
  project: ProjectBundle,
  draft: ProjectBundle,
  sheet: Asset,
  after: SpriteSheetGrid,
  before = spriteSheetGrid(sheet),
): void {
  const { assets, animations, database } = project;
  const sheets = withItsWeapons(sheet, animations);
  if (!keepCellPositions(cellsOf(project, sheets), before, after)) return;
  const numberOf = (cell: number) => renumbered(cell, before.columns, after.columns);

  // Looks up records in the original lists, because reading the draft's lists would create a draft of every record.
  for (const [index, { id }] of assets.entries()) {
    if (sheets.has(id)) draft.assets[index]!.metadata.columns = after.columns;
  }
  for (const [index, { assetId, frames }] of animations.entries()) {
    if (!sheets.has(assetId)) continue;
    for (const [position, { frame }] of frames.entries()) {
      draft.animations[index]!.frames[position]!.frame = numberOf(frame);
    }
  }
  for (const [index, { frames }] of database.battleAnimations.entries()) {
    for (const [position, { assetId, frameIndex }] of frames.entries()) {
      if (!sheets.has(assetId)) continue;
      const shown = draft.database.battleAnimations[index]!.frames[position]!;
      shown.frameIndex = Math.min(LAST_EFFECT_CELL, numberOf(frameIndex));
    }
  }
}

/** The cells of these sheets that clips and battle animations show. */
function cellsOf({ animations, database }: ProjectBundle, sheets: ReadonlySet<string>): number[] {
  const isTheirs = ({ assetId }: { assetId: string }) => sheets.has(assetId);
  const effects = database.battleAnimations.flatMap(({ frames }) => frames.filter(isTheirs));
  return [...clipCells(animations.filter(isTheirs)), ...effects.map(({ frameIndex }) => frameIndex)];
}

/**
 * The sheet and all weapon sheets drawn over it. Overlays use the same cell numbers as the body, so they change
 * together.
 */
function withItsWeapons({ id }: Asset, animations: readonly AnimationClip[]): ReadonlySet<string> {
  const sheets = new Set([id]);
  // The loop also visits the sheets that are added here.
  for (const known of sheets) {
    for (const { assetId, overlays = [] } of animations) {
      const together = [assetId, ...overlays.map((overlay) => overlay.assetId)];
      if (together.includes(known)) for (const other of together) sheets.add(other);
    }
  }
  return sheets;
}
