/*
 * Turns the drawn designs into map stamps, repeated for each tileset in the specs. Tile ids are
 * worked out once from the shared order of the drawn cells, then copied into each tileset's
 * stamps.
 */
import type { MapStamp, MapStampCell } from "../../../model/map-stamps";
import { createRectangleStamps } from "./rectangle-stamps";
import { ART_STAMP_DESIGNS, artStampCells } from "./stamp-designs";
import { FIRST_STAMP_TILE } from "./tile-bands";
import { TILESET_SPECS, type TilesetWord } from "./tileset-specs";

function cellsOfDesigns(): Map<string, MapStampCell[]> {
  const cells = new Map<string, MapStampCell[]>(ART_STAMP_DESIGNS.map(({ key }) => [key, []]));
  // The index runs on across all designs, as it does where the stamp tiles are made, so the first
  // drawn cell is tile 2906 in both places.
  artStampCells().forEach(({ design, x, y, layer }, index) => {
    cells.get(design.key)!.push({ x, y, layer, tileId: FIRST_STAMP_TILE + index });
  });
  return cells;
}

/**
 * Collision comes from the solid rows alone, so an "x" blocks even where nothing is drawn.
 */
function stampsOf(tileset: TilesetWord, cells: ReadonlyMap<string, readonly MapStampCell[]>): MapStamp[] {
  return ART_STAMP_DESIGNS.map((design) => ({
    id: `verdant-${tileset}-${design.key}`,
    name: design.name,
    category: design.category,
    tilesetId: `tileset-${tileset}`,
    width: design.cells[0]!.length,
    height: design.cells.length,
    cells: cells.get(design.key)!.map((cell) => ({ ...cell })),
    collisionCells: design.solid.flatMap((row, y) =>
      [...row].flatMap((letter, x) => (letter === "x" ? [{ x, y }] : [])),
    ),
    events: [],
    tags: ["renaissance", design.key],
  }));
}

/** The drawn stamps. They are the same on every starter tileset. */
export function createStarterMapStamps(): MapStamp[] {
  if (ART_STAMP_DESIGNS.length === 0) return createRectangleStamps();
  const cells = cellsOfDesigns();
  return TILESET_SPECS.flatMap(([word]) => stampsOf(word, cells));
}
