import type { RampName } from "../../drawing/palette";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { drum } from "./shapes";

// 6 flame frames; the outline is drawn by hand for three shapes, then leaned to the other side
const FL = [
  ["....5...", "...55...", "...565..", "..5665..", ".456665.", ".456665.", ".345654.", "..3443.."],
  ["..5.....", "..55.5..", "...565..", "..5665..", ".456665.", ".456665.", ".345654.", "..3443.."],
  ["...5....", "...55...", "..5565..", "..56665.", ".4566665", ".456665.", ".345654.", "..3443.."],
];
export function flame(thing: Surface, x: number, y: number, f: number) {
  const t = FL[f % 3]!;
  return thing.stamp(x, y, f > 2 ? t.map((r) => [...r].reverse().join("")) : t, "fire", {
    3: ["fire", 2],
    4: ["fire", 3],
    5: ["fire", 4],
    6: ["fire", 5],
  });
}
/** A wall torch; without a frame it does not burn. */
export function torch(f: number | null = 0) {
  const thing = new Surface(32, 48);
  thing.poly(corners("12,22 20,22 18,38 14,38"), "wood", (x) => (x < 15 ? 4 : x < 17 ? 3 : 1));
  thing.rect(11, 20, 10, 4, "steel", (i, j) => (j === 0 ? 4 : i > 6 ? 1 : 2));
  thing.rect(13, 32, 6, 2, "steel", 3);
  thing.outline();
  return f === null ? thing : flame(thing, 12, 12, f);
}
export function crystal(f = 0, material: RampName = "cyan") {
  const thing = new Surface(48, 64),
    b = [0, -1, -2, -2, -1, 0][f % 6]!; // hovering save crystal over a stone ring
  drum(thing, 24, 50, 14, 5, 5, "stone");
  thing.ball(24, 50, 14, 5, "stone", (a, b) => (a + b < 0 ? 5 : 4));
  thing.ball(24, 50, 10, 3.3, material, (a, b) => (a * a + b * b > 0.6 ? 1 : 3));
  thing.outline();
  const c = new Surface(48, 64),
    y = 24 + b;
  c.poly(
    [
      [24, y - 18],
      [13, y - 3],
      [19, y + 1],
    ],
    material,
    4,
  );
  c.poly(
    [
      [24, y - 18],
      [19, y + 1],
      [27, y + 1],
    ],
    material,
    5,
  );
  c.poly(
    [
      [24, y - 18],
      [27, y + 1],
      [35, y - 3],
    ],
    material,
    3,
  );
  c.poly(
    [
      [13, y - 3],
      [19, y + 1],
      [24, y + 19],
    ],
    material,
    3,
  );
  c.poly(
    [
      [19, y + 1],
      [27, y + 1],
      [24, y + 19],
    ],
    material,
    4,
  );
  c.poly(
    [
      [27, y + 1],
      [35, y - 3],
      [24, y + 19],
    ],
    material,
    2,
  );
  c.outline({ lit: 1, dark: 1 });
  c.line(22, y - 10, 19, y - 2, material, 6);
  c.line(21, y - 10, 18, y - 3, material, 6);
  thing.blit(c, 0, 0);
  thing.stamp(
    [38, 7, 40, 9, 36, 6][f % 6]!,
    [12, 20, 30, 8, 22, 34][f % 6]!,
    [".5.", "565", ".5."],
    material,
  );
  return thing.contact(27, 56, 18, 5);
}
export function candle(f = 0) {
  const thing = new Surface(32, 32);
  thing.ball(16, 26, 7, 3, "gold", (a) => (a < -0.2 ? 5 : a < 0.5 ? 3 : 2));
  thing.rect(14, 15, 5, 11, "bone", (i) => [5, 6, 5, 4, 2][i]);
  thing.put(13, 18, "bone", 5);
  thing.outline({ lit: 2, dark: 1 });
  const t = [
    ["..5..", "..5..", ".565.", ".566.", ".464.", "..4.."],
    [".5...", "..5..", ".565.", ".566.", ".464.", "..4.."],
    ["...5.", "..5..", ".565.", ".656.", ".464.", "..4.."],
  ][f % 3]!;
  thing.stamp(14, 9, t, "fire");
  return thing;
}
export function hearth(f = 0) {
  const thing = new Surface(96, 96),
    st = (x: number, y: number, w: number, h: number) => {
      for (let j = 0; j < h; j++)
        for (let i = 0; i < w; i++) {
          const r = (j / 8) | 0,
            a = (i + (r & 1 ? 7 : 0)) % 14,
            b = j % 8;
          thing.put(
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
  thing.shade(66, 0, 8, 32, -1);
  st(12, 32, 72, 56);
  thing.shade(74, 32, 10, 56, -1);
  thing.rect(8, 28, 80, 8, "oak", (_i, j) => [6, 5, 4, 4, 3, 3, 2, 0][j]);
  for (let y = 48; y < 88; y++)
    for (let x = 26; x < 70; x++) {
      const a = y > 62 || ((x - 47.5) / 22) ** 2 + ((y - 62) / 14) ** 2 < 1;
      if (a) thing.put(x, y, "night", y > 80 ? 1 : 0);
    }
  thing.rect(34, 80, 28, 5, "rust", (_i, j) => [4, 3, 2, 1, 0][j]);
  thing.rect(38, 76, 22, 5, "rust", (_i, j) => [5, 3, 2, 1, 0][j]);
  thing.rect(36, 82, 24, 1, "fire", 3);
  for (const [x, h, k] of [
    [36, 13, 0],
    [42, 21, 1],
    [49, 24, 2],
    [56, 16, 0],
    [61, 9, 1],
  ] as const) {
    const H = h + [0, 3, 1, 4, 2, -1][(f + k * 2) % 6]!,
      w = 3 + h / 8;
    for (let j = 0; j < H; j++) {
      const q = j / H,
        W = w * Math.sin(Math.PI * (0.22 + 0.78 * (1 - q)) * 0.98) * 1.05,
        d = Math.sin(q * 4 + f + k) * 1.6 * q;
      for (let i = -W; i <= W; i++) {
        const e = Math.abs(i) / W + q * 0.6;
        thing.put(x + i + d, 80 - j, "fire", e < 0.3 ? 5 : e < 0.62 ? 4 : e < 1 ? 3 : 2);
      }
    }
  }
  thing.outline();
  for (let y = 88; y < 93; y++) thing.rect(10, y, 78, 1, "stone", [5, 4, 3, 2, 0][y - 88]!);
  return thing;
}
