import type { Tileset } from "../model/tilesets";
import { artTilesets } from "./art-tilesets";
import { createSeededTilesets } from "./seeded-tilesets";

/** The tilesets of the starter art set; where a renewed tileset exists it takes the place of the plain one. */
export function createStarterTilesets(): Tileset[] {
  const renewed = new Map(artTilesets().map((tileset) => [tileset.id, tileset]));
  return createSeededTilesets().map((tileset) => structuredClone(renewed.get(tileset.id) ?? tileset));
}
