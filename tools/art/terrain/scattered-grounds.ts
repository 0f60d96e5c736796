import type { Paint } from "../drawing/paints";
import { pick, plain, SIDE } from "./materials";
import { hashUnit, scatter } from "./scatter";
import type { Surface } from "./surface";

/**
 * Grounds without edge tiles, on top of another ground. They consist of small, evenly distributed details, so that
 * neither the border of an area nor its cells are visible.
 */
function laid(
  ground: Surface,
  things: readonly (readonly string[])[],
  paint: Paint,
  { distance, seed }: { readonly distance: number; readonly seed: number },
): Surface {
  const places = scatter(SIDE, SIDE, distance, seed, { tries: 9000 });
  for (const { x, y, r } of places.sort((a, b) => a.y - b.y)) {
    ground.stamp(x, y, pick(things, r), paint);
  }
  return ground;
}

const BLADES = [
  [".4..4.", "434.34", "333343", ".3333."],
  ["..4.4.", "4.343.", "333343", ".3333."],
  [".4.4", "4333", "3333", ".33."],
  ["4..3", "3443", "3333", ".32."],
];

/** Young, thin grass. */
export const sownGrass = (floor: Surface, paint: Paint, seed = 81): Surface =>
  laid(floor, BLADES, paint, { distance: 2.6, seed });

const TUSSOCKS = [
  ["..5....5..", ".4.5..5.4.", "5.454454.5", ".45443445.", "..344433..", "...2222..."],
  ["...5..4...", ".5.45.4.5.", "..4544454.", ".45434443.", "..234332..", "...222...."],
  [".5...5.", "..4.5.4", "5.4544.", ".44343.", "..232.."],
  ["5..4.", ".454.", "4344.", ".22.."],
];

/** Separate tufts of dry grass. */
export const tussocks = (ground: Surface, paint: Paint, seed = 55): Surface =>
  laid(ground, TUSSOCKS, paint, { distance: 7.5, seed });

const DROPS = [
  ["..1111...", ".1233331.", "133333331", "143334331", ".1545551.", "..1111..."],
  [".1111.", "133331", "143331", ".1551."],
  ["..111..", ".13331.", "1333331", "1433341", ".15551."],
  [".11.", "1331", ".15."],
];

export const shallowPuddles = (ground: Surface, paint: Paint, seed = 61): Surface =>
  laid(ground, DROPS, paint, { distance: 4.6, seed });

const STONES = [
  ["54", "42"],
  ["454", "342", ".2."],
  ["5", "2"],
  ["44.", "342"],
  [".5", "43"],
];

export const looseStones = (ground: Surface, paint: Paint, seed = 47): Surface =>
  laid(ground, STONES, paint, { distance: 3.6, seed });

const CLODS = [
  [".34.", "3443", "3333", ".22."],
  [".443.", "34433", "33333", ".222."],
  ["34.", "433", "332", ".2."],
  [".333.", "43333", "33332", ".22.."],
];

/** Loose earth where slabs were removed. */
export const looseEarth = (paint: Paint, seed = 7): Surface =>
  laid(plain(paint, 2), CLODS, paint, { distance: 2.4, seed });

/** Earth with furrows, for fields. Fields have straight borders, so this ground needs no edge tiles. */
export function furrows(paint: Paint, seed = 5): Surface {
  return plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    const isCrumbled = hashUnit(x >> 1, y >> 3, seed) < 0.25;
    return isCrumbled ? [3, 3, 4, 3, 3, 3, 3, 2][y % 8] : [3, 4, 3, 3, 3, 3, 2, 2][y % 8];
  });
}
