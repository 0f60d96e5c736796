import type { TileDefinition } from "../../model/tilesets";
import type { ValidationMemory } from "../memory";

/** The ids that a tileset defines. Ask for it through the memory: tilesets have thousands of tiles. */
export function tileIdsOf(tiles: readonly TileDefinition[]): ReadonlySet<number> {
  return new Set(tiles.map((tile) => tile.id));
}

/** The tiles of a layer that its tileset lacks, each once, in the order in which they are first met. */
export function unknownTiles(
  cells: readonly number[],
  tileIds: ReadonlySet<number>,
  memory: ValidationMemory,
): readonly number[] {
  if (memory.stayRight(unknownTiles, (unknown) => unknown.length === 0, cells, tileIds, memory)) return [];
  // Layers have millions of cells: a flag answers for the usual ids much faster than the set.
  const known = new Uint8Array(0x10000);
  for (const id of tileIds) known[id] = 1;
  const unknown = new Set<number>();
  for (let index = 0; index < cells.length; index += 1) {
    const tileId = cells[index]!;
    if (tileId >= 0 && known[tileId] !== 1 && !tileIds.has(tileId)) unknown.add(tileId);
  }
  return [...unknown];
}
