/*
 * Assembles the tile atlas of a tileset and writes the table that describes the stamps in it. Both
 * rely on `cutStamps`, which numbers tiles simply by the order in which it finds drawn cells. The
 * atlas and the table therefore agree only while each tileset fills the same stamp cells.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { fileURLToPath } from "node:url";
import { seedsOf } from "@halvane/shared/content/starter/tilesets/seeded-tilesets";
import type { ArtStampDesign } from "@halvane/shared/content/starter/tilesets/stamp-designs";
import {
  ATLAS_COLUMNS,
  FIRST_STAMP_TILE,
  TILE_COUNT,
} from "@halvane/shared/content/starter/tilesets/tile-bands";
import type { TilesetWord } from "@halvane/shared/content/starter/tilesets/tileset-specs";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture } from "../drawing/picture";
import { contourTiles, materialTiles, themeOf } from "./ground-themes";
import { drawNamedTile } from "./named-tiles";
import { STAMP_DESIGNS, type StampDesign, stampPicture } from "./stamp-designs";
import type { Surface } from "./surface";
import { TILE } from "./tile-size";

const ATLAS_ROWS = 112;
const STAMP_TABLE = fileURLToPath(
  new URL("../../../packages/shared/src/content/starter/pictures/stamp-designs.json", import.meta.url),
);

/** Ponds block cells whose share of water is above this, because a character would stand in the water. */
const WATER_SHARE = 0.08;

/**
 * Id 0 marks an empty pixel. A cell that holds nothing but shadow still counts as drawn and gets a
 * tile.
 */
function isDrawn(cell: Surface): boolean {
  return cell.ramps.some((ramp) => ramp !== 0);
}

function blocks(design: StampDesign, cell: Surface, x: number, y: number): boolean {
  // A cell has 32 * 32 = 1024 pixels, so 82 pixels of water block it and 81 don't.
  if (design.category === "Ponds") return cell.share("water") > WATER_SHARE;
  // Turns the row around, because `solid` starts at the bottom. For an oak, y = 3 reads
  // `solid[0]`, while y = 2 reads a missing string and doesn't block.
  return design.solid[design.rows - 1 - y]?.[x] === "x";
}

/** Cuts the stamps into tiles, without empty cells. Also returns the drawn and blocked cells of each stamp. */
export function cutStamps(tileset?: TilesetWord): { tiles: Surface[]; designs: ArtStampDesign[] } {
  const tiles: Surface[] = [];
  const designs = STAMP_DESIGNS.map((design) => {
    const picture = stampPicture(design, tileset);
    const cells: string[] = [];
    const solid: string[] = [];
    for (let y = 0; y < design.rows; y++) {
      cells.push("");
      solid.push("");
      for (let x = 0; x < design.columns; x++) {
        const cell = picture.crop(x * TILE, y * TILE, TILE, TILE);
        const drawn = isDrawn(cell);
        if (drawn) tiles.push(cell);
        // "f" is a drawn cell in front of characters, "d" any other drawn cell, and "." a cell
        // without a tile.
        cells[y] += drawn ? (y < design.canopy ? "f" : "d") : ".";
        solid[y] += drawn && blocks(design, cell, x, y) ? "x" : ".";
      }
    }
    return { key: design.key, name: design.name, category: design.category, cells, solid };
  });
  return { tiles, designs };
}

/** Draws the picture of a tileset, with its tiles in the order of their ids. */
export function tilesetAtlas(tileset: TilesetWord): ImageBuffer {
  const theme = themeOf(tileset);
  // The position in this list is the tile id, so the groups must keep their order and sizes.
  const tiles = [
    ...seedsOf(tileset).map(drawNamedTile),
    ...materialTiles(theme),
    ...contourTiles(tileset, theme),
    ...cutStamps(tileset).tiles,
  ];
  if (tiles.length !== TILE_COUNT) {
    throw new Error(`The tileset "${tileset}" has ${tiles.length} tiles instead of ${TILE_COUNT}.`);
  }
  const atlas = createImage(ATLAS_COLUMNS * TILE, ATLAS_ROWS * TILE);
  tiles.forEach((tile, index) => {
    const left = (index % ATLAS_COLUMNS) * TILE;
    pastePicture(atlas, tile.toImage(), left, Math.floor(index / ATLAS_COLUMNS) * TILE);
  });
  return atlas;
}

/** Writes the table of stamp cells, which sets the ids of stamps and their tiles. */
export function writeStampTable(): void {
  const { tiles, designs } = cutStamps();
  // Checked before writing, so a wrong count leaves the existing table as it was.
  if (FIRST_STAMP_TILE + tiles.length !== TILE_COUNT) {
    throw new Error(
      `The stamps have ${tiles.length} drawn cells instead of ${TILE_COUNT - FIRST_STAMP_TILE}.`,
    );
  }
  mkdirSync(dirname(STAMP_TABLE), { recursive: true });
  const rows = designs.map((design) => ({
    ...design,
    cells: design.cells.join(" "),
    solid: design.solid.join(" "),
  }));
  writeFileSync(STAMP_TABLE, `${JSON.stringify(rows, null, 2)}\n`);
}
