/*
 * Paints the sprites of a street scene (a well, a fence, a lamp and a banner) onto pixel surfaces,
 * back to front, so later shapes cover earlier ones. The number that goes with a paint is its
 * tone, and higher tones are lighter. Rectangle callbacks get offsets inside the rectangle,
 * polygon callbacks get surface positions. The outline is drawn once the object is complete, and
 * the shadow on the ground follows it.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { drum } from "./shapes";

/**
 * Column of the shaft's axis and row of the rim's centre. The shaft's stones, rim, joints and
 * water are placed from these two.
 */
const WELL_MIDDLE = 31;
const WELL_RIM = 48;

/** The round shaft of a well: curved rows of stones, the rim, and dark water. */
function wellShaft(): Surface {
  const result = new Surface(64, 80);
  drum(result, WELL_MIDDLE, WELL_RIM, 23, 17, 8, "stone");
  for (let y = WELL_RIM; y < 74; y++) {
    for (let x = 0; x < 64; x++) {
      const across = (x + 0.5 - WELL_MIDDLE) / 23;
      if (!result.solid(x, y)) continue;
      // Lifting the ends of each row by up to 8 pixels makes the rows sag in the middle, like
      // courses on a cylinder. Row 0 begins at y 48 in the middle, but would begin at y 40 at the
      // edge. Since y starts at 48, height is never negative.
      const height = y - 8 * Math.sqrt(Math.max(0, 1 - across * across)) - 40;
      const row = Math.floor(height / 6);
      // The arcsine turns the position across into an angle, so stones get narrower towards the
      // sides. The clamp prevents NaN outside the radius, odd rows shift by half a stone, and the
      // 20 keeps the stone numbers positive.
      const place = Math.asin(Math.max(-1, Math.min(1, across))) * 4.2 + (row & 1 ? 0.5 : 0) + 20;
      const stone = Math.floor(place);
      const top = ((height % 6) + 6) % 6;
      if (top < 1 || place - stone < 0.12) result.add(x, y, -2);
      else if (top < 2) result.add(x, y, 1);
      else if (hashUnit(stone, row, 4) < 0.25) result.add(x, y, -1);
    }
  }
  // The ellipses shrink from rim to hollow to water, so the order matters: each leaves a ring of
  // the one before it. The joints must come before the hollow, as they start at its edge.
  result.ball(WELL_MIDDLE, WELL_RIM, 24, 9.5, "stone", (a, b) => (b > 0.55 || a >= 0 ? 4 : 5));
  for (let joint = 0; joint < 14; joint++) {
    const angle = (joint / 14) * 6.283;
    const [x, y] = [Math.cos(angle), Math.sin(angle)];
    result.line(WELL_MIDDLE + x * 18, WELL_RIM + y * 6.5, WELL_MIDDLE + x * 23, WELL_RIM + y * 9, "stone", 2);
  }
  result.ball(WELL_MIDDLE, WELL_RIM, 18, 6.3, "stone", (_, b) => (b < -0.2 ? 1 : 0));
  result.ball(WELL_MIDDLE, 50.5, 15, 3.6, "water", (_, b) => (b < -0.3 ? 0 : 1));
  return result.rect(24, 50, 7, 1, "water", 4);
}

/** The rope on its beam, with the bucket. */
function wellWinch(result: Surface): void {
  result.rect(9, 31, 45, 4, "wood", (_, j) => [5, 3, 2, 1][j]);
  result.rect(26, 30, 11, 6, "bone", (i, j) => (i % 3 === 2 ? 1 : j < 2 ? 4 : 3));
  result.rect(31, 36, 1, 6, "bone", 3);
  result.rect(27, 41, 9, 8, "wood", (i, j) => (j === 2 ? 1 : [2, 4, 4, 3, 3, 3, 2, 2, 1][i]));
  result.rect(27, 43, 9, 1, "steel", 3);
  result.line(27, 40, 31, 37, "steel", 3).line(35, 40, 31, 37, "steel", 2);
}

function wellRoof(result: Surface): void {
  for (let y = 6; y < 28; y++) {
    // The eaves widen by 0.22 pixels per row on each side. The last row, y 27, covers x 4 to 58,
    // exactly the width of the board below.
    const flare = (y - 6) * 0.22;
    for (let x = Math.round(9 - flare); x < 54 + flare; x++) {
      let level = y < 9 ? [1, 5, 4][y - 6]! : smallShingle(x, y - 9);
      if (54 + flare - x < 12) level--;
      if (x - 9 + flare < 2) level = Math.max(level, 4);
      result.put(x, y, "red", level);
    }
  }
  result.rect(4, 28, 55, 2, "wood", (_, j) => (j ? 0 : 3));
}

/** Roof tiles six pixels high, for small roofs. */
function smallShingle(x: number, y: number): number {
  // Odd rows shift by half a tile. At x 12, y 6 the row is 1 and left is (12 + 4) % 8 = 0, which
  // gives a joint.
  const row = Math.floor(y / 6);
  const left = (x + (row & 1 ? 4 : 0)) % 8;
  const top = y % 6;
  if (top === 5) return 1;
  if (left === 0 || top === 0) return 2;
  return top === 4 ? 4 : 3;
}

export function well(): Surface {
  const result = new Surface(64, 80);
  const posts = (top: number, height: number) => {
    for (const x of [11, 48]) result.rect(x, top, 4, height, "wood", (i) => [4, 3, 2, 1][i]);
  };
  // The posts are painted twice: the shaft hides their lower part, then the second pass brings
  // them back in front of the rim down to row 47.
  posts(22, 34);
  result.blit(wellShaft(), 0, 0);
  posts(26, 22);
  wellWinch(result);
  wellRoof(result);
  return result.shade(11, 30, 42, 3, -1).outline().contact(35, 68, 27, 9);
}

/** A fence that continues toward the background: a rail seen from its end, and a post. */
export function fenceAhead(): Surface {
  const result = new Surface(32, 48);
  result.rect(14, 0, 5, 48, "wood", (i) => [5, 4, 3, 2, 1][i]);
  result.rect(13, 17, 7, 25, "wood", (i, j) => {
    if (j === 0) return 5;
    return j < 3 ? [5, 5, 5, 5, 4, 4, 3][i] : [4, 4, 3, 3, 3, 2, 1][i];
  });
  result.clear(13, 17);
  result.clear(19, 17);
  result.line(16, 27, 16, 34, "wood", 2).outline();
  return result.floorShadow(20, 0, 3, 48, 0).floorShadow(23, 0, 1, 48, 48);
}

/** A street lamp. Without `lit`, its glass is dark. */
export function lamp(lit = true): Surface {
  // Only the paint depends on `lit`; the tones stay the same.
  const glass: Paint = lit ? "gold" : "panel";
  const result = new Surface(32, 80);
  result.rect(14, 22, 4, 50, "steel", (i) => [3, 2, 1, 0][i]);
  result.rect(11, 68, 10, 5, "steel", (i, j) => (j === 0 ? 4 : 2 - (i > 6 ? 1 : 0)));
  result.poly(corners("9,9 23,9 20,22 12,22"), glass, (x, y) => (x < 11 || x > 20 ? 3 : y < 13 ? 4 : 5));
  result.rect(15, 10, 2, 12, glass, 6);
  result.poly(corners("6,9 16,2 26,9"), "steel", (x) => (x < 15 ? 3 : 1));
  result.rect(10, 21, 12, 2, "steel", (_, j) => (j ? 1 : 3));
  return result.outline().contact(18, 72, 9, 3);
}

const BANNER_STAR = [
  "....55....",
  "...5445...",
  "5555445555",
  ".54444443.",
  "..544443..",
  "..544443..",
  ".544..443.",
  ".54....43.",
  ".5......3.",
];

/** A hanging cloth with a pointed golden hem. Its folds move from frame to frame. */
export function banner(ramp: Paint = "blue", frame = 0): Surface {
  const result = new Surface(32, 64);
  result.rect(3, 4, 26, 3, "gold", (_, j) => [5, 3, 1][j]);
  result.ball(3, 5.5, 2.5, 2.5, "gold", 4).ball(29, 5.5, 2.5, 2.5, "gold", 3);
  for (let x = 6; x < 26; x++) {
    const fold = Math.sin((x + frame * 3) * 0.55);
    // The bottom edge falls from row 46 at x 6 to 55 at x 15 and 16, then rises again, which makes
    // the point.
    const end = 46 + (x < 16 ? x - 6 : 25 - x);
    for (let y = 7; y < end; y++) {
      const isHem = y > end - 4 || x < 8 || x > 23;
      result.put(x, y, ramp, isHem ? 0 : fold > 0.55 ? 4 : fold < -0.55 ? 2 : 3);
    }
    // Must follow the cloth, whose last three rows it covers.
    for (let y = end - 3; y < end; y++) result.put(x, y, "gold", fold > 0 ? 4 : 3);
    if (x === 7 || x === 24) for (let y = 7; y < end - 2; y++) result.put(x, y, "gold", 3);
  }
  return result.stamp(11, 18, BANNER_STAR, "gold").outline();
}
