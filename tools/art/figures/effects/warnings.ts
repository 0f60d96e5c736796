/*
 * Paints two warning pictures from the cell painters of `strip.ts`: an animated exclamation mark
 * above a ring on the ground, and a still marker for a threatened area. Both are drawn in scarlet
 * tones and get an outline in tone 0 of the same ramp.
 */
import { withOutline } from "../../drawing/outline";
import { RAMPS } from "../../drawing/palette";
import { type CellPainter, disc, LARGE, paintCell, ring, strip } from "./strip";

/** An exclamation mark. The gap above the dot is large, or the dot would look like a pendant. */
const exclamation = (cy: number, size: number): readonly CellPainter[] => {
  const bar: CellPainter = (x, y) => {
    const along = (y - cy) / size;
    // The bar widens toward the top: at size 1, its half-width is 3.3 pixels near the lower end
    // (`along` = -2) and 6 at `along` = -20.
    const half = (3 + (-along / 20) * 3) * size;
    return along > -21 && along < -2 && Math.abs(x) < half ? ["scarlet", x < -half * 0.3 ? 4 : 3] : undefined;
  };
  return [
    bar,
    disc(0, cy + 5 * size, 3.6 * size, ["scarlet", 3]),
    disc(-1, cy + 4 * size, 1.6 * size, ["scarlet", 5]),
  ];
};

export const warning = () =>
  strip(
    LARGE,
    [0.6, 0.95, 1.06, 0.95].map((size, frame) => [
      ring([10, 20, 26, 29][frame]!, frame === 3 ? 0.8 : 1.6, ["scarlet", 3], {
        flat: 0.34,
        cy: 20,
        gaps: frame === 3 ? 8 : 0,
      }),
      ...exclamation(-8, size),
    ]),
    RAMPS.scarlet[0],
  );

/** Marks the area where an attack is about to hit. */
export const areaMarker = () =>
  withOutline(
    paintCell(LARGE, [
      (x, y) =>
        Math.hypot(x, y / 0.6) < 27 && Math.floor(x + y / 0.6 + 64) % 8 < 2 ? ["scarlet", 2] : undefined,
      ring(28, 1.7, ["scarlet", 3], { flat: 0.6 }),
      ring(28.8, 0.7, ["scarlet", 4], { flat: 0.6 }),
      ...(
        [
          [0, 1],
          [0, -1],
          [1, 0],
          [-1, 0],
        ] as const
      ).map(
        ([dx, dy]): CellPainter =>
          (x, y) => {
            const along = x * dx + (y / 0.6) * dy;
            const across = Math.abs(x * dy) + Math.abs((y / 0.6) * dx);
            // The allowed width is 0 at distance 15 and grows to 5 on both sides at 25, so each
            // wedge points at the center.
            return along > 15 && along < 25 && across < (along - 15) * 0.5 ? ["scarlet", 5] : undefined;
          },
      ),
    ]),
    RAMPS.scarlet[0],
  );
