/*
 * Supplies drawings for single map cells. Some functions paint a cell directly; others return a
 * Draw, which takes a number that can select an emblem, seed a pattern or be ignored. Larger
 * drawings pass through inOneCell, which trims the empty margin, shrinks by a whole factor if
 * needed and sets the result near the cell's lower edge. A new Surface is made for each call, so
 * no state is kept between tiles.
 */
import type { RampName } from "../drawing/palette";
import { corners } from "./corners";
import { masonry, planks } from "./materials";
import { beam, shingle, stones } from "./objects/facade";
import * as furniture from "./objects/furniture";
import * as shapes from "./objects/shapes";
import * as street from "./objects/street";
import { scatter } from "./scatter";
import { shrink } from "./shrink";
import { Surface } from "./surface";

/** Drawings that fill one map cell, for the tiles with names. */
export const TILE = 32;

export type Draw = (number: number) => Surface;

/**
 * Keeps only the upper left cell; unlike inOneCell it does not scale, so whatever lies beyond 32
 * pixels is lost.
 */
export const cut = (surface: Surface): Surface => surface.crop(0, 0, TILE, TILE);

/**
 * Crops to the smallest box around the visible pixels; right and bottom are exclusive. In a blank
 * drawing they stay 0 while left and top stay at the full size, and the minimum of 1 then prevents
 * a negative width or height.
 */
function trimmed(source: Surface): Surface {
  let [left, top, right, bottom] = [source.w, source.h, 0, 0];
  for (let y = 0; y < source.h; y++) {
    for (let x = 0; x < source.w; x++) {
      if (!source.solid(x, y)) continue;
      left = Math.min(left, x);
      top = Math.min(top, y);
      right = Math.max(right, x + 1);
      bottom = Math.max(bottom, y + 1);
    }
  }
  return source.crop(left, top, Math.max(1, right - left), Math.max(1, bottom - top));
}

/** Stands a drawing in one cell, made smaller when it is too large for it. */
export function inOneCell(drawing: Surface): Surface {
  const picture = trimmed(drawing);
  // The 0.07 lets a drawing slightly larger than a cell keep its full size: 34 pixels give 1.0625
  // - 0.07, so factor 1, and 35 pixels give factor 2. At 34 wide, left becomes -1 and one column
  // is lost on either side.
  const factor = Math.ceil(Math.max(picture.w / TILE, picture.h / TILE) - 0.07);
  const small = factor > 1 ? shrink(picture, factor) : picture;
  const left = Math.round((TILE - small.w) / 2);
  // Puts the foot at row 30, which leaves two rows below it for the shadow: a picture 20 high
  // starts at row 10.
  const result = new Surface(TILE, TILE).blit(small, left, Math.min(TILE - small.h, 30 - small.h));
  return small.w < 30 ? result.contact(18, 28, small.w / 2 + 1, 3) : result;
}

/**
 * Digits are levels of the ramp given to stamp and dots stay empty. The x marks the stem, which
 * gets its own colour at the call, so caps can change colour while stems stay bone.
 */
const MUSHROOM = ["..4444..", ".455444.", "45544443", ".33xx33.", "...xx...", "...xx..."];

export function mushrooms(): Surface {
  const result = new Surface(TILE, TILE);
  for (const [x, y, ramp] of [
    [4, 8, "ruby"],
    [17, 13, "rust"],
    [9, 19, "ruby"],
  ] as const) {
    result.stamp(x, y, MUSHROOM, ramp, { x: ["bone", 5] });
  }
  return result.outline({ lit: 2, dark: 0 });
}

export function stump(): Surface {
  const result = new Surface(TILE, TILE);
  shapes.drum(result, 16, 15, 10, 9, 4, "wood");
  // Makes growth rings by rounding the scaled distance to steps: 0.2 gives 1, a dark ring, and 0.4
  // gives 2, a light one.
  result.ball(16, 15, 10, 5, "bone", (a, b) => (Math.round(Math.hypot(a, b) * 5) % 2 ? 2 : 4));
  return result.outline().contact(18, 26, 12, 4);
}

export function cliff(top: boolean): Surface {
  const result = masonry("clay", 4).crop(0, 0, TILE, TILE);
  result.shade(0, 0, TILE, 3, 1);
  // The turf hangs down unevenly: the term repeats as 0, 1, 2, 3, so column 0 ends at row 7 and
  // column 3 at row 10. Null leaves the rock visible below.
  if (top) result.rect(0, 0, TILE, 11, "turf", (i, j) => (j > 7 + ((i * 5) % 4) ? null : j > 6 ? 2 : 3));
  return result;
}

export function opening(): Surface {
  const result = cliff(false);
  // The ball forms the arch, and the rect carries its sides straight down to the cell's lower
  // edge.
  result.ball(16, 18, 12, 15, "night", (_, b) => (b > 0.5 ? 1 : 0)).rect(4, 18, 24, 14, "night", 0);
  return result;
}

export function splashes(ramp: RampName, seed: number): Surface {
  const result = new Surface(TILE, TILE);
  // Without wrap, distances are not measured across the edges. The same r sets both radii, so
  // larger drops keep a flat shape: 0.5 gives 4 by 2.75.
  for (const { x, y, r } of scatter(26, 24, 7, seed, { wrap: false })) {
    result.ball(x + 3, y + 4, 2 + r * 4, 1.5 + r * 2.5, ramp, (a, b) => (a + b < -0.3 ? 4 : 2));
  }
  return result;
}

export function bridge(): Surface {
  const result = planks("wood", 3).crop(0, 0, TILE, TILE);
  for (const y of [0, 28]) result.rect(0, y, TILE, 4, "wood", (_, j) => [5, 4, 2, 0][j]);
  return result;
}

export function plate(): Surface {
  const result = new Surface(TILE, TILE);
  return result.rect(6, 7, 20, 18, "stone", (i, j) => (i === 0 || j === 0 ? 5 : i === 19 || j > 15 ? 1 : 4));
}

export function grate(): Surface {
  const result = new Surface(TILE, TILE).rect(3, 3, 26, 26, "steel", 1).rect(5, 5, 22, 22, "night", 0);
  // Four bars, at 6, 11, 16 and 21, each 2 wide with gaps of 3. The left column of a bar is the
  // lighter one.
  for (let x = 6; x < 26; x += 5) result.rect(x, 4, 2, 24, "steel", (i) => (i ? 2 : 4));
  return result;
}

/** A ring on the ground with a sign in it: where someone appears, or where something happens. */
export const groundMark =
  (ramp: RampName): Draw =>
  (number) => {
    const result = new Surface(TILE, TILE);
    // Returning null inside 0.8 of the radius leaves a ring and keeps the ground visible around
    // the sign.
    result.ball(16, 17, 13, 9, ramp, (a, b) => (Math.hypot(a, b) > 0.8 ? 4 : null));
    result.stamp(
      12,
      13,
      number % 2
        ? ["...5....", "..555...", ".55555..", "..555...", "...5...."]
        : ["5......5", ".55..55.", "...55...", ".55..55.", "5......5"],
      ramp,
    );
    return result;
  };

/** A board on the wall, or a sign on a post, with one of a few drawings. */
export const board =
  (ramp: RampName, pictureRamp: RampName): Draw =>
  (number) => {
    const result = new Surface(TILE, TILE);
    result.rect(14, 18, 4, 12, "wood", (i) => [5, 4, 3, 1][i]);
    result.rect(3, 3, 26, 18, ramp, (i, j) => (i === 0 || j === 0 ? 5 : i === 25 || j === 17 ? 1 : 3));
    // The number wraps around the list, so 7 picks the third emblem. It must be a whole number
    // from 0 up, because a negative remainder finds no entry.
    const emblems = [
      ["...55...", "..5555..", "55555555", ".555555.", ".55..55.", "5......5"],
      [".5....5.", ".55..55.", "..5555..", "...55...", "..5555..", ".55..55."],
      ["..5555..", ".5....5.", "5..55..5", "5..55..5", ".5....5.", "..5555.."],
      ["55555555", "........", "555555..", "........", "5555555.", "........"],
      ["...5....", "..555...", ".55.55..", "...5....", "...5....", ".55555.."],
    ];
    return result
      .stamp(12, 9, emblems[number % emblems.length]!, pictureRamp)
      .outline()
      .contact(18, 29, 7, 2);
  };

export const bannerOf =
  (ramp: RampName): Draw =>
  (number) => {
    const cloth = street.banner(ramp, number);
    return inOneCell(cloth);
  };

/**
 * Adapts a drawing without variants to the Draw type: the number is ignored.
 */
export const small =
  (draw: () => Surface): Draw =>
  () =>
    inOneCell(draw());

export const wallPiece =
  (ramp: RampName): Draw =>
  () => {
    const result = new Surface(TILE, TILE);
    stones(result, 0, 0, TILE, TILE, ramp, 3);
    return result.rect(0, 0, TILE, 4, ramp, (_, j) => [6, 5, 4, 1][j]);
  };

export const timberWall: Draw = () => {
  const result = new Surface(TILE, TILE);
  // Each beam is 8 rows high, with a light top and a dark gap, so four fill the cell exactly and
  // the pattern continues in the cell below. Column 30 is a joint.
  return result.rect(0, 0, TILE, TILE, "wood", (i, j) =>
    j % 8 === 7 ? 1 : j % 8 === 0 ? 5 : i % 31 === 30 ? 2 : 3,
  );
};

export const plasterWall: Draw = (number) => {
  const result = new Surface(TILE, TILE).rect(0, 0, TILE, TILE, "plaster", 4);
  // The number is the seed, so the same number repeats the same patches.
  for (const { x, y, r } of scatter(24, 26, 11, number, { wrap: false })) {
    result.stamp(x + 2, y + 2, r < 0.5 ? ["3333.", ".333"] : ["555", ".555"], "plaster");
  }
  // Of every four numbers one gets a beam along the top, one an upright in the middle, and two
  // stay plain.
  if (number % 4 === 1) beam(result, 0, 0, TILE, 5);
  if (number % 4 === 3) beam(result, 13, 0, 6, TILE);
  return result;
};

export const roofTile =
  (ramp: RampName): Draw =>
  (number) =>
    new Surface(TILE, TILE).rect(0, 0, TILE, TILE, ramp, (i, j) => shingle(i, j, 3, number));

export const bottles: Draw = () => {
  const result = furniture.shelf(32, 7).crop(0, 3, 32, 32);
  return result;
};

export function tent(): Surface {
  const result = new Surface(TILE, TILE);
  result.poly(corners("16,2 30,28 2,28"), "bone", (x) => (x < 14 ? 5 : 3));
  result.poly(corners("16,12 21,28 12,28"), "night", 1).rect(14, 5, 4, 4, "ruby", 3);
  return result.outline().contact(18, 28, 15, 3);
}

export function statue(): Surface {
  // Taller than a cell: the pedestal starts at row 36, so cut would remove it, while inOneCell
  // keeps the whole figure by shrinking it.
  const result = new Surface(TILE, 48);
  result.rect(6, 36, 20, 10, "stone", (i, j) => (j === 0 ? 6 : i > 15 ? 2 : 4));
  result.poly(corners("10,36 12,16 20,16 22,36"), "stone", (x) => (x < 14 ? 5 : x < 18 ? 4 : 2));
  result.ball(16, 11, 5, 6, "stone", (a, b) => (a + b < -0.2 ? 6 : 3));
  result
    .poly(corners("12,18 2,8 5,28 11,30"), "stone", 5)
    .poly(corners("20,18 30,8 27,28 21,30"), "stone", 2);
  return result.outline();
}

export function bell(): Surface {
  const result = new Surface(TILE, TILE);
  for (const x of [4, 25]) result.rect(x, 2, 3, 28, "wood", (i) => [5, 3, 1][i]);
  result.rect(2, 2, 28, 4, "wood", (_, j) => [5, 4, 2, 0][j]);
  result.poly(corners("12,8 20,8 24,22 8,22"), "gold", (x) => (x < 13 ? 5 : x < 19 ? 4 : 2));
  return result.ball(16, 23, 2, 2, "steel", 2).outline();
}

export function clock(): Surface {
  const result = new Surface(TILE, TILE).ball(16, 15, 12, 12, "oak", (a, b) => (a + b < 0 ? 5 : 2));
  return result
    .ball(16, 15, 9, 9, "bone", 5)
    .line(16, 15, 16, 9, "night", 1)
    .line(16, 15, 20, 17, "night", 1)
    .outline();
}

export function mirror(): Surface {
  const result = new Surface(TILE, TILE).ball(16, 15, 10, 14, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  // The glint is a diagonal band where a + b lies between -0.45 and 0.05, a little to the upper
  // left of the centre.
  return result.ball(16, 15, 7, 11, "steel", (a, b) => (Math.abs(a + b + 0.2) < 0.25 ? 6 : 4)).outline();
}

export function sacks(): Surface {
  const result = new Surface(TILE, TILE);
  // The upper sack comes last, so it rests on the two below.
  for (const [x, y] of [
    [10, 18],
    [22, 20],
    [15, 12],
  ] as const) {
    result.ball(x, y, 8, 8, "sand", (a, b) => (a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 4));
    result.rect(x - 2, y - 9, 5, 3, "rust", 3);
  }
  return result.outline().contact(17, 28, 14, 3);
}

export function hay(): Surface {
  const result = new Surface(TILE, TILE);
  shapes.box(result, 2, 6, 28, 9, 14, "wheat", { across: 4 });
  for (const x of [9, 21]) result.rect(x, 6, 2, 23, "rust", 3);
  return result.outline().contact(18, 28, 15, 3);
}

export function chain(): Surface {
  const result = new Surface(TILE, TILE);
  // Links are 5 rows high and start 6 apart, so five fit, from row 0 to row 28.
  for (let y = 0; y < 30; y += 6) result.stamp(13, y, [".55.", "5..3", "4..2", "4..2", ".32."], "steel");
  return result;
}
