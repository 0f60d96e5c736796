/*
 * Paints street objects, mostly from rectangles, with drum, box, foliage and the trough from the
 * station for larger forms. Objects with several parts paint each part on its own surface, outline
 * it and blit it, so that the order of the blits decides what stands in front. Striped surfaces
 * use two passes over the same rectangle, where each pass answers null for the stripes of the
 * other. Shadows on the ground are added at the end, after the outlines.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { foliage } from "./foliage";
import { box, drum } from "./shapes";
import { trough } from "./station";

/** Objects on the streets of a modern town. */

/** A park bench between two tubs of flowers. */
export function parkBench(paint: Paint): Surface {
  const result = new Surface(96, 64);
  // The bench has its own surface because the tubs are placed over its picture later and need
  // outlines of their own.
  const seat = new Surface(96, 64);
  for (const x of [25, 68]) seat.rect(x, 22, 3, 36, "steel", (i, j) => (j > 22 ? 3 : 4) - i);
  // The dark joint moves from slat to slat, since y enters the sum: it lies at columns 18 and 47
  // on the first, 3 and 32 on the second and 17 and 46 on the third.
  for (const y of [23, 28, 33])
    seat.rect(23, y, 50, 4, paint, (i, j) => [6, 4, 3, 1][j]! - ((i + y * 3) % 29 < 1 ? 1 : 0));
  // Nine rows make three boards: the levels 2, 2 and 1 are the shaded front edges that separate
  // them.
  seat.rect(22, 38, 52, 9, paint, (_, j) => [6, 5, 5, 2, 5, 5, 2, 4, 1][j]);
  for (const x of [23, 70]) seat.rect(x, 36, 3, 4, "steel", (_, j) => 6 - j).rect(x, 47, 3, 12, "steel", 3);
  result.blit(seat.outline(), 0, 0).floorShadow(24, 57, 48, 4);
  for (const x of [1, 75]) {
    const tub = new Surface(96, 64);
    box(tub, x, 38, 20, 6, 15, "pave");
    const flowers = new Surface(96, 64);
    foliage(
      flowers,
      [
        [x + 10, 30, 9],
        [x + 6, 35, 7],
        [x + 14, 35, 7],
      ],
      "leaf",
      6,
      { bias: 0.35 },
    );
    // The tub goes first and the flowers second, so that the leaves hang over the rim. The
    // blossoms are then stamped on top without an outline.
    result.blit(tub.outline(), 0, 0).blit(flowers.outline(), 0, 0);
    for (const [i, j] of [
      [5, 30],
      [11, 25],
      [14, 33],
      [8, 37],
    ] as const)
      result.stamp(x + i, j, ["5.", "45"], i % 2 ? "ruby" : "gold");
  }
  return result.contact(12, 60, 11, 3).contact(86, 60, 11, 3);
}

/** A bin under a small hood, with a flap. */
export function litterBin(paint: Paint): Surface {
  const result = new Surface(32, 64);
  drum(result, 16, 27, 11, 28, 4, paint);
  for (let x = 7; x < 26; x += 4) result.shade(x, 36, 1, 18, -1);
  // The hood is 1 pixel wider on each side than the bin and one level lighter through base 4. The
  // bulge of 0 is written out only to reach that last parameter.
  drum(result, 16, 20, 12, 8, 4, paint, 0, 4);
  // The ellipse closes the hood at the top, and the dark slot below it is the flap.
  result
    .ball(16, 20, 12, 5, paint, (a, b) => (a + b < 0 ? 6 : 5))
    .rect(9, 26, 14, 5, "night", (_, j) => (j === 0 ? 0 : 1));
  result.rect(12, 40, 8, 8, "bone", (i, j) =>
    i === 3 || i === 4 || (j === 2 && i > 1 && i < 6) ? null : j === 0 ? 5 : null,
  );
  return result.outline().contact(18, 58, 14, 4);
}

/**
 * A lamp post with a short arm to each side and a light under both ends.
 */
export function streetLight(paint: Paint): Surface {
  const result = new Surface(32, 96);
  // The thicker sleeve at the bottom follows the pole and covers it. The foot plate in turn covers
  // the last rows of the sleeve.
  result
    .rect(14, 10, 4, 80, paint, (i) => [5, 4, 2, 1][i])
    .rect(12, 74, 8, 16, paint, (i) => [5, 5, 4, 4, 3, 2, 2, 1][i]);
  result.rect(10, 88, 12, 4, paint, (_, j) => [5, 4, 2, 1][j]);
  result.rect(5, 7, 22, 5, paint, (i, j) => (j === 0 ? 6 : j === 4 ? 1 : i > 17 ? 2 : 4));
  // Both lights hang directly below the arm, whose last row is 11, and fade downwards from level 6
  // to 4.
  result.rect(6, 12, 7, 3, "gold", (_, j) => 6 - j).rect(19, 12, 7, 3, "gold", (_, j) => 6 - j);
  return result.outline({ lit: 1 }).contact(18, 91, 9, 3);
}

/**
 * A post with two name boards that are shifted against each other, the upper to the left and the
 * lower to the right.
 */
export function streetSign(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result.rect(30, 6, 4, 54, "steel", (i) => [6, 4, 3, 1][i]);
  for (const [x, y, width] of [
    [3, 10, 48],
    [14, 26, 47],
  ] as const) {
    // The border is equally light on all four sides, unlike most edges here, because it is a
    // painted frame and not a lit edge.
    result.rect(x, y, width, 12, paint, (i, j) =>
      i === 0 || j === 0 || i === width - 1 || j === 11 ? 6 : j > 8 ? 2 : 3,
    );
  }
  result.outline();
  for (const [x, y, letters] of [
    [8, 14, [6, 3, 5, 4, 7]],
    [19, 30, [4, 6, 3, 6, 4]],
  ] as const) {
    // The type is needed: `as const` makes x the literal 8 or 19, and the sum below could not be
    // assigned to that.
    let left: number = x;
    for (const width of letters) {
      // Letters are hinted at with a left stem, a bar in the second row and a right stem with a
      // gap. The five widths and gaps of the upper board take 33 pixels, from x 8 to 40.
      result.rect(left, y, width, 4, "bone", (i, j) =>
        j === 1 || i === 0 || (i === width - 1 && j !== 2) ? 6 : null,
      );
      left += width + 2;
    }
  }
  return result.contact(34, 60, 8, 3);
}

/** Cones and a striped barrier around a hole. */
export function roadworks(paint: Paint): Surface {
  const result = new Surface(64, 32);
  result.ball(32, 26, 18, 4.5, "night", (a, b) => (Math.hypot(a, b) > 0.75 ? 2 : 0));
  const barrier = new Surface(64, 32);
  for (const x of [14, 46]) barrier.rect(x, 8, 4, 20, "steel", (i) => 5 - i);
  // The first pass paints the light stripes and the whole lower edge; the second adds the coloured
  // stripes and covers its share of that edge. The order matters for the last row, which both
  // passes touch.
  barrier
    .rect(9, 7, 46, 9, "bone", (i, j) => (j === 8 ? 2 : (i + j) % 14 < 7 ? null : 6))
    .rect(9, 7, 46, 9, paint, (i, j) => ((i + j) % 14 < 7 ? (j === 0 ? 6 : j === 8 ? 2 : 4) : null));
  barrier.ball(16, 4, 3, 3, "gold", (a, b) => (a + b < 0 ? 6 : 4));
  result.blit(barrier.outline(), 0, 0);
  for (const x of [5, 58]) {
    const cone = new Surface(64, 32);
    for (let row = 0; row < 17; row++) {
      // The cone widens by 0.4 per row in total: half is 0.8 at the tip and 4 in the last row,
      // which gives widths of 2.6 and 9. The limits for light and shade grow with it, so the
      // shading keeps its proportions.
      const half = 0.8 + row * 0.2;
      cone.rect(x - half, 11 + row, half * 2 + 1, 1, row > 6 && row < 11 ? "bone" : "ember", (i) =>
        i < half * 0.8 ? 5 : i > half * 1.4 ? 2 : 3,
      );
    }
    // The foot reaches 5 pixels to either side. With cones at x 5 and 58 it just fits, from column
    // 0 to column 63.
    cone.rect(x - 5, 28, 11, 3, "ember", (_, j) => 4 - j);
    result.blit(cone.outline(), 0, 0);
  }
  return result;
}

/** A bowl of concrete with a shrub and flowers. */
export const streetPlanter = (paint: Paint) => trough(paint, "pave", "pave");

/** A wire fence between posts, with a hole in the middle. */
export function chainLinkFence(paint: Paint): Surface {
  const result = new Surface(96, 64);
  for (let y = 12; y < 56; y++) {
    // Half the width of the hole in this row. Above y 22 the value -1 skips nothing. The hole then
    // opens downwards, with 5 at y 22 and 9 at y 30, and the remainder makes its edge ragged.
    const hole = y < 22 ? -1 : 9 + ((y * 7) % 5) - Math.max(0, 30 - y);
    for (let x = 0; x < 96; x++) {
      if (Math.abs(x - 48) < hole) continue;
      // The two remainders give the wires of both directions. Adding 96 keeps the second from
      // going negative, where % would return negative values; as a multiple of 6 it does not move
      // the pattern.
      const [a, b] = [(x + y) % 6, (x - y + 96) % 6];
      if (a === 0 || b === 0) result.put(x, y, paint, a === 0 ? 4 : 3);
    }
  }
  // Two loose wires hang along the edges of the hole.
  result.line(38, 30, 33, 48, paint, 5).line(58, 30, 64, 46, paint, 4);
  result.rect(0, 9, 96, 4, paint, (_, j) => [6, 4, 3, 1][j]);
  // The posts are painted after the mesh and the rail and hide their ends. The caps are 1 pixel
  // wider on each side.
  for (const x of [3, 88]) {
    result.rect(x, 4, 6, 56, paint, (i) => [6, 5, 4, 3, 2, 1][i]);
    result.rect(x - 1, 2, 8, 4, paint, (_, j) => [6, 5, 3, 1][j]);
  }
  // Two separate shadows leave the ground below the hole free.
  return result.floorShadow(2, 57, 30, 4).floorShadow(64, 57, 32, 4);
}

/**
 * A large waste container on wheels, with two lids and rubbish on top.
 */
export function dumpster(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // The wheels come before the body, which covers their upper halves down to y 56.
  for (const x of [10, 48]) result.ball(x, 57, 4, 4, "night", (a, b) => (a + b < 0 ? 3 : 1));
  // Vertical ribs repeat every 14 pixels as a dark column with a light one to its right, for
  // example at x 20 and 21.
  result.poly(corners("3,28 61,28 57,56 7,56"), paint, (x, y) =>
    y > 52 ? 1 : x > 51 ? 2 : x % 14 === 6 ? 1 : x % 14 === 7 ? 5 : 3,
  );
  for (const x of [3, 33])
    result.poly(
      [
        [x, 27],
        [x + 3, 15],
        [x + 25, 15],
        [x + 28, 27],
      ],
      "night",
      (_, y) => (y === 15 ? 6 : y > 25 ? 2 : 4),
    );
  // The rim hides the lower edges of both lids. The outline follows here, so that it joins body,
  // lids and wheels into one shape.
  result.rect(1, 27, 62, 4, paint, (_, j) => [6, 4, 3, 1][j]).outline();
  // The rubbish lies on the lids and would blend into them without its own outline, since the bag
  // has the same paint.
  const rubbish = new Surface(64, 64);
  rubbish
    .ball(20, 14, 9, 7, "night", (a, b) => (a + b < -0.5 ? 6 : a > 0.4 ? 2 : 3))
    .rect(18, 5, 4, 4, "night", 4);
  rubbish.rect(36, 9, 17, 10, "wood", (i, j) => (i === 0 || j === 0 ? 6 : i === 16 ? 1 : j === 4 ? 3 : 4));
  result
    .blit(rubbish.outline(), 0, 0)
    .rect(24, 38, 15, 9, "bone", (i, j) => (j === 8 || i === 14 ? 3 : 5))
    .rect(27, 41, 9, 1, "night", 2)
    .rect(27, 44, 6, 1, "night", 2);
  return result.contact(34, 60, 29, 3);
}

/** Dumped trash: a mattress, bags and a television. */
export function dumpedRubbish(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // The order in this list is the depth: the mattress is at the back and the small bag at the
  // front. A new object belongs at the place that fits its distance.
  const things: ((thing: Surface) => void)[] = [
    (thing) =>
      thing
        .poly(corners("6,18 34,8 42,44 16,52"), "bone", (x, y) =>
          (x + y * 2) % 17 < 2 ? 3 : x < 12 ? 6 : y > 42 ? 3 : 5,
        )
        .line(12, 30, 38, 20, "blue", 4, 2),
    (thing) =>
      thing
        .ball(46, 44, 13, 11, "night", (a, b, _c, lit) => (lit > 0.75 ? 6 : ((a + b) * 6) % 2 > 1.6 ? 4 : 3))
        .rect(44, 31, 5, 5, "night", 5),
    (thing) => {
      // The front of the box begins at y 42, so the screen at 44 leaves a border above it. The two
      // antennas start at the back edge of the top and spread upwards.
      box(thing, 6, 36, 24, 6, 17, paint);
      thing
        .rect(9, 44, 15, 10, "night", (i, j) => (i === j || i + j === 13 ? 5 : 1))
        .line(16, 36, 9, 24, "steel", 5)
        .line(17, 36, 25, 26, "steel", 4);
    },
    (thing) =>
      thing
        .ball(34, 54, 9, 7, paint, (_a, _b, _c, lit) => (lit > 0.7 ? 5 : lit > 0.2 ? 3 : 2))
        .rect(33, 45, 3, 4, paint, 4),
  ];
  for (const draw of things) {
    // A fresh surface for each object limits the outline to that object, so that overlapping
    // things stay apart.
    const thing = new Surface(64, 64);
    draw(thing);
    result.blit(thing.outline(), 0, 0);
  }
  return result.contact(33, 57, 29, 5);
}

/** A square pillar with a band of warning paint and the number of the level. */
export function carParkPillar(paint: Paint): Surface {
  const result = new Surface(32, 96);
  // The sum of column and row multiples scatters a few dark specks over the concrete, in the same
  // places each time. The right side from column 18 on lies in shade.
  result.rect(5, 4, 22, 88, paint, (i, j) =>
    i === 0 || j === 0 ? 5 : i > 17 ? 2 : (i * 7 + j * 3) % 41 === 0 ? 2 : 4,
  );
  // Slanted warning stripes, 7 pixels of gold and 7 of dark. The gold darkens at column 18 like
  // the pillar below it, so that the band seems to run around the edge.
  result
    .rect(5, 62, 22, 22, "gold", (i, j) => ((i + j) % 14 < 7 ? (i > 17 ? 2 : 4) : null))
    .rect(5, 62, 22, 22, "night", (i, j) => ((i + j) % 14 < 7 ? null : 2));
  result.outline();
  // The sign comes after the outline and lies flat on the pillar.
  result.rect(9, 26, 14, 18, "blue", (i, j) => (i === 0 || j === 0 ? 5 : 3));
  result.stamp(12, 31, ["....5555", ".......5", "55..5555", "....5...", "....5555"], "bone");
  return result.contact(18, 90, 15, 4);
}

/**
 * Two square lamps side by side on a low bar with spread feet.
 */
export function floodlights(paint: Paint): Surface {
  const result = new Surface(64, 32);
  result.rect(8, 22, 48, 3, "steel", (_, j) => 5 - j * 2);
  for (const x of [12, 48])
    result.line(x, 22, x - 4, 29, "steel", 3, 2).line(x, 22, x + 5, 29, "steel", 2, 2);
  // The left lamp covers x 9 to 29 and the right one 34 to 54. Both overlap the bar, which starts
  // at 22, only through their outlines.
  for (const x of [9, 34]) {
    result
      .rect(x, 4, 21, 16, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 2))
      .rect(x + 2, 6, 17, 12, paint, (i, j) => (i > 4 && i < 12 && j > 2 && j < 9 ? 6 : 5));
    // The bars of the guard are painted over the glass and therefore have to follow it.
    for (const i of [7, 12]) result.rect(x + i, 6, 1, 12, "steel", 3);
  }
  return result.outline().contact(33, 29, 28, 2);
}

/** A ramp down between curbs, with arrows. */
export function carRamp(paint: Paint): Surface {
  const result = new Surface(96, 96);
  for (let y = 0; y < 96; y++) {
    // The ramp gets darker towards the bottom, from 4.4 in the first row through 2.7 in the middle
    // to about 1 in the last. Every sixth row is a groove one level darker that stops short of the
    // curbs.
    const level = 4.4 - (y / 96) * 3.4;
    result.rect(8, y, 80, 1, paint, (i) => (y % 6 === 5 && i > 4 && i < 75 ? level - 1 : level));
  }
  result.rect(8, 89, 80, 7, "night", 0);
  for (const top of [26, 58]) {
    // The two strokes move towards each other by one pixel per row, from x 36 and 55 to 47 and 44,
    // and so form a tip that points down the ramp. The lower arrow is darker, to match the falling
    // light.
    for (let row = 0; row < 12; row++)
      result
        .rect(36 + row, top + row + 8, 5, 2, "bone", top < 40 ? 5 : 3)
        .rect(55 - row, top + row + 8, 5, 2, "bone", top < 40 ? 5 : 3);
  }
  // The stripes of the curbs repeat every 16 pixels and lean with the sum of row and column. The
  // outer columns are lighter or darker to give the curb its edges.
  for (const x of [0, 88])
    result
      .rect(x, 0, 8, 96, "gold", (i, j) => ((j + i) % 16 < 8 ? (i === 0 ? 5 : i === 7 ? 1 : 4) : null))
      .rect(x, 0, 8, 96, "night", (i, j) => ((j + i) % 16 < 8 ? null : i === 0 ? 4 : 2));
  return result;
}
