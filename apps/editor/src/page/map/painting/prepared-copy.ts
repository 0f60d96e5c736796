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

/** The list that the tool's next stroke will write into. */
export function paintedCells(map: GameMap, tool: ToolId, layerId: string | null): Cells | undefined {
  if (!isBrush(tool)) return undefined;
  if (tool === "collision") return map.collision;
  if (tool === "region") return map.regions;
  return map.layers.find((layer) => layer.id === layerId)?.data;
}

/**
 * Copying a layer of millions of cells takes longer than a frame, which the hand would feel at the start
 * of every stroke. So the copy is made while nothing else happens. Answers how to call it off.
 */
export function prepareCopy(cells: Cells | undefined): () => void {
  if (!cells || cells.length < MIN_CELLS) return () => {};
  request = requestIdleCallback(
    () => {
      request = undefined;
      if (prepared?.source !== cells) prepared = { source: cells, copy: cells.slice() };
    },
    { timeout: LONGEST_WAIT_MS },
  );
  return () => {
    callOff();
    if (prepared?.source === cells) prepared = undefined;
  };
}

/** As `copyCells`, but hands out the prepared copy when it is the right one. */
export function takeCopy<T>(cells: readonly T[], cellCount: number, empty: T): T[] {
  callOff();
  const copy = prepared?.source === cells && cells.length >= cellCount ? prepared.copy : undefined;
  if (copy) prepared = undefined;
  return (copy as T[] | undefined) ?? copyCells(cells, cellCount, empty);
}

function callOff(): void {
  if (request !== undefined) cancelIdleCallback(request);
  request = undefined;
}
