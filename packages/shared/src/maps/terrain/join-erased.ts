import type { Tileset } from "../../model/tilesets";
import type { TileEdit } from "../cell-edits";
import type { CellRect } from "../map-points";
import type { MapStroke } from "../map-stroke";
import { tilesetLookup } from "../tileset-lookup";
import { joinAround } from "./paint-autotile";

/**
 * Gives walls and rugs new ends around erased cells, as the terrain brush does. `erased` has the tiles that the cells
 * contained. Returns the areas to redraw.
 */
export function joinErased(
  stroke: MapStroke,
  layerId: string,
  erased: readonly TileEdit[],
  tileset: Tileset,
): CellRect[] {
  const { tiles } = tilesetLookup(tileset);
  return erased.flatMap(({ tileId, ...cell }) => {
    const group = tiles[tileId]?.autotileGroup;
    const edits = group ? joinAround(stroke.map, layerId, cell, group, tileset) : [];
    return stroke.paintTiles(layerId, edits) ?? [];
  });
}
