/*
 * Draws item icons such as potions, keys and food, with ramps as parameters where an item comes in
 * several materials. Every method builds a new icon from balls, polygons, rectangles and diagonal
 * strokes, with later shapes covering earlier ones. The outline follows when the silhouette is
 * finished, and highlights or small marks are put on top of it. Coins and leaves are outlined one
 * by one on separate layers, so that they stay distinct where they overlap.
 */
import type { RampName } from "../../drawing/palette";
import { diagonal, glint, newIcon, orb } from "./brushes";

/** Item icons that several records share in different materials. */
export const THINGS = {
  potion(material: RampName = "ruby") {
    const icon = newIcon();
    icon.ball(16, 20, 10, 9.5, "steel", (a, b) => (a + b < -0.6 ? 5 : 4));
    // The liquid stops at b = -0.25, which is 2 pixels above the center at y = 20. The flat
    // ellipse at y = 18 then covers this straight cut and forms the surface of the liquid.
    icon.ball(16, 20, 8.4, 8, material, (_a, b, _c, L) =>
      b < -0.25 ? null : L > 0.72 ? 5 : L > 0.2 ? 4 : L > -0.3 ? 3 : 2,
    );
    icon.ball(16, 18, 7.8, 2.2, material, 5);
    icon.rect(13, 7, 7, 6, "steel", (i) => (i < 2 ? 5 : i > 4 ? 2 : 4));
    icon.rect(12, 9, 9, 2, "steel", (i) => (i < 3 ? 6 : i > 6 ? 3 : 5));
    icon.rect(13, 3, 7, 5, "wood", (i, _j) => (i < 2 ? 5 : i > 4 ? 2 : 4));
    icon.outline();
    // The highlights come after `outline` and lie inside the bottle, so they do not change its
    // silhouette.
    icon.rect(10, 15, 2, 5, "steel", 6);
    icon.put(11, 21, "steel", 6);
    icon.put(18, 22, material, 6);
    icon.put(20, 24, material, 5);
    icon.put(15, 25, material, 5);
    return icon;
  },
  key(material: RampName = "gold") {
    const icon = newIcon();
    // The shaft is tested first, so the two teeth show only from b > 2 on, on one side of it.
    diagonal(icon, (a: number, b: number) =>
      a > 8 && a < 38 && Math.abs(b) <= 2
        ? [material, b < -1 ? 5 : b < 1 ? 4 : 2]
        : ((a > 9 && a < 14) || (a > 17 && a < 21)) && b > 0 && b < 9
          ? [material, b > 6 ? 2 : 3]
          : null,
    );
    icon.ball(22, 9.5, 7.5, 7.5, material, orb);
    icon.ball(22, 9.5, 5, 5, material, 2);
    // The hole is cut after both balls and before `outline`. Earlier, the balls would fill it
    // again; later, its edge would get no outline.
    for (let y = 0; y < 32; y++)
      for (let x = 0; x < 32; x++) if (Math.hypot(x + 0.5 - 22, y + 0.5 - 9.5) < 3.6) icon.clear(x, y);
    icon.outline();
    return icon;
  },
  bread() {
    const icon = newIcon();
    diagonal(icon, (a: number, b: number) => {
      // An ellipse along the diagonal, centered at a = 31, with half axes of 25 and 11.5. Values
      // below 1 are inside.
      const e = ((a - 31) / 25) ** 2 + (b / 11.5) ** 2;
      return e < 1 ? ["rust", b < -6 ? 5 : b < 2 ? 4 : b < 7 ? 3 : 2] : null;
    });
    const c = (a0: number) =>
      diagonal(icon, (a: number, b: number) => {
        // Distance from the middle of a cut that leans against the loaf. For a0 = 27 the middle
        // lies at a = 30.5 where b = -5, and at a = 24.2 where b = 4. The limits on k and b keep
        // the three cuts inside the ellipse, since nothing here checks for it.
        const k = a + b * 0.7 - a0;
        return Math.abs(k) < 3 && b > -8 && b < 5
          ? ["bone", k < -1 ? 3 : b < -3 ? 5 : 4]
          : k >= 3 && k < 4.5 && b > -8 && b < 5
            ? ["rust", 2]
            : null;
      });
    [16, 27, 38].forEach(c);
    return icon.outline();
  },
  scroll(material: RampName = "red") {
    const icon = newIcon();
    icon.rect(7, 7, 18, 19, "bone", (i) => (i < 2 ? 5 : i > 15 ? 3 : 4));
    for (const [y, w] of [
      [12, 11],
      [15, 12],
      [18, 9],
    ] as const)
      icon.rect(10, y, w, 1, "bone", 1);
    // A shadow in the row directly below the upper roll, which covers rows 4 to 9.
    icon.rect(7, 10, 18, 1, "bone", 2);
    for (const y of [4, 23]) {
      // The list has one level per row, so its length has to match the height of 6.
      icon.rect(4, y, 24, 6, "bone", (_i, j) => [5, 6, 5, 4, 3, 2][j]);
      for (const x of [3, 26]) {
        icon.rect(x, y, 3, 6, material, (_i, j) => [5, 4, 4, 3, 2, 1][j]);
      }
    }
    icon.outline();
    icon.ball(20, 20.5, 3, 3, material, orb);
    return icon;
  },
  gem(material: RampName = "violet") {
    const icon = newIcon();
    // The whole gem is filled first, so no pixel stays empty along the seams of the facets. The
    // eight facets above it share their corner points; a moved point has to be moved in each of
    // them.
    icon.poly(
      [
        [9, 6],
        [23, 6],
        [29, 13],
        [16, 28],
        [3, 13],
      ],
      material,
      3,
    );
    icon.poly(
      [
        [9, 6],
        [3, 13],
        [11, 13],
      ],
      material,
      5,
    );
    icon.poly(
      [
        [9, 6],
        [16, 6],
        [11, 13],
      ],
      material,
      4,
    );
    icon.poly(
      [
        [16, 6],
        [21, 13],
        [11, 13],
      ],
      material,
      5,
    );
    icon.poly(
      [
        [16, 6],
        [23, 6],
        [21, 13],
      ],
      material,
      4,
    );
    icon.poly(
      [
        [23, 6],
        [29, 13],
        [21, 13],
      ],
      material,
      3,
    );
    // The three lower facets get darker from left to right, with levels 4, 3 and 2.
    icon.poly(
      [
        [3, 13],
        [11, 13],
        [16, 28],
      ],
      material,
      4,
    );
    icon.poly(
      [
        [11, 13],
        [21, 13],
        [16, 28],
      ],
      material,
      3,
    );
    icon.poly(
      [
        [21, 13],
        [29, 13],
        [16, 28],
      ],
      material,
      2,
    );
    icon.outline();
    glint(icon, 10, 10);
    return icon;
  },
  apple() {
    const icon = newIcon();
    icon.ball(12, 19, 8.5, 9.5, "ruby", orb);
    icon.ball(20, 19, 8.5, 9.5, "ruby", (_a, _b, _c, L) => (L > 0.8 ? 4 : L > 0.25 ? 3 : 2));
    // This ball only adds light. Where L is 0.5 or less, null keeps the two halves below as they
    // are.
    icon.ball(12, 18, 7.5, 8, "ruby", (_a, _b, _c, L) => (L > 0.88 ? 5 : L > 0.5 ? 4 : null));
    icon.rect(14, 10, 5, 2, "ruby", 1);
    icon.line(16, 10, 18, 4, "wood", 3, 2);
    icon.poly(
      [
        [18, 7],
        [21, 3],
        [28, 3],
        [25, 8],
      ],
      "leaf",
      (_x, y) => (y < 5 ? 5 : 4),
    );
    icon.outline();
    icon.rect(8, 14, 2, 4, "ruby", 6);
    return icon;
  },
  coins(material: RampName = "gold") {
    const icon = newIcon();
    const c = (x: number, y: number) => {
      const q = newIcon();
      // The side of the coin, 3 pixels high. The lower ellipse rounds it off, and the upper one is
      // the face with a light rim.
      q.rect(x - 7, y, 14, 3, material, (i) => (i < 4 ? 4 : i > 10 ? 1 : 2));
      q.ball(x, y + 3, 7, 3.5, material, (a) => (a < -0.4 ? 4 : a > 0.5 ? 1 : 2));
      q.ball(x, y, 7, 3.5, material, (a, b) => (a * a + b * b > 0.62 ? 5 : a + b < 0 ? 4 : 3));
      q.outline({ lit: 1 });
      icon.blit(q, 0, 0);
    };
    // Two stacks, each listed from the bottom up, 4 pixels apart. Every coin hides part of the one
    // below it, so the order within a stack must stay.
    for (const [x, y] of [
      [10, 24],
      [22, 25],
      [21, 21],
      [10, 20],
      [22, 17],
      [10, 16],
      [21, 13],
      [11, 12],
      [21, 9],
    ] as const)
      c(x, y);
    glint(icon, 18, 8);
    return icon;
  },
  book(material: RampName = "leaf") {
    const icon = newIcon();
    icon.poly(
      [
        [6, 5],
        [22, 3],
        [27, 6],
        [27, 26],
        [11, 29],
        [6, 26],
      ],
      "bone",
      (_x, y) => (y % 2 ? 4 : 3),
    );
    // The cover ends at x = 22 and leaves the striped pages visible on the right.
    icon.poly(
      [
        [6, 5],
        [22, 3],
        [22, 24],
        [6, 26],
      ],
      material,
      (x, y) => (x < 9 ? 2 : x + y < 20 ? 4 : 3),
    );
    icon.poly(
      [
        [6, 26],
        [22, 24],
        [27, 27],
        [11, 30],
      ],
      material,
      2,
    );
    icon.line(9, 5, 9, 25, material, 1);
    for (const [x, y] of [
      [11, 6],
      [18, 5],
      [11, 21],
      [18, 20],
    ] as const)
      icon.rect(x, y, 3, 3, "gold", (i, j) => (i + j < 2 ? 5 : 3));
    icon.outline();
    // Null leaves the middle of the ring open, and the red ball is then set into it.
    icon.ball(15.5, 14, 4, 4, "gold", (a, b) => (a * a + b * b < 0.4 ? null : a + b < 0 ? 5 : 3));
    icon.ball(15.5, 14, 2, 2, "red", 4);
    return icon;
  },
  feather(material: RampName = "cyan") {
    const icon = newIcon();
    diagonal(icon, (a: number, b: number) => {
      // `w` is half the width of the vane: 0 at a = 14 and a = 58, and 9 in the middle at a = 36.
      // The power of 0.6 makes the ends fuller, with 7.3 instead of 6.4 at a = 25. The range check
      // also keeps the sine positive, because a negative number to this power is NaN. `k` bends
      // the feather around its quill.
      const w = a > 14 && a < 58 ? Math.sin(((a - 14) / 44) * Math.PI) ** 0.6 * 9 : 0,
        k = b + Math.sin(a / 12) * 2;
      if (Math.abs(k) <= 1.5 && a > 7 && a < 54) return ["bone", 6];
      // Subtracting |k| slants the gaps and the stripes backwards. Gaps repeat every 13 steps and
      // begin 4 pixels from the quill.
      const notch = (a - Math.abs(k)) % 13 < 2 && Math.abs(k) > 4;
      return w > 0 && Math.abs(k) <= w && !notch
        ? [material, k < 0 ? ((a - Math.abs(k)) % 6 < 2 ? 4 : 5) : (a - Math.abs(k)) % 6 < 2 ? 2 : 3]
        : null;
    });
    return icon.outline();
  },
  mushroom() {
    const icon = newIcon();
    icon.poly(
      [
        [12, 16],
        [20, 16],
        [22, 28],
        [10, 28],
      ],
      "bone",
      (x) => (x < 13 ? 5 : x < 18 ? 4 : 3),
    );
    icon.ball(16, 16, 12, 4, "bone", (_a, b) => (b > 0 ? 2 : 3));
    // The cap is cut off below b = 0.18, about y = 16.5, so the darker ellipse drawn before it
    // shows as the underside.
    icon.ball(16, 14.5, 13, 11, "ruby", (_a, b, _c, L) =>
      b > 0.18 ? null : L > 0.8 ? 5 : L > 0.35 ? 4 : L > -0.1 ? 3 : 2,
    );
    icon.outline();
    for (const [x, y, r] of [
      [10, 11, 2.6],
      [18, 7, 2.2],
      [23, 13, 2],
    ] as const)
      icon.ball(x, y, r + 0.4, r, "bone", (a) => (a < 0.3 ? 6 : 4));
    return icon;
  },
  bomb() {
    const icon = newIcon();
    icon.ball(14, 19, 10.5, 10.5, "steel", (_a, _b, _c, L) => (L > 0.93 ? 4 : L > 0.7 ? 3 : L > 0.1 ? 2 : 1));
    icon.poly(
      [
        [17, 10],
        [21, 6],
        [25, 10],
        [21, 14],
      ],
      "steel",
      (x, y) => (x + y < 29 ? 4 : 2),
    );
    icon.outline();
    // The fuse and the spark come after `outline` and therefore have none.
    icon.line(23, 8, 26, 5, "bone", 4, 2);
    icon.stamp(24, 0, ["..4..", "4.5.4", ".565.", "45654", ".454.", "4.4.4"], "fire");
    icon.rect(8, 14, 3, 2, "steel", 6);
    icon.put(8, 16, "steel", 6);
    return icon;
  },
  herb() {
    const icon = newIcon(),
      leaf = (x: number, y: number, a: number, b: number, l: number, w: number) => {
        // A leaf goes from its base (x, y) to its tip (a, b), with level `l` and half width `w`.
        // The two points must differ, because the direction is divided by their distance.
        const q = newIcon(),
          n = Math.hypot(a - x, b - y),
          ux = (a - x) / n,
          uy = (b - y) / n;
        for (let j = 0; j < 32; j++)
          for (let i = 0; i < 32; i++) {
            // `t` is the position along the leaf, from 0 at the base to 1 at the tip, and `d` the
            // signed distance from its middle line. The power of 0.8 puts the widest place at t =
            // 0.42, nearer to the base.
            const t = ((i + 0.5 - x) * ux + (j + 0.5 - y) * uy) / n,
              d = (i + 0.5 - x) * uy - (j + 0.5 - y) * ux;
            // The middle vein is one level darker. Multiplying by `ux` makes the upper side
            // lighter for leaves to the left and to the right; the upright leaf has ux = 0 and
            // gets no lighter side.
            if (t > 0 && t < 1 && Math.abs(d) < w * Math.sin(Math.PI * t ** 0.8))
              q.put(i, j, "leaf", Math.abs(d) < 0.6 && t < 0.8 ? l - 1 : d * ux > 0 ? l + 1 : l);
          }
        q.outline({ lit: 1, dark: 0 });
        icon.blit(q, 0, 0);
      };
    icon.line(15, 30, 15, 12, "leaf", 1, 3);
    icon.line(16, 30, 16, 12, "leaf", 4);
    // The stem is already drawn, so the leaves cover it where they start, and lower leaves cover
    // higher ones.
    leaf(16, 17, 16, 1, 4, 5);
    leaf(16, 21, 2, 9, 4, 5);
    leaf(16, 21, 30, 9, 3, 5);
    leaf(16, 27, 3, 21, 4, 4.5);
    leaf(16, 27, 29, 21, 3, 4.5);
    return icon;
  },
  heart() {
    const icon = newIcon();
    icon.ball(10.5, 12, 7.5, 7.5, "ruby", orb);
    icon.ball(21.5, 12, 7.5, 7.5, "ruby", (_a, _b, _c, L) => (L > 0.7 ? 4 : 3));
    // The triangle starts at y = 14, inside both balls, so the three shapes join without a gap.
    icon.poly(
      [
        [3.5, 14],
        [28.5, 14],
        [16, 28],
      ],
      "ruby",
      (x, y) => (x + y < 23 ? 4 : x > 20 || y > 23 ? 2 : 3),
    );
    icon.outline();
    icon.rect(7, 8, 4, 2, "ruby", 6);
    icon.rect(6, 10, 2, 3, "ruby", 6);
    return icon;
  },
};
