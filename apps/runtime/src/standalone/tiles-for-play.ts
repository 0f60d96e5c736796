import { collisionKindOf, type TileDefinition, type Tileset } from "@halvane/shared/model/tilesets";
import type { TileInPlay } from "../core/tileset-in-play";
import { NAMELESS } from "./words-for-play";

/** Default values: a build leaves out fields of a tile that equal these. */
const DEFAULT_FIELDS = {
  collision: false,
  terrain: "ground",
  movementCost: 1,
  region: 0,
  damage: 0,
  tags: [],
} satisfies Partial<TileDefinition>;

type WrittenTile = Pick<TileDefinition, "id" | "name" | "color"> & Partial<TileInPlay>;
/** A tileset as a build contains it. */
export type WrittenTileset = Omit<Tileset, "tiles" | "leftSheets"> & { tiles: WrittenTile[] };

/**
 * Removes everything from a tileset that only the author sees. Keeps unused tiles too: a save from an earlier version
 * of the game may show them.
 */
export function withTilesForPlay({ leftSheets: _, ...tileset }: Tileset): WrittenTileset {
  return { ...tileset, tiles: tileset.tiles.map(tileForPlay) };
}

/** Restores the fields that a build leaves out. */
export function withWholeTiles(tileset: WrittenTileset): Tileset {
  return { ...tileset, tiles: tileset.tiles.map((tile) => wholeTile(tile, tile.movementCost)) };
}

/** The tileset as the game would read it from a build. */
export function withTilesAsRead({ leftSheets: _, ...tileset }: Tileset): Tileset {
  return { ...tileset, tiles: tileset.tiles.map((tile) => wholeTile(tile, movementCostOf(tile))) };
}

/**
 * The cost of walking over the tile. Characters can walk on a blocking tile only where the author has opened its cell
 * by hand. Such cells don't slow them down.
 */
function movementCostOf(tile: TileDefinition): number {
  return collisionKindOf(tile) === "blocked" ? DEFAULT_FIELDS.movementCost : tile.movementCost;
}

function tileForPlay(tile: TileDefinition): WrittenTile {
  const { id, color, atlasIndex, damage, animation } = tile;
  const movementCost = movementCostOf(tile);
  return {
    id,
    name: NAMELESS,
    color,
    ...(atlasIndex !== undefined && atlasIndex !== id && { atlasIndex }),
    ...(movementCost !== DEFAULT_FIELDS.movementCost && { movementCost }),
    ...(damage !== DEFAULT_FIELDS.damage && { damage }),
    ...(animation && { animation }),
  };
}

/** Lists every field instead of spreading, which is slow for a project's tens of thousands of tiles. */
function wholeTile(
  { id, color, atlasIndex, damage = DEFAULT_FIELDS.damage, animation }: WrittenTile,
  movementCost: number = DEFAULT_FIELDS.movementCost,
): TileDefinition {
  return {
    id,
    name: NAMELESS,
    color,
    atlasIndex,
    collision: DEFAULT_FIELDS.collision,
    terrain: DEFAULT_FIELDS.terrain,
    movementCost,
    region: DEFAULT_FIELDS.region,
    damage,
    animation,
    tags: DEFAULT_FIELDS.tags,
  };
}
