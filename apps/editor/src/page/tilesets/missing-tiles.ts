import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import { type AutotileAssignment, autotileAssignments } from "@halvane/shared/maps/terrain/autotile-masks";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";

interface Size {
  width: number;
  height: number;
}

/** Tiles that are at least partly outside the sheet. Maps draw nothing for the missing part. */
function missingTiles(tileset: Tileset, sheet: Size): ReadonlySet<number> {
  const geometry = geometryOf(tileset);
  const missing = new Set<number>();
  for (const { id, atlasIndex } of tileset.tiles) {
    const { x, y, width, height } = tileRect(geometry, atlasIndex ?? id);
    if (x + width > sheet.width || y + height > sheet.height) missing.add(id);
  }
  return missing;
}

/** Maps with tiles that are outside their tileset's sheet. */
export function mapsWithMissingTiles(maps: readonly GameMap[], tileset: Tileset, sheet: Size): GameMap[] {
  const missing = missingTiles(tileset, sheet);
  if (missing.size === 0) return [];
  return maps.filter(
    ({ tilesetId, layers }) =>
      tilesetId === tileset.id && layers.some(({ data }) => data.some((tileId) => missing.has(tileId))),
  );
}

/**
 * Returns only the tiles and stamps that have a picture. Most have none if a small sheet has replaced a large one.
 */
export function withoutMissingTiles(
  tileset: Tileset,
  stamps: readonly MapStamp[],
  sheet: Size | undefined,
): { tileset: Tileset; stamps: readonly MapStamp[] } {
  const missing = sheet && missingTiles(tileset, sheet);
  if (!missing?.size) return { tileset, stamps };
  return {
    tileset: { ...tileset, tiles: tileset.tiles.filter(({ id }) => !missing.has(id)) },
    stamps: stamps.filter(({ cells }) => !cells.some(({ tileId }) => missing.has(tileId))),
  };
}

/** Assigns autotile masks from `first` on. Empty if the layout needs more tiles than the sheet has. */
export function assignmentsOnSheet(
  layout: string,
  first: TileDefinition,
  tileset: Tileset,
  sheet: Size | undefined,
): AutotileAssignment[] {
  const { tiles } = tileset;
  const onSheet = new Set(withoutMissingTiles(tileset, [], sheet).tileset.tiles);
  const assignments = autotileAssignments(layout, tiles.indexOf(first), tiles.length);
  return assignments.every(({ tileIndex }) => onSheet.has(tiles[tileIndex]!)) ? assignments : [];
}
