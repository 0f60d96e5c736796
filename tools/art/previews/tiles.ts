import { seedsOf } from "@halvane/shared/content/starter/tilesets/seeded-tilesets";
import { TILESET_SPECS } from "@halvane/shared/content/starter/tilesets/tileset-specs";
import { RAMPS } from "../drawing/palette";
import { enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { themeOf } from "../terrain/ground-themes";
import { drawNamedTile } from "../terrain/named-tiles";
import { TILE } from "../terrain/tile-size";

/**
 * `npx tsx tools/art/previews/tiles.ts` shows the 64 named tiles of each tileset on its ground, eight per row, at 1×
 * and 3×. Pass words to show only tilesets whose id contains one of them.
 */
const GAP = 4;
const words = process.argv.slice(2);

for (const [tileset] of TILESET_SPECS) {
  if (words.length > 0 && !words.some((word) => tileset.includes(word))) continue;
  const { materials } = themeOf(tileset);
  const ground = /interior|dungeon/.test(tileset) ? materials.floor : materials.grass;
  const side = 8 * (TILE + GAP) + GAP;
  const sheet = filledPicture(side, side, RAMPS.night[0]!);
  seedsOf(tileset).forEach((seed, id) => {
    const x = GAP + (id % 8) * (TILE + GAP);
    const y = GAP + Math.floor(id / 8) * (TILE + GAP);
    pastePicture(sheet, ground.crop(0, 0, TILE, TILE).toImage(), x, y);
    pastePicture(sheet, drawNamedTile(seed).toImage(), x, y);
  });
  writePreview(`tiles/${tileset}`, sheet);
  console.log(writePreview(`tiles/${tileset}-3x`, enlargePicture(sheet, 3)));
}
