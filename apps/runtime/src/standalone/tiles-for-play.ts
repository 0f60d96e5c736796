import type { TileDefinition, Tileset, TilesetSchema } from "@halvane/shared/model/tilesets";
import type { z } from "zod";

/** As it is written into a game: what a tile leaves out is filled in when the game is read. */
export type WrittenTileset = z.input<typeof TilesetSchema>;

/**
 * The tileset without what only its author sees. No tile is left out, also none that nothing shows: a player's save
 * from an earlier version of the game may.
 */
export function withTilesForPlay(tileset: Tileset): WrittenTileset {
  return { ...tileset, tiles: tileset.tiles.map(tileForPlay) };
}

function tileForPlay({ id, color, atlasIndex, movementCost, damage, animation }: TileDefinition) {
  return {
    id,
    name: "-",
    color,
    ...(atlasIndex !== undefined && atlasIndex !== id && { atlasIndex }),
    ...(movementCost !== 1 && { movementCost }),
    ...(damage !== 0 && { damage }),
    ...(animation && { animation }),
  };
}
