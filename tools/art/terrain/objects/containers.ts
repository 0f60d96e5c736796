import type { RampName } from "../../drawing/palette";
import { Surface } from "../surface";
import { box, drum } from "./shapes";

export function barrel(material: RampName = "wood") {
  const thing = new Surface(32, 48);
  drum(thing, 16, 15, 10, 22, 4, material, 2);
  for (const x of [9, 13, 18, 22]) for (let y = 15; y < 41; y++) if (thing.solid(x, y)) thing.add(x, y, -1);
  for (const y0 of [20, 33])
    for (let x = 3; x < 29; x++) {
      const u = (x + 0.5 - 16) / 12,
        y = y0 + Math.round(3.5 * Math.sqrt(Math.max(0, 1 - u * u)));
      if (thing.solid(x, y)) {
        thing.put(x, y - 1, "steel", u < -0.3 ? 4 : u < 0.3 ? 3 : 1);
        thing.put(x, y, "steel", u < 0.3 ? 2 : 1);
        thing.put(x, y + 1, material, 1);
      }
    }
  thing.ball(16, 15.5, 11, 5, material, (a, b) => (b > 0.3 ? 5 : a < 0.2 ? 4 : 3));
  thing.ball(16, 15.5, 9, 3.6, material, (a, b) => (b < -0.45 ? 1 : ((a * 9 + 20) | 0) % 5 === 0 ? 2 : 3));
  return thing.outline().contact(18, 40, 14, 5);
}
export function crate(material: RampName = "wood") {
  const thing = new Surface(32, 48);
  box(thing, 3, 14, 26, 9, 21, material, { across: 5 });
  thing.rect(3, 23, 4, 21, material, (i, _j) => (i === 0 ? 5 : i === 3 ? 1 : 4));
  thing.rect(25, 23, 4, 21, material, (i) => (i === 0 ? 4 : i === 3 ? 1 : 3));
  thing.rect(3, 23, 26, 4, material, (_i, j) => [5, 4, 4, 1][j]);
  thing.rect(3, 40, 26, 4, material, (_i, j) => [5, 4, 3, 1][j]);
  for (let k = 0; k < 13; k++) thing.rect(7 + k * 1.4, 27 + k, 4, 1, material, (i) => (i === 3 ? 1 : 4));
  for (const [x, y] of [
    [4, 24],
    [26, 24],
    [4, 41],
    [26, 41],
  ] as const)
    thing.put(x, y + 1, "steel", 5);
  return thing.outline().contact(18, 42, 16, 5);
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
export function chest(f = 0, material: RampName = "wood", metal: RampName = "gold") {
  const thing = new Surface(48, 64),
    x = 9,
    w = 30,
    by = 43,
    bh = 14,
    a = [0, 0.3, 0.65, 1, 1][f]!,
    r = Math.round;
  const front = r(8 * (1 - a)),
    top = r(7 * (1 - a * 0.5)),
    gap = r(6 * a),
    y0 = by - gap; // lid: front face, curved top; gap shows the inside
  const band = (X: number, Y: number, h: number, d = 0) =>
    thing.rect(X, Y, 4, h, metal, (i, j) => (i === 3 ? 1 : i === 0 ? 4 : 3) + (j < d ? 1 : 0));
  if (a < 1) {
    // lid seen from the front: bright curved top, darker front
    for (let j = 0; j < top; j++) {
      const c = j === 0 ? 3 : j === 1 ? 1 : 0;
      thing.rect(x + c, y0 - front - top + j, w - 2 * c, 1, material, (i) =>
        j === top - 1 ? 2 : i > w - 9 ? 4 : 5,
      );
    }
    thing.rect(x, y0 - front, w, front, material, (i, j) => (j === 0 ? 4 : j === 4 ? 1 : i > w - 8 ? 2 : 3));
    for (const X of [x + 3, x + w - 7]) {
      band(X, y0 - front - top + 1, top + front - 1, top - 1);
    }
    thing.rect(x, y0 - 2, w, 2, metal, (_i, j) => (j ? 1 : 4));
  } else {
    const h = 13;
    for (let j = 0; j < h; j++) {
      const c = j === 0 ? 3 : j === 1 ? 1 : 0;
      thing.rect(x + c, y0 - h + j, w - 2 * c, 1, material, (i) =>
        j < 2 ? 4 : i < 2 ? 4 : i > w - 2 * c - 3 ? 2 : j < 5 ? 0 : 1,
      );
    }
    thing.rect(x + 3, y0 - h, w - 6, 1, metal, 4);
    for (const X of [x + 5, x + w - 8]) thing.rect(X, y0 - h + 2, 3, h - 2, metal, (i) => (i ? 1 : 2));
  }
  if (gap) {
    thing.rect(x, y0, w, gap, "oak", (i) => (i < 2 ? 4 : i >= w - 2 ? 2 : 0));
    if (a > 0.5)
      for (let i = 3; i < w - 4; i += 3) {
        const h = Math.min([2, 4, 5, 4, 5, 3, 5, 4, 2][(i / 3 - 1) | 0]!, gap - 1);
        thing.rect(x + i, by - h, 3, h, metal, (p, q) => (q === 0 ? 5 : p === 2 ? 2 : 4));
      }
  }
  thing.rect(x, by, w, bh, material, (i, j) => (j === 0 ? 5 : j === 7 ? 1 : i > w - 8 ? 2 : 3));
  thing.rect(x, by, w, 2, metal, (_i, j) => (j ? 2 : 5));
  thing.rect(x, by + bh - 2, w, 2, metal, (_i, j) => (j ? 1 : 3));
  for (const X of [x + 3, x + w - 7]) band(X, by, bh, 1);
  thing.stamp(x + 12, by - (a ? 0 : 3), [".5555.", "554443", "541143", ".4113.", "..33.."], metal);
  thing.outline();
  for (const [X, Y, k] of CHEST_SPARKLES[f] ?? [])
    thing.stamp(
      X - 2,
      Y - 2,
      k ? ["..5..", "..6..", "56665", "..6..", "..5.."] : [".5.", "565", ".5."],
      "gold",
    );
  return thing.contact(26, 56, 18, 4);
}
