import type { Paint } from "../drawing/paints";
import { plain, SIDE } from "./materials";
import type { Surface } from "./surface";
import type { WallLook } from "./wall-tiles";

type WallTop = Pick<WallLook, "cap" | "top">;

const topOf = (paint: Paint, level: (x: number, y: number) => number): WallTop => ({
  cap: paint,
  top: plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, level) as Surface,
});

/** Square stone slabs, 2 × 2 per cell. */
export const slabTop = (paint: Paint) =>
  topOf(paint, (x, y) => (x % 16 === 15 || y % 16 === 15 ? 2 : x % 16 === 0 || y % 16 === 0 ? 4 : 3));

/** Beams along the wall. */
export const timberTop = (paint: Paint) =>
  topOf(paint, (x, y) => (y % 8 === 7 || (x + y * 4) % 64 === 63 ? 2 : 3));

/** Long metal sheets with rivets. */
export const plateTop = (paint: Paint) =>
  topOf(paint, (x, y) =>
    x % 32 === 31 || y % 32 === 31
      ? 2
      : x % 32 === 0 || y % 32 === 0
        ? 4
        : x % 16 === 4 && y % 16 === 4
          ? 1
          : 3,
  );

/** A smooth top for concrete, plaster and canvas. */
export const smoothTop = (paint: Paint) => topOf(paint, () => 3);
