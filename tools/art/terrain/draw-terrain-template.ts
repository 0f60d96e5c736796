import { writeFileSync } from "node:fs";
import { resolve } from "node:path";
import { AUTOTILE_MASK_BITS, AUTOTILE_MASKS, maskHasBit } from "@halvane/shared/maps/terrain/autotile-masks";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { PixelCanvas } from "@halvane/shared/pixels/pixel-canvas";
import { encodePng } from "../drawing/png";
import { REPOSITORY } from "../drawing/shipped-picture";
import { TILE } from "./tile-size";

export const TERRAIN_TEMPLATE = resolve(REPOSITORY, "docs/terrain-tiles.png");

const COLUMNS = 8;
/** Start and size of a tile's edge, middle and opposite edge, in both directions. */
const PARTS = [
  [0, 6],
  [6, TILE - 12],
  [TILE - 6, 6],
] as const;
const MIDDLE = { row: 1, column: 1 };
/** Two shades each, because tiles without edges would otherwise look like one. */
const WATER = ["#2b869d", "#37939f"] as const;
const SAND = ["#ead3a0", "#dfc48c"] as const;

/** The 47 tiles of a terrain, in the order that the Tileset Editor assigns. Authors draw over it. */
export function terrainTemplate(): ImageBuffer {
  const canvas = new PixelCanvas(COLUMNS * TILE, Math.ceil(AUTOTILE_MASKS.length / COLUMNS) * TILE);
  AUTOTILE_MASKS.forEach((mask, index) => {
    const [left, top] = [(index % COLUMNS) * TILE, Math.floor(index / COLUMNS) * TILE];
    const shade = ((left + top) / TILE) % 2;
    canvas.rect(left, top, TILE, TILE, WATER[shade]!);
    for (const { row, column } of [
      MIDDLE,
      ...AUTOTILE_MASK_BITS.filter(({ bit }) => maskHasBit(mask, bit)),
    ]) {
      const [x, width] = PARTS[column]!;
      const [y, height] = PARTS[row]!;
      canvas.rect(left + x, top + y, width, height, SAND[shade]!);
    }
  });
  return canvas.image;
}

export const drawTerrainTemplate = () => writeFileSync(TERRAIN_TEMPLATE, encodePng(terrainTemplate()));
