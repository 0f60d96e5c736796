import type { Paint } from "../drawing/paints";
import { pick, plain, SIDE } from "./materials";
import { hashUnit, scatter } from "./scatter";
import type { Surface } from "./surface";

/** Built floors. Like all materials, they are seamless textures with little contrast. */

/** Pavement slabs of one tone, offset like bricks. Most have a light upper edge. */
export const pavers = (paint: Paint, width = 16, height = 16): Surface =>
  plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    const row = Math.floor(y / height);
    const along = (x + (row % 2) * (width / 2)) % SIDE;
    if (along % width === width - 1 || y % height === height - 1) return 2;
    return y % height === 0 && hashUnit(Math.floor(along / width), row, 31) > 0.35 ? 4 : 3;
  });

/** Widths of the stones in each row, and where the row starts. */
const SETTS = [
  { from: 0, widths: [11, 9, 12, 10, 13, 9] },
  { from: 6, widths: [9, 12, 10, 11, 8, 14] },
  { from: 2, widths: [13, 9, 10, 12, 11, 9] },
  { from: 9, widths: [10, 11, 9, 13, 9, 12] },
  { from: 4, widths: [12, 10, 11, 8, 12, 11] },
  { from: 11, widths: [9, 13, 10, 10, 12, 10] },
  { from: 1, widths: [10, 9, 13, 11, 9, 12] },
  { from: 7, widths: [12, 11, 8, 12, 11, 10] },
];

/** Rounded cobblestones in rows, with nearly the same tone so that a street stays even. Grass can fill the joints. */
export function setts(paint: Paint, joints?: Paint, seed = 36): Surface {
  const ground = plain(paint, 2);
  if (joints)
    ground.rect(0, 0, SIDE, SIDE, joints, (x, y) => (hashUnit(x >> 2, y >> 2, seed) < 0.5 ? 2 : null));
  SETTS.forEach(({ from, widths }, row) => {
    let x = from;
    widths.forEach((width, stone) => {
      const tone = hashUnit(stone, row, seed);
      ground.rect(x, row * 8, width - 1, 7, paint, (i, j) => {
        const isEnd = i === 0 || i === width - 2;
        if (isEnd && (j === 0 || j === 6)) return null;
        if (j === 0 || (i === 0 && j < 4)) return tone > 0.3 ? 4 : 3;
        return 3;
      });
      if (tone < 0.12) ground.rect(x + 2, row * 8 + 3, width - 6, 1, paint, 2);
      x += width;
    });
  });
  return ground;
}

/** Large square tiles with a reflection in the upper left corner. */
export const polishedTiles = (paint: Paint): Surface =>
  plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    const [i, j] = [x % 32, y % 32];
    if (i === 31 || j === 31) return 2;
    if (i === 0 || j === 0) return 4;
    return (i === 2 && j < 8 && j > 1) || (j === 2 && i < 8 && i > 1) ? 4 : 3;
  });

/** Squares of two tones, like linoleum. */
export function checkedFloor(paint: Paint): Surface {
  return plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) =>
    (x >> 4) % 2 === (y >> 4) % 2 ? ((x & 15) === 0 || (y & 15) === 0 ? 4 : 3) : 2,
  );
}

/** Carpet tiles with alternating directions. */
export function carpetTiles(paint: Paint, seed = 35): Surface {
  const ground = plain(paint, 3);
  for (const { x, y } of scatter(SIDE, SIDE, 6, seed)) {
    const isLying = (x >> 5) % 2 === (y >> 5) % 2;
    ground.rect(x, y, isLying ? 3 : 1, isLying ? 1 : 3, paint, 2);
  }
  for (let place = 31; place < SIDE; place += 32) {
    ground.rect(place, 0, 1, SIDE, paint, 2).rect(0, place, SIDE, 1, paint, 2);
  }
  return ground;
}

/** A surface with thick ribs, for doormats. */
export const ribbedMat = (paint: Paint): Surface =>
  plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) =>
    y % 4 === 3 ? 1 : y % 4 === 0 ? 4 : x % 8 === (y >> 2) % 8 ? 2 : 3,
  );

/** Metal walkway plates with small raised marks in alternating directions. */
export function treadPlates(paint: Paint): Surface {
  const ground = plain(paint, 3);
  for (let row = 0; row < 8; row++) {
    for (let column = 0; column < 8; column++) {
      const [x, y] = [column * 8 + 2, row * 8 + 2];
      const marks = (row + column) % 2 ? ["..4", ".4.", "2.."] : ["4..", ".4.", "..2"];
      if (x % 32 < 28 && y % 32 < 28) ground.stamp(x, y, marks, paint);
    }
  }
  for (const place of [31, 63]) ground.rect(place, 0, 1, SIDE, paint, 1).rect(0, place, SIDE, 1, paint, 1);
  for (const place of [0, 32]) ground.rect(place, 0, 1, SIDE, paint, 4).rect(0, place, SIDE, 1, paint, 4);
  return ground;
}

/** Worn diagonal warning stripes, with `dark` between them. */
export function warningStripes(paint: Paint, dark: Paint, seed = 39): Surface {
  const ground = plain(dark, 2);
  ground.rect(0, 0, SIDE, SIDE, paint, (x, y) => {
    const across = (x + y) % 32;
    return across < 16 ? (across === 0 ? 4 : across === 15 ? 2 : 3) : null;
  });
  for (const { x, y, r } of scatter(SIDE, SIDE, 13, seed)) {
    ground.stamp(x, y, pick([["33", ".3"], ["3.3"], [".3", "33", "3."]], r), dark);
  }
  return ground;
}
