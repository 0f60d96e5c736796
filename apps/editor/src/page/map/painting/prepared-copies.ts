import { dropPreparedCopy, hasPreparedCopy, prepareCopy } from "@halvane/shared/maps/cells";
import { roleOf } from "@halvane/shared/maps/layers";
import type { GameMap } from "@halvane/shared/model/maps";
import { isBrush, type ToolId } from "./tools";

type Cells = readonly (number | boolean)[];

/** Smaller lists are copied fast enough during the edit. */
const MIN_CELLS = 250_000;

/** About 64 MB. */
const MAX_PREPARED_CELLS = 16_000_000;

/** Without a timeout, the callback may only run when the pointer moves again, which is too late. */
const LONGEST_WAIT_MS = 300;

const NO_LISTS: readonly Cells[] = [];

let wanted = NO_LISTS;
/** The idle callback that will make the next copy. */
let request: number | undefined;

/** The lists of cells that the tool's next edit can change. */
export function paintedCells(
  { collision, regions, layers }: GameMap,
  tool: ToolId,
  layerId: string | null,
): readonly Cells[] {
  if (tool === "stamp" || tool === "marquee") {
    return [collision, ...layers.filter((layer) => roleOf(layer) !== "ground").map(({ data }) => data)];
  }
  if (tool === "collision") return [collision];
  if (tool === "region") return [regions];
  return isBrush(tool) ? layers.filter(({ id }) => id === layerId).map(({ data }) => data) : NO_LISTS;
}

/** Copies lists of cells while the page is idle, one at a time. Drops the copies of all others. */
export function prepareCopies(lists: readonly Cells[]): void {
  if (request !== undefined) cancelIdleCallback(request);
  request = undefined;
  for (const cells of wanted) if (!lists.includes(cells)) dropPreparedCopy(cells);
  wanted = lists;
  let sum = 0;
  const next = lists.find((cells) => {
    sum += cells.length;
    return cells.length >= MIN_CELLS && sum <= MAX_PREPARED_CELLS && !hasPreparedCopy(cells);
  });
  if (!next) return;
  request = requestIdleCallback(
    () => {
      prepareCopy(next);
      prepareCopies(lists);
    },
    { timeout: LONGEST_WAIT_MS },
  );
}

export const dropPreparedCopies = () => prepareCopies(NO_LISTS);
