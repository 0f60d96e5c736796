import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";

/** The fields of a tile that builds contain. The game reads only these, so a playtest behaves like the build. */
export type TileInPlay = Pick<
  TileDefinition,
  "id" | "color" | "atlasIndex" | "movementCost" | "damage" | "animation"
>;

export type TilesetInPlay = Omit<Tileset, "tiles"> & { tiles: TileInPlay[] };
