import type { RampName } from "../ramps";
import { diagonal, glint, newIcon, orb } from "./brushes";

/** Item icons that several records share in different materials. */
export const THINGS = {
  sword(m: RampName = "steel", h: RampName = "gold") {
    const s = newIcon();
    diagonal(s, (a: number, b: number) => {
      if (a > 21 && a < 56 && Math.abs(b) <= Math.min(4, (58 - a) / 1.6))
        return [m, b < -2 ? 6 : b < 0 ? 5 : b < 1 ? 2 : b < 3 ? 4 : 3];
      if (a >= 17 && a <= 21 && Math.abs(b) <= 10) return [h, b < -5 ? 5 : a > 19 ? 4 : b > 5 ? 2 : 3];
      if (a > 7 && a < 17 && Math.abs(b) <= 2) return ["wood", a % 4 < 2 ? 2 : b < 0 ? 5 : 3];
    });
    s.ball(5.5, 26.5, 3, 3, h, orb);
    return s.outline();
  },
  potion(m: RampName = "ruby") {
    const s = newIcon();
    s.ball(16, 20, 10, 9.5, "steel", (a, b) => (a + b < -0.6 ? 5 : 4));
    s.ball(16, 20, 8.4, 8, m, (_a, b, _c, L) =>
      b < -0.25 ? null : L > 0.72 ? 5 : L > 0.2 ? 4 : L > -0.3 ? 3 : 2,
    );
    s.ball(16, 18, 7.8, 2.2, m, 5);
    s.rect(13, 7, 7, 6, "steel", (i) => (i < 2 ? 5 : i > 4 ? 2 : 4));
    s.rect(12, 9, 9, 2, "steel", (i) => (i < 3 ? 6 : i > 6 ? 3 : 5));
    s.rect(13, 3, 7, 5, "wood", (i, _j) => (i < 2 ? 5 : i > 4 ? 2 : 4));
    s.outline();
    s.rect(10, 15, 2, 5, "steel", 6);
    s.put(11, 21, "steel", 6);
    s.put(18, 22, m, 6);
    s.put(20, 24, m, 5);
    s.put(15, 25, m, 5);
    return s;
  },
  key(m: RampName = "gold") {
    const s = newIcon();
    diagonal(s, (a: number, b: number) =>
      a > 8 && a < 38 && Math.abs(b) <= 2
        ? [m, b < -1 ? 5 : b < 1 ? 4 : 2]
        : ((a > 9 && a < 14) || (a > 17 && a < 21)) && b > 0 && b < 9
          ? [m, b > 6 ? 2 : 3]
          : null,
    );
    s.ball(22, 9.5, 7.5, 7.5, m, orb);
    s.ball(22, 9.5, 5, 5, m, 2);
    for (let y = 0; y < 32; y++)
      for (let x = 0; x < 32; x++) if (Math.hypot(x + 0.5 - 22, y + 0.5 - 9.5) < 3.6) s.clear(x, y);
    s.outline();
    return s;
  },
  ring(m: RampName = "gold", g: RampName = "cyan") {
    const s = newIcon();
    s.ball(16, 20, 9.5, 9, m, (a, b, _c) => (a + b < -0.7 ? 5 : a + b < 0.3 ? 4 : a + b < 0.9 ? 3 : 2));
    for (let y = 0; y < 32; y++)
      for (let x = 0; x < 32; x++) {
        const d = Math.hypot((x + 0.5 - 16) / 6.2, (y + 0.5 - 20.5) / 5.8);
        if (d < 1) s.clear(x, y);
        else if (d < 1.2 && y < 19) s.put(x, y, m, 2);
      }
    s.outline();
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
    s.rect(12, 11, 8, 3, m, (i, _j) => (i < 3 ? 5 : 3));
    s.blit(q, 0, 0);
    glint(s, 14, 6);
    return s;
  },
  bread() {
    const s = newIcon();
    diagonal(s, (a: number, b: number) => {
      const e = ((a - 31) / 25) ** 2 + (b / 11.5) ** 2;
      return e < 1 ? ["rust", b < -6 ? 5 : b < 2 ? 4 : b < 7 ? 3 : 2] : null;
    });
    const c = (a0: number) =>
      diagonal(s, (a: number, b: number) => {
        const k = a + b * 0.7 - a0;
        return Math.abs(k) < 3 && b > -8 && b < 5
          ? ["bone", k < -1 ? 3 : b < -3 ? 5 : 4]
          : k >= 3 && k < 4.5 && b > -8 && b < 5
            ? ["rust", 2]
            : null;
      });
    [16, 27, 38].forEach(c);
    return s.outline();
  },
  scroll(m: RampName = "red") {
    const s = newIcon();
    s.rect(7, 7, 18, 19, "bone", (i) => (i < 2 ? 5 : i > 15 ? 3 : 4));
    for (const [y, w] of [
      [12, 11],
      [15, 12],
      [18, 9],
    ] as const)
      s.rect(10, y, w, 1, "bone", 1);
    s.rect(7, 10, 18, 1, "bone", 2);
    for (const y of [4, 23]) {
      s.rect(4, y, 24, 6, "bone", (_i, j) => [5, 6, 5, 4, 3, 2][j]);
      for (const x of [3, 26]) {
        s.rect(x, y, 3, 6, m, (_i, j) => [5, 4, 4, 3, 2, 1][j]);
      }
    }
    s.outline();
    s.ball(20, 20.5, 3, 3, m, orb);
    return s;
  },
  shield(m: RampName = "blue", e: RampName = "gold") {
    const s = newIcon(),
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
    s.poly(P(0), e, (x, _y) => (x < 16 ? 5 : 3));
    s.poly(P(3), m, (x, y) => (x < 16 ? (y < 13 ? 5 : 4) : y < 13 ? 3 : 2));
    s.rect(15, 5, 3, 21, e, (i) => [5, 4, 2][i]);
    s.rect(8, 12, 17, 3, e, (_i, j) => [5, 4, 2][j]);
    s.ball(16.5, 13.5, 4, 4, e, orb);
    return s.outline();
  },
  bow(m: RampName = "wood", f: RampName = "red") {
    const s = newIcon();
    for (let t = 0; t <= 60; t++) {
      const q = (t / 60 - 0.5) * 2,
        r = 1 - q * q;
      const a = 31 + q * 22,
        b = -3 - r * 11,
        X = (a + b) / 2,
        Y = 31 - (a - b) / 2;
      s.rect(Math.round(X), Math.round(Y), 3, 3, m, (i, j) => (i + j < 2 ? 5 : i + j > 2 ? 2 : 4));
    }
    s.outline();
    for (let t = 0; t < 21; t++) s.put(6 + t, 25 - t + 2, "bone", 5);
    for (let t = 0; t < 19; t++) {
      s.put(8 + t, 8 + t, m, 5);
      s.put(9 + t, 8 + t, m, 2);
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
    s.blit(q, 0, 0);
    s.stamp(23, 22, [".55..", "5.455", "54445", ".5444", "..55."], f);
    return s;
  },
  gem(m: RampName = "violet") {
    const s = newIcon();
    s.poly(
      [
        [9, 6],
        [23, 6],
        [29, 13],
        [16, 28],
        [3, 13],
      ],
      m,
      3,
    );
    s.poly(
      [
        [9, 6],
        [3, 13],
        [11, 13],
      ],
      m,
      5,
    );
    s.poly(
      [
        [9, 6],
        [16, 6],
        [11, 13],
      ],
      m,
      4,
    );
    s.poly(
      [
        [16, 6],
        [21, 13],
        [11, 13],
      ],
      m,
      5,
    );
    s.poly(
      [
        [16, 6],
        [23, 6],
        [21, 13],
      ],
      m,
      4,
    );
    s.poly(
      [
        [23, 6],
        [29, 13],
        [21, 13],
      ],
      m,
      3,
    );
    s.poly(
      [
        [3, 13],
        [11, 13],
        [16, 28],
      ],
      m,
      4,
    );
    s.poly(
      [
        [11, 13],
        [21, 13],
        [16, 28],
      ],
      m,
      3,
    );
    s.poly(
      [
        [21, 13],
        [29, 13],
        [16, 28],
      ],
      m,
      2,
    );
    s.outline();
    glint(s, 10, 10);
    return s;
  },
  apple() {
    const s = newIcon();
    s.ball(12, 19, 8.5, 9.5, "ruby", orb);
    s.ball(20, 19, 8.5, 9.5, "ruby", (_a, _b, _c, L) => (L > 0.8 ? 4 : L > 0.25 ? 3 : 2));
    s.ball(12, 18, 7.5, 8, "ruby", (_a, _b, _c, L) => (L > 0.88 ? 5 : L > 0.5 ? 4 : null));
    s.rect(14, 10, 5, 2, "ruby", 1);
    s.line(16, 10, 18, 4, "wood", 3, 2);
    s.poly(
      [
        [18, 7],
        [21, 3],
        [28, 3],
        [25, 8],
      ],
      "leaf",
      (_x, y) => (y < 5 ? 5 : 4),
    );
    s.outline();
    s.rect(8, 14, 2, 4, "ruby", 6);
    return s;
  },
  coins(m: RampName = "gold") {
    const s = newIcon();
    const c = (x: number, y: number) => {
      const q = newIcon();
      q.rect(x - 7, y, 14, 3, m, (i) => (i < 4 ? 4 : i > 10 ? 1 : 2));
      q.ball(x, y + 3, 7, 3.5, m, (a) => (a < -0.4 ? 4 : a > 0.5 ? 1 : 2));
      q.ball(x, y, 7, 3.5, m, (a, b) => (a * a + b * b > 0.62 ? 5 : a + b < 0 ? 4 : 3));
      q.outline({ lit: 1 });
      s.blit(q, 0, 0);
    };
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
    glint(s, 18, 8);
    return s;
  },
  book(m: RampName = "leaf") {
    const s = newIcon();
    s.poly(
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
    s.poly(
      [
        [6, 5],
        [22, 3],
        [22, 24],
        [6, 26],
      ],
      m,
      (x, y) => (x < 9 ? 2 : x + y < 20 ? 4 : 3),
    );
    s.poly(
      [
        [6, 26],
        [22, 24],
        [27, 27],
        [11, 30],
      ],
      m,
      2,
    );
    s.line(9, 5, 9, 25, m, 1);
    for (const [x, y] of [
      [11, 6],
      [18, 5],
      [11, 21],
      [18, 20],
    ] as const)
      s.rect(x, y, 3, 3, "gold", (i, j) => (i + j < 2 ? 5 : 3));
    s.outline();
    s.ball(15.5, 14, 4, 4, "gold", (a, b) => (a * a + b * b < 0.4 ? null : a + b < 0 ? 5 : 3));
    s.ball(15.5, 14, 2, 2, "red", 4);
    return s;
  },
  boots(m: RampName = "wood", trim: RampName = "bone") {
    const s = newIcon(),
      b = (x: number, y: number, d: number) => {
        const q = newIcon();
        q.rect(x, y, 9, 15, m, (i) => (i < 2 ? 5 : i < 6 ? 4 : 3) - d);
        q.ball(x + 8, y + 16, 8, 5, m, (_a, c) => (c < -0.3 ? 5 : 4) - d);
        q.rect(x, y + 12, 9, 8, m, (i) => (i < 2 ? 5 : 4) - d);
        q.rect(x, y + 19, 16, 2, "oak", 1);
        q.rect(x - 1, y, 11, 4, trim, (i, j) => (j < 1 ? 6 - d : i > 7 ? 3 : 5 - d));
        q.rect(x, y + 11, 9, 2, "gold", (i) => (i < 3 ? 5 : 3));
        q.outline();
        s.blit(q, 0, 0);
      };
    b(13, 4, 1);
    b(4, 8, 0);
    return s;
  },
  feather(m: RampName = "cyan") {
    const s = newIcon();
    diagonal(s, (a: number, b: number) => {
      const w = a > 14 && a < 58 ? Math.sin(((a - 14) / 44) * Math.PI) ** 0.6 * 9 : 0,
        k = b + Math.sin(a / 12) * 2;
      if (Math.abs(k) <= 1.5 && a > 7 && a < 54) return ["bone", 6];
      const notch = (a - Math.abs(k)) % 13 < 2 && Math.abs(k) > 4;
      return w > 0 && Math.abs(k) <= w && !notch
        ? [m, k < 0 ? ((a - Math.abs(k)) % 6 < 2 ? 4 : 5) : (a - Math.abs(k)) % 6 < 2 ? 2 : 3]
        : null;
    });
    return s.outline();
  },
  mushroom() {
    const s = newIcon();
    s.poly(
      [
        [12, 16],
        [20, 16],
        [22, 28],
        [10, 28],
      ],
      "bone",
      (x) => (x < 13 ? 5 : x < 18 ? 4 : 3),
    );
    s.ball(16, 16, 12, 4, "bone", (_a, b) => (b > 0 ? 2 : 3));
    s.ball(16, 14.5, 13, 11, "ruby", (_a, b, _c, L) =>
      b > 0.18 ? null : L > 0.8 ? 5 : L > 0.35 ? 4 : L > -0.1 ? 3 : 2,
    );
    s.outline();
    for (const [x, y, r] of [
      [10, 11, 2.6],
      [18, 7, 2.2],
      [23, 13, 2],
    ] as const)
      s.ball(x, y, r + 0.4, r, "bone", (a) => (a < 0.3 ? 6 : 4));
    return s;
  },
  bomb() {
    const s = newIcon();
    s.ball(14, 19, 10.5, 10.5, "steel", (_a, _b, _c, L) => (L > 0.93 ? 4 : L > 0.7 ? 3 : L > 0.1 ? 2 : 1));
    s.poly(
      [
        [17, 10],
        [21, 6],
        [25, 10],
        [21, 14],
      ],
      "steel",
      (x, y) => (x + y < 29 ? 4 : 2),
    );
    s.outline();
    s.line(23, 8, 26, 5, "bone", 4, 2);
    s.stamp(24, 0, ["..4..", "4.5.4", ".565.", "45654", ".454.", "4.4.4"], "fire");
    s.rect(8, 14, 3, 2, "steel", 6);
    s.put(8, 16, "steel", 6);
    return s;
  },
  helmet(m: RampName = "steel") {
    const s = newIcon();
    s.ball(16, 15, 11, 12, m, (_a, _b, _c, L) => (L > 0.85 ? 6 : L > 0.5 ? 5 : L > 0.05 ? 4 : 3));
    s.rect(5, 15, 22, 12, m, (i) => (i < 4 ? 5 : i < 13 ? 4 : i < 18 ? 3 : 2));
    s.rect(8, 16, 16, 3, "night", 0);
    s.rect(14, 16, 4, 10, "night", 0);
    s.rect(5, 13, 22, 3, "gold", (i, j) => (j === 2 ? 2 : i < 8 ? 5 : 3));
    s.rect(15, 3, 3, 12, "gold", (i) => [5, 4, 2][i]);
    s.outline();
    for (const y of [21, 24]) {
      s.put(10, y, m, 1);
      s.put(21, y, m, 1);
    }
    return s;
  },
  staff(g: RampName = "violet") {
    const s = newIcon();
    diagonal(s, (a: number, b: number) =>
      a > 4 && a < 42 && Math.abs(b) <= 2 ? ["wood", b < -1 ? 5 : b < 1 ? 4 : 2] : null,
    );
    diagonal(s, (a: number, b: number) =>
      a > 32 && a < 38 && Math.abs(b) < 7 ? ["gold", b < 0 ? 5 : 3] : null,
    );
    s.outline();
    const q = newIcon();
    q.ball(23.5, 8.5, 6.2, 6.2, g, orb);
    q.outline();
    s.blit(q, 0, 0);
    glint(s, 21, 6);
    return s;
  },
  herb() {
    const s = newIcon(),
      leaf = (x: number, y: number, a: number, b: number, l: number, w: number) => {
        const q = newIcon(),
          n = Math.hypot(a - x, b - y),
          ux = (a - x) / n,
          uy = (b - y) / n;
        for (let j = 0; j < 32; j++)
          for (let i = 0; i < 32; i++) {
            const t = ((i + 0.5 - x) * ux + (j + 0.5 - y) * uy) / n,
              d = (i + 0.5 - x) * uy - (j + 0.5 - y) * ux;
            if (t > 0 && t < 1 && Math.abs(d) < w * Math.sin(Math.PI * t ** 0.8))
              q.put(i, j, "leaf", Math.abs(d) < 0.6 && t < 0.8 ? l - 1 : d * ux > 0 ? l + 1 : l);
          }
        q.outline({ lit: 1, dark: 0 });
        s.blit(q, 0, 0);
      };
    s.line(15, 30, 15, 12, "leaf", 1, 3);
    s.line(16, 30, 16, 12, "leaf", 4);
    leaf(16, 17, 16, 1, 4, 5);
    leaf(16, 21, 2, 9, 4, 5);
    leaf(16, 21, 30, 9, 3, 5);
    leaf(16, 27, 3, 21, 4, 4.5);
    leaf(16, 27, 29, 21, 3, 4.5);
    return s;
  },
  heart() {
    const s = newIcon();
    s.ball(10.5, 12, 7.5, 7.5, "ruby", orb);
    s.ball(21.5, 12, 7.5, 7.5, "ruby", (_a, _b, _c, L) => (L > 0.7 ? 4 : 3));
    s.poly(
      [
        [3.5, 14],
        [28.5, 14],
        [16, 28],
      ],
      "ruby",
      (x, y) => (x + y < 23 ? 4 : x > 20 || y > 23 ? 2 : 3),
    );
    s.outline();
    s.rect(7, 8, 4, 2, "ruby", 6);
    s.rect(6, 10, 2, 3, "ruby", 6);
    return s;
  },
};
