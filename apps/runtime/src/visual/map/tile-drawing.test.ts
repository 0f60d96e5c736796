/*
 * Checks the numbers behind drawing a map: where a tile is cut from its sheet, which animation
 * frame is due, and which chunks the camera sees. Stubs that record calls stand in for the canvas,
 * so no real image is needed.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { describe, expect, it, vi } from "vitest";
import { type ChunkGrid, distanceFrom, moveWindow } from "./chunk-window";
import { stepAt, type TileMotion } from "./tile-animations";
import { TilePainter } from "./tile-painter";

const [example] = createSmallProject().tilesets;

describe("drawing a tile", () => {
  it("cuts a tile with the tileset's geometry and scales it to the map's cells", () => {
    const tileset = { ...example!, tileWidth: 16, tileHeight: 16, margin: 2, spacing: 1, columns: 4 };
    const sheet = {} as HTMLImageElement;
    const drawImage = vi.fn();
    const painter = new TilePainter({ tileWidth: 32, tileHeight: 24 }, tileset, sheet);
    // Index 5 in a sheet of 4 columns is column 1, row 1. Both offsets are 2 + 1 * (16 + 1) = 19.
    painter.drawTile({ drawImage } as never, { ...example!.tiles[0]!, id: 9, atlasIndex: 5 }, 64, 48);
    expect(drawImage).toHaveBeenCalledWith(sheet, 19, 19, 16, 16, 64, 48, 32, 24);
  });

  it("draws a colored rectangle if the sheet is missing", () => {
    const context = { fillStyle: "", fillRect: vi.fn() };
    const painter = new TilePainter({ tileWidth: 32, tileHeight: 32 }, example!, undefined);
    painter.drawTile(context as never, { ...example!.tiles[0]!, color: "#123456" }, 32, 0);
    expect(context.fillStyle).toBe("#123456");
    expect(context.fillRect).toHaveBeenCalledWith(32, 0, 32, 32);
  });
});

it("advances animated tiles, in a loop or up to their last frame", () => {
  const motion = { frames: [{}, {}, {}], frameDurationMs: 100, loop: true, step: 0 } as unknown as TileMotion;
  // At 310 ms the step is 3, which wraps to 0. Without the loop, 900 ms gives step 9, held at the
  // last frame, 2.
  expect([0, 99, 250, 310].map((ms) => stepAt(motion, ms))).toEqual([0, 0, 2, 0]);
  expect(stepAt({ ...motion, loop: false }, 900)).toBe(2);
});

describe("the chunks in view", () => {
  const grid: ChunkGrid = { columns: 10, rows: 2, chunkWidth: 100, chunkHeight: 100 };

  it("change only when the camera reaches another chunk, and end at the map's edge", () => {
    // With its right edge before its left, the window starts empty, so the first move counts as a
    // change.
    const window = { left: 0, top: 0, right: -1, bottom: -1 };
    expect(moveWindow(window, grid, -20, 150, 320, 180)).toBe(true);
    expect(window).toEqual({ left: 0, top: 1, right: 3, bottom: 1 });
    expect(moveWindow(window, grid, 10, 160, 320, 180)).toBe(false);
    expect(moveWindow(window, grid, 100, 160, 320, 180)).toBe(true);
    // The window now spans columns 1 to 4 in row 1. Chunk 0, 0 is one away in both directions yet
    // has distance 1, so the larger difference counts, not the sum.
    expect([distanceFrom(window, 1, 1), distanceFrom(window, 0, 0), distanceFrom(window, 7, 1)]).toEqual([
      0, 1, 3,
    ]);
  });
});
