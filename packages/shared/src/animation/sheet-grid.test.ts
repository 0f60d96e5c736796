import { expect, it } from "vitest";
import { AssetSchema } from "../model/assets";
import { framesAlong, hasPartialFrames, spriteSheetGrid } from "./sheet-grid";

it.each([
  ["whole frames", 128, 32, 4, false],
  ["a line of one pixel between them", 4 * 33 - 1, 33, 4, false],
  ["a line of two pixels", 4 * 34 - 2, 34, 4, false],
  ["an incomplete last frame", 125, 32, 3, true],
  ["a pixel left over", 129, 32, 4, true],
  ["icons of eight pixels with a line", 4 * 9 - 1, 9, 4, false],
  ["a frame larger than the picture", 30, 48, 1, true],
])("counts frames on a sheet with %s", (_, width, frameWidth, count, leavesOver) => {
  expect(framesAlong(width, frameWidth)).toBe(count);
  expect(hasPartialFrames({ width, frameWidth })).toBe(leavesOver);
});

it("uses the stored number of columns, or else counts only whole frames", () => {
  const columnsOf = (columns?: number) => {
    const metadata = { width: 131, height: 65, frameWidth: 33, frameHeight: 33, columns };
    const file = { id: "asset-fox", name: "Fox", type: "image", category: "sprites", path: "fox.png" };
    return spriteSheetGrid(AssetSchema.parse({ ...file, metadata }));
  };
  expect(columnsOf()).toMatchObject({ columns: 3, rows: 2 });
  expect(columnsOf(3)).toMatchObject({ columns: 3, rows: 2 });
  expect(columnsOf(4)).toMatchObject({ columns: 4, rows: 2 });
});
