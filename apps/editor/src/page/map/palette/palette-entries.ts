import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { matchRank, NOT_FOUND } from "../../form/match-rank";
import { groundTile } from "../lay-ground";
import { ALL_CATEGORIES, showAllTiles, useMapEditor } from "../map-editor-state";
import { MAP_SYNONYMS } from "../map-synonyms";
import { brushOf, terrainBrushes } from "./terrain-brushes";
import { representativeOf, type TileFilter, type TileOrder, visibleTiles } from "./visible-tiles";

export interface PaletteEntry {
  tile: TileDefinition;
  label: string;
  /** True if the tool paints this tile. */
  chosen: boolean;
}

/** The order of the tiles, and the tile that was selected when the palette was opened. */
export interface OpenedPalette extends TileOrder {
  chosenTileId: number;
}

/**
 * Entries for all tiles that match the filter. If the selected tile is a terrain piece that isn't listed, the tile
 * that represents its group is shown as selected.
 */
export function tileEntries(
  tileset: Tileset,
  filter: TileFilter,
  chosenTileId: number,
  order?: TileOrder,
): PaletteEntry[] {
  const shown = visibleTiles(tileset, filter, order);
  const { tiles, groups } = tilesetLookup(tileset);
  const group = groups.get(tiles[chosenTileId]?.autotileGroup ?? "");
  const chosen =
    shown.find(({ id }) => id === chosenTileId) ??
    (group && shown.find((tile) => tile === representativeOf(group)));
  return shown.map((tile) => ({ tile, label: tile.name, chosen: tile === chosen }));
}

/** Clears the palette's filters if they hide the tile. */
export function listTile(tileset: Tileset, tileId: number): void {
  const entries = tileEntries(tileset, { ...useMapEditor.getState(), recentTileIds: [] }, tileId);
  if (!entries.some(({ chosen }) => chosen)) showAllTiles();
}

/**
 * Entries for the terrain tool: its brushes, or all their pieces. Categories and favorites don't apply. A selected
 * tile without a brush comes first, because the tool paints it, then the ground, for carving rooms out of walls.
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
  if (terrainBrushes(tileset).length === 0) return [];
  const distance = matchRank(filter.search, MAP_SYNONYMS);
  const plain = [...new Set([opened.chosenTileId, groundTile(tileset, undefined)])]
    .flatMap((id) => tiles[id] ?? [])
    .filter((tile) => brushOf(tile) === undefined && distance(tile.name) < NOT_FOUND);
  return [...plain.map((tile) => ({ tile, label: tile.name, chosen: tile === chosenTile })), ...brushes];
}
