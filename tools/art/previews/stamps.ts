/*
 * Lays out the drawn stamps in rows, marks the cells that block movement, and writes the used part
 * of the sheet at double size. The pictures come from the designs, the blocked cells from the cut
 * stamps, and both lists are matched by index.
 */
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { RAMPS } from "../drawing/palette";
import { enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { STAMP_DESIGNS, stampPicture } from "../terrain/stamp-designs";
import { TILE } from "../terrain/tile-size";
import { cutStamps } from "../terrain/tilesets";

/**
 * `npx tsx tools/art/previews/stamps.ts` shows the map stamps with their blocked cells marked. Only parts of at least
 * knee height should be marked. Pass words to show only stamps whose key contains one of them.
 */
const WIDTH = 640;
const words = process.argv.slice(2);

function blockedMark(): ImageBuffer {
  const mark = createImage(TILE, TILE);
  const [red, green, blue] = RAMPS.ruby[4]!;
  for (let index = 0; index < TILE * TILE; index++) {
    const x = index % TILE;
    // Edge pixels are opaque and the inside has an alpha of 60, which outlines each cell.
    const atEdge = x === 0 || index < TILE || x === TILE - 1 || index >= TILE * (TILE - 1);
    mark.data.set([red, green, blue, atEdge ? 255 : 60], index * 4);
  }
  return mark;
}

const mark = blockedMark();
const { designs } = cutStamps();
/**
 * Adds up the height of every stamp plus a free row, which is enough even if each one needed a row
 * of its own.
 */
const tallest = STAMP_DESIGNS.reduce((sum, { rows }) => sum + (rows + 1) * TILE, 0);
const sheet = filledPicture(WIDTH, tallest, RAMPS.turf[3]!);
let left = 0;
let top = 0;
let rowHeight = 0;
STAMP_DESIGNS.forEach((design, index) => {
  // Skips inside the loop instead of filtering before it, because the index must still fit the
  // list of cut stamps.
  if (words.length > 0 && !words.some((word) => design.key.includes(word))) return;
  if (left + design.columns * TILE > WIDTH) {
    left = 0;
    top += rowHeight;
    rowHeight = 0;
  }
  pastePicture(sheet, stampPicture(design).toImage(), left, top);
  designs[index]!.solid.forEach((row, y) => {
    [...row].forEach((cell, x) => {
      if (cell === "x") pastePicture(sheet, mark, left + x * TILE, top + y * TILE);
    });
  });
  left += (design.columns + 1) * TILE;
  rowHeight = Math.max(rowHeight, (design.rows + 1) * TILE);
});
const used = filledPicture(WIDTH, top + rowHeight, RAMPS.turf[3]!);
pastePicture(used, sheet, 0, 0);
console.log(writePreview("stamps", enlargePicture(used, 2)));
