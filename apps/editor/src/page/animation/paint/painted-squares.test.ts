import { createImage } from "@halvane/shared/pixels/image-buffer";
import { expect, it } from "vitest";
import { PaintedSquares, withSquares } from "./painted-squares";

it("copies only the squares that were painted on, and they bring the picture back", () => {
  const file = createImage(1300, 700);
  const painted = { ...file, data: file.data.slice() };
  const squares = new PaintedSquares();
  const regions = [
    { x: 511, y: 511, width: 2, height: 2 },
    { x: 1299, y: 699, width: 1, height: 1 },
  ];
  for (const region of regions) {
    for (let y = region.y; y < region.y + region.height; y += 1) {
      for (let x = region.x; x < region.x + region.width; x += 1)
        painted.data.fill(x % 250, (y * 1300 + x) * 4, (y * 1300 + x) * 4 + 4);
    }
    squares.add(region);
  }
  const taken = [];
  for (let square = squares.take(painted); square; square = squares.take(painted)) taken.push(square);
  expect(taken).toHaveLength(5);
  expect(squares.isEmpty).toBe(true);
  expect(Buffer.from(withSquares(file, taken).data).equals(Buffer.from(painted.data))).toBe(true);
  expect(file.data.every((byte) => byte === 0)).toBe(true);
});
