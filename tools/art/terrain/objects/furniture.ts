import type { RampName } from "../../drawing/palette";
import { createRandom } from "../../drawing/random";
import { Surface } from "../surface";
import { candle } from "./fires";
import { box, drum } from "./shapes";

// furniture
export function table(w = 64) {
  const thing = new Surface(w, 56);
  for (const x of [5, w - 12]) thing.rect(x, 30, 7, 20, "oak", (i) => [5, 4, 4, 3, 3, 2, 1][i]);
  thing.rect(2, 12, w - 4, 20, "oak", (i, j) =>
    j === 0 || i === 0 ? 6 : j % 7 === 6 ? 3 : 5 - (i > w - 9 ? 1 : 0),
  );
  thing.rect(2, 31, w - 4, 6, "oak", (_i, j) => [6, 4, 3, 3, 2, 1][j]);
  for (const [x, y] of [
    [12, 15],
    [30, 22],
    [44, 17],
  ] as const)
    if (x < w - 14) thing.rect(x, y, 9, 1, "oak", 4);
  thing.outline();
  for (let y = 46; y < 54; y++)
    for (let x = 6; x < w; x++) if (!thing.filled(x, y)) thing.put(x, y, "shadow", y > 52 ? 2 : 0);
  return thing;
}
export function stand() {
  const thing = new Surface(32, 48);
  box(thing, 4, 14, 24, 11, 18, "oak", { b: 4 });
  thing.rect(8, 28, 16, 6, "oak", (i, j) => (i === 0 || j === 0 ? 2 : i === 15 || j === 5 ? 5 : 3));
  thing.rect(15, 30, 3, 2, "gold", 4);
  thing.rect(8, 36, 16, 5, "oak", (i, j) => (i === 0 || j === 0 ? 2 : i === 15 || j === 4 ? 5 : 3));
  thing.rect(15, 38, 3, 2, "gold", 4);
  thing.outline();
  thing.blit(candle(), 0, -6);
  return thing.contact(18, 42, 14, 4);
}
export function stool(material: RampName = "red") {
  const thing = new Surface(32, 32);
  for (const x of [9, 20]) thing.rect(x, 17, 4, 10, "oak", (i) => 4 - i);
  thing.ball(16, 14, 9, 6, "oak", 2);
  thing.ball(16, 13, 9, 6, material, (a, b) => (a * a + b * b > 0.72 ? 2 : a + b < -0.35 ? 5 : 3));
  return thing.outline().contact(18, 27, 10, 3);
}
export function shelf(w = 64, seed = 1) {
  const thing = new Surface(w, 80),
    r = createRandom(seed);
  box(thing, 1, 3, w - 2, 7, 68, "oak", { b: 3 });
  const C: RampName[] = ["red", "blue", "leaf", "violet", "bone", "gold", "cyan"];
  for (const y of [14, 34, 54]) {
    thing.rect(5, y, w - 10, 17, "oak", (_i, j) => (j < 3 ? 0 : 1));
    thing.rect(4, y + 17, w - 8, 3, "oak", (_i, j) => [6, 4, 1][j]);
    let x = 6;
    while (x < w - 9) {
      const q = r();
      if (q < 0.1) {
        if (x < w - 18) {
          thing.ball(x + 5, y + 12, 4.5, 4.5, "cyan", (a, b) => (a + b < -0.3 ? 5 : 3));
          thing.rect(x + 4, y + 5, 3, 4, "cyan", 4);
          thing.rect(x + 4, y + 4, 3, 2, "wood", 3);
        }
        x += 12;
        continue;
      }
      const bw = 3 + Math.floor(r() * 3),
        h = 11 + Math.floor(r() * 4),
        c = C[Math.floor(r() * 7)]!;
      if (x + bw > w - 6) break;
      thing.rect(x, y + 17 - h, bw, h, c, (i, j) => (j === 0 ? 4 : i === 0 ? 4 : i === bw - 1 ? 1 : 3));
      if (bw > 3) {
        thing.rect(x + 1, y + 20 - h, bw - 2, 1, "gold", 4);
        thing.rect(x + 1, y + 14, bw - 2, 1, "gold", 3);
      }
      x += bw + (r() < 0.12 ? 3 : 0);
    }
  }
  thing.outline();
  for (let y = 71; y < 80; y++)
    for (let x = 3; x < w; x++) if (!thing.filled(x, y)) thing.put(x, y, "shadow", y > 77 ? 2 : 0);
  return thing;
}
export function bed(material: RampName = "blue") {
  const thing = new Surface(64, 96);
  box(thing, 8, 6, 48, 4, 24, "oak", { boards: 8 });
  thing.rect(10, 26, 44, 56, "bone", (i, _j) => (i < 1 ? 5 : i > 41 ? 3 : 4)); // mattress
  thing.rect(14, 26, 36, 14, "bone", (i, j) => (i < 2 && j < 2 ? 3 : j < 2 ? 6 : j > 11 || i > 33 ? 3 : 5));
  thing.rect(28, 30, 9, 1, "bone", 4);
  thing.rect(15, 39, 34, 1, "bone", 2);
  thing.rect(9, 44, 46, 36, material, (i, j) => (i < 2 ? 4 : i > 42 ? 2 : j > 32 ? 2 : 3));
  thing.rect(9, 43, 46, 7, "bone", (i, j) => (j === 0 ? 6 : j === 6 ? 2 : i > 42 ? 3 : 5));
  for (let j = 0; j < 3; j++)
    for (let i = 0; i < 4; i++)
      thing.stamp(13 + i * 10 + (j & 1) * 4, 54 + j * 9, ["..5..", ".5.5.", "..5.."], material);
  for (const [x, y, h] of [
    [22, 52, 9],
    [40, 60, 12],
  ] as const)
    thing.line(x, y, x - 3, y + h, material, 2);
  box(thing, 7, 78, 50, 3, 10, "oak", { boards: 10 });
  for (const x of [6, 53]) {
    thing.rect(x, 74, 6, 18, "oak", (i) => [5, 5, 4, 3, 2, 1][i]);
    thing.rect(x - 0, 72, 6, 3, "gold", (i) => (i < 3 ? 4 : 2));
  }
  thing.outline();
  for (let y = 84; y < 96; y++)
    for (let x = 10; x < 62; x++)
      if (!thing.filled(x, y)) thing.put(x, y, "shadow", y > 93 || x > 60 ? 2 : 0);
  return thing;
}
export function pot(material: RampName = "rust", plant = true) {
  const thing = new Surface(32, 48);
  drum(thing, 16, 30, 8, 9, 3, material, 1);
  thing.ball(16, 30, 9, 3.4, material, (_a, b) => (b > 0.1 ? 5 : 4));
  thing.ball(16, 30, 7, 2.2, "oak", 0);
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
      thing.line(16, 29, a, b, "leaf", 2);
      thing.poly(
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
  return thing.outline().contact(18, 41, 11, 3);
}
