/*
 * Builds one comparison sheet per pack out of horizontal walls of pictures. Most pictures are read
 * from files that were already shipped, while the maps are drawn anew. Each wall arranges its own
 * pictures in rows, and the sheet stacks the walls, with the starter pictures of a kind directly
 * above those of the pack.
 */
import { existsSync } from "node:fs";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { GRASS } from "../drawing/contact-sheet";
import { cropPicture, filledPicture, pastePicture } from "../drawing/picture";
import type { PackPicture } from "../drawing/picture-family";
import { readPng } from "../drawing/read-png";
import { packFile, shippedPath, writePreview } from "../drawing/shipped-picture";
import { picturesOf as creatures } from "../packs/creatures";
import { picturesOf as icons } from "../packs/icons";
import { packMapPictures } from "../packs/map-pictures";
import { picturesOf as objects } from "../packs/objects";
import { picturesOf as people } from "../packs/people";
import { picturesOf as portraits } from "../packs/portraits";
import { picturesOf as themes } from "../packs/themes";
import { composedMaps } from "../terrain/composed-maps";
import { mapPicture } from "../terrain/map-picture";

/**
 * `npx tsx tools/art/previews/packs.ts fantasy` shows the pictures of a pack on one sheet, below the same kinds of
 * pictures from the starter library, to compare their style. Without a name, it creates a sheet for every pack.
 */
const WIDTH = 1300;
const GAP = 4;

/** Starter pictures, for comparison. */
const STARTER = {
  figures: [
    "sprite-tobble-idle",
    "sprite-lyra-idle",
    "sprite-guard",
    "sprite-farmer",
    "sprite-shambler-idle",
  ],
  portraits: ["portrait-orin", "portrait-lyra", "portrait-mateo"],
  icons: [
    "weapon-sword",
    "weapon-bow",
    "armor-heavy",
    "item-food",
    "item-key",
    "skill-flame",
    "status-poison",
  ],
  objects: ["object-chest", "object-door", "object-torch"],
};

/**
 * A missing file gives an empty list, which flatMap drops, so a picture that is not shipped yet
 * leaves no gap and stops nothing.
 */
const readFile = (path: string): ImageBuffer[] => (existsSync(path) ? [readPng(path)] : []);

const starter = (names: readonly string[], prefix = "") =>
  names.flatMap((name) => readFile(shippedPath(`asset-${prefix}${name}`)));

/** Crops the first frame of three directions, which is enough to judge a character. */
function firstFrames(sheet: ImageBuffer, size: number, height = size): ImageBuffer {
  // Rows 0, 2 and 4 are taken from the first column and set side by side. With a size of 64, they
  // land at x 0, 64 and 128.
  const result = createImage(size * 3, height);
  for (const [index, row] of [0, 2, 4].entries())
    pastePicture(result, cropPicture(sheet, 0, row * height, size, height), index * size, 0);
  return result;
}

/** Arranges pictures in rows. */
function wall(pictures: readonly ImageBuffer[]): ImageBuffer {
  // Places are collected first, because the height of the wall depends on how many rows the
  // pictures need. An empty list still gives a strip of 8 pixels, two gaps high.
  const places: [ImageBuffer, number, number][] = [];
  let [x, y, tall] = [GAP, GAP, 0];
  for (const picture of pictures) {
    if (x + picture.width > WIDTH) [x, y, tall] = [GAP, y + tall + GAP, 0];
    places.push([picture, x, y]);
    x += picture.width + GAP;
    tall = Math.max(tall, picture.height);
  }
  const result = filledPicture(WIDTH, y + tall + GAP, GRASS);
  for (const [picture, left, top] of places) pastePicture(result, picture, left, top);
  return result;
}

function reviewSheet(pack: GenrePack): ImageBuffer {
  const shipped = (list: readonly PackPicture[]) =>
    list.flatMap(({ path }) => readFile(packFile(pack.id, path)));
  const sheets = shipped([...people(pack), ...creatures(pack)]);
  // Sheets of the pack are cut on the assumption of 39 columns, and of 12 rows if they are higher
  // than 600 pixels, otherwise 8. A sheet 768 high thus has frames 64 high, and so has one of 512.
  const walls = [
    starter(STARTER.figures).map((sheet) => firstFrames(sheet, 64)),
    sheets.map((sheet) => firstFrames(sheet, sheet.width / 39, sheet.height / (sheet.height > 600 ? 12 : 8))),
    starter(STARTER.portraits),
    shipped(portraits(pack)),
    starter(STARTER.icons, "icon-"),
    shipped(icons(pack)),
    starter(STARTER.objects),
    shipped(objects(pack)),
    shipped(themes(pack)),
    [mapPicture(composedMaps().find(({ id }) => id === "map-village")!)],
    [...packMapPictures(pack).values()],
  ].map(wall);
  const result = filledPicture(
    WIDTH,
    walls.reduce((sum, { height }) => sum + height, 0),
    GRASS,
  );
  let top = 0;
  for (const one of walls) {
    pastePicture(result, one, 0, top);
    top += one.height;
  }
  return result;
}

const names = process.argv.slice(2);
// Names must equal the pack id here; a part of it is not enough.
for (const pack of PACKS.filter(({ id }) => names.length === 0 || names.includes(id))) {
  console.log(writePreview(`pack-${pack.id}`, reviewSheet(pack)));
}
