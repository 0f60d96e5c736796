import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { ALL_CATEGORIES } from "../map-editor-state";
import { brushOf, terrainBrushes } from "./terrain-brushes";
import { type TileFilter, type TileOrder, visibleTiles } from "./visible-tiles";

export interface PaletteEntry {
  tile: TileDefinition;
  label: string;
  /** This is what the tool paints. */
  chosen: boolean;
}

/** What the palette was opened with; it keeps its order until it is closed. */
export interface OpenedPalette extends TileOrder {
  chosenTileId: number;
}

export function tileEntries(
  tileset: Tileset,
  filter: TileFilter,
  chosenTileId: number,
  opened?: OpenedPalette,
): PaletteEntry[] {
  return visibleTiles(tileset, filter, opened).map((tile) => ({
    tile,
    label: tile.name,
    chosen: tile.id === chosenTileId,
  }));
}

/**
 * For the terrain tool: its brushes, or all their pieces. It has no categories and no favourites. A tile that no brush
 * paints comes first when the tool is taken with it, because the tool paints that one.
 */
export function terrainEntries(
  tileset: Tileset,
  filter: TileFilter,
  chosenTileId: number,
  opened: OpenedPalette = { ...filter, chosenTileId },
): PaletteEntry[] {
  if (filter.showTerrainPieces) {
    const everything = { ...filter, category: ALL_CATEGORIES, favoritesOnly: false };
    return tileEntries(tileset, everything, chosenTileId, opened).filter(
      ({ tile }) => tile.autotileGroup || tile.id === opened.chosenTileId,
    );
  }
  const { tiles } = tilesetLookup(tileset);
  const chosenTile = tiles[chosenTileId];
  const chosenBrush = chosenTile && brushOf(chosenTile);
  const brushes = terrainBrushes(tileset, filter.search).map((brush) => ({
    ...brush,
    chosen: chosenBrush !== undefined && brushOf(brush.tile) === chosenBrush,
  }));
  const tile = tiles[opened.chosenTileId];
  if (!tile || brushOf(tile) !== undefined || filter.search.trim() !== "" || brushes.length === 0)
    return brushes;
  return [{ tile, label: tile.name, chosen: tile === chosenTile }, ...brushes];
}
