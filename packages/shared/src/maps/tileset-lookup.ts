import type { TileDefinition, Tileset } from "../model/tilesets";

interface TilesetLookup {
  /** By tile id. */
  tiles: readonly (TileDefinition | undefined)[];
  /** The tiles of each autotile group, in the tileset's order. */
  groups: ReadonlyMap<string, readonly TileDefinition[]>;
  animated: boolean;
}

const lookups = new WeakMap<Tileset, TilesetLookup>();

/** The tables of a tileset, built when first asked for. */
export function tilesetLookup(tileset: Tileset): TilesetLookup {
  let lookup = lookups.get(tileset);
  if (!lookup) {
    lookup = buildLookup(tileset.tiles);
    lookups.set(tileset, lookup);
  }
  return lookup;
}

/** The first of several tiles with one id counts. */
function buildLookup(definitions: readonly TileDefinition[]): TilesetLookup {
  const tiles: (TileDefinition | undefined)[] = [];
  const groups = new Map<string, TileDefinition[]>();
  for (const tile of definitions) {
    tiles[tile.id] ??= tile;
    if (!tile.autotileGroup) continue;
    const group = groups.get(tile.autotileGroup);
    if (group) group.push(tile);
    else groups.set(tile.autotileGroup, [tile]);
  }
  return { tiles, groups, animated: definitions.some((tile) => tile.animation) };
}
