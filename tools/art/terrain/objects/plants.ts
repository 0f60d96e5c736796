/*
 * Draws small ground and water plants, each on a fresh 32 by 32 px surface that the caller owns.
 * Bushes, flowers and grass take their positions from a seeded scatter, reeds choose between two
 * fixed layouts, and the lily pads do not vary. Drawing order carries the depth: shadows and stems
 * go first, and what lies in front comes last.
 */
import type { Paint } from "../../drawing/paints";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { type Blob, foliage } from "./foliage";

/**
 * The circles overlap and span columns 3 to 29 and rows 5 to 28, which leaves a margin on the
 * canvas for the outline.
 */
const BUSH: readonly Blob[] = [
  [11, 17, 8],
  [21, 17, 8],
  [16, 13, 8],
  [16, 20, 8],
];

export function bush(seed = 1, ramp: Paint = "leaf", berries?: Paint): Surface {
  const result = new Surface(32, 32);
  foliage(result, BUSH, ramp, seed, { bias: 0.2 });
  result.outline();
  if (berries) {
    // The offset 4, 7 moves the 24 by 16 field over the foliage. The level test skips spots that
    // are too dark for a berry.
    for (const { x, y } of scatter(24, 16, 6, seed + 4, { wrap: false })) {
      if (result.level(x + 4, y + 7) > 1) result.stamp(x + 4, y + 7, ["54", "42"], berries);
    }
  }
  return result.contact(18, 26, 13, 4);
}

/** Three blossoms. "x" is the golden center. */
const BLOSSOMS = [
  [".5.", "5x5", ".4."],
  ["55", "54"],
  [".5.", "5x4"],
];

export function flowers(seed: number, ramp: Paint = "pink"): Surface {
  const result = new Surface(32, 32);
  const ok = (x: number, y: number) => Math.hypot(x - 13, (y - 12) * 1.2) < 12;
  for (const { x, y, r } of scatter(26, 24, 7, seed, { wrap: false, ok })) {
    result.stamp(x + 2, y + 4, ["..2", "2.3", ".21"], "turf");
    // Stamped two rows above the stem, so the blossom hides the stem's top.
    result.stamp(x + 2, y + 2, BLOSSOMS[Math.floor(r * 9) % 3]!, ramp, { x: ["gold", 4] });
  }
  return result;
}

const WIDE_TUFT = ["5...5..", ".4.5..4", ".44.44.", ".24242.", "..121.."];
const SLIM_TUFT = ["..5..", "5.4.5", ".444.", ".242.", "..1.."];

export function tallgrass(seed: number): Surface {
  const result = new Surface(32, 32);
  // Top to bottom, so nearer tufts overlap those behind.
  for (const { x, y, r } of scatter(24, 20, 6, seed, { wrap: false }).sort((a, b) => a.y - b.y)) {
    result.stamp(x + 1, y + 3, r < 0.5 ? WIDE_TUFT : SLIM_TUFT, "turf");
  }
  return result;
}

export function lily(): Surface {
  const result = new Surface(32, 32);
  for (const [x, y, radius] of [
    [10, 12, 5],
    [20, 18, 6],
    [12, 23, 4],
  ] as const) {
    // The shadow on the water must come before the leaf that covers most of it.
    result.ball(x + 1, y + 1, radius, radius * 0.65, "water", 1);
    result.ball(x, y, radius, radius * 0.65, "leaf", (a, b) => (b > 0.45 ? 3 : a + b < -0.5 ? 5 : 4));
    result.line(x, y, x + radius, y - 1, "water", 2);
  }
  return result.stamp(18, 13, [".5.5.", "54645", ".454."], "pink");
}

/** Position, height and bend of a stalk. */
type Stalk = readonly [x: number, height: number, bend: number];

const FULL_REEDS: readonly Stalk[] = [
  [5, 12, -2],
  [8, 18, -1],
  [12, 23, 0],
  [16, 16, 0],
  [19, 21, 1],
  [23, 13, 2],
  [26, 9, 3],
];
const SPARSE_REEDS: readonly Stalk[] = [
  [6, 20, -1],
  [10, 14, -1],
  [15, 24, 1],
  [19, 17, 1],
  [22, 9, 3],
];

/** Reeds in shallow water. The tall ones have a seed head. */
export function reeds(seed = 0): Surface {
  const result = new Surface(32, 32);
  result.rect(4, 29, 23, 1, "water", 5);
  result.rect(8, 30, 15, 1, "water", 1);
  for (const [x, height, bend] of seed % 2 ? SPARSE_REEDS : FULL_REEDS) {
    const foot = 29 - (x % 3);
    // Dark line first, then a light one beside it that ends two rows lower; together they give a
    // lit, tapering stalk.
    result.line(x, foot, x + bend, foot - height, "turf", 1);
    result.line(x + 1, foot, x + 1 + bend, foot + 2 - height, "turf", 4);
    // Heights above 17 get the head: three stalks in the full layout, two in the sparse one.
    if (height > 17) result.rect(x + bend - 1, foot - 1 - height, 3, 6, "wood", (i) => [4, 3, 1][i]);
  }
  return result;
}
