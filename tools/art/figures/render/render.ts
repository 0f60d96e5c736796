/*
 * Turns parts into a finished image in a fixed order: samples are reduced to cells, the cells are
 * tidied and given inner lines in place, and only then are colors looked up and painted. Stamps
 * and the outline are drawn onto the image last, but consult the cells to learn which part a pixel
 * shows.
 */
import type { Rgba } from "@halvane/shared/pixels/colors";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { INK, RAMP_NAMES, RAMPS } from "../../drawing/palette";
import { setPixel } from "../../drawing/picture";
import { type Cells, resolveSamples } from "./cells";
import { drawInnerLines } from "./lines";
import type { Part, Stamp, View } from "./part";
import { takeSamples } from "./samples";
import { tidyCells } from "./tidy";

const colorOf = (cells: Cells, cell: number, tone: number): Rgba =>
  RAMPS[RAMP_NAMES[cells.ramp[cell]!]!][tone]!;

function drawStamp(image: ImageBuffer, cells: Cells, parts: readonly Part[], stamp: Stamp): void {
  stamp.rows.forEach((row, rowIndex) => {
    [...row].forEach((letter, column) => {
      const color = stamp.colors[letter];
      const x = stamp.x + column;
      const y = stamp.y + rowIndex;
      if (!color || x < 0 || y < 0 || x >= cells.width || y >= cells.height) return;
      // An empty cell holds -1, which finds no part, so a stamp can't draw outside the figure.
      const part = parts[cells.part[y * cells.width + x]!];
      if (part && stamp.onParts.includes(part.id)) setPixel(image, x, y, color);
    });
  });
}

const AROUND = [
  [1, 0],
  [-1, 0],
  [0, 1],
  [0, -1],
] as const;

/**
 * Draws an outline of one pixel around the figure, in the darkest tone of the adjacent part. Below the figure, where
 * no light reaches, it is ink.
 */
function drawOutline(image: ImageBuffer, cells: Cells, parts: readonly Part[]): void {
  const { width, height } = cells;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (cells.part[y * width + x]! >= 0) continue;
      let nearest = -1;
      let isLit = true;
      for (const [dx, dy] of AROUND) {
        // Without the check on x, a neighbor past the right edge would be read from the start of
        // the next row.
        if (x + dx < 0 || y + dy < 0 || x + dx >= width || y + dy >= height) continue;
        const other = (y + dy) * width + x + dx;
        const part = parts[cells.part[other]!];
        if (!part || part.hasNoOutline) continue;
        // Greater depth means nearer to the player, so the frontmost neighbor gives the color.
        if (nearest < 0 || cells.depth[other]! > cells.depth[nearest]!) nearest = other;
        // The neighbor above belongs to the figure, so this pixel lies beneath it.
        if (dy === -1) isLit = false;
      }
      if (nearest >= 0) setPixel(image, x, y, isLit ? colorOf(cells, nearest, 0) : INK);
    }
  }
}

/** Renders solids as pixel art: one part and one tone per pixel, even areas, and lines only where parts overlap. */
export function renderParts(parts: readonly Part[], view: View, stamps: readonly Stamp[] = []): ImageBuffer {
  const cells = resolveSamples(takeSamples(parts, view), parts);
  // Tidying must come before the lines, since it could otherwise smooth away their tones as
  // isolated ones.
  tidyCells(cells, parts);
  drawInnerLines(cells, parts);
  const image = createImage(view.width, view.height);
  cells.part.forEach((part, cell) => {
    if (part < 0) return;
    setPixel(
      image,
      cell % cells.width,
      Math.floor(cell / cells.width),
      colorOf(cells, cell, cells.tone[cell]!),
    );
  });
  for (const stamp of stamps) drawStamp(image, cells, parts, stamp);
  // Fills only empty cells, whereas stamps touch only filled ones, so neither overwrites the
  // other.
  drawOutline(image, cells, parts);
  return image;
}
