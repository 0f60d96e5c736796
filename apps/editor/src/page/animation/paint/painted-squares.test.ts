import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cloneImage, getPixel, type RgbaColor, setPixel } from "@halvane/shared/pixels/pixel-buffer";
import { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import { expect, it } from "vitest";
import { PaintedSquares, paintedParts, withPainted } from "./painted-squares";

const WIDTH = 1300;
const HEIGHT = 700;
const MINE: RgbaColor = [9, 9, 9, 255];
const THEIRS: RgbaColor = [7, 7, 7, 255];
const NOTHING: RgbaColor = [0, 0, 0, 0];

function sheet(): ImageBuffer {
  const image = createImage(WIDTH, HEIGHT);
  image.data.fill(200);
  return image;
}

function paintAt(painting: SheetPainting, color: RgbaColor, ...points: [x: number, y: number][]) {
  painting.paint(
    points.map(([x, y]) => ({ x, y })),
    color,
  );
  painting.commit();
}

it("copies only painted squares, and restores the picture from them", () => {
  const painting = new SheetPainting(sheet());
  paintAt(painting, MINE, [511, 511], [512, 511], [511, 512], [512, 512], [WIDTH - 1, HEIGHT - 1]);
  const squares = new PaintedSquares();
  for (const region of [
    { x: 511, y: 511, width: 2, height: 2 },
    { x: WIDTH - 1, y: HEIGHT - 1, width: 1, height: 1 },
  ])
    squares.add(region);
  const taken = [];
  for (let square = squares.take(painting); square; square = squares.take(painting)) taken.push(square);
  expect(taken).toHaveLength(5);
  expect(squares.isEmpty).toBe(true);
  const { image, conflicts } = withPainted(sheet(), taken);
  expect(Buffer.from(image.data).equals(Buffer.from(painting.image.data))).toBe(true);
  expect(conflicts).toBe(0);
});

it("merges only painted and erased pixels into a sheet that has changed since", () => {
  const painting = new SheetPainting(sheet());
  paintAt(painting, MINE, [1, 1], [2, 1], [3, 1], [4, 1]);
  paintAt(painting, NOTHING, [600, 600]);
  painting.undo();
  painting.redo();
  paintAt(painting, [200, 200, 200, 200], [4, 1]);

  const now = sheet();
  for (const [x, color] of [
    [2, THEIRS],
    [3, MINE],
    [4, THEIRS],
    [5, THEIRS],
  ] as const)
    setPixel(now, x, 1, color);
  const untouched = cloneImage(now);
  const { image, conflicts } = withPainted(now, paintedParts(painting));
  const row = [1, 2, 3, 4, 5].map((x) => getPixel(image, x, 1));
  expect(row).toEqual([MINE, MINE, MINE, THEIRS, THEIRS]);
  expect(getPixel(image, 600, 600)).toEqual(NOTHING);
  expect(conflicts).toBe(1);
  expect(Buffer.from(now.data).equals(Buffer.from(untouched.data))).toBe(true);
});

it("restores a whole copy that doesn't store which pixels were painted", () => {
  const part = { x: 0, y: 0, width: 1, height: 2, pixels: new Uint8Array([...MINE, ...NOTHING]) };
  const { image, conflicts } = withPainted(sheet(), [part]);
  expect([getPixel(image, 0, 0), getPixel(image, 0, 1), conflicts]).toEqual([MINE, NOTHING, 0]);
});
