import type { Tileset } from "../model/tilesets";
import { createArtTilesets } from "./art-tilesets";
import { createSeededTilesets } from "./seeded-tilesets";

/** The tilesets of the starter art set; where a renewed tileset exists it takes the place of the plain one. */
export function createStarterTilesets(): Tileset[] {
  const renewed = new Map(createArtTilesets().map((tileset) => [tileset.id, tileset]));
  return createSeededTilesets().map((tileset) => renewed.get(tileset.id) ?? tileset);
}
