import { groupBy } from "../model/group-by";
import { memoize } from "../model/memoize";
import type { TileDefinition, Tileset } from "../model/tilesets";

interface TilesetLookup {
  /** One entry per tile, by tile id. */
  tiles: readonly (TileDefinition | undefined)[];
  /** The tiles of each autotile group, in the order of the tileset. */
  groups: ReadonlyMap<string, readonly TileDefinition[]>;
  animated: boolean;
}

/** The lookup tables of a tileset. If several tiles have the same id, the first one is used. */
export const tilesetLookup = memoize(({ tiles: definitions }: Tileset): TilesetLookup => {
  const tiles: (TileDefinition | undefined)[] = [];
  for (const tile of definitions) tiles[tile.id] ??= tile;
  const pieces = definitions.filter(({ autotileGroup }) => autotileGroup);
  const groups = groupBy(pieces, ({ autotileGroup }) => autotileGroup!);
  return { tiles, groups, animated: definitions.some((tile) => tile.animation) };
});
