/*
 * Draws arms and clothing as pixel icons, with the ramps as parameters so that one shape serves
 * several items. A method starts from a fresh icon, lays its shapes from back to front and
 * outlines a silhouette once it is complete. Details that should have no outline come after that
 * call. Parts that need an edge of their own are drawn on a second icon, outlined there and
 * blitted over the first. The number beside a ramp is a shade level, and lit sides get the higher
 * ones.
 */
import type { RampName } from "../../drawing/palette";
import { diagonal, glint, newIcon, orb } from "./brushes";

/** Arms and clothing that several icons share in different materials. */
export const GEAR = {
  sword(material: RampName = "steel", h: RampName = "gold") {
    const icon = newIcon();
    diagonal(icon, (a: number, b: number) => {
      // `a` runs along the blade and `b` across it. The half width stays 4 until the tip narrows
      // it: at a = 50 the limit is min(4, 5) = 4, at a = 54 it is 2.5.
      if (a > 21 && a < 56 && Math.abs(b) <= Math.min(4, (58 - a) / 1.6))
        return [material, b < -2 ? 6 : b < 0 ? 5 : b < 1 ? 2 : b < 3 ? 4 : 3];
      if (a >= 17 && a <= 21 && Math.abs(b) <= 10) return [h, b < -5 ? 5 : a > 19 ? 4 : b > 5 ? 2 : 3];
      if (a > 7 && a < 17 && Math.abs(b) <= 2) return ["wood", a % 4 < 2 ? 2 : b < 0 ? 5 : 3];
    });
    icon.ball(5.5, 26.5, 3, 3, h, orb);
    return icon.outline();
  },
  shield(material: RampName = "blue", e: RampName = "gold") {
    const icon = newIcon(),
      P = (k: number): [number, number][] => [
        [16, 2 + k],
        [27 - k, 5 + k * 0.6],
        [27 - k, 15],
        [24 - k * 0.8, 22 - k * 0.4],
        [16, 30 - k * 1.2],
        [8 + k * 0.8, 22 - k * 0.4],
        [5 + k, 15],
        [5 + k, 5 + k * 0.6],
      ];
    // `P(k)` is the shield shape pulled in by k. The full shape is filled with the rim ramp, then
    // P(3) covers its middle. The left side moves from x = 5 to x = 8, which leaves three pixels
    // of rim.
    icon.poly(P(0), e, (x, _y) => (x < 16 ? 5 : 3));
    icon.poly(P(3), material, (x, y) => (x < 16 ? (y < 13 ? 5 : 4) : y < 13 ? 3 : 2));
    icon.rect(15, 5, 3, 21, e, (i) => [5, 4, 2][i]);
    icon.rect(8, 12, 17, 3, e, (_i, j) => [5, 4, 2][j]);
    icon.ball(16.5, 13.5, 4, 4, e, orb);
    return icon.outline();
  },
  bow(material: RampName = "wood", f: RampName = "red") {
    const icon = newIcon();
    for (let t = 0; t <= 60; t++) {
      const q = (t / 60 - 0.5) * 2,
        r = 1 - q * q;
      // A position along and across the diagonal, converted to x and y. The ends have b = -3; the
      // middle has a = 31 and b = -14, so X and Y are both 8.5 and the bow bulges to the upper
      // left.
      const a = 31 + q * 22,
        b = -3 - r * 11,
        X = (a + b) / 2,
        Y = 31 - (a - b) / 2;
      icon.rect(Math.round(X), Math.round(Y), 3, 3, material, (i, j) => (i + j < 2 ? 5 : i + j > 2 ? 2 : 4));
    }
    icon.outline();
    // The string and the arrow shaft come after `outline`, which keeps them thin.
    for (let t = 0; t < 21; t++) icon.put(6 + t, 25 - t + 2, "bone", 5);
    for (let t = 0; t < 19; t++) {
      icon.put(8 + t, 8 + t, material, 5);
      icon.put(9 + t, 8 + t, material, 2);
    }
    const q = newIcon();
    q.poly(
      [
        [2, 2],
        [11, 5],
        [5, 11],
      ],
      "steel",
      (x, y) => (x > y ? 5 : 3),
    );
    q.outline();
    icon.blit(q, 0, 0);
    icon.stamp(23, 22, [".55..", "5.455", "54445", ".5444", "..55."], f);
    return icon;
  },
  boots(material: RampName = "wood", trim: RampName = "bone") {
    const icon = newIcon(),
      b = (x: number, y: number, d: number) => {
        // Each boot is outlined on its own layer, so the front boot keeps a visible edge over the
        // rear one. `d` darkens most of the rear boot by one level.
        const q = newIcon();
        q.rect(x, y, 9, 15, material, (i) => (i < 2 ? 5 : i < 6 ? 4 : 3) - d);
        q.ball(x + 8, y + 16, 8, 5, material, (_a, c) => (c < -0.3 ? 5 : 4) - d);
        q.rect(x, y + 12, 9, 8, material, (i) => (i < 2 ? 5 : 4) - d);
        q.rect(x, y + 19, 16, 2, "oak", 1);
        q.rect(x - 1, y, 11, 4, trim, (i, j) => (j < 1 ? 6 - d : i > 7 ? 3 : 5 - d));
        q.rect(x, y + 11, 9, 2, "gold", (i) => (i < 3 ? 5 : 3));
        q.outline();
        icon.blit(q, 0, 0);
      };
    b(13, 4, 1);
    b(4, 8, 0);
    return icon;
  },
  helmet(material: RampName = "steel") {
    const icon = newIcon();
    icon.ball(16, 15, 11, 12, material, (_a, _b, _c, L) => (L > 0.85 ? 6 : L > 0.5 ? 5 : L > 0.05 ? 4 : 3));
    icon.rect(5, 15, 22, 12, material, (i) => (i < 4 ? 5 : i < 13 ? 4 : i < 18 ? 3 : 2));
    icon.rect(8, 16, 16, 3, "night", 0);
    icon.rect(14, 16, 4, 10, "night", 0);
    icon.rect(5, 13, 22, 3, "gold", (i, j) => (j === 2 ? 2 : i < 8 ? 5 : 3));
    icon.rect(15, 3, 3, 12, "gold", (i) => [5, 4, 2][i]);
    icon.outline();
    for (const y of [21, 24]) {
      icon.put(10, y, material, 1);
      icon.put(21, y, material, 1);
    }
    return icon;
  },
  staff(g: RampName = "violet") {
    const icon = newIcon();
    diagonal(icon, (a: number, b: number) =>
      a > 4 && a < 42 && Math.abs(b) <= 2 ? ["wood", b < -1 ? 5 : b < 1 ? 4 : 2] : null,
    );
    diagonal(icon, (a: number, b: number) =>
      a > 32 && a < 38 && Math.abs(b) < 7 ? ["gold", b < 0 ? 5 : 3] : null,
    );
    icon.outline();
    // The orb covers the upper end of the shaft, so it has to be blitted last.
    const q = newIcon();
    q.ball(23.5, 8.5, 6.2, 6.2, g, orb);
    q.outline();
    icon.blit(q, 0, 0);
    glint(icon, 21, 6);
    return icon;
  },
  ring(material: RampName = "gold", g: RampName = "cyan") {
    const icon = newIcon();
    icon.ball(16, 20, 9.5, 9, material, (a, b, _c) =>
      a + b < -0.7 ? 5 : a + b < 0.3 ? 4 : a + b < 0.9 ? 3 : 2,
    );
    for (let y = 0; y < 32; y++)
      for (let x = 0; x < 32; x++) {
        // Distance of the pixel's center from the middle of the hole, where 1 is the hole's rim.
        // Cutting happens before `outline`, so the inner edge is part of the silhouette too.
        const d = Math.hypot((x + 0.5 - 16) / 6.2, (y + 0.5 - 20.5) / 5.8);
        if (d < 1) icon.clear(x, y);
        else if (d < 1.2 && y < 19) icon.put(x, y, material, 2);
      }
    icon.outline();
    const q = newIcon();
    q.poly(
      [
        [16, 2],
        [22, 7],
        [16, 14],
        [10, 7],
      ],
      g,
      3,
    );
    // This facet and the next two leave the lower right of the stone at the base level 3.
    q.poly(
      [
        [16, 2],
        [10, 7],
        [16, 7],
      ],
      g,
      5,
    );
    q.poly(
      [
        [16, 2],
        [22, 7],
        [16, 7],
      ],
      g,
      4,
    );
    q.poly(
      [
        [10, 7],
        [16, 7],
        [16, 14],
      ],
      g,
      4,
    );
    q.outline();
    icon.rect(12, 11, 8, 3, material, (i, _j) => (i < 3 ? 5 : 3));
    icon.blit(q, 0, 0);
    glint(icon, 14, 6);
    return icon;
  },
};
