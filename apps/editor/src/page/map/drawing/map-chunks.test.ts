import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { sheetInMemory } from "./fixtures/sheet-in-memory";
import { MapChunks } from "./map-chunks";
import { MarkPictures } from "./mark-pictures";
import { ANIMATION_TICK_MS, TilePictures } from "./tile-pictures";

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

it("shows a new map completely at once, and draws later changes without blocking the page", () => {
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

it("redraws animated tiles only when their frame changes", () => {
  const [tileset] = createSmallProject().tilesets;
  const tiles = [5000, 400].map((frameDurationMs, id) => ({
    ...tileset!.tiles[0]!,
    id,
    animation: { frameTileIds: [0, 1], frameDurationMs, loop: true },
  }));
  const sheet = sheetInMemory({ width: 32, height: 16, pixels: new Uint32Array(512).fill(-1) });
  const changesOf = (tileId: number) => {
    const map = createMap("Moor", 4, 4, tileset!.id, "map-test", CELL);
    map.layers[0]!.data.fill(tileId);
    const pictures = new TilePictures({ ...tileset!, tiles }, CELL, sheet);
    const chunks = new MapChunks({
      map,
      tiles: pictures,
      marks: new MarkPictures(CELL),
      roofRegionIds: new Set<number>(),
    });
    const changes: number[] = [];
    for (let tick = 0; tick * ANIMATION_TICK_MS <= 10_100; tick += 1) {
      if (chunks.advance(tick)) changes.push(tick);
      chunks.beginFrame();
      for (const plane of ["below", "above"] as const) {
        for (const _piece of chunks.piecesIn(plane, { x: 0, y: 0, width: 4, height: 4 }, 0));
      }
    }
    return changes;
  };
  expect(changesOf(0)).toEqual([32, 63]);
  expect(changesOf(1)).toHaveLength(25);
});
