/*
 * Draws a barrel, a crate and an animated chest, each on a new Surface that ends with `outline`
 * and `contact`. The barrel and the crate start from a basic solid and lay details over it, so the
 * order of the calls decides what stays visible. `chest` turns its frame into an opening amount,
 * draws the matching lid, fills the gap below it and then paints the body and the lock. These
 * steps share the measurements in `CHEST` and count the rows of the lid upwards from the rim.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { box, drum } from "./shapes";

export function barrel(ramp: Paint = "wood"): Surface {
  const result = new Surface(32, 48);
  drum(result, 16, 15, 10, 22, 4, ramp, 2);
  for (const x of [9, 13, 18, 22]) result.shade(x, 15, 1, 26, -1);
  for (const hoop of [20, 33]) {
    for (let x = 3; x < 29; x++) {
      // The hoops follow the round front of the barrel: for the hoop at 20, y is 20 at x = 3 and
      // 23 at x = 16. At x = 3 `across` is about -1.04, so without `Math.max` the root would be
      // NaN.
      const across = (x + 0.5 - 16) / 12;
      const y = hoop + Math.round(3.5 * Math.sqrt(Math.max(0, 1 - across * across)));
      // Columns where the barrel has no pixel are skipped, or the steel would stick out at the
      // sides.
      if (!result.solid(x, y)) continue;
      result.put(x, y - 1, "steel", across < -0.3 ? 4 : across < 0.3 ? 3 : 1);
      result.put(x, y, "steel", across < 0.3 ? 2 : 1);
      result.put(x, y + 1, ramp, 1);
    }
  }
  result.ball(16, 15.5, 11, 5, ramp, (a, b) => (b > 0.3 ? 5 : a < 0.2 ? 4 : 3));
  // Smaller than the ball before it, which stays visible as a rim around the lid.
  result.ball(16, 15.5, 9, 3.6, ramp, (a, b) => (b < -0.45 ? 1 : Math.floor(a * 9 + 20) % 5 === 0 ? 2 : 3));
  return result.outline().contact(18, 40, 14, 5);
}

/** A crate with a frame and one slanted board across its front. */
export function crate(ramp: Paint = "wood"): Surface {
  const result = new Surface(32, 48);
  box(result, 3, 14, 26, 9, 21, ramp, { across: 5 });
  result.rect(3, 23, 4, 21, ramp, (i) => (i === 0 ? 5 : i === 3 ? 1 : 4));
  result.rect(25, 23, 4, 21, ramp, (i) => (i === 0 ? 4 : i === 3 ? 1 : 3));
  result.rect(3, 23, 26, 4, ramp, (_, j) => [5, 4, 4, 1][j]);
  result.rect(3, 40, 26, 4, ramp, (_, j) => [5, 4, 3, 1][j]);
  // The 13 rows fill 27 to 39, exactly the space between the upper and the lower rail. Each row
  // moves 1.4 pixels to the right, so the board starts beside the left post at 7 and its last row
  // starts at 23.8.
  for (let row = 0; row < 13; row++) {
    result.rect(7 + row * 1.4, 27 + row, 4, 1, ramp, (i) => (i === 3 ? 1 : 4));
  }
  for (const [x, y] of corners("4,25 26,25 4,42 26,42")) result.put(x, y, "steel", 5);
  return result.outline().contact(18, 42, 16, 5);
}

const LARGE_SPARKLE = ["..5..", "..6..", "56665", "..6..", "..5.."];
const SMALL_SPARKLE = [".5.", "565", ".5."];

/** Positions of the sparkles above the open chest, by frame. */
const CHEST_SPARKLES: Readonly<Record<number, readonly (readonly [number, number, readonly string[]])[]>> = {
  3: [
    [12, 20, LARGE_SPARKLE],
    [31, 13, LARGE_SPARKLE],
    [22, 25, SMALL_SPARKLE],
  ],
  4: [
    [9, 14, SMALL_SPARKLE],
    [34, 20, LARGE_SPARKLE],
    [21, 9, SMALL_SPARKLE],
  ],
};

/**
 * `rim` is the row where the body starts. The body fills rows 43 to 56, and `left` centres its 30
 * pixels on a surface of 48.
 */
const CHEST = { left: 9, width: 30, rim: 43, height: 14 };
/** How far the lid is open, by frame. */
const LID_OPEN = [0, 0.3, 0.65, 1, 1];
const GOLD_HEIGHTS = [2, 4, 5, 4, 5, 3, 5, 4, 2];

/** A metal band across the wood. Its first `lit` rows are highlighted. */
function chestBand(result: Surface, x: number, y: number, height: number, lit: number): void {
  result.rect(x, y, 4, height, "gold", (i, j) => (i === 3 ? 1 : i === 0 ? 4 : 3) + (j < lit ? 1 : 0));
}

/** The rounded upper edge of the lid: its first rows are shorter. */
const lidInset = (row: number) => (row === 0 ? 3 : row === 1 ? 1 : 0);

/** The front of the lid with its curved top. The further it opens, the less is visible. */
function closedLid(result: Surface, open: number, hinge: number): void {
  const { left, width } = CHEST;
  // Both parts shrink as the lid tips back. For openings of 0, 0.3 and 0.65, `front` is 8, 6 and 3
  // rows and `top` is 7, 6 and 5.
  const front = Math.round(8 * (1 - open));
  const top = Math.round(7 * (1 - open * 0.5));
  for (let row = 0; row < top; row++) {
    const inset = lidInset(row);
    result.rect(left + inset, hinge - front - top + row, width - 2 * inset, 1, "wood", (i) =>
      row === top - 1 ? 2 : i > width - 9 ? 4 : 5,
    );
  }
  result.rect(left, hinge - front, width, front, "wood", (i, j) =>
    j === 0 ? 4 : j === 4 ? 1 : i > width - 8 ? 2 : 3,
  );
  // The bands start one row below the upper edge, so `top - 1` lit rows end exactly where the
  // curve meets the front.
  for (const x of [left + 3, left + width - 7]) {
    chestBand(result, x, hinge - front - top + 1, top + front - 1, top - 1);
  }
  result.rect(left, hinge - 2, width, 2, "gold", (_, j) => (j ? 1 : 4));
}

/** The dark inside of the lid, leaning back. */
function openLid(result: Surface, hinge: number): void {
  const { left, width } = CHEST;
  const height = 13;
  for (let row = 0; row < height; row++) {
    const inset = lidInset(row);
    result.rect(left + inset, hinge - height + row, width - 2 * inset, 1, "wood", (i) => {
      if (row < 2 || i < 2) return 4;
      if (i > width - 2 * inset - 3) return 2;
      return row < 5 ? 0 : 1;
    });
  }
  result.rect(left + 3, hinge - height, width - 6, 1, "gold", 4);
  for (const x of [left + 5, left + width - 8]) {
    result.rect(x, hinge - height + 2, 3, height - 2, "gold", (i) => (i ? 1 : 2));
  }
}

/** The gap below the lid, with gold once it is wide enough. */
function chestInside(result: Surface, open: number, gap: number, isEmpty: boolean): void {
  const { left, width, rim } = CHEST;
  result.rect(left, rim - gap, width, gap, "oak", (i) => (i < 2 ? 4 : i >= width - 2 ? 2 : 0));
  // At an opening of 0.3 the gap has only 2 rows, so gold first shows at 0.65.
  if (open <= 0.5 || isEmpty) return;
  for (let x = 3; x < width - 4; x += 3) {
    // The cap keeps at least one dark row above the gold: in a gap of 4, heights of 4 and 5 become
    // 3.
    const height = Math.min(GOLD_HEIGHTS[Math.floor(x / 3 - 1)]!, gap - 1);
    result.rect(left + x, rim - height, 3, height, "gold", (i, j) => (j === 0 ? 5 : i === 2 ? 2 : 4));
  }
}

/** A chest in five frames. The lid opens, then gold and sparkles appear. */
export function chest(frame = 0, isEmpty = false): Surface {
  const result = new Surface(48, 64);
  const { left, width, rim, height } = CHEST;
  // The frame must be a whole number from 0 to 4. The `!` only satisfies the type checker, and an
  // undefined opening would turn the sizes below into NaN.
  const open = LID_OPEN[frame]!;
  const gap = Math.round(6 * open);
  if (open < 1) closedLid(result, open, rim - gap);
  else openLid(result, rim - gap);
  if (gap > 0) chestInside(result, open, gap, isEmpty);
  result.rect(left, rim, width, height, "wood", (i, j) =>
    j === 0 ? 5 : j === 7 ? 1 : i > width - 8 ? 2 : 3,
  );
  result.rect(left, rim, width, 2, "gold", (_, j) => (j ? 2 : 5));
  result.rect(left, rim + height - 2, width, 2, "gold", (_, j) => (j ? 1 : 3));
  for (const x of [left + 3, left + width - 7]) chestBand(result, x, rim, height, 1);
  const lock = [".5555.", "554443", "541143", ".4113.", "..33.."];
  // The closed lock sits 3 rows higher, across the seam of lid and body. The outline has to come
  // before the sparkles, which would otherwise get one too.
  result.stamp(left + 12, rim - (open ? 0 : 3), lock, "gold").outline();
  const sparkles = (!isEmpty && CHEST_SPARKLES[frame]) || [];
  for (const [x, y, rows] of sparkles) result.stamp(x, y, rows, "gold");
  return result.contact(26, 56, 18, 4);
}
