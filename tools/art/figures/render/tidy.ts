/*
 * Evens out the cells in place: first the shape and ramps, then the tones. The shape step edits
 * cells as it goes, so later pixels see earlier changes, while the tone steps read the old tones
 * and write to a copy. Cells on the picture's edge serve as neighbors but are never changed.
 */
import { type Cells, innerCells, neighborOffsets } from "./cells";
import type { Part } from "./part";

/** Removes single pixels that stick out, fills single gaps, and merges isolated pixels with the part around them. */
function tidyShape(cells: Cells, parts: readonly Part[]): void {
  const { part, ramp, tone, depth } = cells;
  const around = neighborOffsets(cells);
  // Any given weight marks a part as thin, even 1, and protects its pixels from removal and
  // merging.
  const isThin = (cell: number) => parts[part[cell]!]!.weight !== undefined;
  const join = (cell: number, other: number) => {
    part[cell] = part[other]!;
    ramp[cell] = ramp[other]!;
    tone[cell] = tone[other]!;
    depth[cell] = depth[other]!;
  };
  for (const cell of innerCells(cells)) {
    const filled = around.map((offset) => cell + offset).filter((other) => part[other]! >= 0);
    if (part[cell]! < 0) {
      if (filled.length >= 3 && !filled.some(isThin)) join(cell, filled[0]!);
    } else if (!isThin(cell)) {
      if (filled.length <= 1) {
        // Only the part is reset; the other arrays keep old values, so readers must check the part
        // first.
        part[cell] = -1;
        continue;
      }
      if (filled.some((other) => ramp[other] === ramp[cell])) continue;
      // Looks for a ramp that at least two neighbors share; without one, the pixel stays as it is.
      const pair = filled.find((a) => filled.filter((b) => ramp[a] === ramp[b]).length >= 2);
      if (pair !== undefined && !isThin(pair)) join(cell, pair);
    }
  }
}

/** Replaces an isolated tone with the most common one next to it. */
function tidyLight(cells: Cells): void {
  const { part, ramp, tone } = cells;
  const around = neighborOffsets(cells);
  const next = tone.slice();
  for (const cell of innerCells(cells)) {
    if (part[cell]! < 0) continue;
    const counts = [0, 0, 0, 0, 0, 0];
    let total = 0;
    for (const offset of around) {
      const other = cell + offset;
      if (part[other]! < 0 || ramp[other] !== ramp[cell]) continue;
      counts[tone[other]!]!++;
      total++;
    }
    // On a tie, the lowest tone wins, as indexOf finds the first maximum.
    if (total >= 2 && counts[tone[cell]!] === 0) next[cell] = counts.indexOf(Math.max(...counts));
  }
  tone.set(next);
}

/** Applies a median filter to the tones of calm parts, which creates larger areas without noise. */
function calmLight(cells: Cells, parts: readonly Part[]): void {
  const { width, part, ramp, tone } = cells;
  const next = tone.slice();
  for (const cell of innerCells(cells)) {
    if (!parts[part[cell]!]?.isCalm) continue;
    const tones: number[] = [];
    for (let dy = -1; dy <= 1; dy++) {
      for (let dx = -1; dx <= 1; dx++) {
        const other = cell + dy * width + dx;
        if (part[other]! >= 0 && ramp[other] === ramp[cell]) tones.push(tone[other]!);
      }
    }
    // The cell itself is included, so the list is never empty. For an even count this takes the
    // upper middle: 1, 2, 3, 4 gives 3.
    next[cell] = tones.sort((a, b) => a - b)[tones.length >> 1]!;
  }
  tone.set(next);
}

/**
 * The shape comes first because it decides which neighbors the tone filters compare.
 */
export function tidyCells(cells: Cells, parts: readonly Part[]): void {
  tidyShape(cells, parts);
  tidyShape(cells, parts);
  tidyLight(cells);
  tidyLight(cells);
  calmLight(cells, parts);
}
