/*
 * Arranges the scenery of each pack in rows on a sheet of fixed size, then copies the used part to
 * a shorter sheet and writes it enlarged. Packs without matching pieces write nothing.
 */
import { PACK_ENVIRONMENTS } from "@halvane/shared/content/packs/environments";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { fromHex } from "@halvane/shared/pixels/colors";
import { enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { sceneryPictures } from "../packs/grounds/scenery-pictures";
import { TILE } from "../terrain/tile-size";

/**
 * `npx tsx tools/art/previews/pack-scenery.ts` shows the scenery of each genre pack in its cells at double size, with
 * blocked cells darker. Pass words to show only pieces whose id contains one of them.
 */
const WIDTH = 26 * TILE;
const words = process.argv.slice(2);

for (const pack of PACKS) {
  const pictureOf = sceneryPictures(pack);
  const { scenery = [] } = PACK_ENVIRONMENTS.find(({ id }) => id === pack.id) ?? {};
  const shown = scenery.filter(({ id }) => words.length === 0 || words.some((word) => id.includes(word)));
  if (shown.length === 0) continue;
  const sheet = filledPicture(WIDTH, 60 * TILE, fromHex("#8a8f7a"));
  const blocked = filledPicture(TILE, TILE, fromHex("#757a68"));
  let [left, top, rowHeight] = [0, 0, 0];
  // Tall pieces come first, so pieces of similar height share a row and little space is lost below
  // them.
  for (const piece of [...shown].sort((a, b) => b.height - a.height)) {
    const picture = pictureOf(piece.id);
    if (left + picture.w > WIDTH) [left, top, rowHeight] = [0, top + rowHeight + 8, 0];
    // Blocked cells go under the piece, so its own pixels stay visible on top of the darker
    // squares.
    for (const { x, y } of piece.collisionCells ?? [])
      pastePicture(sheet, blocked, left + x * TILE, top + y * TILE);
    pastePicture(sheet, picture.toImage(), left, top);
    left += picture.w + 8;
    rowHeight = Math.max(rowHeight, picture.h);
  }
  // The height is only known after the last row, so the sheet starts 60 tiles high and is cut down
  // here.
  const used = filledPicture(WIDTH, top + rowHeight, fromHex("#8a8f7a"));
  pastePicture(used, sheet, 0, 0);
  console.log(writePreview(`scenery/${pack.id}`, enlargePicture(used, 2)));
}
