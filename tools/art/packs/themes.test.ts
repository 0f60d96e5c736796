/*
 * Checks the finished interface pictures of every pack, read from their PNG files. The tests cover
 * what stretching and filling rely on: even middles, full gauges and an opaque title.
 */
import { GAUGE_BOUNDS } from "@halvane/shared/content/packs/gauge-bounds";
import { themeAssetPath } from "@halvane/shared/content/packs/pack-paths";
import type { ThemePiece } from "@halvane/shared/content/packs/planning/theme";
import { PACKS } from "@halvane/shared/content/packs/registry";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { describe, expect, it } from "vitest";
import { alphaAt } from "../drawing/picture";
import { readPng } from "../drawing/read-png";
import { packFile } from "../drawing/shipped-picture";

/**
 * Joins the four channels of a pixel into text such as "255,0,0,255", so that pixels can be
 * compared by value and counted in a set.
 */
const pixel = ({ data, width }: ImageBuffer, x: number, y: number) =>
  data.subarray((y * width + x) * 4, (y * width + x) * 4 + 4).join();

/** Sizes of the corners, which the game doesn't stretch. */
const CORNERS: readonly (readonly [ThemePiece, number, number])[] = [
  ["panel", 24, 24],
  ["dialogue", 24, 24],
  ["button", 24, 10],
  ["button-selected", 24, 10],
];

describe.each(PACKS.map(({ id }) => id))("the interface of %s", (packId) => {
  const read = (piece: ThemePiece) => readPng(packFile(packId, themeAssetPath(packId, piece)));

  it.each(CORNERS)("has an opaque %s that can be stretched between its corners", (piece, left, top) => {
    const picture = read(piece);
    const { width, height } = picture;
    for (let y = 0; y < height; y++) {
      for (let x = left; x < width - left; x++) {
        expect(alphaAt(picture, x, y)).toBe(255);
        // Every column between the corners must match the first one, row by row, or stretching
        // would show a seam.
        expect(pixel(picture, x, y), `${x},${y}`).toBe(pixel(picture, left, y));
      }
    }
    for (let x = 0; x < left; x++) {
      const sides = new Set<string>();
      // Only the left corner columns are tested, between the top and bottom corners, and each may
      // hold three colors at most.
      for (let y = top; y < height - top; y++) sides.add(pixel(picture, x, y));
      // Buttons may have a vertical gradient.
      expect(sides.size, `column ${x}`).toBeLessThan(4);
    }
  });

  it("fills its gauges from edge to edge", () => {
    const { x, y, width, height } = GAUGE_BOUNDS[packId]!;
    for (const bar of ["hp-bar", "mp-bar"] as const) {
      const picture = read(bar);
      for (let row = y; row < y + height; row++) {
        // One color per row means that the bar can be cut off at any width.
        const across = new Set(Array.from({ length: width }, (_, column) => pixel(picture, x + column, row)));
        expect(across.size, `${bar}, row ${row}`).toBe(1);
      }
      // The pixels just outside both ends must differ, so the bounds can't be narrower than the
      // colored area in that row.
      expect(pixel(picture, x - 1, y + 4)).not.toBe(pixel(picture, x, y + 4));
      expect(pixel(picture, x + width, y + 4)).not.toBe(pixel(picture, x, y + 4));
    }
  });

  it("has an opaque title picture", () => {
    const { data } = read("title");
    // Every fourth value, at index 3, 7, 11 and so on, is an alpha channel; the others pass
    // unchecked.
    expect(data.every((channel, index) => index % 4 !== 3 || channel === 255)).toBe(true);
  });
});
