import type { Cell } from "@halvane/shared/maps/cells";
import type { CellRect } from "@halvane/shared/maps/map-points";
import { rectanglePoints } from "@halvane/shared/maps/map-points";
import { clampRegion } from "@halvane/shared/maps/regions";
import type { GameMap } from "@halvane/shared/model/maps";

/** The part of the brush that is on the map. The cell under the pointer is its top left corner. */
export function brushArea(map: GameMap, cell: Cell, brushSize: number): CellRect | undefined {
  return clampRegion(map, { ...cell, width: brushSize, height: brushSize });
}

export function brushCells(map: GameMap, cell: Cell, brushSize: number): Cell[] {
  const area = brushArea(map, cell, brushSize);
  return area ? rectanglePoints(area, true) : [];
}
