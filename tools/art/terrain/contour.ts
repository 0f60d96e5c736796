import { AUTOTILE_MASK_BITS } from "@halvane/shared/maps/terrain/autotile-masks";
import { torusNoise } from "./scatter";
import { Surface } from "./surface";
import { TILE } from "./tile-size";

/**
 * Edges between two ground materials. A tile shows one map cell, and its mask tells which of the eight neighbors
 * have the same material. Outlines only depend on these nine cells and on the position in a pattern of 64 pixels, so
 * that neighboring tiles always match.
 */

/** How many pixels outside its tile a painter can read. */
const REACH = 12;
const SPAN = TILE + 2 * REACH;

/** Signed distance to the outline at a point of the tile, negative inside the material. */
export type Outline = (x: number, y: number) => number;

const normalShare = (x: number): number => {
  const t = 1 / (1 + 0.2316419 * Math.abs(x));
  const tail =
    Math.exp((-x * x) / 2) *
    0.3989423 *
    t *
    (0.3193815 + t * (-0.3565638 + t * (1.781478 + t * (-1.821256 + t * 1.330274))));
  return x > 0 ? 1 - tail : tail;
};

const SOFTNESS = 11;
/** How many pixels the outline extends into the neighboring cells, so that their tiles also show the edge. */
const OVERLAP = 4;

/** The weight of each cell column or row at each position, for the columns -1, 0 and 1. */
const WEIGHTS = [-1, 0, 1].map((cell) =>
  Float64Array.from({ length: SPAN }, (_, index) => {
    const place = index - REACH + 0.5;
    const from = cell === -1 ? Number.NEGATIVE_INFINITY : cell * TILE;
    const to = cell === 1 ? Number.POSITIVE_INFINITY : (cell + 1) * TILE;
    return normalShare((to - place) / SOFTNESS) - normalShare((from - place) / SOFTNESS);
  }),
);

/**
 * Turns the stepped border of a material into a curve: blurs its cells, and uses the 50% line as the outline. Both
 * materials need tiles for all 256 neighbor masks.
 */
export function softOutline(mask: number, centerInside = true, overlap = OVERLAP): Outline {
  const cells = AUTOTILE_MASK_BITS.filter(({ bit }) => ((mask & bit) !== 0) === centerInside).map(
    ({ row, column }) => [column, row] as const,
  );
  if (centerInside) cells.push([1, 1]);
  return (x, y) => {
    let share = 0;
    for (const [column, row] of cells) share += WEIGHTS[column]![x + REACH]! * WEIGHTS[row]![y + REACH]!;
    return (0.5 - share) * SOFTNESS * 2.5 - overlap;
  };
}

/**
 * Shrinks the material by `inset` pixels and rounds its corners, for built grounds and the reduced set of 47 masks.
 */
export function insetOutline(mask: number, inset: number, radius: number): Outline {
  const inside = new Set([4]);
  for (const { bit, row, column } of AUTOTILE_MASK_BITS) if (mask & bit) inside.add(row * 3 + column);
  const outsideCells = Array.from({ length: 9 }, (_, cell) => cell).filter((cell) => !inside.has(cell));
  const toOutside = (x: number, y: number) => {
    let nearest = 2 * TILE;
    for (const cell of outsideCells) {
      const left = ((cell % 3) - 1) * TILE;
      const top = (Math.floor(cell / 3) - 1) * TILE;
      const dx = Math.max(left - x, 0, x - left - TILE);
      const dy = Math.max(top - y, 0, y - top - TILE);
      nearest = Math.min(nearest, Math.hypot(dx, dy));
    }
    return nearest;
  };
  const core = coreDistances(toOutside, inset + radius);
  return (x, y) => {
    const distance = core[(y + REACH) * SPAN + x + REACH]!;
    return distance > 0 ? distance - radius : inset - toOutside(x + 0.5, y + 0.5);
  };
}

/** For each point, the distance to the nearest point at least `depth` inside the material. */
function coreDistances(toOutside: (x: number, y: number) => number, depth: number): Float32Array {
  const margin = REACH + 16;
  const core: [number, number][] = [];
  for (let y = -margin; y < TILE + margin; y++) {
    for (let x = -margin; x < TILE + margin; x++) {
      if (toOutside(x + 0.5, y + 0.5) >= depth) core.push([x, y]);
    }
  }
  const isCore = new Set(core.map(([x, y]) => x * 1000 + y));
  const rim = core.filter(
    ([x, y]) =>
      !isCore.has((x + 1) * 1000 + y) ||
      !isCore.has((x - 1) * 1000 + y) ||
      !isCore.has(x * 1000 + y + 1) ||
      !isCore.has(x * 1000 + y - 1),
  );
  return Float32Array.from({ length: SPAN * SPAN }, (_, index) => {
    const x = (index % SPAN) - REACH;
    const y = Math.floor(index / SPAN) - REACH;
    if (isCore.has(x * 1000 + y)) return 0;
    let nearest = 4 * TILE;
    for (const [a, b] of rim) nearest = Math.min(nearest, Math.hypot(a - x, b - y));
    return nearest;
  });
}

/** A pixel that `ContourStyle.paint` draws. */
export interface ContourPixel {
  readonly inside: boolean;
  /** Distance to the outline, negative inside. */
  readonly distance: number;
  /** Position in the repeating pattern of 64 pixels. */
  readonly patternX: number;
  readonly patternY: number;
  insideAt(dx: number, dy: number): boolean;
  /** Number of pixels until the other material starts in a direction, at most `max` + 1. */
  run(dx: number, dy: number, max: number): number;
}

export interface ContourStyle {
  /** How many pixels the outline varies; 0 for built grounds. */
  readonly wobble: number;
  readonly seed: number;
  paint(target: Surface, x: number, y: number, pixel: ContourPixel): void;
}

/**
 * Draws two materials with an edge. The top left corner of the picture is at the given position of the 64-pixel
 * pattern.
 */
export function contourPicture(
  width: number,
  height: number,
  outline: Outline,
  { wobble, seed, paint }: ContourStyle,
  left = 0,
  top = 0,
): Surface {
  const fine = torusNoise(64, 8, seed);
  const coarse = torusNoise(64, 16, seed + 1);
  const span = width + 2 * REACH;
  const distances = Float32Array.from({ length: span * (height + 2 * REACH) }, (_, index) => {
    const x = (index % span) - REACH;
    const y = Math.floor(index / span) - REACH;
    const across = left + x + 64;
    const down = top + y + 64;
    return outline(x, y) + wobble * (0.5 * fine(across, down) + 0.65 * coarse(across, down));
  });
  const distanceAt = (x: number, y: number) => distances[(y + REACH) * span + x + REACH]!;
  const picture = new Surface(width, height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const distance = distanceAt(x, y);
      const inside = distance < 0;
      paint(picture, x, y, {
        inside,
        distance,
        patternX: left + x,
        patternY: top + y,
        insideAt: (dx, dy) => distanceAt(x + dx, y + dy) < 0,
        run(dx, dy, max) {
          for (let step = 1; step <= max; step++) {
            if (distanceAt(x + dx * step, y + dy * step) < 0 !== inside) return step;
          }
          return max + 1;
        },
      });
    }
  }
  return picture;
}

/** Draws the tile of a mask, for one of the four positions in the 64-pixel pattern. */
export const contourTile = (outline: Outline, phase: number, style: ContourStyle): Surface =>
  contourPicture(TILE, TILE, outline, style, (phase % 2) * TILE, Math.floor(phase / 2) * TILE);
