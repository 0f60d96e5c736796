import { groupBy } from "../model/group-by";
import { memoize } from "../model/memoize";
import type { TileDefinition, Tileset } from "../model/tilesets";

interface TilesetLookup {
  /** By tile id. */
  tiles: readonly (TileDefinition | undefined)[];
  /** The tiles of each autotile group, in the tileset's order. */
  groups: ReadonlyMap<string, readonly TileDefinition[]>;
  animated: boolean;
}

/** The tables of a tileset. The first of several tiles with one id counts. */
export const tilesetLookup = memoize(({ tiles: definitions }: Tileset): TilesetLookup => {
  const tiles: (TileDefinition | undefined)[] = [];
  for (const tile of definitions) tiles[tile.id] ??= tile;
  const pieces = definitions.filter(({ autotileGroup }) => autotileGroup);
  const groups = groupBy(pieces, ({ autotileGroup }) => autotileGroup!);
  return { tiles, groups, animated: definitions.some((tile) => tile.animation) };
});
