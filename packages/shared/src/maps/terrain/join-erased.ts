import type { Tileset } from "../../model/tilesets";
import type { TileEdit } from "../cell-edits";
import type { CellRect } from "../map-points";
import type { MapStroke } from "../map-stroke";
import { endsAround } from "./border-walls";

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
  return erased.flatMap((tile) => {
    const data = stroke.map.layers.find(({ id }) => id === layerId)?.data ?? [];
    return stroke.paintTiles(layerId, endsAround(stroke.map, data, tile, tileset)) ?? [];
  });
}
