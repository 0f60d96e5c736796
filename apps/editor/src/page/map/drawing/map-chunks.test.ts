import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { MapChunks } from "./map-chunks";
import { MarkPictures } from "./mark-pictures";
import { TilePictures } from "./tile-pictures";

const CELL = { width: 16, height: 16 };
const MS_FOR_EACH_CHUNK = 10;
/** 4 × 4 chunks. */
const LEFT = { x: 0, y: 0, width: 64, height: 64 };
const RIGHT = { ...LEFT, x: 64 };

let now = 0;
beforeEach(() => {
  vi.spyOn(performance, "now").mockImplementation(() => now);
  vi.stubGlobal("OffscreenCanvas", SlowCanvas);
  vi.stubGlobal("ImageData", Pixels);
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

class SlowCanvas {
  getContext() {
    return {
      putImageData() {
        now += MS_FOR_EACH_CHUNK;
      },
    };
  }
}

class Pixels {
  readonly data: Uint8ClampedArray;

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.data = new Uint8ClampedArray(width * height * 4);
  }
}

it("shows a map whole at once, and what scrolls into view or changes its looks without holding the page up", () => {
  const tileset = createSmallProject().tilesets[0]!;
  const map = createMap("Moor", 128, 64, tileset.id, "map-test", CELL);
  const source = {
    map,
    tiles: new TilePictures(tileset, CELL, undefined),
    marks: new MarkPictures(CELL),
    roofRegionIds: new Set<number>(),
  };
  const chunks = new MapChunks(source);
  const piecesShown = (area: typeof LEFT) => {
    chunks.beginFrame();
    const pieces = [...chunks.piecesIn("below", area, 0), ...chunks.piecesIn("above", area, 0)];
    chunks.endFrame();
    return pieces.length;
  };
  const threeFrames = (area: typeof LEFT) => [1, 2, 3].map(() => piecesShown(area));
  expect(piecesShown(LEFT)).toBe(16);
  expect(threeFrames(RIGHT)).toEqual([1, 8, 15]);
  chunks.update({ ...source, map: { ...map, backgroundColor: "#ffffff" } });
  expect(threeFrames(LEFT)).toEqual([7, 14, 16]);
});
