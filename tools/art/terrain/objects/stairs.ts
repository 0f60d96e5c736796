import type { Paint } from "../../drawing/paints";
import { Surface } from "../surface";

/** Broad steps that lead down into the dark, within a frame of three by three map cells. */
export function stairwell(paint: Paint): Surface {
  const result = new Surface(96, 96);
  result.rect(4, 4, 88, 88, paint, (i, j) => (i === 0 || j === 0 ? 5 : i === 87 || j === 87 ? 1 : 4));
  result.rect(11, 11, 74, 81, "night", 0);
  const steps = 8;
  for (let step = 0; step < steps; step++) {
    const y = 82 - step * 9;
    const level = 5 - step * 0.62;
    result.rect(11, y, 74, 10, paint, (i, j) =>
      j === 0 ? level + 1 : j < 5 ? level - (i > 62 ? 1 : 0) : level - 2,
    );
  }
  for (let row = 0; row < 81; row++) {
    result.rect(11, 11 + row, 5, 1, paint, (i) => 1 + Math.max(0, (row - 20) / 24) - (i > 2 ? 1 : 0));
  }
  return result.outline();
}
