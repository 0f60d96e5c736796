/*
 * Paints outdoor props in layers: a canvas is filled and outlined, then separately outlined parts
 * are blitted on it, so later parts hide earlier ones. The functions share no state, and each
 * returns a Surface; random positions come from fixed seeds. Shade callbacks get offsets within
 * the shape in a rect, canvas coordinates in a poly, and offsets scaled by the radius in a ball.
 * Higher levels are lighter.
 */
import { createRandom } from "../../drawing/random";
import { corners } from "../corners";
import { crate } from "../objects/containers";
import { door } from "../objects/facade";
import { SMALL } from "../objects/houses";
import { banner } from "../objects/street";
import { grave } from "../objects/tombs";
import type { Surface } from "../surface";
import { canvas } from "./canvas";

/** Outdoor objects that are part of the story. */

/** An empty grave with earth beside it, and handprints at its edge. */
export function openGrave(): Surface {
  const result = canvas(2);
  result.ball(46, 74, 17, 12, "clay", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.6 ? 1 : 3));
  const random = createRandom(5);
  for (let lump = 0; lump < 22; lump++) {
    // Centres fall in x 32 to 60 and y 64 to 84. Each lump takes two random numbers, so another
    // call in this loop would move the later lumps.
    const [x, y] = [32 + random() * 28, 64 + random() * 20];
    result.ball(x, y, 2.5, 2, "clay", (a, b) => (a + b < -0.2 ? 5 : 2));
  }
  result.outline({ lit: 2, dark: 1 });
  const hole = canvas(2);
  hole.rect(1, 56, 30, 38, "clay", (i, j) =>
    i === 0 || j === 0 || i === 29 || j === 37 ? 1 : i + j < 30 ? 5 : 3,
  );
  // Leaves 4 pixels of the 30 by 38 earth as a rim on each side. The marks below cover rows 88 to
  // 93, so they start two rows inside the pit and cross the rim.
  hole.rect(5, 60, 22, 30, "night", (i, j) => (j < 4 || i < 4 ? 0 : j > 25 ? 2 : 1));
  // Finger marks.
  for (const x of [8, 11, 14, 19, 22]) hole.rect(x, 88, 2, 6, "clay", 1);
  return result.blit(hole, 0, 0).blit(grave(), 0, 12);
}

/** Pointed logs on a beam that continues toward the background, two cells deep. */
export function spikedLogs(): Surface {
  const result = canvas(2, 76);
  result.rect(33, 0, 9, 74, "wood", (i) => [6, 5, 5, 4, 4, 3, 2, 1, 0][i]);
  for (const y of [30, 62]) {
    const log = canvas(2, 76);
    log.poly(corners(`1,${y - 27} 10,${y - 26} 60,${y + 1} 57,${y + 9} 9,${y - 17}`), "wood", (x, row) => {
      // Depth below the upper edge, which falls 0.53 rows per column. With y = 30 and x = 28 the
      // edge is at 14.6, so row 16 gets level 6 and row 23 level 2.
      const down = row - (y - 26 + (x - 8) * 0.53);
      return down < 3 ? 6 : down > 7 ? 2 : 4;
    });
    log.poly(corners(`1,${y - 27} 11,${y - 26} 13,${y - 19} 9,${y - 17}`), "sand", (_, row) =>
      row < y - 22 ? 6 : 4,
    );
    log.outline().rect(34, y - 13, 7, 11, "bone", (_, j) => (j % 3 === 2 ? 2 : 5));
    result.blit(log, 0, 0);
  }
  return result.floorShadow(30, 70, 30, 6, 2);
}

export function supplyCache(): Surface {
  const result = canvas(3);
  result.blit(crate(), 4, 44).blit(crate("rust"), 60, 46);
  // Bundles are 8 rows high but only 7 apart, so the dark bottom row of one covers the light top
  // row of the one below.
  for (const [index, paint] of (["blue", "bone", "rust"] as const).entries())
    result.rect(33, 78 - index * 7, 27, 8, paint, (i, j) =>
      i < 4 ? (j % 3 ? 4 : 2) : j === 0 ? 6 : j === 7 ? 1 : 4,
    );
  result.outline();
  const cloth = canvas(3);
  cloth.poly(
    corners("2,62 9,48 34,42 62,43 86,49 94,64 84,68 76,61 64,67 50,60 34,67 20,60 10,68"),
    "moor",
    (x, y) => ((x + y * 2) % 19 < 3 ? 2 : x + y < 78 ? 5 : y > 60 ? 2 : x > 70 ? 3 : 4),
  );
  result.blit(cloth.outline(), 0, 0);
  for (const [x, y, flip] of [
    [8, 50, 1],
    [30, 42, 1],
    [58, 45, -1],
    [80, 50, -1],
  ] as const) {
    const branch = canvas(3);
    branch.line(x, y + 8, x + flip * 14, y - 4, "wood", 3, 2);
    for (const step of [0, 4, 8, 12])
      branch
        .ball(x + flip * step, y + 4 - step * 0.9, 4, 2.6, "leaf", (a, b) => (a + b < 0 ? 5 : 3))
        .ball(x + flip * step + 3, y + 8 - step * 0.9, 3, 2.2, "leaf", 2);
    result.blit(branch.outline({ lit: 2, dark: 1 }), 0, 0);
  }
  return result.floorShadow(8, 86, 82, 6, 2);
}

/** An old banner that has turned green. */
export function scoutBanner(): Surface {
  const result = canvas(1);
  result
    .rect(14, 6, 4, 82, "wood", (i) => [5, 4, 3, 1][i])
    .ball(16, 5, 3.5, 3.5, "moor", 4)
    .outline();
  const cloth = banner("moor");
  // Speckles in a row are 29 columns apart and move 15 to the right on the next row: (0, 0), then
  // (15, 1), since 105 + 11 = 116 = 4 * 29.
  for (let y = 0; y < cloth.h; y++)
    for (let x = 0; x < cloth.w; x++)
      if (cloth.solid(x, y) && (x * 7 + y * 11) % 29 === 0) cloth.put(x, y, "woodland", 5);
  // Must come before the blit: the holes then show the pole behind instead of cutting into it.
  for (const [x, y] of corners("9,50 10,49 22,51 21,50 23,49 15,56 16,57")) cloth.clear(x, y);
  return result.blit(cloth, 0, 8).contact(19, 88, 9, 3);
}

/** An old notice with one readable name. */
export function fadedNotice(): Surface {
  const result = canvas(1);
  result.line(7, 88, 5, 44, "wood", 3, 4).line(22, 88, 24, 44, "wood", 2, 4);
  result
    .rect(1, 42, 30, 30, "wood", (i, j) => (i === 0 || j === 0 ? 5 : i === 29 || j === 29 ? 1 : 2))
    .outline();
  const paper = canvas(1);
  paper.poly(corners("4,45 27,45 28,60 24,64 25,69 15,67 9,70 4,66"), "bone", (x, y) =>
    (x * 5 + y * 3) % 17 < 3 ? 3 : y > 62 ? 3 : 4,
  );
  result.blit(paper.outline({ lit: 3, dark: 2 }), 0, 0);
  result.rect(7, 48, 17, 2, "rust", 4).rect(7, 52, 14, 1, "bone", 2).rect(7, 55, 15, 1, "bone", 2);
  result.stamp(9, 60, ["1.11.1..1", ".1..1.11."], "ink");
  return result.stamp(3, 86, ["4..5", ".44.", "2121"], "moor").contact(17, 88, 13, 3);
}

/** Covers the door that is painted on a house of five by five cells. */
export function houseDoor(): Surface {
  const result = canvas(1);
  // The row follows the house sizes in SMALL, so a change there moves this door too; 4, 38 and 36
  // are fixed here.
  door(result, 4, result.h - SMALL.height + SMALL.foot - 38, { height: 36 });
  return result;
}
