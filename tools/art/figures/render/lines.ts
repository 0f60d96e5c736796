/*
 * Darkens pixels that lie just behind a nearer surface, which reads as a line. Lines are first
 * collected in their own array as 0, SOFT or DARK, then short ones are dropped, and only then are
 * the tones of the given cells changed. Parts, ramps and depths must be settled beforehand,
 * because the lines derive from them.
 */
import { type Cells, innerCells, neighborOffsets } from "./cells";
import type { Part } from "./part";

const SOFT = 1;
const DARK = 2;

/** How much to darken the pixel behind an edge, depending on the depth difference. */
function lineBetween(cells: Cells, parts: readonly Part[], behind: number, front: number): number {
  const back = parts[cells.part[behind]!]!;
  const fore = parts[cells.part[front]!];
  if (!fore || fore.flatTone !== undefined) return 0;
  const gap = cells.depth[front]! - cells.depth[behind]!;
  if (back === fore) return gap > 2.2 ? SOFT : 0;
  // Two parts that both have no group also compare as equal here.
  if (back.group === fore.group) return gap > 1.9 ? SOFT : 0;
  if (gap <= 0.9) return 0;
  // A gap of 2 gives SOFT between different ramps but DARK within one ramp, where color alone
  // wouldn't separate the parts.
  return cells.ramp[front] === cells.ramp[behind] || gap > 3 ? DARK : SOFT;
}

/** Removes lines of one or two pixels, which would look like noise. */
function dropSpecks({ width }: Cells, lines: Uint8Array): void {
  const around = [-width - 1, -width, -width + 1, -1, 1, width - 1, width, width + 1];
  for (let cell = width + 1; cell < lines.length - width - 1; cell++) {
    if (lines[cell] !== SOFT) continue;
    const seen = [cell];
    for (let index = 0; index < seen.length && seen.length < 3; index++) {
      for (const offset of around) {
        const other = seen[index]! + offset;
        // DARK neighbors count too, so a short SOFT end of a longer dark line survives.
        if (lines[other] && !seen.includes(other)) seen.push(other);
      }
    }
    if (seen.length < 3) for (const speck of seen) lines[speck] = 0;
  }
}

/** Draws lines inside a figure where one part overlaps another. */
export function drawInnerLines(cells: Cells, parts: readonly Part[]): void {
  const lines = new Uint8Array(cells.part.length);
  const around = neighborOffsets(cells);
  for (const cell of innerCells(cells)) {
    const part = parts[cells.part[cell]!];
    if (!part || part.flatTone !== undefined) continue;
    for (const offset of around) {
      lines[cell] = Math.max(lines[cell]!, lineBetween(cells, parts, cell, cell + offset));
    }
  }
  dropSpecks(cells, lines);
  lines.forEach((line, cell) => {
    const tone = cells.tone[cell]!;
    // Tone 5 becomes 1 on a DARK line and 2 on a SOFT one.
    if (line === DARK) cells.tone[cell] = Math.min(tone, 1);
    else if (line === SOFT) cells.tone[cell] = Math.max(1, Math.min(tone - 1, 2));
  });
}
