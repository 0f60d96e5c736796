import type { Paint } from "../../drawing/paints";
import type { Surface } from "../../terrain/surface";

/** A vertical post from its top down to the ground. */
export const post = (thing: Surface, x: number, top: number, ground: number, paint: Paint, width = 4) =>
  thing.rect(x, top, width, ground - top, paint, (i, j) =>
    j === 0 ? 6 : i === 0 ? 5 : i === width - 1 ? 1 : 3,
  );

/** Lines that look like writing. */
export const writing = (
  thing: Surface,
  x: number,
  y: number,
  widths: readonly number[],
  paint: Paint,
  level: number,
) => {
  for (const [row, width] of widths.entries()) thing.rect(x, y + row * 2, width, 1, paint, level);
};
