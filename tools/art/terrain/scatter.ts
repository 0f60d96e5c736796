import { createRandom } from "../drawing/random";

/** Hashes a grid position to a number from 0 to 1. */
export function hashUnit(x: number, y = 0, seed = 0): number {
  let hash = (Math.imul(x | 0, 374761393) + Math.imul(y | 0, 668265263) + Math.imul(seed | 0, 606290980)) | 0;
  hash = Math.imul(hash ^ (hash >>> 13), 1274126177);
  hash = Math.imul(hash ^ (hash >>> 16), 0x85ebca6b);
  return ((hash ^ (hash >>> 15)) >>> 0) / 4294967296;
}

/** Smooth noise from -1 to 1 that repeats every `size` pixels. `size` must be a multiple of `cell`. */
export function torusNoise(size: number, cell: number, seed: number): (x: number, y: number) => number {
  const count = size / cell;
  const wrap = (value: number) => ((value % count) + count) % count;
  const corner = (x: number, y: number) => hashUnit(wrap(x), wrap(y), seed) * 2 - 1;
  const ease = (t: number) => t * t * (3 - 2 * t);
  return (x, y) => {
    const column = Math.floor(x / cell);
    const row = Math.floor(y / cell);
    const a = ease(x / cell - column);
    const b = ease(y / cell - row);
    const top = corner(column, row) * (1 - a) + corner(column + 1, row) * a;
    const bottom = corner(column, row + 1) * (1 - a) + corner(column + 1, row + 1) * a;
    return top * (1 - b) + bottom * b;
  };
}

export interface ScatterPoint {
  x: number;
  y: number;
  /** A random number from 0 to 1 for choosing a variant. */
  r: number;
}

interface ScatterOptions {
  wrap?: boolean;
  ok?: (x: number, y: number) => boolean;
  tries?: number;
  aspect?: number;
}

/**
 * Random points with a minimum distance from each other (Poisson disc sampling), so that they form neither groups nor
 * lines.
 */
export function scatter(
  width: number,
  height: number,
  distance: number,
  seed: number,
  { wrap = true, ok = () => true, tries = 4000, aspect = 1 }: ScatterOptions = {},
): ScatterPoint[] {
  const random = createRandom(seed);
  const points: ScatterPoint[] = [];
  const tooClose = (x: number, y: number) =>
    points.some((point) => {
      let dx = Math.abs(point.x - x);
      let dy = Math.abs(point.y - y);
      if (wrap) {
        dx = Math.min(dx, width - dx);
        dy = Math.min(dy, height - dy);
      }
      dy *= aspect;
      return dx * dx + dy * dy < distance * distance;
    });
  for (let attempt = 0; attempt < tries; attempt++) {
    const x = Math.floor(random() * width);
    const y = Math.floor(random() * height);
    if (ok(x, y) && !tooClose(x, y)) points.push({ x, y, r: random() });
  }
  return points;
}
