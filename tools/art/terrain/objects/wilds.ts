/*
 * Each exported function draws one natural object on a new surface, in the paints the caller
 * passes, and returns that surface. Later shapes cover earlier ones, so drawing runs from back to
 * front, and an outline is made before the contact call at the foot. The faces of the boulder are
 * shared data: they are drawn once at full size, and the rubble heap draws them again, small and
 * many times, through a helper. Fixed lists hold the main positions, while seeds vary stones,
 * leaves and berries.
 */
import type { Paint } from "../../drawing/paints";
import { createRandom } from "../../drawing/random";
import { type Corner, corners } from "../corners";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { type Blob, foliage } from "./foliage";
import { fern } from "./ground-cover";
import { trunk } from "./trees";

/** Trees, bushes and rocks of at least two map cells, in any color. */

/** The faces of a boulder: light on the top, shade on the right. */
const BOULDER: readonly (readonly [level: number, face: readonly Corner[]])[] = [
  [3, corners("5,56 3,44 9,32 22,24 32,11 45,8 55,18 60,34 61,50 55,58 30,60 12,59")],
  [5, corners("9,32 22,24 32,11 45,8 42,20 30,30 18,36")],
  [4, corners("3,44 9,32 18,36 15,50 12,59 5,56")],
  [4, corners("45,8 55,18 48,28 42,20")],
  [2, corners("48,28 55,18 60,34 61,50 55,58 44,59 46,42")],
  [3, corners("42,20 48,28 46,42 32,44 30,30")],
  [2, corners("32,44 46,42 44,59 30,60")],
];

/**
 * In a stamp, a digit is the level of the paint and a dot leaves the pixel as it was.
 */
const MOSS = [".4554..", "444454.", "34443.4", ".3.23.."];

export function boulder(paint: Paint, moss?: Paint): Surface {
  const result = new Surface(64, 64);
  // The first face is the whole silhouette and the others cover parts of it, so it has to stay
  // first in the list.
  for (const [level, face] of BOULDER) result.poly(face, paint, level);
  result.line(24, 40, 21, 52, paint, 2).line(21, 52, 25, 58, paint, 1).line(38, 30, 41, 38, paint, 2);
  if (moss)
    for (const [x, y] of corners("22,22 33,12 12,34 40,24 27,33 8,48 18,27")) result.stamp(x, y, MOSS, moss);
  result.outline();
  // The tufts come after the outline, so they overlap it. They are drawn even on a bare boulder,
  // then in turf.
  for (const x of [2, 24, 50]) result.stamp(x, 56, ["4..5..4", ".44.44.", "2121212"], moss ?? "turf");
  return result.contact(35, 57, 28, 6);
}

/** One boulder of the heap, smaller and optionally mirrored. */
function fragment(
  result: Surface,
  x: number,
  y: number,
  size: number,
  paint: Paint,
  isTurned: boolean,
): void {
  for (const [level, face] of BOULDER) {
    // The top corner of the boulder has y 8, so subtracting 8 puts the top of the fragment at `y`.
    // With size 0.25, the corner 45,8 lands at x + 11.25, or at x + 4.75 if mirrored.
    const place = face.map(([px, py]): Corner => [x + (isTurned ? 64 - px : px) * size, y + (py - 8) * size]);
    // In a mirrored boulder, the light and dark faces are swapped.
    result.poly(place, paint, isTurned ? [0, 0, 4, 3, 2, 5][level]! : level);
  }
}

/** Broken stone, low enough to climb over. */
export function rubbleHeap(paint: Paint, seed = 3, { top, height } = { top: 17, height: 34 }): Surface {
  const result = new Surface(64, 64);
  const inHeap = (x: number, y: number) => Math.hypot((x - 26) / 26, (y - height / 2 + 1) / (height / 2)) < 1;
  const places = scatter(52, height, 9, seed, { wrap: false, ok: inHeap });
  // Sorted by height, so that lower stones are drawn later and lie in front of the higher ones.
  for (const { x, y, r } of places.sort((a, b) => a.y - b.y)) {
    const piece = new Surface(64, 64);
    // One random value sets both size and direction. The direction uses the digits after the
    // first: 0.32 gives 0.2 and is mirrored, 0.37 gives 0.7 and is not.
    fragment(piece, x, y + top, 0.2 + r * 0.16, paint, (r * 10) % 1 < 0.5);
    result.blit(piece.outline(), 0, 0);
  }
  // Chips fill only the gaps, so this has to follow the stones.
  for (const { x, y, r } of scatter(60, 50, 10, seed + 1, { wrap: false })) {
    if (!result.solid(x, y + 12)) result.stamp(x, y + 12, r < 0.5 ? ["54", "31"] : ["4", "2"], paint);
  }
  return result.contact(33, top + height - 7, 27, height * 0.38);
}

export function greatBush(paint: Paint, seed = 1, berries?: Paint): Surface {
  const result = new Surface(64, 64);
  const blobs: Blob[] = [
    [17, 40, 14],
    [46, 41, 14],
    [31, 30, 16],
    [23, 48, 11],
    [41, 49, 11],
  ];
  foliage(result, blobs, paint, seed, { bias: 0.2 });
  result.outline();
  if (berries) {
    for (const { x, y } of scatter(48, 34, 9, seed + 4, { wrap: false })) {
      // The level test needs the finished leaves: berries appear only on pixels brighter than
      // level 1.
      if (result.level(x + 8, y + 20) > 1) result.stamp(x + 8, y + 20, [".5.", "543", ".2."], berries);
    }
  }
  return result.contact(34, 56, 25, 6);
}

const CROWN: readonly Blob[] = [
  [48, 22, 18],
  [29, 32, 15],
  [67, 32, 15],
  [20, 50, 14],
  [76, 50, 14],
  [47, 44, 22],
  [30, 66, 14],
  [66, 66, 14],
  [48, 70, 14],
];

/** A broadleaf tree of three by four map cells. */
export function oak(paint: Paint, seed = 2): Surface {
  const stem = new Surface(96, 128);
  const crown = new Surface(96, 128);
  const random = createRandom(seed);
  // Every call takes the next random number, so an additional call changes all blobs after it.
  const shift = (amount: number) => (random() - 0.5) * amount;
  trunk(stem, 48, 70, 121, 17);
  stem.outline();
  foliage(
    crown,
    CROWN.map(([x, y, radius]): Blob => [x + shift(4), y + shift(5), radius + shift(2)]),
    paint,
    seed,
    { bias: 0.25 },
  );
  crown.outline();
  // The crown shades the trunk before it is blitted, or its own pixels would darken too. If the
  // crown ends at row 80 in both columns tested, the trunk loses two levels down to row 86 and one
  // level down to row 94.
  for (let y = 0; y < 128; y++) {
    for (let x = 0; x < 96; x++) {
      if (crown.solid(x, y - 9) || crown.solid(x + 2, y - 14))
        stem.add(x, y, crown.solid(x, y - 6) ? -2 : -1);
    }
  }
  return stem.blit(crown, 0, 0).contact(50, 117, 30, 9);
}

export function stump(paint: Paint): Surface {
  const result = new Surface(32, 32);
  result.poly(corners("7,13 25,13 26,24 30,28 21,27 16,29 10,27 3,28 7,23"), paint, (x, y) =>
    x < 10 ? 4 : x > 21 ? 1 : (x + y) % 7 === 0 ? 2 : 3,
  );
  // The distance from the middle selects one of four rings: 0.5 * 3.9 is 1.95, which gives index 1
  // and level 4.
  result.ball(16, 13, 9.5, 5.5, paint, (a, b) => [5, 4, 5, 4][Math.floor(Math.hypot(a, b) * 3.9)] ?? 3);
  result.line(16, 13, 22, 11, paint, 2);
  return result.outline().contact(18, 27, 13, 3);
}

/** Fronds around three roots. */
export function fernClump(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // Listed from top to bottom, so that the nearer fronds cover the farther ones.
  for (const [x, y, size] of [
    [15, 38, 13],
    [48, 39, 13],
    [32, 44, 16],
    [17, 55, 16],
    [46, 57, 16],
  ] as const)
    fern(result, x, y, size, paint);
  return result;
}
