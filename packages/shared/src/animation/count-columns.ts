import type { AnimationClip } from "../model/animations";
import type { Asset } from "../model/assets";
import type { BattleAnimationFrame } from "../model/battle-animations";
import type { ProjectBundle } from "../model/bundle";
import { renumbered, spriteSheetGrid } from "./sheet-grid";

/** That a battle animation can show. */
const LAST_CELL = 4095;

/**
 * Counts a sheet's cells by other columns, in a draft of the project: whatever shows one of them goes on showing it, by
 * its new number. Where a shown column is gone, all keep their numbers: the pictures are then taken to be in their order.
 */
export function countColumns(
  { assets, animations, database: { battleAnimations } }: ProjectBundle,
  draft: ProjectBundle,
  sheet: Asset,
  columns: number,
): void {
  const { columns: before } = spriteSheetGrid(sheet);
  const sheets = countedAlike(animations, sheet.id);
  const isTheirs = ({ assetId }: AnimationClip | BattleAnimationFrame) => sheets.has(assetId);
  const cells = [
    ...animations.filter(isTheirs).flatMap(({ frames }) => frames.map(({ frame }) => frame)),
    ...battleAnimations.flatMap(({ frames }) => frames.filter(isTheirs).map(({ frameIndex }) => frameIndex)),
  ];
  const keepPlaces = cells.every(
    (cell) => cell % before < columns && renumbered(cell, before, columns) <= LAST_CELL,
  );
  const after = (cell: number) => (keepPlaces ? renumbered(cell, before, columns) : cell);

  // Found in the stored lists: asking those being edited would make a draft of every record.
  for (const [index, { id }] of assets.entries()) {
    if (sheets.has(id)) draft.assets[index]!.metadata.columns = columns;
  }
  for (const [index, clip] of animations.entries()) {
    if (isTheirs(clip)) for (const shown of draft.animations[index]!.frames) shown.frame = after(shown.frame);
  }
  for (const [index, { frames }] of battleAnimations.entries()) {
    if (!frames.some(isTheirs)) continue;
    for (const shown of draft.database.battleAnimations[index]!.frames.filter(isTheirs)) {
      shown.frameIndex = after(shown.frameIndex);
    }
  }
}

/** Weapons show the cells that have the same numbers as those of their bearers. */
function countedAlike(clips: readonly AnimationClip[], sheetId: string): ReadonlySet<string> {
  const sheets = new Set([sheetId]);
  // Goes on with the sheets that it adds.
  for (const id of sheets) {
    for (const { assetId, overlays = [] } of clips) {
      const together = [assetId, ...overlays.map((overlay) => overlay.assetId)];
      if (together.includes(id)) for (const other of together) sheets.add(other);
    }
  }
  return sheets;
}
