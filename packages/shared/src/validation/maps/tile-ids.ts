import { copySource } from "../../maps/copied-cells";
import type { TileDefinition } from "../../model/tilesets";
import type { ValidationMemory } from "../memory";

type Tiles = readonly TileDefinition[];

/**
 * The ids of a tileset's tiles. Edits that leave the ids alone return the same set again, so that the cells of its maps
 * needn't be checked again.
 */
export const tileIdsOf = (tiles: Tiles, memory: ValidationMemory): ReadonlySet<number> =>
  memory.getOrCompute(findTileIds, tiles, memory);

function findTileIds(tiles: Tiles, memory: ValidationMemory): ReadonlySet<number> {
  const origin = copySource(tiles);
  if (origin) {
    const { start, end } = origin.written;
    const before = origin.source as Tiles;
    const isSame = tiles.slice(start, end).every(({ id }, index) => id === before[start + index]!.id);
    if (isSame) return tileIdsOf(before, memory);
  }
  return new Set(tiles.map(({ id }) => id));
}

/**
 * Returns the tile ids of a layer that its tileset doesn't have, each once, in the order in which they first appear.
 */
export function unknownTiles(
  cells: readonly number[],
  tileIds: ReadonlySet<number>,
  memory: ValidationMemory,
): readonly number[] {
  if (memory.isStillValid(unknownTiles, (unknown) => unknown.length === 0, cells, tileIds, memory)) return [];
  // Layers have millions of cells, and a lookup in a typed array is much faster than one in a set.
  const known = new Uint8Array(0x10000);
  for (const id of tileIds) known[id] = 1;
  const unknown = new Set<number>();
  for (let index = 0; index < cells.length; index += 1) {
    const tileId = cells[index]!;
    if (tileId >= 0 && known[tileId] !== 1 && !tileIds.has(tileId)) unknown.add(tileId);
  }
  return [...unknown];
}
