/** Positions in a per-cell list, the end not included. */
export interface CellRange {
  start: number;
  end: number;
}

type Cells = readonly unknown[];

interface Origin {
  /** Not held on to: a list takes up to 16 MB. */
  source: WeakRef<Cells>;
  written: CellRange;
}

const origins = new WeakMap<Cells, Origin>();

/**
 * Tells that one list began as a copy of another and differs from it only in a range, which may go on growing while
 * the copy is written to. Comparing all cells of a large map takes longer than a brush stroke may.
 */
export function noteCopy(copy: Cells, source: Cells, written: CellRange): void {
  if (copy.length === source.length) origins.set(copy, { source: new WeakRef(source), written });
}

/** The list that another one is a copy of, and where it was written to since; nothing when it is no copy or the list is gone. */
export function originOf(copy: Cells): { source: Cells; written: CellRange } | undefined {
  const origin = origins.get(copy);
  const source = origin?.source.deref();
  return source && { source, written: origin!.written };
}

/** Where two lists of the same length can differ. */
export function differingRange(one: Cells, other: Cells): CellRange {
  return rangeSince(one, other) ?? rangeSince(other, one) ?? { start: 0, end: one.length };
}

/** Goes back from copy to copy; nothing when that does not lead to the earlier list. */
function rangeSince(earlier: Cells, later: Cells): CellRange | undefined {
  const range = { start: later.length, end: 0 };
  for (let list = later; list !== earlier; ) {
    const origin = originOf(list);
    if (!origin) return undefined;
    range.start = Math.min(range.start, origin.written.start);
    range.end = Math.max(range.end, origin.written.end);
    list = origin.source;
  }
  return range;
}
