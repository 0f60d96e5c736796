import { type ContourStyle, contourPicture, type Outline } from "./contour";
import { SIDE } from "./materials";
import { Surface } from "./surface";
import { TILE } from "./tile-size";

/** Center and radii. */
export type Oval = readonly [x: number, y: number, rx: number, ry: number];

export const ovals =
  (places: readonly Oval[]): Outline =>
  (x, y) =>
    Math.min(
      ...places.map(([cx, cy, rx, ry]) => (Math.hypot((x - cx) / rx, (y - cy) / ry) - 1) * Math.min(rx, ry)),
    );

/**
 * Draws a ground without edge tiles. Each cell contains its own patch, smaller than the cell, so that the ground
 * below is visible around it.
 */
export function cellPatches(outlines: readonly [Outline, Outline, Outline, Outline], style: ContourStyle) {
  const result = new Surface(SIDE, SIDE, true);
  outlines.forEach((outline, phase) => {
    const [left, top] = [(phase % 2) * TILE, Math.floor(phase / 2) * TILE];
    result.blit(contourPicture(TILE, TILE, outline, style, left, top), left, top);
  });
  return result;
}
