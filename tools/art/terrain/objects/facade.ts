// Houses and interior walls, drawn as fronts in three-quarter view and cut into 32 px tiles afterwards.

import type { RampName } from "../../drawing/palette";
import { hashUnit } from "../scatter";
import type { Surface } from "../surface";
// Roof tiles: 8 px wide, 8 px high scallops, every second row shifted. u,v = position on the roof.
export function shingle(u: number, v: number, b = 3, seed = 1) {
  const row = Math.floor(v / 8),
    o = row & 1 ? 4 : 0,
    col = Math.floor((u + o) / 8),
    x = (((u + o) % 8) + 8) % 8,
    y = ((v % 8) + 8) % 8,
    t = hashUnit(col, row, seed);
  const tone = t < 0.07 ? -1 : t > 0.965 ? 1 : 0;
  if (y === 7 && (x < 2 || x > 5)) return b - 3;
  if (y === 6 && (x === 0 || x === 7)) return b - 3;
  if (y === 7) return b - 2;
  if (x === 7) return b - 1 + Math.min(0, tone);
  if (y === 0) return b - 1;
  if ((y === 6 && x < 6) || (x === 1 && y > 2 && y < 6)) return b + 1 + Math.min(0, tone);
  return b + tone;
}
export const beam = (
  house: Surface,
  x: number,
  y: number,
  w: number,
  h: number,
  material: RampName = "wood",
) =>
  house.rect(x, y, w, h, material, (i, j) =>
    h > w
      ? i === 0
        ? 4
        : i === w - 1
          ? 1
          : 3 - (i === w - 2 ? 1 : 0)
      : j === 0
        ? 4
        : j === h - 1
          ? 1
          : 3 - (j === h - 2 ? 1 : 0),
  );
export function stones(
  house: Surface,
  x: number,
  y: number,
  w: number,
  h: number,
  material: RampName = "stone",
  seed = 1,
) {
  // rows of laid stones, 6 px high
  for (let j = 0; j < h; j++)
    for (let i = 0; i < w; i++) {
      const r = Math.floor(j / 6),
        o = r & 1 ? 6 : 0,
        q = Math.floor((i + o) / 12),
        a = (i + o) % 12,
        b = j % 6,
        t = hashUnit(q, r, seed);
      house.put(
        x + i,
        y + j,
        material,
        a === 11 || b === 5 ? 1 : (b === 0 || a === 0 ? 4 : 3) - (t < 0.3 ? 1 : 0),
      );
    }
}
interface WindowOptions {
  w?: number;
  h?: number;
  lit?: boolean;
  shutter?: RampName | null;
}

export function window(
  house: Surface,
  x: number,
  y: number,
  { w = 18, h = 20, lit = false, shutter = "blue" }: WindowOptions = {},
) {
  house.rect(x - 2, y - 2, w + 4, h + 4, "wood", 1);
  house.rect(x - 1, y - 1, w + 2, h + 2, "wood", (i, j) => (i === 0 || j === 0 ? 4 : 3));
  house.rect(x + 1, y + 1, w - 2, h - 2, lit ? "gold" : "steel", (i, j) =>
    lit ? (j < 5 ? 4 : 5) : j < 3 ? 1 : (i + j) % 15 < 4 ? 4 : (i + j) % 15 === 6 ? 3 : 2,
  );
  house.rect(x + w / 2 - 1, y, 2, h, "wood", (i) => (i ? 2 : 4));
  house.rect(x, y + h / 2 - 1, w, 2, "wood", (_i, j) => (j ? 2 : 4));
  if (shutter)
    for (const k of [-10, w + 2]) {
      house.rect(x + k, y - 2, 8, h + 4, shutter, (i, j) =>
        i === 0 || j === 0 ? 5 : i === 7 || j === h + 3 ? 1 : j % 4 === 1 ? 2 : j % 4 === 2 ? 4 : 3,
      );
    }
  house.rect(x - 3, y + h + 2, w + 6, 3, "wood", (_i, j) => [5, 3, 1][j]);
  house.shade(x - 2, y + h + 5, w + 6, 1, -1);
}
export function flowerbox(house: Surface, x: number, y: number, w: number) {
  house.rect(x, y, w, 5, "wood", (_i, j) => [4, 3, 3, 2, 1][j]);
  for (let i = 0; i < w - 2; i += 4)
    house.stamp(
      x + i,
      y - 4,
      i % 8 ? [".5..", "5x54", "3434", ".23."] : ["....", ".43.", "4324", "2.32"],
      i % 8 ? "pink" : "leaf",
      { x: ["gold", 5], 3: ["leaf", 3], 2: ["leaf", 2] },
    );
}
export function door(
  house: Surface,
  x: number,
  y: number,
  { w = 24, h = 38, material = "wood" }: { w?: number; h?: number; material?: RampName } = {},
) {
  // round-topped
  const arch = (i: number, j: number, r: number) =>
    j >= r || (i - w / 2 + 0.5) ** 2 + ((j - r) * 1.5) ** 2 <= (w / 2) ** 2;
  for (let j = -4; j < h; j++)
    for (let i = -4; i < w + 4; i++) {
      const W = w + 8,
        a = (i + 4 - W / 2 + 0.5) ** 2 + ((j + 4 - 12) * 1.55) ** 2 <= (W / 2) ** 2 || j + 4 >= 12;
      if (a)
        house.put(
          x + i,
          y + j,
          "stone",
          (i < 0 ? 4 : i >= w ? 2 : 4) - ((j + 40) % 8 === 0 || (j < 4 && (i + 40) % 7 === 0) ? 2 : 0),
        );
    }
  for (let j = 0; j < h; j++)
    for (let i = 0; i < w; i++)
      if (arch(i, j, 8)) {
        const p = i % 6;
        house.put(
          x + i,
          y + j,
          material,
          i === 0 || !arch(i, j - 1, 8) || !arch(i, j - 2, 8) ? 0 : p === 5 ? 1 : p === 0 ? 4 : 3,
        );
      }
  for (const q of [13, h - 8]) {
    house.rect(x + 1, y + q, w - 6, 3, "steel", (_i, j) => [3, 2, 0][j]);
    house.put(x + 4, y + q, "steel", 5);
    house.put(x + 12, y + q, "steel", 5);
  }
  house.stamp(x + w - 6, y + 22, [".54.", "5..3", ".32."], "gold");
}
