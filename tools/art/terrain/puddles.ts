import type { Paint } from "../drawing/paints";
import { contourPicture, type Outline } from "./contour";
import { SIDE } from "./materials";
import { puddle } from "./settled-edges";
import { Surface } from "./surface";
import { TILE } from "./tile-size";

/** Centre and radii. */
type Oval = readonly [x: number, y: number, rx: number, ry: number];

/** The puddles of four cells: no two look alike, and none reaches its cell's edge. */
const PUDDLES: readonly (readonly Oval[])[] = [
  [
    [14, 16, 10, 7],
    [22, 20, 7, 5],
  ],
  [
    [11, 12, 7, 5],
    [21, 21, 8, 6],
  ],
  [[17, 15, 12, 9]],
  [
    [10, 20, 7, 5],
    [20, 13, 9, 6],
  ],
];

const outlineOf =
  (ovals: readonly Oval[]): Outline =>
  (x, y) =>
    Math.min(
      ...ovals.map(([cx, cy, rx, ry]) => (Math.hypot((x - cx) / rx, (y - cy) / ry) - 1) * Math.min(rx, ry)),
    );

/** Puddles of something that one should not step into. */
export function puddles(ground: Surface, liquid: Surface, paint: Paint): Surface {
  const result = new Surface(SIDE, SIDE, true);
  PUDDLES.forEach((ovals, phase) => {
    const [left, top] = [(phase % 2) * TILE, Math.floor(phase / 2) * TILE];
    result.blit(
      contourPicture(
        TILE,
        TILE,
        outlineOf(ovals),
        { ...puddle(ground, liquid, paint), wobble: 1.5 },
        left,
        top,
      ),
      left,
      top,
    );
  });
  return result;
}
