import { expect, it } from "vitest";
import { pixel } from "../map/drawing/pixels";
import { cutsFigures } from "./cuts-figures";

it("tells larger figures from more of them", () => {
  const picture = (...rows: string[]) => {
    const pixels = [...rows.join("")].map((dot) => (dot === "x" ? pixel(0, 0, 0) : 0));
    return { width: rows[0]!.length, height: rows.length, pixels: Uint32Array.from(pixels) };
  };
  const cell = { frameWidth: 4, frameHeight: 4 };
  const large = picture(
    "........",
    "..xxxx..",
    ".xxxxxx.",
    ".xxxxxx.",
    ".xxxxxx.",
    "..xxxx..",
    "..x..x..",
    "..x..x..",
  );
  const small = picture(
    ".xx..xx.",
    "xxx.xxxx",
    ".xx..xx.",
    ".x...x..",
    "........",
    ".xx.....",
    ".xx.....",
    ".x......",
  );
  expect([large, small].map((sheet) => cutsFigures(sheet, cell))).toEqual([true, false]);
});
