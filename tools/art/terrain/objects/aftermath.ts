/*
 * Draws wreckage and litter that lies on the floor. Apart from the deck plates, the drawings go
 * through `lying`, which passes a 64 by 32 strip of the debris picture to `withHeap` along with
 * the callback that paints the rest. Inside, each `drawOnFloor` call provides a separate surface
 * for a group of parts, and later groups cover earlier ones, so the order of the calls decides
 * what lies on top. Shading callbacks return a paint level, or null to leave the pixel out.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { drawOnFloor, withHeap } from "./floor-objects";
import { debris } from "./machines";

/** Objects on the decks of an abandoned space station. */

const lying = (width: number, height: number, heap: Paint, draw: (floor: Surface) => void): Surface =>
  withHeap(width, height, debris(heap).crop(0, 32, 64, 32), draw);

/**
 * Each crease is a dark pixel next to a light one, repeated every `fold` pixels across. With the
 * default of 9, row 0 is dark at x 0 and 9 and light at x 1 and 10.
 */
const cloth = (floor: Surface, outline: string, paint: Paint, fold = 9): void =>
  drawOnFloor(floor, (thing) => {
    thing.poly(corners(outline), paint, (x, y) =>
      (x + y * 2) % fold === 0 ? 2 : (x + y * 2) % fold === 1 ? 5 : 4,
    );
  });

/** A mattress pulled out of a berth, with bedding. */
export const strippedBerth = (paint: Paint): Surface =>
  lying(64, 96, paint, (floor) => {
    drawOnFloor(floor, (thing) => {
      thing.poly(corners("8,13 47,5 55,33 15,43"), "bone", (x, y) => ((x * 2 + y) % 13 === 0 ? 3 : 4));
      // This strip shares the lower edge of the mattress top and gives it about 5 pixels of
      // thickness.
      thing.poly(corners("15,43 55,33 56,38 16,48"), "bone", 2);
      thing.poly(corners("11,16 21,14 25,28 15,31"), "bone", (x, y) => (x + y < 34 ? 6 : 5));
    });
    cloth(floor, "29,11 46,7 53,30 60,45 43,50 37,38", "navy");
    drawOnFloor(floor, (thing) => {
      thing.ball(13, 55, 4, 4, "rust", (a, b) => (a + b < 0 ? 5 : 3)).ball(13, 49, 3, 3, "rust", 5);
      thing.rect(21, 54, 8, 5, "bone", (i, j) => (i === 0 || j === 0 ? 6 : 4));
    });
  });

/** A fallen locker, with a coat, boots and a picture beside it. */
export const burstLocker = (paint: Paint): Surface =>
  lying(64, 96, paint, (floor) => {
    drawOnFloor(floor, (thing) => {
      thing.rect(4, 6, 50, 25, paint, (i, j) => (j === 0 || i === 0 ? 5 : j > 21 ? 1 : 3));
      thing.rect(7, 9, 21, 16, "night", (i, j) => (i === 0 || j === 0 ? 0 : 1));
      for (const x of [35, 39, 43]) thing.rect(x, 12, 2, 10, "night", 1);
      thing.poly(corners("7,25 28,25 24,44 2,42"), paint, (x, y) =>
        y < 27 ? 5 : (x + y) % 17 === 0 ? 2 : 4,
      );
    });
    cloth(floor, "14,17 25,14 34,32 45,37 40,53 27,49 25,37", "ember", 11);
    for (const [x, y] of corners("45,42 53,46"))
      drawOnFloor(floor, (thing) => {
        thing.rect(x, y, 5, 8, "bark", (i) => 5 - i).rect(x, y + 6, 8, 3, "bark", (_, j) => 4 - j);
      });
    drawOnFloor(floor, (thing) => {
      thing.rect(13, 50, 9, 9, "bone", 5).rect(15, 52, 5, 5, "blue", 3).rect(16, 53, 3, 4, "skin", 3);
    });
  });

/** A door pressed out of its frame from the inside. */
export const tornDoor = (paint: Paint): Surface =>
  lying(64, 96, paint, (floor) =>
    drawOnFloor(floor, (thing) => {
      thing.poly(corners("6,16 50,6 58,46 15,58"), paint, (x, y) =>
        x + y < 30 ? 6 : (x - y) % 21 === 0 ? 2 : 4,
      );
      thing.poly(corners("15,58 58,46 58,49 15,61"), paint, 1);
      // Blocks of 5 columns alternate between gold and nothing: x 15 to 19 is painted, x 20 to 24
      // shows the door.
      thing.poly(corners("14,49 55,38 56,43 15,54"), "gold", (x) => (Math.floor(x / 5) % 2 ? 4 : null));
      thing.poly(corners("18,20 32,17 34,26 20,29"), "night", (x, y) => ((x + y) % 7 === 0 ? 4 : 1));
      // Dark at the upper left and light at the lower right, the reverse of the raised shapes, so
      // this reads as a dent.
      thing.ball(40, 30, 9, 7, paint, (a, b) =>
        Math.hypot(a, b) > 0.8 ? null : a + b < -0.2 ? 1 : a + b < 0.4 ? 2 : 5,
      );
    }),
  );

export const overturnedTable = (paint: Paint): Surface =>
  lying(96, 96, paint, (floor) => {
    drawOnFloor(floor, (thing) => {
      // The bright band follows the sloping upper edge: at x 4 the edge is at row 24 and the band
      // ends near row 29, at x 66 they are at 14 and 19.
      thing.poly(corners("4,24 66,14 73,42 10,53"), paint, (x, y) =>
        y < 25 - x * 0.16 + 5 ? 6 : (x + y) % 23 === 0 ? 3 : 5,
      );
      thing.poly(corners("10,53 73,42 73,46 10,57"), paint, 2);
    });
    for (const [x, y, food] of [
      [24, 27, "leaf"],
      [75, 15, "rust"],
      [40, 3, "gold"],
    ] as const)
      drawOnFloor(floor, (thing) => {
        thing
          .rect(x, y, 15, 8, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 3))
          .rect(x + 3, y + 3, 5, 3, food, 4);
      });
    drawOnFloor(floor, (thing) => {
      thing
        .ball(82, 47, 8, 6, "ember", (a, b) => (a + b < -0.4 ? 5 : 3))
        .rect(87, 45, 8, 3, "steel", (_, j) => 5 - j);
    });
    floor.stamp(50, 52, ["5.", "45", ".4"], "bone").stamp(82, 31, ["55", "4."], "cyan");
  });

/** Scattered boxes and rations beside a torn net. */
export const looseCargo = (paint: Paint): Surface =>
  lying(64, 64, paint, (floor) => {
    for (const [outline, ramp] of [
      ["3,11 21,5 26,19 8,25", paint],
      ["27,4 41,7 38,20 24,17", "steel"],
    ] as const)
      drawOnFloor(floor, (thing) => {
        thing.poly(corners(outline), ramp, (x, y) => ((x + y * 3) % 19 === 0 ? 2 : 4));
        // The side of the box is its own outline, moved 1 pixel right and 4 down. It fills empty
        // pixels only, so it can't cover the lid or anything already on the floor.
        thing.poly(
          corners(outline).map(([x, y]) => [x + 1, y + 4] as const),
          ramp,
          (x, y) => (floor.solid(x, y) || thing.solid(x, y) ? null : 2),
        );
      });
    for (const [x, y, ramp] of [
      [45, 8, "ruby"],
      [52, 14, "gold"],
      [44, 21, "ruby"],
      [30, 24, "teal"],
    ] as const)
      drawOnFloor(floor, (thing) => {
        thing.rect(x, y, 9, 6, ramp, (i, j) => (i === 0 || i === 8 ? 6 : j === 0 ? 5 : j > 4 ? 2 : 4));
      });
    floor.line(8, 28, 25, 23, "gold", 4, 2).line(25, 23, 40, 28, "gold", 3, 2);
  });

/** A broken reactor. Its cells still glow and light the deck. */
export const strandedReactor = (light: Paint): Surface =>
  lying(64, 96, "steel", (floor) => {
    for (let y = 2; y < 64; y++)
      for (let x = 0; x < 64; x++) {
        const reach = Math.hypot((x - 31.5) / 32, (y - 33) / 28);
        // The glow thins out in steps: solid up to 0.6, a checkerboard up to 0.8, then one pixel
        // in four up to 1. At (55, 33) the reach is about 0.73 and the sum 88 is even, so the
        // pixel is lit, while (56, 33) stays dark.
        const isLit =
          reach < 0.6 || (reach < 0.8 && (x + y) % 2 === 0) || (reach < 1 && x % 2 === 0 && y % 2 === 0);
        if (isLit) floor.put(x, y, light, reach < 0.45 ? 2 : 1);
      }
    drawOnFloor(floor, (thing) => {
      thing.poly(corners("7,25 26,12 35,22 14,37"), "steel", (x, y) =>
        x + y < 37 ? 6 : (x + y) % 15 === 0 ? 2 : 4,
      );
      thing.poly(corners("11,26 26,16 30,21 14,32"), light, (x, y) => ((x - y) % 7 === 0 ? 2 : 3));
    });
    drawOnFloor(floor, (thing) => {
      thing.ball(48, 20, 10, 7, "steel", (a, b) => {
        const fromMiddle = Math.hypot(a, b);
        return fromMiddle < 0.35 ? 1 : fromMiddle < 0.65 ? 3 : a + b < 0 ? 6 : 4;
      });
    });
    for (const [x, y, endX, endY] of [
      [14, 46, 32, 40],
      [27, 52, 46, 49],
      [38, 34, 54, 39],
    ] as const)
      drawOnFloor(floor, (thing) => {
        // The end caps come after the glowing line because they have to cover its ends.
        thing.line(x, y, endX, endY, light, 5, 4).line(x, y, endX, endY, light, 6, 1);
        thing
          .rect(x - 1, y - 1, 4, 5, "steel", (_, j) => 5 - j)
          .rect(endX - 1, endY - 1, 4, 5, "steel", (_, j) => 5 - j);
      });
  });

export const brokenTank = (liquid: Paint): Surface =>
  lying(64, 96, "steel", (floor) => {
    // The rims of all three pools are painted before their insides. Drawn pool by pool, a rim
    // would cut across the neighbor it overlaps.
    for (const [grow, level] of [
      [2, 1],
      [0, 2],
    ] as const)
      for (const [x, y, rx, ry] of [
        [42, 40, 17, 9],
        [26, 47, 18, 7],
        [45, 50, 11, 6],
      ] as const)
        floor.ball(x, y, rx + grow, ry + grow, liquid, level);
    floor.rect(20, 47, 14, 1, liquid, 4).rect(42, 49, 9, 1, liquid, 4).rect(30, 51, 7, 1, liquid, 3);
    for (const [x, y] of corners("15,19 51,23"))
      drawOnFloor(floor, (thing) => {
        thing.ball(x, y, 10, 7, "steel", (a, b) => (Math.hypot(a, b) < 0.62 ? null : a + b < 0 ? 6 : 3));
      });
    for (const outline of ["21,26 35,21 41,32 27,38", "9,33 19,31 23,42 12,45", "30,9 42,11 39,17 28,18"])
      drawOnFloor(floor, (thing) => {
        thing.poly(corners(outline), liquid, (x, y) => ((x + y) % 13 < 2 ? 6 : (x + y) % 13 < 4 ? 5 : 4));
      });
    for (const [x, y] of corners("45,12 47,33 40,42 54,44 14,40"))
      floor.stamp(x, y, ["..6", ".65", "64."], "steel");
  });

/** Loose, bent deck plates that characters can walk over. */
export function buckledDeck(paint: Paint): Surface {
  const result = new Surface(96, 96);
  for (const [plate, crease, tone] of [
    ["7,15 43,8 46,42 11,45", 22, 4],
    ["51,6 88,13 85,42 49,41", 72, 3],
    ["5,51 44,47 41,84 9,80", 29, 3],
    ["50,46 88,48 91,79 46,87", 62, 4],
  ] as const)
    drawOnFloor(result, (thing) => {
      const shape = corners(plate);
      const lower = shape.map(([x, y]) => [x, y + 3] as const);
      // The lower copy is painted first and sticks out 3 pixels below the plate as its dark edge.
      thing.poly(lower, paint, 1);
      thing.poly(shape, paint, (x, y) => {
        // The crease moves one pixel left for about every 5 rows: with a crease of 22 it is at x
        // 20 in row 10 and at x 14 in row 40. The remainder restarts this for the lower plates.
        const bend = x + Math.round((y % 48) / 5) - crease;
        return bend === 0 ? 6 : bend === 1 ? 1 : bend < 0 ? tone : tone - 1;
      });
      for (const [x, y] of shape) {
        // Moves a rivet from each corner into its plate. The corner (43, 8) is an upper right one,
        // so its rivet goes to (38, 12). The limit between the plates is row 46 because the lower
        // right plate already starts there.
        const [inX, inY] = [
          x < 48 ? (x < 24 ? 4 : -5) : x < 72 ? 4 : -5,
          y < 46 ? (y < 24 ? 4 : -5) : y < 66 ? 4 : -5,
        ];
        thing.put(x + inX, y + inY, paint, 1);
      }
    });
  return result;
}

/** Torn notices on the floor, one with handwriting. */
export const fallenNotice = (paint: Paint): Surface =>
  lying(64, 64, paint, (floor) => {
    drawOnFloor(floor, (thing) => {
      thing.poly(corners("4,10 45,4 49,22 8,29"), paint, (x, y) => (y < 8 ? 5 : (x + y) % 19 === 0 ? 2 : 3));
    });
    for (const [x, y] of corners("9,13 27,9"))
      drawOnFloor(floor, (thing) => {
        // Writing fills rows 2, 5, 8 and 11 and stops before column 12, which leaves a margin.
        thing.rect(x, y, 15, 12, "bone", (i, j) => (i === 0 || j === 0 ? 6 : j % 3 === 2 && i < 12 ? 2 : 5));
      });
    drawOnFloor(floor, (thing) => {
      thing
        .rect(49, 14, 12, 13, "bone", 5)
        .line(51, 16, 58, 24, "ruby", 3, 2)
        .line(58, 16, 51, 24, "ruby", 3, 2);
    });
  });
