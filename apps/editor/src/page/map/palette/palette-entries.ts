import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { ALL_CATEGORIES } from "../map-editor-state";
import { brushOf, terrainBrushes } from "./terrain-brushes";
import { type TileFilter, visibleTiles } from "./visible-tiles";

export interface PaletteEntry {
  tile: TileDefinition;
  label: string;
  /** This is what the tool paints. */
  chosen: boolean;
}

export function tileEntries(tileset: Tileset, filter: TileFilter, chosenTileId: number): PaletteEntry[] {
  return visibleTiles(tileset, filter).map((tile) => ({
    tile,
    label: tile.name,
    chosen: tile.id === chosenTileId,
  }));
}

/**
 * For the terrain tool: its brushes, or all their pieces. It has no categories and no favourites. A chosen tile that no
 * brush paints comes first, because the tool paints that one.
 */
export function terrainEntries(tileset: Tileset, filter: TileFilter, chosenTileId: number): PaletteEntry[] {
  if (filter.showTerrainPieces) {
    const everything = { ...filter, category: ALL_CATEGORIES, favoritesOnly: false };
    return tileEntries(tileset, everything, chosenTileId).filter(
      ({ tile, chosen }) => tile.autotileGroup || chosen,
    );
  }
  const tile = tilesetLookup(tileset).tiles[chosenTileId];
  const chosenBrush = tile && brushOf(tile);
  const brushes = terrainBrushes(tileset, filter.search).map((brush) => ({
    ...brush,
    chosen: chosenBrush !== undefined && brushOf(brush.tile) === chosenBrush,
  }));
  if (!tile || chosenBrush !== undefined || filter.search.trim() !== "" || brushes.length === 0)
    return brushes;
  return [{ tile, label: tile.name, chosen: true }, ...brushes];
}
