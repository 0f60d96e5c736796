import type { Paint } from "../drawing/paints";
import { plain, SIDE } from "./materials";
import type { Surface } from "./surface";
import type { WallLook } from "./wall-tiles";

type WallTop = Pick<WallLook, "cap" | "top">;

const topOf = (paint: Paint, level: (x: number, y: number) => number): WallTop => ({
  cap: paint,
  top: plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, level) as Surface,
});

/** Square coping stones, two to a cell and side. */
export const slabTop = (paint: Paint) =>
  topOf(paint, (x, y) => (x % 16 === 15 || y % 16 === 15 ? 2 : x % 16 === 0 || y % 16 === 0 ? 4 : 3));

/** Beams that lie along the wall. */
export const timberTop = (paint: Paint) =>
  topOf(paint, (x, y) => (y % 8 === 7 || (x + y * 4) % 64 === 63 ? 2 : 3));

/** Metal in long sheets with rivets. */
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

/** Smooth: concrete, plaster, canvas. */
export const smoothTop = (paint: Paint) => topOf(paint, () => 3);
