import { SOLID_MASK } from "@halvane/shared/maps/terrain/autotile-masks";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { matchRank, NOT_FOUND } from "../../form/match-rank";
import { ALL_CATEGORIES, type MapEditorState } from "../map-editor-state";
import { MAP_SYNONYMS } from "../map-synonyms";
import { wholePiece } from "./terrain-brushes";

const RECENT_LIMIT = 12;

export interface TileFilter
  extends Pick<
    MapEditorState,
    "search" | "category" | "favoritesOnly" | "showTerrainPieces" | "favoriteTileIds"
  > {
  recentTileIds: readonly number[];
}

/**
 * The favorites and recent tiles that determine the order. They only change with the filters, so that no tile moves
 * under the pointer.
 */
export type TileOrder = Pick<TileFilter, "favoriteTileIds" | "recentTileIds">;

const categoryOf = (tile: TileDefinition) => tile.category ?? "Uncategorized";

export function tileCategories(tileset: Tileset): string[] {
  return [ALL_CATEGORIES, ...new Set(tileset.tiles.map(categoryOf))];
}

/** The tiles that match the filter: favorites first, then recent ones, then the rest by id. */
export function visibleTiles(
  tileset: Tileset,
  filter: TileFilter,
  order: TileOrder = filter,
): TileDefinition[] {
  const { category, favoritesOnly, showTerrainPieces, favoriteTileIds } = filter;
  const isFound = tileSearch(filter.search);
  const representatives = terrainRepresentatives(tileset);
  const isPiece = (tile: TileDefinition) =>
    tile.autotileGroup &&
    !favoriteTileIds.has(tile.id) &&
    !order.favoriteTileIds.has(tile.id) &&
    !representatives.has(tile) &&
    !(tile.autotileMask === SOLID_MASK && tile.tags.includes("texture-0"));

  const recentPlace = new Map(order.recentTileIds.map((id, place) => [id, place]));
  const rank = (tile: TileDefinition) =>
    (order.favoriteTileIds.has(tile.id) ? 0 : RECENT_LIMIT + 1) + (recentPlace.get(tile.id) ?? RECENT_LIMIT);
  return tileset.tiles
    .filter(
      (tile) =>
        (showTerrainPieces || !isPiece(tile)) &&
        (category === ALL_CATEGORIES || categoryOf(tile) === category) &&
        (!favoritesOnly || favoriteTileIds.has(tile.id)) &&
        isFound(tile),
    )
    .sort((a, b) => rank(a) - rank(b) || a.id - b.id);
}

export function withRecentTile(recentTileIds: readonly number[], tileId: number): number[] {
  return [tileId, ...recentTileIds.filter((id) => id !== tileId)].slice(0, RECENT_LIMIT);
}

/** The tile that represents a group of joining pieces in the palette: the one without edges. */
export const representativeOf = (group: readonly TileDefinition[]) => wholePiece(group) ?? group[0]!;

const terrainRepresentatives = (tileset: Tileset): Set<TileDefinition> =>
  new Set([...tilesetLookup(tileset).groups.values()].map(representativeOf));

export function tileSearch(search: string): (tile: TileDefinition) => boolean {
  const distance = matchRank(search, MAP_SYNONYMS);
  return ({ name, tags }) => distance(name, tags.join("\n")) < NOT_FOUND;
}
