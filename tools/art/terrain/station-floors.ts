import type { Paint } from "../drawing/paints";
import { pick, plain, SIDE } from "./materials";
import { windblown } from "./open-grounds";
import { scatter, torusNoise } from "./scatter";
import type { Surface } from "./surface";

/**
 * Floors of a space station. They repeat after two cells, so each has only one distinctive detail and large plain
 * areas.
 */

const MARKS = [["2...", ".22.", "...2"], ["22", ".4"], ["4..", ".44"], ["2"]];

/** A slightly raised plate with cut corners. */
function plate(ground: Surface, x: number, y: number, width: number, height: number, paint: Paint): void {
  ground.rect(x, y, width, height, paint, (i, j) => {
    const [toLeft, toTop, toRight, toBottom] = [i, j, width - 1 - i, height - 1 - j];
    if (Math.min(toLeft, toRight) + Math.min(toTop, toBottom) < 2) return 2;
    if (toRight === 0 || toBottom === 0) return 2;
    return toLeft === 0 || toTop === 0 || toLeft + toTop === 2 ? 4 : 3;
  });
}

/** Wide plates around a row of slats and a maintenance hatch. */
function stationDeck(paint: Paint): Surface {
  const ground = plain(paint, 2);
  plate(ground, 1, 1, 39, 39, paint);
  plate(ground, 1, 41, 39, 22, paint);
  plate(ground, 41, 1, 22, 39, paint);
  plate(ground, 41, 41, 22, 22, paint);
  for (let y = 11; y < 31; y += 5) ground.rect(47, y, 10, 2, paint, (_, j) => (j ? 4 : 2));
  for (const [x, y] of [
    [5, 5],
    [34, 5],
    [5, 34],
    [34, 34],
  ] as const)
    ground.stamp(x, y, ["2.", ".4"], paint);
  ground.rect(48, 48, 8, 8, paint, (i, j) => (i === 0 || j === 0 ? 2 : i === 7 || j === 7 ? 4 : 3));
  return ground;
}

/** Soft squares with rounded corners, for living quarters. Every second one is raised in the middle. */
export function cabinFloor(paint: Paint): Surface {
  return plain(paint, 2).rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    const [i, j] = [x % 32, y % 32];
    const toCorner = Math.min(i, 30 - i) + Math.min(j, 30 - j);
    if (i === 31 || j === 31 || toCorner < 3) return 2;
    if (i === 0 || j === 0) return 4;
    const isRaised = x >> 5 === y >> 5;
    const isRim = isRaised && Math.min(i - 5, 25 - i, j - 5, 25 - j) === 0;
    return isRim ? (i === 5 || j === 5 ? 4 : 2) : 3;
  });
}

/** Large tiles of two tones, with a light where four of them meet. */
export function promenade(paint: Paint, second: Paint, light: Paint): Surface {
  const ground = plain(paint, 3);
  ground.rect(0, 0, SIDE, SIDE, second, (x, y) => (x >> 5 === y >> 5 ? null : 3));
  for (const [x, y] of [
    [0, 0],
    [32, 0],
    [0, 32],
    [32, 32],
  ] as const) {
    const tile = x === y ? paint : second;
    ground.rect(x, y, 32, 32, tile, (i, j) =>
      i === 31 || j === 31 ? 2 : i === 0 || j === 0 ? 4 : i === 3 && j > 3 && j < 12 ? 4 : null,
    );
  }
  const inlay = [".222.", "2xxx4", "2xxx4", "2xxx4", ".444."];
  return ground.stamp(29, 29, inlay, paint, { x: [light, 2] });
}

const SHOOTS = [
  ["..5..", ".54.5", "5445.", ".434."],
  [".5.5.", "45454", ".343."],
  ["5..5", ".544", "443."],
];

/** Slats over a water channel with plants. */
export function plantedGrating(paint: Paint, water: Paint, plants: Paint, seed = 75): Surface {
  const ground = plain(water, 1);
  const weeds = torusNoise(SIDE, 16, seed);
  ground.rect(0, 0, SIDE, SIDE, plants, (x, y) => (weeds(x, y) > 0 ? 1 : null));
  for (let x = 0; x < SIDE; x += 8) ground.rect(x, 0, 3, SIDE, paint, (i) => [3, 2, 1][i]);
  for (let y = 0; y < SIDE; y += 32) ground.rect(0, y, SIDE, 3, paint, (_, j) => [4, 3, 1][j]);
  for (const { x, y, r } of scatter(SIDE, SIDE, 7, seed, { ok: (x, y) => weeds(x, y) > -0.15 })) {
    ground.stamp(x, y, pick(SHOOTS, r), plants);
  }
  return ground;
}

export function wornDeck(paint: Paint): Surface {
  const ground = stationDeck(paint);
  for (const { x, y, r } of scatter(SIDE, SIDE, 12, 71)) {
    if (ground.level(x, y) === 3) ground.stamp(x, y, pick(MARKS, r), paint);
  }
  return ground;
}

/** A burnt floor with glowing cracks. */
export function embers(paint: Paint, glow: Paint): Surface {
  const ground = windblown(paint, 52);
  for (const { x, y, r } of scatter(SIDE, SIDE, 11, 73)) {
    ground.stamp(x, y, pick(MARKS, r), glow);
  }
  return ground;
}

/** Heavy plates with rings for securing loads, and old bay markings. */
export function loadingDeck(paint: Paint, marking: Paint): Surface {
  const ground = plain(paint, 3);
  ground.rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    if (x === 63 || y === 63) return 1;
    return x === 0 || y === 0 ? 4 : 3;
  });
  ground.ball(32, 32, 5, 4, paint, (a, b) => (Math.hypot(a, b) > 0.7 ? (a + b < 0 ? 2 : 4) : 2));
  ground.rect(29, 32, 6, 1, paint, 4);
  for (const [x, y, right, down] of [
    [5, 5, 1, 1],
    [58, 5, -1, 1],
    [5, 58, 1, -1],
    [58, 58, -1, -1],
  ] as const) {
    for (let step = 0; step < 9; step++) {
      if (step !== 5)
        ground.rect(x + step * right, y, 1, 1, marking, 2).rect(x, y + step * down, 1, 1, marking, 2);
    }
  }
  for (const { x, y, r } of scatter(SIDE, SIDE, 15, 77)) {
    if (ground.level(x, y) === 3) ground.stamp(x, y, pick(MARKS, r), paint);
  }
  return ground;
}
