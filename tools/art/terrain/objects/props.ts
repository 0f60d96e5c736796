// Props and furniture in three-quarter view: a light top face, a middle front face, a dark right edge.

import { createRandom } from "../../drawing/random";
import type { RampName } from "../ramps";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";

/**
 * Fresh canvas, one 32 px tile unless told otherwise.
 */
const S = (w = 32, h = 32) => new Surface(w, h);
// Box: top face `t` px deep, front face `f` px high. boards: width of the planks on the front, 0 = smooth.
export function box(
  s: Surface,
  x: number,
  y: number,
  w: number,
  t: number,
  f: number,
  m: RampName,
  { boards = 0, across = 0, b = 3 } = {},
) {
  // The top is one step above the base level b, its back and left edges two. With boards = 0 the
  // && short-circuits, so the modulo is never reached and no seams appear.
  s.rect(
    x,
    y,
    w,
    t,
    m,
    (i: number, j: number) =>
      (j === 0 || i === 0 ? b + 2 : b + 1) - (boards && i % boards === boards - 1 ? 1 : 0),
  );
  // Later tests override earlier ones: edges first, then plank seams, and the bottom row last so
  // that it stays dark across the full width. With b = 3 the front is 3, its upper lip 5, the left
  // edge 4, the right edge 2 and the seams 1.
  s.rect(x, y + t, w, f, m, (i: number, j: number) => {
    let l = b;
    if (j === 0) l = b + 2;
    else if (i === 0) l = b + 1;
    else if (i >= w - 2) l = b - 1;
    // The check on j keeps the bright lip unbroken above the seams.
    if (boards && i % boards === boards - 1 && j) l = b - 2;
    if (across && j % across === across - 1) l = b - 2;
    if (j === f - 1) l = b - 2;
    return l;
  });
}
// Upright cylinder side with hard, unequal light bands (never a smooth gradient)
export function drum(
  s: Surface,
  cx: number,
  y: number,
  r: number,
  h: number,
  ry: number,
  m: RampName,
  bulge = 0,
  b = 3,
) {
  // The drum has a flat top at row y and a curved bottom. Callers put a flat ball over the top to
  // give it a rim or a lid.
  for (let j = 0; j < h + ry; j++) {
    // The bulge is 0 at the top, full at half height and 0 again from row h on.
    const R = r + Math.sin(Math.min(1, j / h) * Math.PI) * bulge;
    for (let x = Math.ceil(cx - R); x < cx + R; x++) {
      const u = (x + 0.5 - cx) / R;
      // Cuts the bottom to half an ellipse: the middle column reaches row h + ry - 1, the
      // outermost ones end near h - 1.
      if (j > h + ry * Math.sqrt(Math.max(0, 1 - u * u)) - 0.5) continue;
      // Five bands from left to right; b = 3 gives 3, 4, 3, 2, 1, so the brightest lies left of
      // the middle.
      s.put(x, y + j, m, b + (u < -0.78 ? 0 : u < -0.3 ? 1 : u < 0.25 ? 0 : u < 0.7 ? -1 : -2));
    }
  }
}
export function barrel(m: RampName = "wood") {
  const s = S(32, 48);
  drum(s, 16, 15, 10, 22, 4, m, 2);
  // Stave seams darken the light bands instead of replacing them. The solid test stops them at the
  // curved bottom.
  for (const x of [9, 13, 18, 22]) for (let y = 15; y < 41; y++) if (s.solid(x, y)) s.add(x, y, -1);
  for (const y0 of [20, 33])
    for (let x = 3; x < 29; x++) {
      // The hoops bend like the barrel's bottom, about 3 px lower in the middle than at the sides.
      // The dark wood row below makes them stand out.
      const u = (x + 0.5 - 16) / 12,
        y = y0 + Math.round(3.5 * Math.sqrt(Math.max(0, 1 - u * u)));
      if (s.solid(x, y)) {
        s.put(x, y - 1, "steel", u < -0.3 ? 4 : u < 0.3 ? 3 : 1);
        s.put(x, y, "steel", u < 0.3 ? 2 : 1);
        s.put(x, y + 1, m, 1);
      }
    }
  // Bright rim first, then a smaller ellipse for the lid inside it.
  s.ball(16, 15.5, 11, 5, m, (a, b) => (b > 0.3 ? 5 : a < 0.2 ? 4 : 3));
  // Adding 20 keeps the number positive, where | 0 rounds down evenly. Seams fall where a * 9
  // reaches -5, 0 and 5.
  s.ball(16, 15.5, 9, 3.6, m, (a, b) => (b < -0.45 ? 1 : ((a * 9 + 20) | 0) % 5 === 0 ? 2 : 3));
  return s.outline().contact(18, 40, 14, 5);
}
export function crate(m: RampName = "wood") {
  const s = S(32, 48);
  box(s, 3, 14, 26, 9, 21, m, { across: 5 });
  // The frame lies over the planks: two uprights, then the rails across their ends, then the brace
  // between the rails.
  s.rect(3, 23, 4, 21, m, (i, _j) => (i === 0 ? 5 : i === 3 ? 1 : 4));
  s.rect(25, 23, 4, 21, m, (i) => (i === 0 ? 4 : i === 3 ? 1 : 3));
  s.rect(3, 23, 26, 4, m, (_i, j) => [5, 4, 4, 1][j]);
  s.rect(3, 40, 26, 4, m, (_i, j) => [5, 4, 3, 1][j]);
  // One strip per row, shifted 1.4 px each time, runs from column 7 at row 27 to about 24 at row
  // 39.
  for (let k = 0; k < 13; k++) s.rect(7 + k * 1.4, 27 + k, 4, 1, m, (i) => (i === 3 ? 1 : 4));
  for (const [x, y] of [
    [4, 24],
    [26, 24],
    [4, 41],
    [26, 41],
  ] as const)
    s.put(x, y + 1, "steel", 5);
  return s.outline().contact(18, 42, 16, 5);
}
/** Place and size of the sparkles over the open chest, by frame. */
const CHEST_SPARKLES: Readonly<Record<number, readonly (readonly [number, number, number])[]>> = {
  3: [
    [14, 22, 1],
    [33, 15, 1],
    [24, 27, 0],
  ],
  4: [
    [11, 16, 0],
    [36, 22, 1],
    [23, 11, 0],
  ],
};

// Chest, 5 frames of 48x64: the lid turns back, gold light comes out, then settles.
export function chest(f = 0, m: RampName = "wood", metal: RampName = "gold") {
  // a is how far the lid is open, by frame, so f has to be a whole number from 0 to 4. by is the
  // top row of the body and stays fixed while the lid moves.
  const s = S(48, 64),
    x = 9,
    w = 30,
    by = 43,
    bh = 14,
    a = [0, 0.3, 0.65, 1, 1][f]!,
    r = Math.round;
  // As the lid turns back, its front shrinks and the gap grows. Frame 0 gives front 8, top 7, gap
  // 0; frame 2, with a = 0.65, gives 3, 5 and 4; at a = 1 the front is gone.
  const front = r(8 * (1 - a)),
    top = r(7 * (1 - a * 0.5)),
    gap = r(6 * a),
    y0 = by - gap; // lid: front face, curved top; gap shows the inside
  // One metal strap with a dark right column; d is the number of rows at its upper end that are
  // one step brighter.
  const band = (X: number, Y: number, h: number, d = 0) =>
    s.rect(X, Y, 4, h, metal, (i, j) => (i === 3 ? 1 : i === 0 ? 4 : 3) + (j < d ? 1 : 0));
  if (a < 1) {
    // lid seen from the front: bright curved top, darker front
    for (let j = 0; j < top; j++) {
      // Insets of 3 and 1 px round off the upper corners.
      const c = j === 0 ? 3 : j === 1 ? 1 : 0;
      s.rect(x + c, y0 - front - top + j, w - 2 * c, 1, m, (i) => (j === top - 1 ? 2 : i > w - 9 ? 4 : 5));
    }
    s.rect(x, y0 - front, w, front, m, (i, j) => (j === 0 ? 4 : j === 4 ? 1 : i > w - 8 ? 2 : 3));
    for (const X of [x + 3, x + w - 7]) {
      band(X, y0 - front - top + 1, top + front - 1, top - 1);
    }
    // Covers the lower ends of the straps, so it has to come after them.
    s.rect(x, y0 - 2, w, 2, metal, (_i, j) => (j ? 1 : 4));
  } else {
    // Fully open, the lid stands behind the body and shows its dark inside; lighter top and side
    // pixels form its rim.
    const h = 13;
    for (let j = 0; j < h; j++) {
      const c = j === 0 ? 3 : j === 1 ? 1 : 0;
      s.rect(x + c, y0 - h + j, w - 2 * c, 1, m, (i) =>
        j < 2 ? 4 : i < 2 ? 4 : i > w - 2 * c - 3 ? 2 : j < 5 ? 0 : 1,
      );
    }
    s.rect(x + 3, y0 - h, w - 6, 1, metal, 4);
    for (const X of [x + 5, x + w - 8]) s.rect(X, y0 - h + 2, 3, h - 2, metal, (i) => (i ? 1 : 2));
  }
  if (gap) {
    s.rect(x, y0, w, gap, "oak", (i) => (i < 2 ? 4 : i >= w - 2 ? 2 : 0));
    // Gold shows from frame 2 on. Column heights are capped at gap - 1, so in frame 2 no column is
    // taller than 3 and the pile stays inside the opening.
    if (a > 0.5)
      for (let i = 3; i < w - 4; i += 3) {
        const h = Math.min([2, 4, 5, 4, 5, 3, 5, 4, 2][(i / 3 - 1) | 0]!, gap - 1);
        s.rect(x + i, by - h, 3, h, metal, (p, q) => (q === 0 ? 5 : p === 2 ? 2 : 4));
      }
  }
  s.rect(x, by, w, bh, m, (i, j) => (j === 0 ? 5 : j === 7 ? 1 : i > w - 8 ? 2 : 3));
  s.rect(x, by, w, 2, metal, (_i, j) => (j ? 2 : 5));
  s.rect(x, by + bh - 2, w, 2, metal, (_i, j) => (j ? 1 : 3));
  for (const X of [x + 3, x + w - 7]) band(X, by, bh, 1);
  // When closed, the lock sits 3 px higher and bridges the edge between lid and body. Once the lid
  // lifts, it stays on the body.
  s.stamp(x + 12, by - (a ? 0 : 3), [".5555.", "554443", "541143", ".4113.", "..33.."], metal);
  s.outline();
  // Frames without an entry get no sparkles. They follow the outline so that they keep no dark
  // edge; k picks the large or the small shape.
  for (const [X, Y, k] of CHEST_SPARKLES[f] ?? [])
    s.stamp(X - 2, Y - 2, k ? ["..5..", "..6..", "56665", "..6..", "..5.."] : [".5.", "565", ".5."], "gold");
  return s.contact(26, 56, 18, 4);
}
export function well(m: RampName = "stone") {
  const s = S(64, 80),
    cx = 31;
  s.rect(11, 22, 4, 34, "wood", (i) => [4, 3, 2, 1][i]);
  s.rect(48, 22, 4, 34, "wood", (i) => [4, 3, 2, 1][i]);
  // The shaft has a surface of its own, so the solid test below finds nothing but its pixels and
  // not the posts.
  const d = S(64, 80);
  drum(d, cx, 48, 23, 17, 8, m); // stones of the shaft
  for (let y = 48; y < 74; y++)
    for (let x = 0; x < 64; x++)
      if (d.solid(x, y)) {
        // yy removes the curve of the drum, so courses of 6 rows bend with it. The asin turns the
        // column into an angle, which makes stones narrower towards the sides, and odd courses
        // shift by half a stone. Adding 20 keeps the stone number positive.
        const u = (x + 0.5 - cx) / 23,
          yy = y - 8 * Math.sqrt(Math.max(0, 1 - u * u)),
          r = Math.floor((yy - 40) / 6),
          an = Math.asin(Math.max(-1, Math.min(1, u))) * 4.2 + (r & 1 ? 0.5 : 0) + 20,
          e = an - Math.floor(an),
          k = (((yy - 40) % 6) + 6) % 6;
        // Joints lose two steps, and the row under a joint gains one as a lit upper edge. The hash
        // uses stone and course, so a stone changes tone as a whole.
        if (k < 1 || e < 0.12) d.add(x, y, -2);
        else if (k < 2) d.add(x, y, 1);
        else if (hashUnit(Math.floor(an), r, 4) < 0.25) d.add(x, y, -1);
      }
  d.ball(cx, 48, 24, 9.5, m, (a, b) => (b > 0.55 ? 4 : a < 0 ? 5 : 4));
  // Fourteen joints on the rim, drawn outwards from its inner ellipse. The dark opening follows
  // and covers their inner ends.
  for (let k = 0; k < 14; k++) {
    const t = (k / 14) * 6.283;
    d.line(cx + Math.cos(t) * 18, 48 + Math.sin(t) * 6.5, cx + Math.cos(t) * 23, 48 + Math.sin(t) * 9, m, 2);
  }
  d.ball(cx, 48, 18, 6.3, m, (_a, b) => (b < -0.2 ? 1 : 0));
  d.ball(cx, 50.5, 15, 3.6, "water", (_a, b) => (b < -0.3 ? 0 : 1));
  d.rect(24, 50, 7, 1, "water", 4);
  s.blit(d, 0, 0);
  // The posts again, down to row 47: they pass in front of the far rim, while the near rim painted
  // above still hides their feet.
  s.rect(11, 26, 4, 22, "wood", (i) => [4, 3, 2, 1][i]);
  s.rect(48, 26, 4, 22, "wood", (i) => [4, 3, 2, 1][i]);
  s.rect(9, 31, 45, 4, "wood", (_i, j) => [5, 3, 2, 1][j]);
  s.rect(26, 30, 11, 6, "bone", (i, j) => (i % 3 === 2 ? 1 : j < 2 ? 4 : 3));
  s.rect(31, 36, 1, 6, "bone", 3);
  s.rect(27, 41, 9, 8, "wood", (i, j) => (j === 2 ? 1 : [2, 4, 4, 3, 3, 3, 2, 2, 1][i]));
  s.rect(27, 43, 9, 1, "steel", 3);
  s.line(27, 40, 31, 37, "steel", 3);
  s.line(35, 40, 31, 37, "steel", 2);
  // The roof grows by 0.22 px per row on each side, from columns 9 to 53 at the top to 4 to 58 at
  // the bottom.
  for (let y = 6; y < 28; y++) {
    const k = (y - 6) * 0.22;
    for (let x = Math.round(9 - k); x < 54 + k; x++) {
      const l = x - 9 + k,
        r = 54 + k - x;
      // The first three rows are the ridge. Below it come shingles 8 px wide and 6 rows high, with
      // odd rows shifted by half a shingle.
      let p =
        y < 9
          ? [1, 5, 4][y - 6]!
          : (() => {
              const v = y - 9,
                row = (v / 6) | 0,
                a = (x + (row & 1 ? 4 : 0)) % 8,
                q = v % 6;
              return q === 5 ? 1 : a === 0 ? 2 : q === 4 ? 4 : q === 0 ? 2 : 3;
            })();
      if (r < 12) p--;
      // After the right side has been darkened, the left edge is raised to at least 4, whatever
      // the shingle pattern gave.
      if (l < 2) p = Math.max(p, 4);
      s.put(x, y, "red", p);
    }
  }
  s.rect(4, 28, 55, 2, "wood", (_i, j) => (j ? 0 : 3));
  // Shadow of the eaves, which end at row 29.
  s.shade(11, 30, 42, 3, -1);
  return s.outline().contact(35, 68, 27, 9);
}
export function sign() {
  const s = S(32, 48);
  s.rect(14, 14, 5, 28, "wood", (i) => [4, 4, 3, 2, 1][i]);
  // The board covers the upper part of the post, and its corner at 31, 17.5 turns it into an arrow
  // to the right.
  s.poly(
    [
      [2, 11],
      [25, 10],
      [31, 17.5],
      [25, 25],
      [2, 24],
    ],
    "wood",
    (_x, y) => (y < 12 ? 5 : y > 22 ? 2 : y === 17 ? 3 : 4),
  );
  s.rect(6, 14, 14, 1, "wood", 1);
  s.rect(8, 16, 9, 1, "wood", 1);
  s.rect(6, 20, 12, 1, "wood", 1);
  s.put(4, 13, "steel", 5);
  s.put(4, 21, "steel", 5);
  s.shade(14, 25, 5, 2, -2);
  s.outline();
  // Grass comes after the outline and hides the foot of the post.
  s.stamp(11, 39, ["4..5..4.", ".4.4.4..", ".242424.", "..2112.."], "turf");
  return s.contact(18, 42, 9, 3);
}
// Fence pieces of one tile; ends: which neighbours continue the rail. dir h | v
export function fence(
  dir = "h",
  { l = true, r = true, m = "wood" }: { l?: boolean; r?: boolean; m?: RampName } = {},
) {
  // Each piece is drawn to join its neighbours: rails run to the tile's edge where a neighbour
  // continues them.
  const s = S(32, 48),
    post = (x: number, y: number) => {
      s.rect(x, y, 7, 25, m, (i, j) =>
        j === 0 ? 5 : j < 3 ? [5, 5, 5, 5, 4, 4, 3][i] : [4, 4, 3, 3, 3, 2, 1][i],
      );
      // Clearing both upper corners rounds the head of the post.
      s.clear(x, y);
      s.clear(x + 6, y);
      s.line(x + 3, y + 10, x + 3, y + 17, m, 2);
    };
  if (dir === "h") {
    // Without a neighbour the rail ends at 14 or 18, inside the post's columns 13 to 19, so the
    // end stays hidden.
    const x0 = l ? 0 : 14,
      x1 = r ? 32 : 18;
    for (const y of [22, 32]) s.rect(x0, y, x1 - x0, 5, m, (_i, j) => [5, 4, 3, 2, 0][j]);
    post(13, 17);
    s.shade(20, 23, 2, 3, -1);
    s.shade(20, 33, 2, 3, -1);
    // Outlined by hand along the post, not with outline(), so no dark edge can appear where the
    // rail meets the next tile. Where the rail passes, the left column is one step lighter and the
    // right column leaves it untouched.
    for (let y = 17; y < 42; y++) {
      s.put(12, y, m, s.solid(12, y) ? 1 : 0);
      if (!s.solid(20, y)) s.put(20, y, m, 0);
    }
    for (let x = 13; x < 20; x++) s.put(x, 42, m, 0);
    for (let x = x0; x < x1; x++) for (let y = 43; y < 46; y++) s.put(x, y, "shadow", y < 45 ? 0 : 3);
  } else {
    // The vertical piece fills all 48 rows, and l and r have no effect on it.
    s.rect(14, 0, 5, 48, m, (i) => [5, 4, 3, 2, 1][i]);
    post(13, 17);
    s.outline();
    // The filled test keeps the shadow from painting over the fence itself.
    for (let y = 0; y < 48; y++)
      for (let x = 20; x < 24; x++) if (!s.filled(x, y)) s.put(x, y, "shadow", x < 23 ? 0 : 3);
  }
  return s;
}
/** A street lamp; its glass is dark when it does not burn. */
export function lamp(lit = true) {
  // Lit and unlit lamps share shape and levels; just the ramp of the glass differs.
  const glass: RampName = lit ? "gold" : "panel";
  const s = S(32, 80);
  s.rect(14, 22, 4, 50, "steel", (i) => [3, 2, 1, 0][i]);
  s.rect(11, 68, 10, 5, "steel", (i, j) => (j === 0 ? 4 : 2 - (i > 6 ? 1 : 0)));
  s.poly(
    [
      [9, 9],
      [23, 9],
      [20, 22],
      [12, 22],
    ],
    glass,
    (x, y) => (x < 11 || x > 20 ? 3 : y < 13 ? 4 : 5),
  );
  s.rect(15, 10, 2, 12, glass, 6);
  // The cap overlaps the side edges of the glass and so comes after it.
  s.poly(
    [
      [6, 9],
      [16, 2],
      [26, 9],
    ],
    "steel",
    (x) => (x < 15 ? 3 : 1),
  );
  s.rect(10, 21, 12, 2, "steel", (_i, j) => (j ? 1 : 3));
  return s.outline().contact(18, 72, 9, 3);
}
// 6 flame frames; the outline is drawn by hand for three shapes, then leaned to the other side
const FL = [
  ["....5...", "...55...", "...565..", "..5665..", ".456665.", ".456665.", ".345654.", "..3443.."],
  ["..5.....", "..55.5..", "...565..", "..5665..", ".456665.", ".456665.", ".345654.", "..3443.."],
  ["...5....", "...55...", "..5565..", "..56665.", ".4566665", ".456665.", ".345654.", "..3443.."],
];
export function flame(s: Surface, x: number, y: number, f: number) {
  // Frames 3 to 5 reuse shapes 0 to 2 with every row reversed. Keep f within 0 to 5: a larger
  // value stays mirrored, and a negative one can miss the list.
  const t = FL[f % 3]!;
  return s.stamp(x, y, f > 2 ? t.map((r) => [...r].reverse().join("")) : t, "fire", {
    3: ["fire", 2],
    4: ["fire", 3],
    5: ["fire", 4],
    6: ["fire", 5],
  });
}
/** A wall torch; without a frame it does not burn. */
export function torch(f: number | null = 0) {
  const s = S(32, 48);
  s.poly(
    [
      [12, 22],
      [20, 22],
      [18, 38],
      [14, 38],
    ],
    "wood",
    (x) => (x < 15 ? 4 : x < 17 ? 3 : 1),
  );
  // The cup's top row is 20, just below the flame, whose eight rows start at 12.
  s.rect(11, 20, 10, 4, "steel", (i, j) => (j === 0 ? 4 : i > 6 ? 1 : 2));
  s.rect(13, 32, 6, 2, "steel", 3);
  // Outlined before the flame is added, so the fire has no dark edge.
  s.outline();
  return f === null ? s : flame(s, 12, 12, f);
}
export function crystal(f = 0, m: RampName = "cyan") {
  // b lifts the crystal by up to 2 px over six frames, while the ring below stays still.
  const s = S(48, 64),
    b = [0, -1, -2, -2, -1, 0][f % 6]!; // hovering save crystal over a stone ring
  drum(s, 24, 50, 14, 5, 5, "stone");
  s.ball(24, 50, 14, 5, "stone", (a, b) => (a + b < 0 ? 5 : 4));
  s.ball(24, 50, 10, 3.3, m, (a, b) => (a * a + b * b > 0.6 ? 1 : 3));
  s.outline();
  // A separate surface lets the crystal take its own outline settings without touching the ring.
  const c = S(48, 64),
    y = 24 + b;
  // Three facets above the waist and three below share their corners, so no gaps open between
  // them. The middle ones are the brightest of their half and the right ones the darkest.
  c.poly(
    [
      [24, y - 18],
      [13, y - 3],
      [19, y + 1],
    ],
    m,
    4,
  );
  c.poly(
    [
      [24, y - 18],
      [19, y + 1],
      [27, y + 1],
    ],
    m,
    5,
  );
  c.poly(
    [
      [24, y - 18],
      [27, y + 1],
      [35, y - 3],
    ],
    m,
    3,
  );
  c.poly(
    [
      [13, y - 3],
      [19, y + 1],
      [24, y + 19],
    ],
    m,
    3,
  );
  c.poly(
    [
      [19, y + 1],
      [27, y + 1],
      [24, y + 19],
    ],
    m,
    4,
  );
  c.poly(
    [
      [27, y + 1],
      [35, y - 3],
      [24, y + 19],
    ],
    m,
    2,
  );
  c.outline({ lit: 1, dark: 1 });
  c.line(22, y - 10, 19, y - 2, m, 6);
  c.line(21, y - 10, 18, y - 3, m, 6);
  s.blit(c, 0, 0);
  // One sparkle jumps to a new place in each of the six frames.
  s.stamp([38, 7, 40, 9, 36, 6][f % 6]!, [12, 20, 30, 8, 22, 34][f % 6]!, [".5.", "565", ".5."], m);
  return s.contact(27, 56, 18, 5);
}
export function banner(m: RampName = "blue", f = 0) {
  const s = S(32, 64);
  s.rect(3, 4, 26, 3, "gold", (_i, j) => [5, 3, 1][j]);
  s.ball(3, 5.5, 2.5, 2.5, "gold", 4);
  s.ball(29, 5.5, 2.5, 2.5, "gold", 3);
  for (let x = 6; x < 26; x++) {
    // The wave moves 3 px per frame and sets the folds: above 0.55 light, below -0.55 dark. e is
    // the lower end of the cloth, row 46 at the sides and 55 in the middle, which forms the point.
    const w = Math.sin((x + f * 3) * 0.55),
      e = 46 + (x < 16 ? x - 6 : 25 - x);
    for (let y = 7; y < e; y++)
      s.put(x, y, m, y > e - 4 || x < 8 || x > 23 ? 0 : w > 0.55 ? 4 : w < -0.55 ? 2 : 3);
    // The gold hem follows the slanted end in every column and covers the cloth's last three rows.
    for (let y = e - 3; y < e; y++) s.put(x, y, "gold", w > 0 ? 4 : 3);
    if (x === 7 || x === 24) for (let y = 7; y < e - 2; y++) s.put(x, y, "gold", 3);
  }
  s.stamp(
    11,
    18,
    [
      "....55....",
      "...5445...",
      "5555445555",
      ".54444443.",
      "..544443..",
      "..544443..",
      ".544..443.",
      ".54....43.",
      ".5......3.",
    ],
    "gold",
  );
  return s.outline();
}
// furniture
export function table(w = 64) {
  const s = S(w, 56);
  // At any width the legs stand 5 px from both sides. The top follows and covers their upper ends.
  for (const x of [5, w - 12]) s.rect(x, 30, 7, 20, "oak", (i) => [5, 4, 4, 3, 3, 2, 1][i]);
  s.rect(2, 12, w - 4, 20, "oak", (i, j) =>
    j === 0 || i === 0 ? 6 : j % 7 === 6 ? 3 : 5 - (i > w - 9 ? 1 : 0),
  );
  s.rect(2, 31, w - 4, 6, "oak", (_i, j) => [6, 4, 3, 3, 2, 1][j]);
  for (const [x, y] of [
    [12, 15],
    [30, 22],
    [44, 17],
  ] as const)
    if (x < w - 14) s.rect(x, y, 9, 1, "oak", 4);
  s.outline();
  // The shadow comes after the outline and fills empty pixels alone, so it shows between and
  // beside the legs.
  for (let y = 46; y < 54; y++)
    for (let x = 6; x < w; x++) if (!s.filled(x, y)) s.put(x, y, "shadow", y > 52 ? 3 : 0);
  return s;
}
export function stand() {
  const s = S(32, 48);
  box(s, 4, 14, 24, 11, 18, "oak", { b: 4 });
  // Dark upper and left edges with light lower and right ones make the drawers look set in.
  s.rect(8, 28, 16, 6, "oak", (i, j) => (i === 0 || j === 0 ? 2 : i === 15 || j === 5 ? 5 : 3));
  s.rect(15, 30, 3, 2, "gold", 4);
  s.rect(8, 36, 16, 5, "oak", (i, j) => (i === 0 || j === 0 ? 2 : i === 15 || j === 4 ? 5 : 3));
  s.rect(15, 38, 3, 2, "gold", 4);
  s.outline();
  // The candle brings its own outline, so it is added after this one. Six rows up, its foot rests
  // on the top face.
  s.blit(candle(), 0, -6);
  return s.contact(18, 42, 14, 4);
}
export function stool(m: RampName = "red") {
  const s = S(32, 32);
  for (const x of [9, 20]) s.rect(x, 17, 4, 10, "oak", (i) => 4 - i);
  // A dark oak seat one row lower peeks out under the cushion as its edge.
  s.ball(16, 14, 9, 6, "oak", 2);
  s.ball(16, 13, 9, 6, m, (a, b) => (a * a + b * b > 0.72 ? 2 : a + b < -0.35 ? 5 : 3));
  return s.outline().contact(18, 27, 10, 3);
}
export function shelf(w = 64, seed = 1) {
  // Everything on the shelves comes from this one generator, so adding or removing a call to r()
  // changes all that follows for a given seed.
  const s = S(w, 80),
    r = createRandom(seed);
  box(s, 1, 3, w - 2, 7, 68, "oak", { b: 3 });
  const C: RampName[] = ["red", "blue", "leaf", "violet", "bone", "gold", "cyan"];
  // A compartment takes 20 rows, 17 for the back and 3 for the board, which equals the distance
  // between the shelves.
  for (const y of [14, 34, 54]) {
    s.rect(5, y, w - 10, 17, "oak", (_i, j) => (j < 3 ? 0 : 1));
    s.rect(4, y + 17, w - 8, 3, "oak", (_i, j) => [6, 4, 1][j]);
    let x = 6;
    while (x < w - 9) {
      const q = r();
      // Without room for the round piece, x still moves on by 12, so the loop comes to its end.
      if (q < 0.1) {
        if (x < w - 18) {
          s.ball(x + 5, y + 12, 4.5, 4.5, "cyan", (a, b) => (a + b < -0.3 ? 5 : 3));
          s.rect(x + 4, y + 5, 3, 4, "cyan", 4);
          s.rect(x + 4, y + 4, 3, 2, "wood", 3);
        }
        x += 12;
        continue;
      }
      // For numbers from 0 up to 1, a book is 3 to 5 px wide and 11 to 14 high. The factor 7 is
      // the length of C and has to change with it.
      const bw = 3 + Math.floor(r() * 3),
        h = 11 + Math.floor(r() * 4),
        c = C[Math.floor(r() * 7)]!;
      // Stops before a book would run into the right side; at width 64 it may not pass column 57.
      if (x + bw > w - 6) break;
      s.rect(x, y + 17 - h, bw, h, c, (i, j) => (j === 0 ? 4 : i === 0 ? 4 : i === bw - 1 ? 1 : 3));
      // Books of 3 px get no gold bands, since the bands leave the edge columns free.
      if (bw > 3) {
        s.rect(x + 1, y + 20 - h, bw - 2, 1, "gold", 4);
        s.rect(x + 1, y + 14, bw - 2, 1, "gold", 3);
      }
      x += bw + (r() < 0.12 ? 3 : 0);
    }
  }
  s.outline();
  for (let y = 71; y < 80; y++)
    for (let x = 3; x < w; x++) if (!s.filled(x, y)) s.put(x, y, "shadow", y > 77 ? 3 : 0);
  return s;
}
export function bed(m: RampName = "blue") {
  const s = S(64, 96);
  // Painted from the head of the bed to its foot, so each part covers the end of the one before:
  // headboard, mattress, pillow, blanket, turned sheet, footboard.
  box(s, 8, 6, 48, 4, 24, "oak", { boards: 8 });
  s.rect(10, 26, 44, 56, "bone", (i, _j) => (i < 1 ? 5 : i > 41 ? 3 : 4)); // mattress
  s.rect(14, 26, 36, 14, "bone", (i, j) => (i < 2 && j < 2 ? 3 : j < 2 ? 6 : j > 11 || i > 33 ? 3 : 5));
  s.rect(28, 30, 9, 1, "bone", 4);
  s.rect(15, 39, 34, 1, "bone", 2);
  // One px wider than the mattress on both sides, so the blanket seems to hang over it.
  s.rect(9, 44, 46, 36, m, (i, j) => (i < 2 ? 4 : i > 42 ? 2 : j > 32 ? 2 : 3));
  s.rect(9, 43, 46, 7, "bone", (i, j) => (j === 0 ? 6 : j === 6 ? 2 : i > 42 ? 3 : 5));
  for (let j = 0; j < 3; j++)
    for (let i = 0; i < 4; i++)
      s.stamp(13 + i * 10 + (j & 1) * 4, 54 + j * 9, ["..5..", ".5.5.", "..5.."], m);
  for (const [x, y, h] of [
    [22, 52, 9],
    [40, 60, 12],
  ] as const)
    s.line(x, y, x - 3, y + h, m, 2);
  // Hides the blanket's lower end; the corner posts then cover the ends of the board.
  box(s, 7, 78, 50, 3, 10, "oak", { boards: 10 });
  for (const x of [6, 53]) {
    s.rect(x, 74, 6, 18, "oak", (i) => [5, 5, 4, 3, 2, 1][i]);
    s.rect(x - 0, 72, 6, 3, "gold", (i) => (i < 3 ? 4 : 2));
  }
  s.outline();
  for (let y = 84; y < 96; y++)
    for (let x = 10; x < 62; x++) if (!s.filled(x, y)) s.put(x, y, "shadow", y > 93 || x > 60 ? 3 : 0);
  return s;
}
export function candle(f = 0) {
  const s = S(32, 32);
  s.ball(16, 26, 7, 3, "gold", (a) => (a < -0.2 ? 5 : a < 0.5 ? 3 : 2));
  s.rect(14, 15, 5, 11, "bone", (i) => [5, 6, 5, 4, 2][i]);
  s.put(13, 18, "bone", 5);
  // Done before the flame is stamped, which keeps the fire without a dark edge.
  s.outline({ lit: 2, dark: 1 });
  // The lower rows hardly change between the three frames while the tip moves, so the flame sways
  // on a steady base.
  const t = [
    ["..5..", "..5..", ".565.", ".566.", ".464.", "..4.."],
    [".5...", "..5..", ".565.", ".566.", ".464.", "..4.."],
    ["...5.", "..5..", ".565.", ".656.", ".464.", "..4.."],
  ][f % 3]!;
  s.stamp(14, 9, t, "fire");
  return s;
}
export function hearth(f = 0) {
  const s = S(96, 96),
    st = (x: number, y: number, w: number, h: number) => {
      for (let j = 0; j < h; j++)
        for (let i = 0; i < w; i++) {
          // Courses are 8 rows high, stones 14 px wide, and odd courses shift by 7. The last row
          // and column of a stone form the joint.
          const r = (j / 8) | 0,
            a = (i + (r & 1 ? 7 : 0)) % 14,
            b = j % 8;
          s.put(
            x + i,
            y + j,
            "stone",
            a === 13 || b === 7
              ? 1
              : b === 0 || a === 0
                ? 4
                : hashUnit(((i + (r & 1 ? 7 : 0)) / 14) | 0, r, 8) < 0.3
                  ? 2
                  : 3,
          );
        }
    };
  st(22, 0, 52, 32);
  s.shade(66, 0, 8, 32, -1);
  // Wider than the chimney above it; the mantel painted later covers the step between the two
  // blocks at row 32.
  st(12, 32, 72, 56);
  s.shade(74, 32, 10, 56, -1);
  s.rect(8, 28, 80, 8, "oak", (_i, j) => [6, 5, 4, 4, 3, 3, 2, 0][j]);
  for (let y = 48; y < 88; y++)
    for (let x = 26; x < 70; x++) {
      // Below row 62 the opening has straight sides; above it the ellipse of 22 by 14 px closes it
      // to an arch.
      const a = y > 62 || ((x - 47.5) / 22) ** 2 + ((y - 62) / 14) ** 2 < 1;
      if (a) s.put(x, y, "night", y > 80 ? 1 : 0);
    }
  s.rect(34, 80, 28, 5, "rust", (_i, j) => [4, 3, 2, 1, 0][j]);
  s.rect(38, 76, 22, 5, "rust", (_i, j) => [5, 3, 2, 1, 0][j]);
  s.rect(36, 82, 24, 1, "fire", 3);
  for (const [x, h, k] of [
    [36, 13, 0],
    [42, 21, 1],
    [49, 24, 2],
    [56, 16, 0],
    [61, 9, 1],
  ] as const) {
    // Height changes over six frames, and k shifts each tongue's place in the cycle so that they
    // do not rise together. For x = 42 in frame 0 the index is 2, which gives 21 + 1 = 22.
    const H = h + [0, 3, 1, 4, 2, -1][(f + k * 2) % 6]!,
      w = 3 + h / 8;
    for (let j = 0; j < H; j++) {
      // q runs from 0 at the base towards 1 at the tip. The sway d is multiplied by q, so the foot
      // of the flame stays in place.
      const q = j / H,
        W = w * Math.sin(Math.PI * (0.22 + 0.78 * (1 - q)) * 0.98) * 1.05,
        d = Math.sin(q * 4 + f + k) * 1.6 * q;
      for (let i = -W; i <= W; i++) {
        // Brightness falls with the distance from the middle and with height. W stays above zero,
        // so the division holds.
        const e = Math.abs(i) / W + q * 0.6;
        s.put(x + i + d, 80 - j, "fire", e < 0.3 ? 5 : e < 0.62 ? 4 : e < 1 ? 3 : 2);
      }
    }
  }
  s.outline();
  // The hearthstone is added after the outline, one row per level.
  for (let y = 88; y < 93; y++) s.rect(10, y, 78, 1, "stone", [5, 4, 3, 2, 0][y - 88]!);
  return s;
}
export function pot(m: RampName = "rust", plant = true) {
  const s = S(32, 48);
  drum(s, 16, 30, 8, 9, 3, m, 1);
  s.ball(16, 30, 9, 3.4, m, (_a, b) => (b > 0.1 ? 5 : 4));
  // Dark earth inside the rim, painted before the leaves that grow out of it.
  s.ball(16, 30, 7, 2.2, "oak", 0);
  if (plant)
    for (const [a, b, l] of [
      [4, 18, 3],
      [28, 19, 2],
      [8, 10, 4],
      [23, 9, 3],
      [15, 5, 5],
      [12, 15, 4],
      [21, 16, 3],
    ] as const) {
      // Every leaf starts at 16, 29. Its two side corners lie off the midpoint of root and tip:
      // for the tip 4, 18 the midpoint is 10, 23.5 and the corners are 6, 20.5 and 13, 24.5.
      s.line(16, 29, a, b, "leaf", 2);
      s.poly(
        [
          [16, 29],
          [(a + 16) / 2 - 4, (b + 29) / 2 - 3],
          [a, b],
          [(a + 16) / 2 + 3, (b + 29) / 2 + 1],
        ],
        "leaf",
        l,
      );
    }
  return s.outline().contact(18, 41, 11, 3);
}
// crypt
export function grave(k = 0, m: RampName = "stone") {
  const s = S(32, 48);
  // Zero gives the rounded stone; any other value gives the cross. Both share the base, the crack
  // and the grass.
  if (k === 0) {
    s.rect(7, 16, 18, 26, m, (i) => (i < 2 ? 5 : i > 14 ? 2 : 3));
    // Null below b = 0.1 leaves the slab as it is, so the ball adds just the round top.
    s.ball(16, 17, 9, 9, m, (a, b) => (b > 0.1 ? null : a + b < -0.8 ? 5 : a > 0.6 ? 2 : 4));
    s.rect(14, 15, 3, 11, m, (i) => (i ? 1 : 0));
    s.rect(11, 18, 9, 3, m, 1);
    for (const y of [30, 33]) s.rect(11, y, 10, 1, m, 1);
  } else {
    s.rect(13, 8, 7, 34, m, (i) => [5, 4, 4, 3, 3, 2, 1][i]);
    s.rect(5, 15, 23, 7, m, (_i, j) => [5, 4, 4, 3, 3, 2, 1][j]);
  }
  s.rect(5, 39, 23, 5, m, (_i, j) => [5, 4, 3, 2, 1][j]);
  s.stamp(21, 27, ["2.", ".2", "2.", ".2"], m);
  s.outline();
  s.stamp(3, 41, ["4..5", ".44.", "2121"], "turf");
  s.stamp(24, 41, ["4..5", ".44.", "2121"], "turf");
  return s.contact(18, 43, 14, 4);
}
export function tomb(m: RampName = "stone") {
  const s = S(64, 96);
  // Slabs of 15 px: a dark joint, then a light column as the lit edge of the next slab.
  s.rect(9, 62, 46, 24, m, (i, j) => (j < 2 ? 1 : i % 15 === 0 ? 1 : i % 15 === 1 ? 4 : i > 38 ? 2 : 3));
  s.poly(
    [
      [14, 8],
      [50, 8],
      [59, 18],
      [59, 60],
      [5, 60],
      [5, 18],
    ],
    m,
    (x, y) => (x < 9 || y < 11 ? 6 : x > 54 ? 3 : 5),
  );
  // The same shape further in, with dark upper and left edges where the outer one is bright, so
  // the field looks lowered.
  s.poly(
    [
      [17, 12],
      [47, 12],
      [54, 20],
      [54, 56],
      [10, 56],
      [10, 20],
    ],
    m,
    (x, y) => (x < 12 || y < 14 ? 2 : 4),
  );
  // This lip covers the seam between the lid, which ends at row 60, and the front, which starts at
  // 62.
  s.rect(5, 59, 54, 6, m, (_i, j) => [6, 5, 4, 3, 2, 0][j]);
  s.rect(30, 18, 5, 34, "steel", (i) => [6, 5, 2, 4, 3][i]);
  s.poly(
    [
      [29, 50],
      [35, 50],
      [32, 55],
    ],
    "steel",
    4,
  );
  s.rect(22, 24, 21, 4, "gold", (_i, j) => [5, 4, 3, 1][j]);
  s.ball(32.5, 17, 3, 3, "gold", (a) => (a < 0 ? 5 : 3));
  s.rect(5, 84, 54, 5, m, (_i, j) => [5, 4, 3, 2, 0][j]);
  return s.outline().contact(35, 88, 31, 6);
}
export function pillar(m: RampName = "stone") {
  const s = S(48, 112);
  drum(s, 24, 20, 11, 76, 4, m);
  // Darkening by one step cuts the grooves while keeping the round shading of the shaft.
  for (const x of [17, 22, 28, 32]) for (let y = 26; y < 94; y++) s.add(x, y, -1);
  // Two steps of the base, the wider one last so that it stands in front.
  for (const [y, r, h] of [
    [90, 13, 4],
    [94, 16, 5],
  ] as const) {
    drum(s, 24, y, r, h, 5, m);
    s.ball(24, y, r, 4, m, (a, b) => (b > 0 && Math.abs(a) > 0.72 ? 5 : b > 0.2 ? null : null));
  }
  // The capital comes after the shaft and covers its flat upper end.
  drum(s, 24, 12, 15, 7, 4, m);
  s.ball(24, 12, 15, 5, m, (a, b) => (a + b < 0 ? 6 : 5));
  // Two cracks at different heights, stamped over the finished shaft.
  for (const [x, y] of [
    [19, 46],
    [27, 70],
  ] as const)
    s.stamp(x, y, ["1..", ".1.", ".11", "1.."], m);
  return s.outline().contact(28, 101, 19, 6);
}
