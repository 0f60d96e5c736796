import type { Tileset } from "../model/tilesets";
import { packTilesetPlans } from "./packs/planning/world";
import { PACKS } from "./packs/registry";
import { createStarterTilesets } from "./starter/tilesets/starter-tilesets";

/** Returns the tileset with this id as shipped, from the starter art or a genre pack. */
export function shippedTileset(tilesetId: string): Tileset | undefined {
  const pack = PACKS.find(({ tilesetSpecs }) => tilesetSpecs.some(({ id }) => id === tilesetId));
  if (pack) return packTilesetPlans(pack).get(tilesetId)?.tileset;
  return createStarterTilesets().find(({ id }) => id === tilesetId);
}
