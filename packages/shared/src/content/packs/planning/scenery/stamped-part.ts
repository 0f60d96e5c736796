import type { Point } from "../../../../model/identifiers";
import type { MapStamp } from "../../../../model/map-stamps";
import type { SceneryObject } from "../../scenery-specs";

/** The character in `stamped` for a cell of the piece, or "" if it has none. */
export const signAt = ({ stamped = "" }: SceneryObject, { x, y }: Point): string =>
  stamped.split(" ")[y]?.[x] ?? "";

/** Returns the part of a piece that authors can place. The pack's own maps use the whole piece. */
export function stampedPart(stamp: MapStamp, piece: SceneryObject): MapStamp {
  if (piece.stamped === undefined) return stamp;
  const cells = stamp.cells.filter((cell) => signAt(piece, cell) !== ".");
  const rows = cells.map(({ y }) => y);
  const top = Math.min(...rows);
  return {
    ...stamp,
    height: Math.max(...rows) + 1 - top,
    cells: cells.map((cell) => ({
      ...cell,
      y: cell.y - top,
      layer: signAt(piece, cell) === "^" ? "foreground" : "details",
    })),
    collisionCells: cells
      .filter((cell) => signAt(piece, cell) === "#")
      .map(({ x, y }) => ({ x, y: y - top })),
  };
}
