import { collisionKindOf, type TileDefinition, type Tileset } from "@halvane/shared/model/tilesets";
import type { TileInPlay } from "../core/tileset-in-play";

/** What a tile leaves out in a game's file where it is no other than this. */
const USUAL = {
  collision: false,
  terrain: "ground",
  movementCost: 1,
  region: 0,
  damage: 0,
  tags: [],
} satisfies Partial<TileDefinition>;

type WrittenTile = Pick<TileDefinition, "id" | "name" | "color"> & Partial<TileInPlay>;
/** As it is written into a game. */
export type WrittenTileset = Omit<Tileset, "tiles"> & { tiles: WrittenTile[] };

/**
 * The tileset without what only its author sees. No tile is left out, also none that nothing shows: a player's save
 * from an earlier version of the game may.
 */
export function withTilesForPlay(tileset: Tileset): WrittenTileset {
  return { ...tileset, tiles: tileset.tiles.map(tileForPlay) };
}

/** Fills in again what was left out. */
export function withWholeTiles(tileset: WrittenTileset): Tileset {
  return { ...tileset, tiles: tileset.tiles.map((tile) => ({ ...USUAL, ...tile })) };
}

function tileForPlay(tile: TileDefinition): WrittenTile {
  const { id, color, atlasIndex, damage, animation } = tile;
  // Where the cell of one that blocks is open, somebody has made a way through it.
  const movementCost = collisionKindOf(tile) === "blocked" ? USUAL.movementCost : tile.movementCost;
  return {
    id,
    name: "-",
    color,
    ...(atlasIndex !== undefined && atlasIndex !== id && { atlasIndex }),
    ...(movementCost !== USUAL.movementCost && { movementCost }),
    ...(damage !== USUAL.damage && { damage }),
    ...(animation && { animation }),
  };
}
