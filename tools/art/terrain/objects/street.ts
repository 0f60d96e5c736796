import type { RampName } from "../../drawing/palette";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { drum } from "./shapes";

export function well(material: RampName = "stone") {
  const thing = new Surface(64, 80),
    cx = 31;
  thing.rect(11, 22, 4, 34, "wood", (i) => [4, 3, 2, 1][i]);
  thing.rect(48, 22, 4, 34, "wood", (i) => [4, 3, 2, 1][i]);
  const d = new Surface(64, 80);
  drum(d, cx, 48, 23, 17, 8, material); // stones of the shaft
  for (let y = 48; y < 74; y++)
    for (let x = 0; x < 64; x++)
      if (d.solid(x, y)) {
        const u = (x + 0.5 - cx) / 23,
          yy = y - 8 * Math.sqrt(Math.max(0, 1 - u * u)),
          r = Math.floor((yy - 40) / 6),
          an = Math.asin(Math.max(-1, Math.min(1, u))) * 4.2 + (r & 1 ? 0.5 : 0) + 20,
          e = an - Math.floor(an),
          k = (((yy - 40) % 6) + 6) % 6;
        if (k < 1 || e < 0.12) d.add(x, y, -2);
        else if (k < 2) d.add(x, y, 1);
        else if (hashUnit(Math.floor(an), r, 4) < 0.25) d.add(x, y, -1);
      }
  d.ball(cx, 48, 24, 9.5, material, (a, b) => (b > 0.55 ? 4 : a < 0 ? 5 : 4));
  for (let k = 0; k < 14; k++) {
    const t = (k / 14) * 6.283;
    d.line(
      cx + Math.cos(t) * 18,
      48 + Math.sin(t) * 6.5,
      cx + Math.cos(t) * 23,
      48 + Math.sin(t) * 9,
      material,
      2,
    );
  }
  d.ball(cx, 48, 18, 6.3, material, (_a, b) => (b < -0.2 ? 1 : 0));
  d.ball(cx, 50.5, 15, 3.6, "water", (_a, b) => (b < -0.3 ? 0 : 1));
  d.rect(24, 50, 7, 1, "water", 4);
  thing.blit(d, 0, 0);
  thing.rect(11, 26, 4, 22, "wood", (i) => [4, 3, 2, 1][i]);
  thing.rect(48, 26, 4, 22, "wood", (i) => [4, 3, 2, 1][i]);
  thing.rect(9, 31, 45, 4, "wood", (_i, j) => [5, 3, 2, 1][j]);
  thing.rect(26, 30, 11, 6, "bone", (i, j) => (i % 3 === 2 ? 1 : j < 2 ? 4 : 3));
  thing.rect(31, 36, 1, 6, "bone", 3);
  thing.rect(27, 41, 9, 8, "wood", (i, j) => (j === 2 ? 1 : [2, 4, 4, 3, 3, 3, 2, 2, 1][i]));
  thing.rect(27, 43, 9, 1, "steel", 3);
  thing.line(27, 40, 31, 37, "steel", 3);
  thing.line(35, 40, 31, 37, "steel", 2);
  for (let y = 6; y < 28; y++) {
    const k = (y - 6) * 0.22;
    for (let x = Math.round(9 - k); x < 54 + k; x++) {
      const l = x - 9 + k,
        r = 54 + k - x;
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
      if (l < 2) p = Math.max(p, 4);
      thing.put(x, y, "red", p);
    }
  }
  thing.rect(4, 28, 55, 2, "wood", (_i, j) => (j ? 0 : 3));
  thing.shade(11, 30, 42, 3, -1);
  return thing.outline().contact(35, 68, 27, 9);
}
// Fence pieces of one tile; ends: which neighbours continue the rail. dir h | v
export function fence(
  dir = "h",
  { l = true, r = true, material = "wood" }: { l?: boolean; r?: boolean; material?: RampName } = {},
) {
  const thing = new Surface(32, 48),
    post = (x: number, y: number) => {
      thing.rect(x, y, 7, 25, material, (i, j) =>
        j === 0 ? 5 : j < 3 ? [5, 5, 5, 5, 4, 4, 3][i] : [4, 4, 3, 3, 3, 2, 1][i],
      );
      thing.clear(x, y);
      thing.clear(x + 6, y);
      thing.line(x + 3, y + 10, x + 3, y + 17, material, 2);
    };
  if (dir === "h") {
    const x0 = l ? 0 : 14,
      x1 = r ? 32 : 18;
    for (const y of [22, 32]) thing.rect(x0, y, x1 - x0, 5, material, (_i, j) => [5, 4, 3, 2, 0][j]);
    post(13, 17);
    thing.shade(20, 23, 2, 3, -1);
    thing.shade(20, 33, 2, 3, -1);
    for (let y = 17; y < 42; y++) {
      thing.put(12, y, material, thing.solid(12, y) ? 1 : 0);
      if (!thing.solid(20, y)) thing.put(20, y, material, 0);
    }
    for (let x = 13; x < 20; x++) thing.put(x, 42, material, 0);
    for (let x = x0; x < x1; x++) for (let y = 43; y < 46; y++) thing.put(x, y, "shadow", y < 45 ? 0 : 2);
  } else {
    thing.rect(14, 0, 5, 48, material, (i) => [5, 4, 3, 2, 1][i]);
    post(13, 17);
    thing.outline();
    for (let y = 0; y < 48; y++)
      for (let x = 20; x < 24; x++) if (!thing.filled(x, y)) thing.put(x, y, "shadow", x < 23 ? 0 : 2);
  }
  return thing;
}
/** A street lamp; its glass is dark when it does not burn. */
export function lamp(lit = true) {
  const glass: RampName = lit ? "gold" : "panel";
  const thing = new Surface(32, 80);
  thing.rect(14, 22, 4, 50, "steel", (i) => [3, 2, 1, 0][i]);
  thing.rect(11, 68, 10, 5, "steel", (i, j) => (j === 0 ? 4 : 2 - (i > 6 ? 1 : 0)));
  thing.poly(corners("9,9 23,9 20,22 12,22"), glass, (x, y) => (x < 11 || x > 20 ? 3 : y < 13 ? 4 : 5));
  thing.rect(15, 10, 2, 12, glass, 6);
  thing.poly(corners("6,9 16,2 26,9"), "steel", (x) => (x < 15 ? 3 : 1));
  thing.rect(10, 21, 12, 2, "steel", (_i, j) => (j ? 1 : 3));
  return thing.outline().contact(18, 72, 9, 3);
}
export function banner(material: RampName = "blue", f = 0) {
  const thing = new Surface(32, 64);
  thing.rect(3, 4, 26, 3, "gold", (_i, j) => [5, 3, 1][j]);
  thing.ball(3, 5.5, 2.5, 2.5, "gold", 4);
  thing.ball(29, 5.5, 2.5, 2.5, "gold", 3);
  for (let x = 6; x < 26; x++) {
    const w = Math.sin((x + f * 3) * 0.55),
      e = 46 + (x < 16 ? x - 6 : 25 - x);
    for (let y = 7; y < e; y++)
      thing.put(x, y, material, y > e - 4 || x < 8 || x > 23 ? 0 : w > 0.55 ? 4 : w < -0.55 ? 2 : 3);
    for (let y = e - 3; y < e; y++) thing.put(x, y, "gold", w > 0 ? 4 : 3);
    if (x === 7 || x === 24) for (let y = 7; y < e - 2; y++) thing.put(x, y, "gold", 3);
  }
  thing.stamp(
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
  return thing.outline();
}
