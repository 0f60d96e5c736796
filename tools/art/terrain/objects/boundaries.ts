/*
 * Draws barriers and passages such as fences, gates, walls and stairs. The exported functions take
 * no arguments and return a new surface, built up from back to front, because later shapes paint
 * over earlier ones. Towards the end comes the outline, which follows the silhouette so far, and
 * after it the parts that should have none, such as grass and the shadow on the ground. `rail` and
 * `fencePost` paint on the surface they are given, so the fence pieces share one look.
 */
import { corners } from "../corners";
import { Surface } from "../surface";
import { stones } from "./facade";
import { foliage } from "./foliage";

export function barricade(): Surface {
  const result = new Surface(96, 64);
  for (const x of [8, 30, 52, 74]) {
    result.line(x, 54, x + 14, 8, "wood", 2, 7).line(x, 53, x + 14, 7, "wood", 4, 4);
    result.poly(
      [
        [x + 11, 10],
        [x + 18, 0],
        [x + 21, 12],
      ],
      "bone",
      (px) => (px < x + 16 ? 5 : 3),
    );
  }
  for (const y of [24, 40]) {
    // Every 29 pixels, two columns are one level darker, like a joint in the plank.
    result.rect(2, y, 92, 8, "wood", (i, j) => [5, 5, 4, 4, 3, 3, 2, 1][j]! - (i % 29 < 2 ? 1 : 0));
    for (const x of [16, 40, 62, 84]) result.rect(x, y - 1, 4, 10, "bone", (i) => [5, 4, 3, 2][i]);
  }
  return result.outline().floorShadow(6, 56, 88, 6);
}

/** Two pillars and a lintel, wide enough to walk through. */
export function stoneArch(): Surface {
  const result = new Surface(128, 128);
  for (const x of [8, 94]) {
    stones(result, x, 40, 26, 76, "stone", x);
    result.shade(x + 19, 40, 7, 76, -1);
    result.rect(x - 3, 108, 32, 10, "stone", (_, j) => [6, 5, 4, 4, 3, 3, 3, 2, 1, 0][j]);
    result.rect(x - 3, 36, 32, 6, "stone", (_, j) => [6, 5, 4, 3, 2, 0][j]);
  }
  for (let y = 4; y < 60; y++) {
    for (let x = 6; x < 122; x++) {
      // The ring lies between two ellipses with different centers, so it is about 19 pixels thick
      // at the top and 27 at the sides. Below row 44 the pillars take over.
      const outer = Math.hypot((x - 63.5) / 58, (y - 44) / 38);
      const inner = Math.hypot((x - 63.5) / 32, (y - 50) / 25);
      if (outer > 1 || inner < 1 || y > 44) continue;
      const angle = Math.atan2(y - 48, x - 63.5);
      // Angles above the center are negative, hence the absolute value. A joint follows every 1 /
      // 5.2 radians, about 11 degrees.
      const joint = Math.abs((angle * 5.2) % 1) < 0.11;
      result.put(x, y, "stone", joint ? 1 : outer > 0.93 ? 6 : inner < 1.1 ? 2 : x > 90 ? 3 : 4);
    }
  }
  result.poly(corners("56,4 72,4 69,26 59,26"), "stone", (x, y) => (y < 6 ? 6 : x < 60 ? 5 : x > 68 ? 2 : 4));
  result.stamp(61, 11, ["..5..", ".565.", "56665", ".565.", "..5.."], "cyan");
  // The ivy gets its own surface so that it can have a different outline and cover the arch, which
  // is outlined first.
  const ivy = new Surface(128, 128);
  foliage(
    ivy,
    [
      [14, 44, 9],
      [10, 58, 7],
      [18, 32, 7],
      [14, 72, 5],
      [106, 28, 8],
      [116, 40, 6],
    ],
    "leaf",
    4,
    { bias: 0.3 },
  );
  result.outline().blit(ivy.outline({ lit: 1, dark: 1 }), 0, 0);
  return result.contact(24, 116, 20, 5).contact(110, 116, 18, 5);
}

export function ironGate(): Surface {
  const result = new Surface(128, 96);
  for (const x of [6, 100]) {
    stones(result, x, 22, 22, 66, "stone", x);
    result.shade(x + 16, 22, 6, 66, -1);
    result.rect(x - 3, 16, 28, 7, "stone", (_, j) => [6, 5, 5, 4, 3, 2, 0][j]);
    result.ball(x + 11, 11, 6, 6, "stone", (a, b) => (a + b < -0.4 ? 6 : a + b > 0.6 ? 2 : 4));
  }
  for (let x = 31; x < 98; x += 7) {
    const leaf = Math.abs(x + 1 - 64);
    // Bars get shorter away from the middle: the one at x 59 starts at row 25, the outermost at x
    // 31 starts at row 35. Their lower ends are level.
    const top = 24 + Math.round(leaf * 0.35);
    result.rect(x, top, 3, 84 - top, "steel", (i) => [4, 2, 0][i]);
    result.stamp(x - 1, top - 4, ["..5..", ".543.", "..2.."], "steel");
  }
  for (const y of [44, 76]) result.rect(28, y, 72, 4, "steel", (_, j) => [4, 3, 2, 0][j]);
  result.rect(62, 28, 4, 56, "steel", (i) => [3, 2, 1, 0][i]);
  return result.outline().floorShadow(6, 88, 120, 5);
}

export function crypt(): Surface {
  const result = new Surface(96, 96);
  stones(result, 8, 34, 80, 52, "stone", 3);
  result.shade(74, 34, 14, 52, -1);
  // The darker courses fall on rows 11, 19 and 27.
  result.poly(corners("2,34 48,6 94,34"), "slab", (x, y) => (x < 48 ? 5 : 3) - ((y + 60) % 8 === 7 ? 2 : 0));
  result.rect(2, 33, 92, 6, "stone", (_, j) => [6, 5, 4, 3, 2, 0][j]);
  result.rect(30, 48, 36, 38, "stone", (i, j) => (i < 4 || j < 4 ? 5 : i > 31 ? 2 : 1));
  result.rect(34, 52, 28, 34, "night", (_, j) => (j > 26 ? 2 : 0));
  for (let step = 0; step < 3; step++) result.rect(34 + step, 78 + step * 3, 28 - 2 * step, 2, "slab", 3);
  result.ball(48, 24, 6, 6, "stone", (a, b) => (a + b < 0 ? 6 : 3));
  result.rect(46, 20, 4, 9, "slab", 1).rect(44, 22, 8, 3, "slab", 1);
  result.outline();
  result
    .stamp(8, 82, ["4..5..4.", ".44.44..", "21212121"], "turf")
    .stamp(76, 82, ["4..5..4.", ".44.44..", "21212121"], "turf");
  return result.contact(51, 87, 43, 6);
}

export function brokenWall(): Surface {
  const result = new Surface(96, 64);
  const heights = [40, 42, 36, 38, 26, 20, 24, 14, 10, 18, 12, 8];
  stones(result, 4, 14, 88, 42, "stone", 2);
  for (let x = 0; x < 96; x++) {
    // Twelve heights of 7.4 columns each span the wall from x 4. At x 50 the index is 6 and the
    // height 24. Outside the list the height is 0, so the column is cleared and gets no light cap.
    const height = heights[Math.floor((x - 4) / 7.4)] ?? 0;
    for (let y = 0; y < 56 - height; y++) result.clear(x, y);
    for (let y = 56 - height; y < 60 - height && height > 0; y++) result.put(x, y, "stone", 5);
  }
  for (const [x, y] of [
    [68, 50],
    [80, 53],
    [58, 54],
  ] as const) {
    result.rect(x, y, 9, 6, "stone", (i, j) => (j === 0 || i === 0 ? 5 : j === 5 ? 1 : 3));
  }
  result.outline();
  result
    .stamp(8, 53, ["4..5..4.", ".44.44..", "21212121"], "turf")
    .stamp(40, 53, ["4..5", ".44.", "2121"], "turf");
  return result.floorShadow(8, 57, 84, 5);
}

const rail = (target: Surface, x: number, y: number, w: number) =>
  target.rect(x, y, w, 4, "wood", (_, j) => [5, 4, 2, 1][j]);

function fencePost(target: Surface, x: number): void {
  target.rect(x, 5, 7, 23, "wood", (i, j) => (j < 2 ? 5 : [5, 4, 4, 3, 3, 2, 1][i]));
  // Clearing the two top corners rounds the post.
  target.clear(x, 5);
  target.clear(x + 6, 5);
}

/** Three cells of fence that continue at both ends. */
export function fenceRun(): Surface {
  const result = new Surface(96, 32);
  for (const y of [10, 19]) rail(result, 0, y, 96);
  for (const x of [12, 44, 76]) fencePost(result, x);
  result.outline();
  // After the outline, the end columns are painted again as plain rail, so that a piece beside
  // this one continues it without a dark seam.
  for (const y of [10, 19])
    for (const x of [0, 95]) result.rect(x, y, 1, 4, "wood", (_, j) => [1, 4, 2, 0][j]);
  return result.floorShadow(0, 28, 96, 3, 1);
}

export function singlePost(): Surface {
  const result = new Surface(32, 32);
  fencePost(result, 12);
  return result.outline().contact(18, 27, 7, 3);
}

export function farmGate(): Surface {
  const result = new Surface(64, 64);
  for (const x of [2, 54]) {
    result.rect(x, 18, 8, 42, "wood", (i, j) => (j < 2 ? 6 : [5, 5, 4, 4, 3, 3, 2, 1][i]));
  }
  for (const y of [28, 38, 48]) rail(result, 9, y, 46);
  result.line(12, 50, 50, 28, "wood", 4, 3);
  result.rect(30, 26, 5, 28, "wood", (i) => [5, 4, 3, 2, 1][i]).rect(49, 38, 5, 3, "steel", 4);
  return result.outline().floorShadow(4, 59, 58, 4);
}

export function stairsDown(): Surface {
  const result = new Surface(96, 96);
  // Each course is 12 rows high and shifts its joints by 9: they are at columns 0, 21 and so on in
  // the first course, and at 12, 33 and so on in the second.
  result.rect(6, 10, 84, 78, "stone", (i, j) =>
    i < 2 || j < 2
      ? 6
      : i > 81 || j > 75
        ? 1
        : (i + Math.floor(j / 12) * 9) % 21 === 0 || j % 12 === 11
          ? 2
          : 4,
  );
  result.rect(16, 18, 64, 70, "night", 0);
  // The steps go up the picture while they get narrower and darker. The first is 64 wide at level
  // 5, the seventh 52 wide at level 0.8.
  for (let step = 0; step < 7; step++) {
    const y = 78 - step * 10;
    const level = 5 - step * 0.7;
    result.rect(16 + step, y, 64 - 2 * step, 10, "slab", (_, j) =>
      j < 2 ? level + 1 : j < 6 ? level : level - 2,
    );
  }
  return result.outline();
}
