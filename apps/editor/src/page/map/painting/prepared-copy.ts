import { copyCells } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { isBrush, type ToolId } from "./tools";

type Cells = readonly (number | boolean)[];

/** Below this a copy takes no time worth saving. */
const MIN_CELLS = 250_000;

/** A page that stands still may wait for its next idle moment until the pointer moves, which is too late. */
const LONGEST_WAIT_MS = 300;

let prepared: { source: Cells; copy: (number | boolean)[] } | undefined;
/** The copy that is still to be made. */
let request: number | undefined;

/** The list that the tool's next stroke writes into. */
export function paintedCells(map: GameMap, tool: ToolId, layerId: string | null): Cells | undefined {
  if (!isBrush(tool)) return undefined;
  if (tool === "collision") return map.collision;
  if (tool === "region") return map.regions;
  return map.layers.find((layer) => layer.id === layerId)?.data;
}

/**
 * Copying a list of millions of cells takes longer than a frame, which the hand would feel. So the copy is made while
 * nothing else happens. One of another list is dropped.
 */
export function prepareCopy(cells: Cells | undefined): void {
  if (request !== undefined) cancelIdleCallback(request);
  request = undefined;
  if (prepared?.source === cells) return;
  prepared = undefined;
  if (!cells || cells.length < MIN_CELLS) return;
  request = requestIdleCallback(
    () => {
      prepared = { source: cells, copy: cells.slice() };
    },
    { timeout: LONGEST_WAIT_MS },
  );
}

/** As `copyCells`, but hands out the prepared copy when it is the right one. */
export function takeCopy<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  const copy = prepared?.source === cells && cells.length >= cellCount ? prepared.copy : undefined;
  prepareCopy(undefined);
  return (copy as T[] | undefined) ?? copyCells(cells, cellCount, empty);
}
