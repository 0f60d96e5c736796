/*
 * Draws a single eye from its centre, half sizes and side, with pixel rows for the heavy upper
 * lash. The lid curve shapes both the white and the lash, so the two stay joined. White, iris,
 * dark rim, pupil and glints are painted in that order, each over the one before.
 */
import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";
import { oval, type Shape } from "./shapes";

export interface EyeOptions {
  readonly x: number;
  readonly y: number;
  /** Half the width and height. */
  readonly width: number;
  readonly height: number;
  readonly ramp: RampName;
  /** −1 for the eye on the left of the picture. */
  readonly side: 1 | -1;
  readonly hasLashes: boolean;
  readonly skin: RampName;
}

/**
 * A square of light. The bounds are strict, so a point exactly on an edge is outside.
 */
const isGlint =
  (left: number, top: number, size: number): Shape =>
  (x, y) =>
    x > left && x < left + size && y > top && y < top + size;

/** A thick upper lash, heavy at the outer corner; the iris dark above and bright below; two glints. No full outline. */
export function drawEye(
  card: Card,
  { x: cx, y: cy, width, height, ramp, side, hasLashes, skin }: EyeOptions,
): void {
  // The arch is `height` above the centre in the middle and 0.58 of it at the corners. The outer
  // half sinks by up to 1.2 pixels more, which makes the two corners differ.
  const lid = (u: number) => cy - height * (1 - 0.42 * u * u) + (u * side > 0 ? u * side * 1.2 : 0);
  const white: Shape = (x, y) => {
    const u = (x - cx) / width;
    return Math.abs(u) < 1 && y > lid(u) && y < cy + height * (1 - 0.75 * u * u);
  };
  card.shape(white, "cream", { line: null, shade: (_x, y) => (y < cy - height * 0.35 ? 3 : 5) });
  const irisWidth = Math.min(width * 0.74, 4.6);
  const irisX = cx - (width > 5 ? 0.4 : 0);
  const iris = oval(irisX, cy + 0.3, irisWidth, height * 1.02);
  const seen: Shape = (x, y) => iris(x, y) && white(x, y);
  card.shape(seen, ramp, {
    line: null,
    shade: (_x, y) => {
      const depth = (y - cy) / height;
      return depth < -0.3 ? 0 : depth < 0.12 ? 1 : depth < 0.5 ? 3 : 4;
    },
  });
  const dark = { line: null, shade: () => 0 };
  // The rim is darkened after the graded iris, and `seen` keeps it from spilling over the lids.
  card.shape((x, y) => seen(x, y) && Math.abs(x - irisX) > irisWidth - 1.05, ramp, dark);
  card.shape(oval(irisX, cy + 0.4, irisWidth * 0.42, height * 0.42), ramp, dark);
  const large = height > 5.6 ? 2.8 : 2.2;
  card.shape(isGlint(irisX - irisWidth * 0.75, cy - height * 0.62, large), "flash", {
    line: null,
    shade: () => 5,
  });
  card.shape(isGlint(irisX + irisWidth * 0.2, cy + height * 0.35, 1.4), "flash", {
    line: null,
    shade: () => 4,
  });
  // Works column by column, with 0.5 added to measure at the middle of a pixel. The range is
  // rounded outwards, so it can include a column too many.
  for (let x = Math.floor(cx - width - 1); x <= Math.ceil(cx + width); x++) {
    const u = (x + 0.5 - cx) / width;
    // For a centre of 50.5 and a width of 6, the first column is 43 with a share of about −1.17,
    // and is skipped.
    if (Math.abs(u) > 1.16) continue;
    const thickness = u * side > 0.2 ? 2.4 : 1.7;
    // The fraction rounds up to a whole row: 2.4 gives three rows towards the outer corner, 1.7
    // gives two elsewhere.
    for (let row = 0; row < thickness; row++) card.put(x, Math.round(lid(u) - 1 + row), "ink", 1);
  }
  if (hasLashes) {
    card.line(
      [
        [cx + side * width, cy - height * 0.45],
        [cx + side * (width + 2), cy - height * 0.8],
      ],
      "ink",
      1,
    );
  }
  card.line(
    [
      [cx - width * 0.45, cy + height],
      [cx + width * 0.45, cy + height],
    ],
    skin,
    1,
  );
}
