import type { Tileset } from "../../model/tilesets";
import type { TileEdit } from "../cell-edits";
import type { CellRect } from "../map-points";
import type { MapStroke } from "../map-stroke";
import { tilesetLookup } from "../tileset-lookup";
import { isContourTerrain } from "./contour-tables";
import { joinAround } from "./paint-autotile";

/**
 * Gives walls, rugs and water new edges around cells that were erased or painted over. `erased` has the tiles that the
 * cells contained. Contour terrain already has its edges. Returns the areas to redraw.
 */
export function joinErased(
  stroke: MapStroke,
  layerId: string,
  erased: readonly TileEdit[],
  tileset: Tileset,
): CellRect[] {
  const { tiles } = tilesetLookup(tileset);
  return erased.flatMap(({ tileId, ...cell }) => {
    const tile = tiles[tileId];
    const group = isContourTerrain(tile) ? undefined : tile?.autotileGroup;
    const edits = group ? joinAround(stroke.map, layerId, cell, group, tileset) : [];
    return stroke.paintTiles(layerId, edits) ?? [];
  });
}
