import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { ALL_CATEGORIES } from "../map-editor-state";
import { terrainBrushes } from "./terrain-brushes";
import { type TileFilter, visibleTiles } from "./visible-tiles";

interface PaletteEntry {
  tile: TileDefinition;
  label: string;
}

const namedTile = (tile: TileDefinition): PaletteEntry => ({ tile, label: tile.name });

export function tileEntries(tileset: Tileset, filter: TileFilter): PaletteEntry[] {
  return visibleTiles(tileset, filter).map(namedTile);
}

/** For the terrain tool: its brushes, or all their pieces. It has no categories and no favourites. */
export function terrainEntries(tileset: Tileset, filter: TileFilter): PaletteEntry[] {
  if (!filter.showTerrainPieces) return terrainBrushes(tileset, filter.search);
  return visibleTiles(tileset, { ...filter, category: ALL_CATEGORIES, favoritesOnly: false })
    .filter((tile) => tile.autotileGroup)
    .map(namedTile);
}
