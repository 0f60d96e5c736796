import { expect, it } from "vitest";
import { visibleBounds } from "./visible-bounds";

/** One letter per pixel. Dots are transparent. */
function picture(...rows: string[]) {
  const pixels = Uint32Array.from(rows.join(""), (letter) => (letter === "." ? 0x00ffffff : 0x01000000));
  return { width: rows[0]!.length, height: rows.length, pixels };
}

it("finds the visible part of a picture, up to its edges", () => {
  expect(visibleBounds(picture("....", "..x.", ".x..", "...."))).toEqual({ x: 1, y: 1, width: 2, height: 2 });
  expect(visibleBounds(picture("x..", "..x"))).toEqual({ x: 0, y: 0, width: 3, height: 2 });
  expect(visibleBounds(picture("...", "..."))).toBeUndefined();
});
