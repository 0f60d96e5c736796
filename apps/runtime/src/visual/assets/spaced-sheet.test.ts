import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it, vi } from "vitest";
import { anything, fakeElement } from "../../fixtures/fake-page";
import { startWithoutWindow } from "../../fixtures/game-without-window";
import * as drawnTexture from "./drawn-texture";
import { addSheet } from "./sheet-texture";

const FRAME = { frameWidth: 16, frameHeight: 24 };
const LONGEST_SIDE = 4096;

it("adds space around a smoothed sheet's frames if it still fits the graphics card", async () => {
  const { scene } = await startWithoutWindow(createSmallProject());
  const createTextureFromSource = () => anything;
  Object.assign(scene.game.renderer, {
    gl: {},
    getMaxTextureSize: () => LONGEST_SIDE,
    createTextureFromSource,
  });
  /** Position in the spaced sheet → position in the file. */
  const drawn = new Map<string, string>();
  const drawing = vi.spyOn(drawnTexture, "createDrawing").mockImplementation((width, height, draw) => {
    const canvas = Object.assign(fakeElement(), { width, height });
    const drawImage = (_image: unknown, ...[x, y, w, h, toX, toY]: number[]) =>
      drawn.set([toX, toY].join(), [x, y, w, h].join());
    const context = { canvas, drawImage } as never;
    draw?.(context);
    return context;
  });

  for (const [columns, rows, declared, hasRoom] of [
    [3, 4, 3, true],
    [5, 2, 3, true],
    [227, 1, 227, true],
    [228, 1, 228, false],
    [1, 170, 1, false],
  ] as const) {
    drawn.clear();
    const { frameWidth: width, frameHeight: height } = FRAME;
    const image = Object.assign(fakeElement(), { width: columns * width, height: rows * height });
    const key = `${columns} × ${rows}`;
    addSheet(scene.textures, key, image as never, { ...FRAME, columns: declared, spaced: true });
    expect(drawn.size > 0, key).toBe(hasRoom);
    for (let cell = 0; cell < declared * rows; cell += 1) {
      const { cutX, cutY, cutWidth, cutHeight } = scene.textures.getFrame(key, String(cell))!;
      const inFile = [(cell % declared) * width, Math.floor(cell / declared) * height, width, height].join();
      const shown = hasRoom ? drawn.get([cutX, cutY].join()) : [cutX, cutY, cutWidth, cutHeight].join();
      expect(shown, `${key}, cell ${cell}`).toBe(inFile);
    }
  }
  drawing.mockRestore();
});
