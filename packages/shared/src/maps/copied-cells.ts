/** A range of indexes in a cell list. `end` is exclusive. */
export interface CellRange {
  start: number;
  end: number;
}

type Cells = readonly unknown[];

interface Origin {
  /** A weak reference, because a list takes up to 16 MB. */
  source: WeakRef<Cells>;
  written: CellRange;
}

const origins = new WeakMap<Cells, Origin>();

/**
 * Records that a list is a copy of another, and the range in which they can differ. This saves a brush stroke from
 * comparing all cells of a large map. The caller can extend the range while it writes.
 */
export function recordCopy(copy: Cells, source: Cells, written: CellRange): void {
  if (copy.length === source.length) origins.set(copy, { source: new WeakRef(source), written });
}

/** Extends the range in which a copy can differ from its source. Other lists need no record. */
export function recordWrite(cells: Cells, { start, end }: CellRange): void {
  const written = origins.get(cells)?.written;
  if (!written) return;
  written.start = Math.min(written.start, start);
  written.end = Math.max(written.end, end);
}

/**
 * Returns the list that this one was copied from, and the range written since. Undefined if it isn't a copy, or the
 * source no longer exists.
 */
export function copySource(copy: Cells): { source: Cells; written: CellRange } | undefined {
  const origin = origins.get(copy);
  const source = origin?.source.deref();
  return source && { source, written: origin!.written };
}

/** Returns the range in which two lists can differ. */
export function differingRange(one: Cells, other: Cells): CellRange {
  const whole = { start: 0, end: Math.max(one.length, other.length) };
  return rangeSince(one, other) ?? rangeSince(other, one) ?? whole;
}

/**
 * Returns the range written since an earlier list. Undefined if the later list isn't a direct or indirect copy of the
 * earlier one.
 */
function rangeSince(earlier: Cells, later: Cells): CellRange | undefined {
  const range = { start: later.length, end: 0 };
  for (let list = later; list !== earlier; ) {
    const origin = copySource(list);
    if (!origin) return undefined;
    range.start = Math.min(range.start, origin.written.start);
    range.end = Math.max(range.end, origin.written.end);
    list = origin.source;
  }
  return range;
}
