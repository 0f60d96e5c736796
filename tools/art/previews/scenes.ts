/*
 * Cuts a screen-sized view out of each composed map that has a scene, and puts shadows and figures
 * on it. Everything after the cut is measured from the corner of the view, not of the map. The
 * same view is written twice, so both sizes show identical figures.
 */
import { castFrame, ILLUSTRATED_CAST } from "@halvane/shared/content/starter/figures/cast";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, enlargePicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { composedMaps } from "../terrain/composed-maps";
import { mapPicture, readPicture } from "../terrain/map-picture";
import { TILE } from "../terrain/tile-size";

/**
 * `npx tsx tools/art/previews/scenes.ts` places characters with their shadows on the composed maps, at 1× and 2×, to
 * check their contrast with the ground, and the direction of light and shadows. Pass words to show only maps whose id
 * contains one of them.
 */
const SCREEN = { width: 20 * TILE, height: 12 * TILE };

/** Part of a map, from its top left cell, with characters: sheet, heading, cell. */
interface Scene {
  /**
   * Both numbers are map cells, while the cells of the figures count from this corner. In the
   * first scene, the corner 4, 4 and the figure cell 9, 6 mean map cell 13, 10.
   */
  readonly corner: readonly [number, number];
  readonly figures: readonly (readonly [sheet: string, heading: number, x: number, y: number])[];
}

const SCENES: Readonly<Record<string, Scene>> = {
  "map-start": {
    corner: [4, 4],
    figures: [
      ["tobble-walk", 0, 9, 6],
      ["lyra-idle", 1, 11, 7],
      ["mateo-idle", 7, 6, 6],
      ["villager-1", 0, 14, 7],
      ["nadia-idle", 0, 4, 9],
      ["orin-walk", 2, 16, 10],
      ["rosa-idle", 6, 2, 4],
      ["shambler-walk", 0, 17, 3],
    ],
  },
  "map-village": {
    corner: [12, 6],
    figures: [
      ["tobble-walk", 2, 6, 9],
      ["farmer", 0, 3, 8],
      ["merchant", 0, 12, 10],
      ["child", 0, 9, 9],
      ["elder", 0, 16, 9],
      ["guard", 0, 13, 4],
      ["lyra-walk", 7, 2, 5],
    ],
  },
  "map-forest": {
    corner: [16, 10],
    figures: [
      ["tobble-idle", 6, 4, 6],
      ["runner-walk", 2, 8, 5],
      ["crawler-walk", 2, 10, 7],
      ["shambler-idle", 1, 12, 4],
      ["mateo-run", 6, 2, 4],
      ["spitter-idle", 2, 15, 9],
    ],
  },
  "map-graveyard": {
    corner: [12, 8],
    figures: [
      ["tobble-idle", 4, 7, 9],
      ["grave_caller-idle", 0, 10, 6],
      ["armored-idle", 1, 13, 5],
      ["shambler-walk", 0, 4, 9],
      ["nadia-idle", 5, 9, 10],
      ["crawler-idle", 0, 14, 10],
    ],
  },
  "map-catacombs": {
    corner: [14, 7],
    figures: [
      ["tobble-idle", 6, 4, 7],
      ["armored-walk", 2, 9, 8],
      ["orin-idle", 6, 3, 9],
      ["spitter-walk", 2, 11, 6],
      ["grave_caller-idle", 2, 14, 10],
    ],
  },
  "map-warden-arena": {
    corner: [4, 5],
    figures: [
      ["grave_warden-idle", 0, 10, 5],
      ["tobble-idle", 4, 10, 9],
      ["lyra-idle", 3, 13, 9],
      ["rosa-idle", 5, 6, 8],
    ],
  },
  "map-shop": {
    corner: [0, 2],
    figures: [
      ["merchant", 0, 12, 4],
      ["tobble-idle", 4, 10, 7],
      ["villager-2", 0, 4, 5],
      ["nadia-idle", 3, 12, 8],
    ],
  },
};

function placeFigure(picture: ImageBuffer, sheet: string, heading: number, x: number, y: number): void {
  // The dash belongs to the test, so that a key cannot match a longer name that merely begins with
  // it. Sheets of nobody in the cast, such as "merchant", use the frame size and origin of the
  // villager.
  const key = ILLUSTRATED_CAST.find((member) => sheet.startsWith(`${member.key}-`))?.key ?? "villager";
  const { frameWidth, frameHeight, originX, originY } = castFrame(key);
  const shadow = readPicture(key === "grave_warden" ? "shadow-boss" : "shadow-character");
  // The feet are at the middle of the cell, 6 pixels above its lower edge. Shadow and figure are
  // both placed from this point, so they stay together if it moves.
  const feet = { x: x * TILE + TILE / 2, y: y * TILE + TILE - 6 };
  pastePicture(picture, shadow, feet.x - shadow.width / 2, feet.y - 2 - shadow.height / 2);
  // Each heading is a row of the sheet, and the first frame of that row is used.
  const frame = cropPicture(
    readPicture(`sprite-${sheet}`),
    0,
    heading * frameHeight,
    frameWidth,
    frameHeight,
  );
  // Drawn after the shadow, with the origin of the frame on the feet.
  pastePicture(picture, frame, feet.x - originX, feet.y - originY);
}

const words = process.argv.slice(2);
for (const map of composedMaps()) {
  const scene = SCENES[map.id];
  if (!scene || (words.length > 0 && !words.some((word) => map.id.includes(word)))) continue;
  const [left, top] = scene.corner;
  const view = cropPicture(mapPicture(map), left * TILE, top * TILE, SCREEN.width, SCREEN.height);
  // Figures are drawn in the order of the list, so a later one covers an earlier one where they
  // overlap.
  for (const figure of scene.figures) placeFigure(view, ...figure);
  writePreview(`scenes/${map.id}-1x`, view);
  console.log(writePreview(`scenes/${map.id}-2x`, enlargePicture(view, 2)));
}
