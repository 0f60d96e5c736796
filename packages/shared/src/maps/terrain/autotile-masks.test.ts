/*
 * Checks the mask arithmetic behind autotiles and the pixel grid of a tile sheet, with small
 * numbers that can be worked out by hand.
 */
import { expect, it } from "vitest";
import type { TileDefinition } from "../../model/tilesets";
import { sheetCapacity, tileRect } from "../sheet-geometry";
import {
  AUTOTILE_MASKS,
  autotileAssignments,
  chooseVariant,
  neighbourMask,
  normalizeMask,
  toggleMaskBit,
  variantIndexForMask,
} from "./autotile-masks";

const variant = (id: number, autotileMask?: number) => ({ id, autotileMask }) as TileDefinition;

it("ignores corners whose sides don't connect", () => {
  // 7 is NW + N + NE and keeps only N, since neither W nor E connects. 11 is NW + N + W, so its
  // corner stays. 256 lies above the eight bits.
  expect([1, 7, 11, 255, 256].map(normalizeMask)).toEqual([0, 2, 11, 255, 0]);
  expect(AUTOTILE_MASKS).toHaveLength(47);
  expect([AUTOTILE_MASKS[4], AUTOTILE_MASKS[22], AUTOTILE_MASKS[46]]).toEqual([11, 90, 255]);
  expect([0, 1, 255].map(variantIndexForMask)).toEqual([0, 0, 46]);
});

it("reads the neighbors' bits by position", () => {
  // (6, 4) is one column right of and one row above (5, 5), which is NE.
  expect(neighbourMask({ connects: (x, y) => x === 6 && y === 4 }, 5, 5)).toBe(4);
  expect(neighbourMask({ connects: () => true }, 0, 0)).toBe(255);
  expect([toggleMaskBit(10, 8), toggleMaskBit(2, 8)]).toEqual([2, 10]);
});

it("returns the closest variant, or the first of several", () => {
  expect(chooseVariant([], 255)).toBeUndefined();
  // A variant without a mask counts as 0 and differs from 255 in eight bits, while 90 lacks only
  // the four corners.
  expect(chooseVariant([variant(1), variant(2, 90)], 255)?.id).toBe(2);
  expect(chooseVariant([variant(1, 2), variant(2, 8)], 0)?.id).toBe(1);
});

it("assigns masks only if the whole layout fits", () => {
  // 50 - 3 leaves exactly 47 tiles; starting at 4 leaves one too few.
  expect(autotileAssignments("blob47", 3, 50).at(-1)).toEqual({ tileIndex: 49, mask: 255 });
  expect(autotileAssignments("blob47", 4, 50)).toEqual([]);
  expect(autotileAssignments("a2-blocks", 0, 500)).toEqual([]);
});

it("cuts tiles from a sheet with margin and spacing", () => {
  const geometry = { tileWidth: 16, tileHeight: 16, margin: 1, spacing: 2, columns: 8 };
  // Index 10 is column 2 of row 1, and tiles start 16 + 2 pixels apart: x = 1 + 2 × 18.
  expect(tileRect(geometry, 10)).toEqual({ x: 37, y: 19, width: 16, height: 16 });
  expect(tileRect({ ...geometry, columns: 0 }, 1)).toMatchObject({ x: 1, y: 19 });
  // No spacing follows the last tile, so (100 - 2 + 2) / 18 is rounded down to 5.
  expect(sheetCapacity(geometry, 100, 100)).toEqual({ columns: 5, rows: 5, total: 25 });
  expect(sheetCapacity(geometry, 10, 10).total).toBe(0);
});
