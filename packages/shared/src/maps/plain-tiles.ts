import type { TileDefinition } from "../model/tilesets";

/** This color is never visible, because the tile always has a picture. */
const PLAIN_COLOR = "#808080";

/** A tile with default settings, named after its number. */
export const plainTile = (id: number, atlasIndex = id): TileDefinition => ({
  id,
  name: `Tile ${id}`,
  color: PLAIN_COLOR,
  atlasIndex,
  collision: false,
  terrain: `tile-${id}`,
  movementCost: 1,
  region: 0,
  damage: 0,
  tags: [],
});

/** Whether a tile still has its default settings. */
export function isPlainTile(tile: TileDefinition): boolean {
  const plain = plainTile(tile.id, tile.atlasIndex);
  const fields = Object.keys(tile) as (keyof TileDefinition)[];
  return fields.every((field) => (field === "tags" ? tile.tags.length === 0 : tile[field] === plain[field]));
}

/** Adds a plain tile for each of the sheet's first `places` positions without a tile. */
export function withPlainTiles(tiles: readonly TileDefinition[], places: number): TileDefinition[] {
  const taken = new Set(tiles.map(({ id, atlasIndex = id }) => atlasIndex));
  let nextId = tiles.reduce((highest, { id }) => Math.max(highest, id), -1) + 1;
  const free = Array.from({ length: places }, (_, place) => place).filter((place) => !taken.has(place));
  return [...tiles, ...free.map((place) => plainTile(nextId++, place))];
}
