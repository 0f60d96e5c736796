import type { Paint } from "../drawing/paints";
import { cellPatches, roundedCell } from "./cell-patches";
import { sunken } from "./contour-styles";
import { pick, SIDE } from "./materials";
import { hashUnit, scatter, torusNoise } from "./scatter";
import { Surface } from "./surface";
import { TILE } from "./tile-size";

/** Grounds that end softly although no tile of theirs knows its neighbours. */

const SOD = roundedCell(3, 6);
const BLADES = [
  ["5..5.4.", ".4544.5", "5444344", ".343443", "..3333."],
  [".5..5..", "4.54.45", ".444444", "3434343", ".33333."],
  ["..5.4..", "5.44.5.", ".454444", "4344343", ".33333."],
];

/** Grass grown in squares and rolled out on a floor; its blades hang over the joints. */
export function sods(floor: Surface, grass: Surface, paint: Paint, seed = 81): Surface {
  const lawn = cellPatches([SOD, SOD, SOD, SOD], {
    wobble: 3,
    seed,
    paint(target, x, y, { inside, patternX, patternY, insideAt }) {
      if (inside) target.putFrom(x, y, grass, patternX, patternY);
      else target.putFrom(x, y, floor, patternX, patternY, insideAt(-2, -3) ? -1 : 0);
    },
  });
  for (const { x, y, r } of scatter(SIDE, SIDE, 3, seed)) {
    const [toSide, toEnd] = [x, y].map((place) => Math.min(place % TILE, TILE - 1 - (place % TILE)));
    const isRim = Math.min(toSide!, toEnd!) < 7 && toSide! + toEnd! > 7;
    if (isRim) stampWithin(lawn, x - 3, y - 2, pick(BLADES, r), paint, Math.floor(hashUnit(x, y, seed) * 4));
  }
  return lawn;
}

/** Moves a small drawing so far that it stays within the cell that (x, y) lies in. */
function stampWithin(
  ground: Surface,
  x: number,
  y: number,
  drawing: readonly string[],
  paint: Paint,
  margin = 0,
): void {
  const within = (place: number, size: number) => {
    const cell = Math.floor((place + size / 2) / TILE) * TILE;
    return Math.max(cell + margin, Math.min(place, cell + TILE - size - margin));
  };
  ground.stamp(within(x, drawing[0]!.length), within(y, drawing.length), drawing, paint);
}

const TUSSOCKS = [
  ["..5....5..", ".4.5..5.4.", "5.454454.5", ".45443445.", "..344433..", "...2222..."],
  ["...5..4...", ".5.45.4.5.", "..4544454.", ".45434443.", "..234332..", "...222...."],
  [".5...5.", "..4.5.4", "5.4544.", ".44343.", "..232.."],
  ["5..4.", ".454.", "4344.", ".22.."],
];

/** Dry grass that stands apart, so that it nowhere has a border. */
export function tussocks(ground: Surface, paint: Paint, seed = 55): Surface {
  for (const { x, y, r } of scatter(SIDE, SIDE, 8.5, seed)) {
    stampWithin(ground, x, y, pick(TUSSOCKS, r), paint);
  }
  return ground;
}

const HOLE = roundedCell(1.5, 6);

/** A floor torn away between its ribs. */
export const tornOpen = (floor: Surface, below: Surface, rim: Paint): Surface =>
  cellPatches([HOLE, HOLE, HOLE, HOLE], sunken(floor, below, rim, { wobble: 3.5, deep: 3 }));

/** How much of the lines between cells is grown over, and how much of the cells themselves. */
interface RaggedOptions {
  readonly borders?: number;
  readonly within?: number;
  /** How far from a border the ground is itself again, in pixels. */
  readonly reach?: number;
  /** The size of the smallest islands; it must divide the picture's side. */
  readonly grain?: 4 | 8;
  readonly seed?: number;
}

/**
 * For grounds that don't know what lies beside them: `around` grows over the borders of every cell, in the same places
 * as it has them itself. So a patch ends in a ragged line, and within it there are islands.
 */
export function ragged(
  ground: Surface,
  around: Surface,
  { borders = 0.55, within = 0.08, reach = 6, grain = 8, seed = 71 }: RaggedOptions = {},
): Surface {
  const broad = torusNoise(SIDE, grain, seed);
  const fine = torusNoise(SIDE, grain / 2, seed + 1);
  const height = (x: number, y: number) => broad(x, y) + fine(x, y) * 0.35;
  const heights = Array.from({ length: SIDE * SIDE }, (_, at) => height(at % SIDE, Math.floor(at / SIDE)));
  heights.sort((a, b) => b - a);
  const waterline = (share: number) => heights[Math.floor(share * (heights.length - 1))]!;
  const [low, high] = [waterline(borders), waterline(within)];
  const fromBorder = (place: number) => Math.min(place % TILE, TILE - 1 - (place % TILE));
  const isAround = (x: number, y: number) => {
    const inward = Math.min(1, fromBorder(x) / reach, fromBorder((y + SIDE) % SIDE) / reach);
    return height(x, y) > low + (high - low) * inward;
  };
  const result = new Surface(SIDE, SIDE, true).blit(ground, 0, 0);
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      if (isAround(x, y)) result.putFrom(x, y, around, x, y, isAround(x, y + 1) ? 0 : -1);
      else if (isAround(x, y - 1)) result.add(x, y, -1);
    }
  }
  return result;
}
