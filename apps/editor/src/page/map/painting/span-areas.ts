import type { Cell } from "@halvane/shared/maps/cells";
import { type CellRect, linePoints, regionFromCorners } from "@halvane/shared/maps/map-points";
import type { ToolId } from "./tools";

/** The cells covered by a rectangle, line or selection between two cells, as rectangles that don't overlap. */
export function spanAreas(tool: ToolId, start: Cell, end: Cell, rectangleFilled: boolean): CellRect[] {
  if (tool === "line") {
    return linePoints(start.x, start.y, end.x, end.y).map((cell) => ({ ...cell, width: 1, height: 1 }));
  }
  const span = regionFromCorners(start.x, start.y, end.x, end.y);
  const { x, y, width, height } = span;
  const isOutline = tool === "rectangle" && !rectangleFilled && width > 2 && height > 2;
  if (!isOutline) return [span];
  return [
    { x, y, width, height: 1 },
    { x, y: y + height - 1, width, height: 1 },
    { x, y: y + 1, width: 1, height: height - 2 },
    { x: x + width - 1, y: y + 1, width: 1, height: height - 2 },
  ];
}
