/*
 * Draws a counter or desk from the base upwards: doors or legs first, then the top, which covers
 * the upper edge of the base. Objects on the counter come from the caller's `setOut` and are added
 * last.
 */
import type { Paint } from "../../drawing/paints";
import { Surface } from "../surface";

/** Desks, counters and benches of three by two map cells: a top and its base. */

interface CounterLook {
  readonly top: Paint;
  readonly front: Paint;
  /** Number of doors or drawers at the front. Desks with legs have none. */
  readonly doors?: number;
  readonly width?: number;
}

export function counter(
  { top, front, doors = 0, width = 92 }: CounterLook,
  setOut?: (things: Surface) => void,
): Surface {
  const result = new Surface(96, 64);
  const left = Math.round((96 - width) / 2);
  if (doors > 0) {
    result.rect(left + 2, 32, width - 4, 26, front, (i, j) =>
      j > 21 ? 1 : i === 0 ? 4 : i > width - 8 ? 2 : 3,
    );
    // For three doors and a width of 92, the step is 28.67: the doors start 0, 29 and 57 pixels
    // from the first and are 27 wide.
    const step = (width - 6) / doors;
    for (let door = 0; door < doors; door++) {
      const x = left + 4 + Math.round(door * step);
      const w = Math.round(step) - 2;
      result.rect(x, 36, w, 17, front, (i, j) => (i === 0 || j === 0 ? 5 : i === w - 1 || j === 16 ? 1 : 3));
      // Handles alternate between right and left, so neighbouring doors open as a pair.
      result.rect(door % 2 ? x + 2 : x + w - 4, 41, 2, 6, "steel", (i) => 6 - i * 2);
    }
  } else {
    for (const x of [left + 3, left + width - 9])
      result.rect(x, 32, 6, 26, front, (i) => [5, 4, 4, 3, 2, 1][i]);
    result.rect(left + 9, 34, width - 18, 5, front, (_, j) => [2, 2, 1, 1, 0][j]);
  }
  result.rect(left, 14, width, 16, top, (i, j) => (j === 0 || i === 0 ? 6 : i > width - 6 ? 4 : 5));
  result.rect(left, 30, width, 4, top, (_, j) => [6, 4, 3, 1][j]);
  result.outline();
  if (setOut) {
    // The objects get a surface of the same size, so `setOut` uses the counter's coordinates.
    // Outlining them there gives them their own edge against the top.
    const things = new Surface(96, 64);
    setOut(things);
    result.blit(things.outline({ lit: 1 }), 0, 0);
  }
  return result.floorShadow(left + 4, 58, width - 4, 5);
}
