/*
 * Turns each stamp design into one map stamp per starter tileset, with its cells, tile ids and
 * solid cells.
 */
import type { MapStamp } from "../model/map-stamps";
import { ART_STAMP_DESIGNS, artStampCells } from "./art-stamp-cells";
import { FIRST_STAMP_TILE } from "./tile-bands";
import { TILESET_SPECS, type TilesetWord } from "./tileset-specs";

function stampsOf(tileset: TilesetWord): MapStamp[] {
  // Ids are counted over the cells of all designs before the filter by design, so the order of
  // `artStampCells` decides them: the third cell in the list gets `FIRST_STAMP_TILE + 2` on every
  // tileset.
  const cells = artStampCells().map((cell, index) => ({ ...cell, tileId: FIRST_STAMP_TILE + index }));
  return ART_STAMP_DESIGNS.map((design) => ({
    id: `verdant-${tileset}-${design.key}`,
    name: design.name,
    category: design.category,
    tilesetId: `tileset-${tileset}`,
    width: design.cells[0]!.length,
    height: design.cells.length,
    cells: cells
      .filter((cell) => cell.design === design)
      .map(({ x, y, layer, tileId }) => ({ x, y, layer, tileId })),
    collisionCells: design.solid.flatMap((row, y) =>
      [...row].flatMap((letter, x) => (letter === "x" ? [{ x, y }] : [])),
    ),
    events: [],
    tags: ["renaissance", design.key],
  }));
}

/** The drawn pieces of map that the stamp tool places: the same designs on every starter tileset. */
export const createStarterMapStamps = (): MapStamp[] => TILESET_SPECS.flatMap(([word]) => stampsOf(word));
