import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { ClipRequest } from "@halvane/shared/assets/asset-setup";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { VisualDirection } from "@halvane/shared/model/directions";
import { ENGINE_DIRECTIONS_8 } from "@halvane/shared/model/directions";

/** The usual order of the rows on a sheet with four directions. */
const FOUR_WAYS: readonly VisualDirection[] = ["south", "west", "east", "north"];

/**
 * Suggests the next clip to cut from a sheet. On a character's sheet, each row usually shows one direction. So the
 * suggestion is the next direction that the action lacks, with the same columns as the last clip, one row further
 * down. If the action has all directions, the suggestion starts again with the first.
 */
export function nextClip(
  sheet: Asset,
  clips: readonly AnimationClip[],
  entries: Pick<ClipRequest, "action" | "direction" | "framesPerSecond">,
): ClipRequest {
  const { columns, rows } = spriteSheetGrid(sheet);
  const cut = clips.filter(({ assetId }) => assetId === sheet.id);
  const sameAction = cut.filter(({ action }) => action === entries.action);
  const taken = sameAction.map(({ direction }) => direction);
  const ways = rows % ENGINE_DIRECTIONS_8.length === 0 ? ENGINE_DIRECTIONS_8 : FOUR_WAYS;
  // An object such as a chest doesn't turn, so its direction stays the same.
  const isObject = sheet.metadata.role === "object";
  const direction =
    taken.includes(entries.direction) && !isObject
      ? (ways.find((way) => !taken.includes(way)) ?? ways[0]!)
      : entries.direction;
  const range = cellsAfter(sameAction.at(-1), columns, rows, isObject) ?? firstUncutRow(cut, columns, rows);
  return { ...entries, direction, ...range };
}

type CellRange = Pick<ClipRequest, "firstFrame" | "lastFrame">;

/**
 * The cells in the next row. If the sheet has only one row, or the clip is a single picture of an object, the cells
 * after the clip.
 */
function cellsAfter(
  clip: AnimationClip | undefined,
  columns: number,
  rows: number,
  isObject: boolean,
): CellRange | undefined {
  const cells = clip?.frames.map(({ frame }) => frame) ?? [];
  const [first, last] = [Math.min(...cells), Math.max(...cells)];
  const count = last - first + 1;
  const isNextRow = rows > 1 && !(isObject && count === 1);
  const step = isNextRow ? Math.ceil(count / columns) * columns : count;
  if (cells.length === 0 || last + step >= columns * rows) return undefined;
  return { firstFrame: first + step, lastFrame: last + step };
}

function firstUncutRow(cut: readonly AnimationClip[], columns: number, rows: number): CellRange {
  const cutRows = new Set(
    cut.flatMap(({ frames }) => frames.map(({ frame }) => Math.floor(frame / columns))),
  );
  const row = Array.from({ length: rows }, (_, index) => index).find((index) => !cutRows.has(index)) ?? 0;
  return { firstFrame: row * columns, lastFrame: (row + 1) * columns - 1 };
}
