import type { MapStamp, MapStampCell } from "../../../model/map-stamps";
import type { GenreEnvironmentPlan } from "./environment/plan-environment";
import type { GenreStampPlan } from "./stamps";

/** Adds a room's trim after the room's own tiles, because the last tile in a cell is the visible one. */
export function trimRoom(planned: GenreStampPlan, { sceneryStamps }: GenreEnvironmentPlan): GenreStampPlan {
  const { trim } = planned.spec;
  if (!trim) return planned;
  const piece = sceneryStamps.find(({ tags }) => tags.includes(trim.piece));
  if (!piece) return { ...planned, problems: [...planned.problems, `No scenery is called "${trim.piece}".`] };
  const cells = trim.layout.flatMap((row, y) =>
    [...row].flatMap((digit, x): MapStampCell[] => {
      const cell = piece.cells[Number(digit) - 1];
      return cell ? [{ x, y, layer: "foreground", tileId: cell.tileId }] : [];
    }),
  );
  const stamp: MapStamp = { ...planned.stamp, cells: [...planned.stamp.cells, ...cells] };
  return { ...planned, stamp };
}
