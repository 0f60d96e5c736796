import { collisionKindOf, type TileDefinition, type Tileset } from "@halvane/shared/model/tilesets";
import type { TileInPlay } from "../core/tileset-in-play";
import { NAMELESS } from "./words-for-play";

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
export type WrittenTileset = Omit<Tileset, "tiles" | "leftSheets"> & { tiles: WrittenTile[] };

/**
 * The tileset without what only its author sees. No tile is left out, also none that nothing shows: a player's save
 * from an earlier version of the game may.
 */
export function withTilesForPlay({ leftSheets: _, ...tileset }: Tileset): WrittenTileset {
  return { ...tileset, tiles: tileset.tiles.map(tileForPlay) };
}

/** Fills in again what was left out. */
export function withWholeTiles(tileset: WrittenTileset): Tileset {
  return { ...tileset, tiles: tileset.tiles.map((tile) => wholeTile(tile, tile.movementCost)) };
}

/** As a game reads it that was built with it. */
export function withTilesAsRead({ leftSheets: _, ...tileset }: Tileset): Tileset {
  return { ...tileset, tiles: tileset.tiles.map((tile) => wholeTile(tile, movementCostOf(tile))) };
}

/** Where the cell of a tile that blocks is open, somebody has made a way through it. */
function movementCostOf(tile: TileDefinition): number {
  return collisionKindOf(tile) === "blocked" ? USUAL.movementCost : tile.movementCost;
}

function tileForPlay(tile: TileDefinition): WrittenTile {
  const { id, color, atlasIndex, damage, animation } = tile;
  const movementCost = movementCostOf(tile);
  return {
    id,
    name: NAMELESS,
    color,
    ...(atlasIndex !== undefined && atlasIndex !== id && { atlasIndex }),
    ...(movementCost !== USUAL.movementCost && { movementCost }),
    ...(damage !== USUAL.damage && { damage }),
    ...(animation && { animation }),
  };
}

/** Every field is named: a project has tens of thousands of tiles, and to spread one over another takes long. */
function wholeTile(
  { id, color, atlasIndex, damage = USUAL.damage, animation }: WrittenTile,
  movementCost: number = USUAL.movementCost,
): TileDefinition {
  return {
    id,
    name: NAMELESS,
    color,
    atlasIndex,
    collision: USUAL.collision,
    terrain: USUAL.terrain,
    movementCost,
    region: USUAL.region,
    damage,
    animation,
    tags: USUAL.tags,
  };
}
