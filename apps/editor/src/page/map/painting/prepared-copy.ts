import { copyCells } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { isBrush, type ToolId } from "./tools";

type Cells = readonly (number | boolean)[];

/** Smaller lists are copied fast enough during the stroke. */
const MIN_CELLS = 250_000;

/** Without a timeout, the callback may only run when the pointer moves again, which is too late. */
const LONGEST_WAIT_MS = 300;

let prepared: { source: Cells; copy: (number | boolean)[] } | undefined;
/** The idle callback that will make the copy. */
let request: number | undefined;

/** The list of cells that the tool's next stroke will change. */
export function paintedCells(map: GameMap, tool: ToolId, layerId: string | null): Cells | undefined {
  if (!isBrush(tool)) return undefined;
  if (tool === "collision") return map.collision;
  if (tool === "region") return map.regions;
  return map.layers.find((layer) => layer.id === layerId)?.data;
}

/**
 * Copies a list of cells while the page is idle. Copying millions of cells takes longer than a frame, which the
 * author would feel at the start of a stroke. Drops the copy of any other list.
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

/** Like `copyCells`, but returns the prepared copy if it matches. */
export function takeCopy<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  const copy = prepared?.source === cells && cells.length >= cellCount ? prepared.copy : undefined;
  prepareCopy(undefined);
  return (copy as T[] | undefined) ?? copyCells(cells, cellCount, empty);
}
