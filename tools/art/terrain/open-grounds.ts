import type { Paint } from "../drawing/paints";
import { grass, pick, plain, SIDE, water } from "./materials";
import { hashUnit, scatter, torusNoise } from "./scatter";
import type { Surface } from "./surface";

/** Outdoor grounds, and worn versions of built ones. */

const GRAINS = [["2"], ["4"], ["22"], ["4", "2"]];
const LONG_CRACKS = [
  ["1....", ".11..", "...1.", "...11"],
  ["..1", "..1", ".1.", "1..", "1.."],
  ["11...", "..111"],
  ["1.", ".1", ".1", "1."],
];

/** A road. `wear` from 0 to 1 adds cracks. */
export function asphalt(paint: Paint, wear = 0, seed = 41): Surface {
  const ground = plain(paint, 3);
  const drift = torusNoise(SIDE, 16, seed);
  for (const { x, y, r } of scatter(SIDE, SIDE, 9, seed, { ok: (x, y) => drift(x, y) > -0.1 })) {
    ground.stamp(x, y, pick(GRAINS, r), paint);
  }
  if (wear === 0) return ground;
  for (const { x, y, r } of scatter(SIDE, SIDE, 34 - wear * 12, seed + 1)) {
    ground.stamp(x, y, pick(LONG_CRACKS, r), paint);
    ground.rect(x + 1, y + 1, 2, 1, paint, 4);
  }
  return ground;
}

/**
 * Returns a function for the borders of irregular plates (a Voronoi pattern): 0 inside a plate, 1 on its lower and
 * right border, -1 on its upper border.
 */
function plateBorders(distance: number, seed: number, bend = 0): (x: number, y: number) => number {
  const middles = scatter(SIDE, SIDE, distance, seed);
  const sway = torusNoise(SIDE, 8, seed + 7);
  const around = (difference: number) => {
    const away = Math.abs(difference) % SIDE;
    return Math.min(away, SIDE - away);
  };
  const plates = new Uint8Array(SIDE * SIDE).map((_, place) => {
    const x = (place % SIDE) + bend * sway(place % SIDE, Math.floor(place / SIDE));
    const y = Math.floor(place / SIDE) + bend * sway(Math.floor(place / SIDE), place % SIDE);
    const away = middles.map((middle) => around(middle.x - x) ** 2 + around(middle.y - y) ** 2 * 1.7);
    return away.indexOf(Math.min(...away));
  });
  const plateAt = (x: number, y: number) => plates[((y + SIDE) % SIDE) * SIDE + ((x + SIDE) % SIDE)];
  return (x, y) => {
    const plate = plateAt(x, y);
    if (plateAt(x + 1, y) !== plate || plateAt(x, y + 1) !== plate) return 1;
    return plateAt(x, y - 1) === plate ? 0 : -1;
  };
}

/** A road that is broken into large plates, with grit. */
export function brokenRoad(paint: Paint, seed = 43): Surface {
  const border = plateBorders(25, seed, 5);
  const mended = torusNoise(SIDE, 16, seed);
  const ground = plain(paint, 3);
  ground.rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    const side = border(x, y);
    // Closes some of the cracks.
    if (side === 0 || mended(x, y) > 0.45) return 3;
    return side > 0 ? (mended(x, y) < -0.2 ? 1 : 2) : 4;
  });
  for (const { x, y, r } of scatter(SIDE, SIDE, 14, seed + 2)) {
    ground.stamp(x, y, pick([["4", "2"], ["4"], ["22"], ["42", ".2"]], r), paint);
  }
  return ground;
}

export function crackedEarth(paint: Paint, seed = 45): Surface {
  const border = plateBorders(13, seed);
  return plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) => [4, 3, 2][border(x, y) + 1]);
}

/** Ash or sand in low waves. */
export function windblown(paint: Paint, seed = 49): Surface {
  const ground = plain(paint, 3);
  for (const { x, y, r } of scatter(SIDE, SIDE, 15, seed, { aspect: 2.2 })) {
    const width = 6 + Math.floor(r * 9);
    ground.rect(x, y, width, 1, paint, 4).rect(x + 3, y + 1, width - 2, 1, paint, r < 0.5 ? 4 : 2);
  }
  for (const { x, y, r } of scatter(SIDE, SIDE, 21, seed + 1)) ground.stamp(x, y, pick(GRAINS, r), paint);
  return ground;
}

/** Water over silt in low waves. */
export function murkyWater(silt: Paint, surface: Paint, seed = 51): Surface {
  const ground = water(0, seed, surface);
  for (const { x, y, r } of scatter(SIDE, SIDE, 13, seed, { aspect: 2 })) {
    const width = 4 + Math.floor(r * 9);
    ground.rect(x, y, width, 1, silt, 2).rect(x + 2, y + 1, width, 1, silt, 3);
  }
  return ground;
}

const LEAVES = [["45", ".3"], [".5", "42"], ["54"], ["4.", "25"]];

/** Earth under fallen leaves of the same color. */
export function leafLitter(paint: Paint, seed = 51): Surface {
  const ground = plain(paint, 3);
  const drift = torusNoise(SIDE, 16, seed);
  for (const { x, y, r } of scatter(SIDE, SIDE, 6, seed + 1, { ok: (x, y) => drift(x, y) > -0.15 })) {
    ground.stamp(x, y, pick(LEAVES, r), paint);
  }
  for (const { x, y, r } of scatter(SIDE, SIDE, 16, seed + 2))
    ground.stamp(x, y, pick([["22", ".2"], ["2.2"]], r), paint);
  return ground;
}

/** Small flowers of a second color in the grass. */
export function blossoms(ground: Surface, paint: Paint, seed = 53): Surface {
  const drift = torusNoise(SIDE, 32, seed);
  for (const { x, y, r } of scatter(SIDE, SIDE, 11, seed, { ok: (x, y) => drift(x, y) > 0.05 })) {
    ground.stamp(x, y, r < 0.5 ? [".5.", "545"] : ["55"], paint);
  }
  return ground;
}

/** A few tufts of grass between cobblestones. */
export function tufted(ground: Surface, paint: Paint, seed = 65): Surface {
  for (const { x, y, r } of scatter(SIDE, SIDE, 24, seed)) {
    ground.stamp(
      x,
      y,
      pick(
        [
          ["4.5", ".42"],
          [".4.", "4.4", ".2."],
          ["5.", "42"],
        ],
        r,
      ),
      paint,
    );
  }
  return ground;
}

const CROPS = [
  ["...5..5...", ".56.55.64.", "5445665445", "4345544343", ".43344334.", "..223322.."],
  ["..5.5..5..", ".4.55.54..", "..4556454.", ".45.44.454", "..344434..", "...2332..."],
  ["....66....", "..55665...", ".5456654..", "4445544443", ".34433434.", "..223322.."],
];

/** Beds of young plants in rows, on dark earth. */
export function plantedRows(paint: Paint, earth: Paint): Surface {
  const ground = plain(earth, 2);
  for (let row = 0; row < 4; row++) {
    const y = row * 16;
    ground.rect(0, y + 11, SIDE, 3, earth, (_, j) => [1, 1, 3][j]);
    for (let x = 0; x < SIDE; x += 16)
      ground.stamp(x + 3, y + 3, CROPS[(row + (x >> 4)) % CROPS.length]!, paint);
  }
  return ground;
}

/** Grass with additional light tufts. */
export function scrub(paint: Paint, seed = 55): Surface {
  const ground = grass(seed, paint);
  for (const { x, y, r } of scatter(SIDE, SIDE, 13, seed + 3)) {
    ground.stamp(
      x,
      y,
      pick(
        [
          ["5..4", ".45.", ".22."],
          [".5.5", "4.4.", ".2.."],
          ["5.", "45", "2."],
        ],
        r,
      ),
      paint,
    );
  }
  return ground;
}

/** A ground with holes, through which the ground below is visible. A dark edge makes the upper one look higher. */
export function worn(ground: Surface, below: Surface, rim: Paint, bare = 0.56, seed = 67): Surface {
  const [coarse, fine] = [torusNoise(SIDE, 16, seed), torusNoise(SIDE, 4, seed + 1)];
  const isBare = (x: number, y: number) => coarse(x, y) + 0.3 * fine(x, y) > bare;
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      if (isBare(x, y)) ground.putFrom(x, y, below, x, y);
      else if (isBare(x, y + 1)) ground.put(x, y, rim, 1);
    }
  }
  return ground;
}

/** Adds a little straw, as if carried in on boots. */
export function strayStraw(ground: Surface, straw: Paint, seed = 69): Surface {
  for (const { x, y, r } of scatter(SIDE, SIDE, 19, seed)) {
    ground.stamp(x, y, pick([["44.", "..4"], ["..4", "44."], [".4", "4."], ["444"]], r), straw);
  }
  return ground;
}

/** Cracked concrete slabs of two by two cells. */
export const pouredSlabs = (paint: Paint): Surface =>
  asphalt(paint, 0.6).rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    if (x === SIDE - 1 || y === SIDE - 1) return 2;
    return x === 0 || y === 0 ? 4 : null;
  });

/** How far a stalk reaches to the right and down. */
const STALKS = [
  [6, 1],
  [5, -2],
  [4, 3],
  [6, -1],
  [3, -4],
] as const;

/** Loose, evenly distributed straw on another ground. */
export function strawLayer(ground: Surface, straw: Paint, seed = 57): Surface {
  for (const { x, y, r } of scatter(SIDE, SIDE, 3.2, seed, { tries: 9000 })) {
    const level = r < 0.3 ? 4 : r < 0.5 ? 2 : r < 0.8 ? 3 : 5;
    const [dx, dy] = pick(STALKS, hashUnit(y, x, seed));
    ground.line(x, y, x + dx, y + dy, straw, level);
  }
  return ground;
}

/** Pale mushrooms in groups on another ground. The higher `bare` is, the fewer there are. */
export function puffballs(ground: Surface, paint: Paint, seed = 63, bare = -0.3): Surface {
  const drift = torusNoise(SIDE, 16, seed);
  for (const { x, y, r } of scatter(SIDE, SIDE, 7, seed, { ok: (x, y) => drift(x, y) > bare })) {
    const puff = r < 0.35 ? [".55.", "5644", "4443", ".22."] : r < 0.7 ? [".5.", "543", ".2."] : ["5", "3"];
    ground.stamp(x, y, puff, paint);
  }
  return ground;
}

/** Stars of several sizes, far apart from each other. */
export function stars(paint: Paint, { level = 2, distance = 15, seed = 59 } = {}): Surface {
  const ground = plain(paint, level);
  for (const { x, y, r } of scatter(SIDE, SIDE, distance, seed)) {
    if (r > 0.9) ground.stamp(x, y, [".4.", "464", ".4."], "steel");
    else ground.put(x, y, r < 0.4 ? "steel" : "blue", r < 0.4 ? 4 : 5);
  }
  return ground;
}
