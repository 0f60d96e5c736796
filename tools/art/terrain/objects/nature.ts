// Trees, bushes, flowers, stones. Foliage = balls give the light, leaf stamps give the texture.

import type { RampName } from "../../drawing/palette";
import { createRandom } from "../../drawing/random";
import { scatter } from "../scatter";
import { lightOn, Surface } from "../surface";

/** Centre and radius of one part of a crown. */
export type Blob = readonly [x: number, y: number, r: number];

// Leaf clusters, drawn like roof shingles from top to bottom. +: one step lighter, o: own tone, -: one darker.
const LEAVES = [
  [".+++.", "+ooo+", "ooooo", "-ooo-", ".---."],
  [".++..", "+ooo.", "ooooo", ".-oo-", "..--."],
  ["..++.", ".ooo+", "ooooo", "-oo-.", ".--.."],
];
/**
 * Stamps one cluster with its top left corner at x, y. Letters without a tone, such as ".", leave
 * the pixel below alone. Level 4 gives 5, 4 and 3 for "+", "o" and "-"; at level 2 or less "+"
 * gets no highlight, so shaded clusters stay quiet.
 */
function leafCluster(
  plant: Surface,
  x: number,
  y: number,
  rows: readonly string[],
  material: RampName,
  level: number,
) {
  const tones: Record<string, number> = { "+": level > 2 ? level + 1 : level, o: level, "-": level - 1 };
  rows.forEach((row, j) => {
    [...row].forEach((letter, i) => {
      const tone = tones[letter];
      if (tone !== undefined) plant.put(x + i, y + j, material, tone);
    });
  });
}

// blobs: [x, y, r]. Light = mix of the small ball's normal and that of the whole crown.
export function foliage(
  plant: Surface,
  blobs: readonly Blob[],
  material: RampName,
  seed: number,
  { step = 4, lo = 1, hi = 5, bias = 0 } = {},
) {
  // Bounding box of all the circles. Its centre and half sizes describe the crown as one big
  // ellipsoid for the second light term.
  let x0 = 1e9,
    x1 = 0,
    y0 = 1e9,
    y1 = 0;
  for (const [x, y, r] of blobs) {
    x0 = Math.min(x0, x - r);
    x1 = Math.max(x1, x + r);
    y0 = Math.min(y0, y - r);
    y1 = Math.max(y1, y + r);
  }
  const cx = (x0 + x1) / 2,
    cy = (y0 + y1) / 2,
    rx = (x1 - x0) / 2,
    ry = (y1 - y0) / 2;
  // a, b, c is the normal on the front blob and A, B, C the normal on the whole crown. The crown
  // term keeps the far side darker even on blobs that would catch light by themselves. Math.max(0,
  // ...) is needed because a blob can reach into a corner of the bounding box, outside the
  // ellipse, where the root would be NaN.
  const light = (x: number, y: number) => {
    // null outside; the last blob that covers the point is in front
    let f = null;
    for (const b of blobs) if (Math.hypot(x - b[0], y - b[1]) <= b[2]) f = b;
    if (!f) return null;
    const a = (x - f[0]) / f[2],
      b = (y - f[1]) / f[2],
      c = Math.sqrt(Math.max(0, 1 - a * a - b * b)),
      A = (x - cx) / rx,
      B = (y - cy) / ry,
      C = Math.sqrt(Math.max(0, 1 - A * A - B * B));
    return 0.62 * lightOn(a, b, c) + 0.5 * lightOn(A, B, C);
  };
  // Turns light into a level: 0.5 gives floor(1.2 + 1.95) = 3, and 1 gives 5. A bias of 0.2 moves
  // every threshold a little towards the bright side.
  const lev = (v: number) => Math.max(lo, Math.min(hi, Math.floor(1.2 + v * 3.9 + bias)));
  for (let y = 0; y < plant.h; y++)
    for (let x = 0; x < plant.w; x++) {
      const v = light(x, y);
      // The base coat lies one step under the leaves, so gaps between clusters read as depth.
      if (v !== null) plant.put(x, y, material, Math.max(lo, lev(v) - 1));
    }
  const pts = scatter(plant.w, plant.h, step, seed, {
    wrap: false,
    tries: 9000,
    // Keeps cluster centres inside the blobs, which is what allows the non-null assertion on
    // light() below. The sort by y lets lower clusters cover the upper ones like shingles.
    ok: (x, y) => light(x, y) !== null,
  }).sort((a, b) => a.y - b.y);
  for (const p of pts) {
    // A small nudge per point breaks up the level borders; the same p.r picks the cluster shape,
    // for example 0.4 gives 38 and 38 % 3 = 2.
    const l = lev(light(p.x, p.y)! + (p.r - 0.5) * 0.16),
      t = LEAVES[Math.floor(p.r * 97) % 3]!;
    // Minus 2 centres the 5 px stamp on its point. Clusters near the rim stick out by up to 2 px,
    // which breaks the round edge of the blobs.
    leafCluster(plant, p.x - 2, p.y - 2, t, material, l);
  }
  return plant;
}
function trunk(
  plant: Surface,
  cx: number,
  top: number,
  bottom: number,
  w: number,
  material: RampName = "wood",
) {
  for (let y = top; y < bottom; y++) {
    // The foot flares over the last nine rows: k = 5 adds 1.875 px on the left and the bottom row,
    // k = 1, about 6. The right side gets 0.9 of that, so the foot is slightly uneven.
    const k = bottom - y,
      f = k < 10 ? (10 - k) * (10 - k) * 0.075 : 0,
      a = Math.round(cx - w / 2 - f),
      b = Math.round(cx + w / 2 + f * 0.9);
    for (let x = a; x < b; x++) {
      // t is the position across the row, so the light bands widen together with the foot.
      const t = (x - a) / (b - a);
      plant.put(x, y, material, t < 0.16 ? 3 : t < 0.42 ? 4 : t < 0.68 ? 3 : t < 0.86 ? 2 : 1);
    }
  }
  // Five bark grooves at uneven heights: the starts are 0, 7, 3, 10 and 6 rows below top + 8, the
  // lengths vary between 5 and 9.
  for (let i = 0; i < 5; i++) {
    const x = cx - w / 2 + 2 + (i * (w - 3)) / 4,
      y = top + 8 + ((i * 7) % 11);
    plant.line(x, y, x, y + 5 + (i % 3) * 2, material, 1);
  }
  // roots: little notches at the foot
  plant.clear(cx - 3, bottom - 1);
  // The offsets do not scale with w. They still fall inside a trunk of width 10, whose flared
  // bottom row runs from cx - 11 to cx + 9.
  plant.clear(cx - 2, bottom - 1);
  plant.clear(cx + 4, bottom - 1);
  plant.clear(cx + 5, bottom - 1);
}
/**
 * Order matters, since foliage() treats the last blob covering a point as the front one: the top
 * of the crown comes first and the low blobs last.
 */
const CROWN: readonly Blob[] = [
  [64, 25, 21],
  [40, 34, 18],
  [88, 34, 18],
  [24, 55, 18],
  [104, 55, 18],
  [62, 47, 27],
  [37, 72, 17],
  [88, 73, 18],
  [63, 76, 17],
];

/** A broadleaf tree of four by four map cells; the lowest row of cells holds the foot of the trunk. */
export function tree(seed = 1, ramp: RampName = "leaf"): Surface {
  const result = new Surface(128, 128);
  // Stem and crown stay apart until the end, so each gets its own outline and the crown's shape
  // can be used to shade the stem.
  const stem = new Surface(128, 128);
  const crown = new Surface(128, 128);
  const random = createRandom(seed);
  // Moves a value by at most half the amount for random numbers from 0 to 1, so blobs shift up to
  // 3 px sideways and stay on the canvas. The calls run x, y, r per blob; another order would
  // change the tree that belongs to a seed.
  const shift = (amount: number) => (random() - 0.5) * amount;
  trunk(stem, 64, 76, 118, 20);
  stem.outline();
  const blobs = CROWN.map(([x, y, r]): Blob => [x + shift(6), y + shift(5), r + shift(2)]);
  foliage(crown, blobs, ramp, seed);
  crown.outline();
  for (let y = 0; y < 128; y++) {
    for (let x = 0; x < 128; x++) {
      // Shadow of the crown on the trunk. With the crown ending at row 90, rows 91 to 96 lose two
      // steps and rows 97 to 99 one; the second test carries the shadow on to row 104 where the
      // crown two columns to the right reaches as low.
      const shaded = crown.solid(x, y - 9) || crown.solid(x + 2, y - 14);
      if (shaded) stem.add(x, y, crown.solid(x, y - 6) ? -2 : -1);
    }
  }
  return result.blit(stem, 0, 0).blit(crown, 0, 0).contact(67, 113, 37, 11);
}
// 64x112 conifer: skirts of hanging needle tufts, the upper skirt always in front of the lower one
const NEEDLES = [
  ["+.o.+", "+ooo+", "oo-oo", ".o-o.", "..-.."],
  [".+o+.", "+oo-o", "oo-o-", "o.-.."],
  [".+o+.", "ooo+o", "-oo-o", "..-.o"],
];
/**
 * Works from the lowest skirt up. Each skirt is finished on its own surface and copied over the
 * ones before it, and the trunk goes below them all.
 */
export function pine(seed = 1, material: RampName = "pine") {
  const plant = new Surface(64, 112),
    c = new Surface(64, 112);
  trunk(plant, 32, 80, 104, 10);
  plant.outline();
  // Bottom row, half width and height of a skirt. Neighbours overlap: the lowest starts at row 88
  // - 32 = 56 while the next one hangs down to about 71.
  for (const [yb, w, h] of [
    [88, 27, 32],
    [71, 23, 30],
    [54, 19, 27],
    [38, 14, 23],
    [24, 9, 20],
  ] as const) {
    // sag rounds the hem: about 5 px in the middle, 0 at the sides, plus a ripple of 1.6 px.
    const T = new Surface(64, 112),
      sag = (x: number) => 5 * (1 - ((x - 32) / w) ** 2) + 1.6 * Math.sin(x * 0.9 + yb),
      inT = (x: number, y: number) => {
        // k runs from 0 at the tip to 1 at yb and sets the width. The k >= 0 test cuts off rows
        // above the tip.
        const k = (y - yb + h) / h;
        return k >= 0 && y < yb - 4 + sag(x) && Math.abs(x - 32) < w * k ** 0.9;
      };
    // Light falls from the left: 4.8 rounds to 5 at the left edge, 1.6 to 2 at the right. The
    // upper part loses 1.6, as if shaded by the skirt above.
    const lev = (x: number, y: number) =>
      Math.max(
        1,
        Math.min(
          5,
          Math.round(3.2 - ((x - 32) / w) * 1.6 + (yb - y < 8 ? 0.3 : yb - y > h * 0.6 ? -1.6 : 0)),
        ),
      );
    // Ending before yb + 4 is enough, since the hem reaches yb - 4 + 5 + 1.6 at most.
    for (let y = yb - h; y < yb + 4; y++)
      for (let x = 0; x < 64; x++) if (inT(x, y)) T.put(x, y, material, Math.max(1, lev(x, y) - 1));
    // Adding yb to the seed gives every skirt a different scatter.
    for (const p of scatter(64, 112, 4, seed + yb, { wrap: false, tries: 6000, ok: inT }).sort(
      (a, b) => a.y - b.y,
    )) {
      const l = lev(p.x, p.y),
        t = NEEDLES[Math.floor(p.r * 97) % 3]!;
      leafCluster(T, p.x - 2, p.y - 1, t, material, l);
    }
    // Searches each column from below and stops at the first solid pixel, so one pixel per column
    // turns dark. This has to happen before the copy into c, or the rims of the lower skirts would
    // be lost.
    for (let x = 0; x < 64; x++)
      for (let y = 111; y > 0; y--)
        if (T.solid(x, y)) {
          T.put(x, y, material, 0);
          break;
        } // each skirt has its own dark lower rim
    c.blit(T, 0, 0);
  }
  // Trims the top to a narrow cone: row 0 keeps 2 columns, row 4 keeps 4. It must come before the
  // outline, which then follows the cut shape.
  for (let y = 0; y < 13; y++)
    for (let x = 0; x < 64; x++) if (Math.abs(x - 31.5) > y * 0.42 + 0.6) c.clear(x, y); // sharp tip
  c.outline();
  for (let y = 6; y < 20; y++)
    for (let x = 1; x < 63; x++)
      if (c.solid(x - 1, y) && c.solid(x + 1, y) && c.level(x, y) < 2) c.put(x, y, material, x < 32 ? 4 : 2); // keep the tip from turning into one dark blob
  plant.blit(c, 0, 0).contact(34, 101, 20, 7);
  return plant;
}
/**
 * Berries come after the outline and from their own scatter, so they neither get a dark edge nor
 * follow the leaf pattern.
 */
export function bush(seed = 1, material: RampName = "leaf", berry?: RampName) {
  const plant = new Surface(32, 32);
  foliage(
    plant,
    [
      [11, 17, 8],
      [21, 17, 8],
      [16, 13, 8],
      [16, 20, 8],
    ],
    material,
    seed,
    { step: 4, bias: 0.2 },
  );
  plant.outline();
  if (berry)
    for (const p of scatter(24, 16, 6, seed + 4, { wrap: false }))
      if (plant.level(p.x + 4, p.y + 7) > 1) plant.stamp(p.x + 4, p.y + 7, ["54", "42"], berry);
  // The contact shadow is added last, once foliage, outline and berries are in place.
  return plant.contact(18, 26, 13, 4);
}
export function flowers(seed: number, material: RampName = "pink") {
  const plant = new Surface(32, 32),
    F = [
      [".5.", "5x5", ".4."],
      ["55", "54"],
      [".5.", "5x4"],
    ];
  for (const p of scatter(26, 24, 7, seed, {
    wrap: false,
    // An ellipse 24 wide and 20 high around 13, 12, so the patch has no square corners.
    ok: (x, y) => Math.hypot(x - 13, (y - 12) * 1.2) < 12,
  })) {
    const x = p.x + 2,
      y = p.y + 2;
    // The stem goes first because the blossom covers its top.
    plant.stamp(x, y + 2, ["..2", "2.3", ".21"], "turf");
    plant.stamp(x, y, F[Math.floor(p.r * 9) % 3]!, material, { x: ["gold", 4] });
  }
  return plant;
}
export function tallgrass(seed: number) {
  const plant = new Surface(32, 32);
  // Sorted by y so that tufts further down stand in front.
  for (const p of scatter(24, 20, 6, seed, { wrap: false }).sort((a, b) => a.y - b.y))
    plant.stamp(
      p.x + 1,
      p.y + 3,
      p.r < 0.5
        ? ["5...5..", ".4.5..4", ".44.44.", ".24242.", "..121.."]
        : ["..5..", "5.4.5", ".444.", ".242.", "..1.."],
      "turf",
    );
  return plant;
}
export function rock(_seed = 1, big = true, material: RampName = "stone") {
  // P turns corners given relative to the foot of the stone into pixels around 16, 26. The corner
  // -13, -3 becomes 3, 23 when big and 8.2, 24.2 when small.
  const plant = new Surface(32, 32),
    k = big ? 1 : 0.6,
    P = (a: readonly (readonly [number, number])[]) =>
      a.map(([x, y]): [number, number] => [16 + x * k, 26 + y * k]);
  // three facets: top catches the light, front is middle, right side is in shade
  plant.poly(
    P([
      [-13, -3],
      [-11, -12],
      [-4, -19],
      [5, -18],
      [12, -11],
      [13, -2],
      [8, 1],
      [-9, 1],
    ]),
    material,
    3,
  );
  // The first polygon is the whole silhouette; this one and the next two repaint parts of it. They
  // share its corners, and what stays uncovered is the front at level 3.
  plant.poly(
    P([
      [-11, -12],
      [-4, -19],
      [5, -18],
      [2, -11],
      [-5, -8],
    ]),
    material,
    5,
  );
  plant.poly(
    P([
      [5, -18],
      [12, -11],
      [13, -2],
      [8, 1],
      [4, 1],
      [2, -11],
    ]),
    material,
    2,
  );
  plant.poly(
    P([
      [-13, -3],
      [-11, -12],
      [-5, -8],
      [-6, 1],
      [-9, 1],
    ]),
    material,
    4,
  );
  // Crack and moss use fixed pixels, not P, so they fit the big stone alone.
  if (big) {
    plant.line(-1 + 16, 19, 14, 23, material, 2);
    plant.stamp(6, 23, ["34.", ".33"], "turf");
  }
  return plant.outline().contact(18, 26, 14 * k, 4 * k);
}
export function lily(_seed: number) {
  const plant = new Surface(32, 32);
  for (const [x, y, r] of [
    [10, 12, 5],
    [20, 18, 6],
    [12, 23, 4],
  ] as const) {
    // Dark copy one px down and right as the shadow in the water, then the leaf, then a line of
    // water colour as its notch.
    plant.ball(x + 1, y + 1, r, r * 0.65, "water", 1);
    plant.ball(x, y, r, r * 0.65, "leaf", (a, b) => (b > 0.45 ? 3 : a + b < -0.5 ? 5 : 4));
    plant.line(x, y, x + r, y - 1, "water", 2);
  }
  plant.stamp(18, 13, [".5.5.", "54645", ".454."], "pink");
  return plant;
}
export function reeds(seed = 0) {
  // stands in shallow water: each stalk ends in a small ring
  const plant = new Surface(32, 32),
    A = [
      [5, 12, -2],
      [8, 18, -1],
      [12, 23, 0],
      [16, 16, 0],
      [19, 21, 1],
      [23, 13, 2],
      [26, 9, 3],
    ] as const,
    B = [
      [6, 20, -1],
      [10, 14, -1],
      [15, 24, 1],
      [19, 17, 1],
      [22, 9, 3],
    ] as const;
  plant.rect(4, 29, 23, 1, "water", 5);
  plant.rect(8, 30, 15, 1, "water", 1);
  // Tuples are foot, height and bend. Odd seeds take B, even ones A.
  for (const [x, h, b] of seed % 2 ? B : A) {
    // Staggers the feet over rows 27 to 29, so the stalks do not stand on one straight line.
    const y = 29 - (x % 3);
    plant.line(x, y, x + b, y - h, "turf", 1);
    plant.line(x + 1, y, x + 1 + b, y + 2 - h, "turf", 4);
    if (h > 17) plant.rect(x + b - 1, y - 1 - h, 3, 6, "wood", (i) => [4, 3, 1][i]);
  }
  return plant;
}
// bare tree for graveyard and wasteland: forked limbs, each thinner than its parent
export function deadtree(seed = 1, material: RampName = "oak") {
  // limb() walks along angle a and moves x, y and a as it goes, so its children start at the tip.
  // Steps of 0.8 px leave no gaps. Widths run 12, 6.96, 4.04, 2.34, 1.36; recursion ends once w is
  // 2 or less, which gives 67 limbs.
  const plant = new Surface(96, 112),
    r = createRandom(seed),
    limb = (x: number, y: number, a: number, len: number, w: number) => {
      for (let k = 0; k < len; k++) {
        const W = w * (1 - (k / len) * 0.35);
        for (let i = -W / 2; i < W / 2; i++)
          plant.put(x + i, y, material, i < -W * 0.2 ? 5 : i < W * 0.15 ? 4 : 2);
        x += Math.cos(a) * 0.8;
        y += Math.sin(a) * 0.8;
        a += (r() - 0.5) * 0.16;
      }
      if (w > 2) {
        // Children fan out evenly around the parent's last angle: -0.85, 0 and 0.85 radians for
        // three, plus and minus 0.425 for two, each with a little jitter.
        const n = w > 6 ? 3 : 2;
        for (let i = 0; i < n; i++)
          limb(x, y, a + (i - (n - 1) / 2) * 0.85 + (r() - 0.5) * 0.3, len * (0.62 + r() * 0.2), w * 0.58);
      }
    };
  trunk(plant, 48, 72, 104, 13, material);
  // -1.6 radians points almost straight up, because y grows downwards. The limb starts two rows
  // inside the trunk, which hides the joint.
  limb(48, 74, -1.6, 26, 12);
  return plant.outline().contact(51, 101, 20, 7);
}
