import { rectanglePoints } from "@halvane/shared/maps/map-points";
import { expect, it } from "vitest";
import { spanAreas } from "./span-areas";

it.each([
  [1, 1],
  [2, 5],
  [3, 3],
  [6, 4],
])("covers each border cell of a %i × %i outline exactly once", (width, height) => {
  const end = { x: 7 - width + 1, y: 9 + height - 1 };
  const covered = spanAreas("rectangle", { x: 7, y: 9 }, end, false).flatMap((area) =>
    rectanglePoints(area, true),
  );
  const border = rectanglePoints({ x: end.x, y: 9, width, height }, false);
  const keys = (cells: { x: number; y: number }[]) => cells.map(({ x, y }) => `${x} ${y}`).sort();
  expect(keys(covered)).toEqual(keys(border));
});
