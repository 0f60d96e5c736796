import { copyCells } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { isBrush, type ToolId } from "./tools";

type Cells = readonly (number | boolean)[];

/** Below this a copy takes no time worth saving. */
const MIN_CELLS = 250_000;

/** A page that stands still may wait for its next idle moment until the pointer moves, which is too late. */
const LONGEST_WAIT_MS = 300;

const copies = new Map<Cells, (number | boolean)[]>();
/** The copy that is still to be made. */
let request: number | undefined;

/** The lists that the tool's next stroke can write into: painted tiles mark their cells. */
export function paintedCells(map: GameMap, tool: ToolId, layerId: string | null): Cells[] {
  if (!isBrush(tool)) return [];
  if (tool === "collision") return [map.collision];
  if (tool === "region") return [map.regions];
  const layer = map.layers.find(({ id }) => id === layerId);
  return layer ? [layer.data, map.collision] : [];
}

/**
 * Copying a layer of millions of cells takes longer than a frame, which the hand would feel at the start
 * of every stroke. So the copies are made while nothing else happens. Others than the given ones are dropped.
 */
export function prepareCopies(lists: readonly Cells[]): void {
  callOff();
  for (const cells of copies.keys()) if (!lists.includes(cells)) copies.delete(cells);
  const next = lists.find((cells) => cells.length >= MIN_CELLS && !copies.has(cells));
  if (!next) return;
  request = requestIdleCallback(
    () => {
      copies.set(next, next.slice());
      prepareCopies(lists);
    },
    { timeout: LONGEST_WAIT_MS },
  );
}

/** As `copyCells`, but hands out the prepared copy when there is one. */
export function takeCopy<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  callOff();
  const source = cells as unknown as Cells;
  const copy = cells.length >= cellCount ? copies.get(source) : undefined;
  copies.delete(source);
  return (copy as T[] | undefined) ?? copyCells(cells, cellCount, empty);
}

function callOff(): void {
  if (request !== undefined) cancelIdleCallback(request);
  request = undefined;
}
