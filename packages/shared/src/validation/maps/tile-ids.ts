import type { TileDefinition } from "../../model/tilesets";
import type { ValidationMemory } from "../memory";

/**
 * The ids of a tileset's tiles. Call it through the memory, which caches the result: tilesets have thousands of
 * tiles.
 */
export function tileIdsOf(tiles: readonly TileDefinition[]): ReadonlySet<number> {
  return new Set(tiles.map((tile) => tile.id));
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
