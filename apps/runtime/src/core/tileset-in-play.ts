import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";

/** What a build writes of a tile, and so all that the game can ask: a playtest has no more than players get. */
export type TileInPlay = Pick<
  TileDefinition,
  "id" | "color" | "atlasIndex" | "movementCost" | "damage" | "animation"
>;

export type TilesetInPlay = Omit<Tileset, "tiles"> & { tiles: TileInPlay[] };
