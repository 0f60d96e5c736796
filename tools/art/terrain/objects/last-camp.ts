/*
 * Draws flat remains of a camp on floor surfaces that are combined with a heap of broken concrete,
 * and one tall fungus on a surface of its own. The flat pieces share a helper that supplies the
 * heap, and each piece only passes a callback that paints the floor. Within a callback, separate
 * things are painted one after another, so later ones lie on top. Shades come from small functions
 * of the position, without random numbers, so the same paints give the same picture.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { drawOnFloor, withHeap } from "./floor-objects";
import { brokenConcrete } from "./wreckage";

/** The remains of a camp below the streets, and the fungus that grew there afterwards. */

const lying = (width: number, height: number, draw: (floor: Surface) => void): Surface =>
  withHeap(width, height, brokenConcrete("slab").crop(0, 32, 64, 32), draw);

/** A bedroll on boards, a pair of boots beside it. */
export const bedroll = (paint: Paint, blanket: Paint): Surface =>
  lying(64, 96, (floor) => {
    drawOnFloor(floor, (thing) => {
      // The 54 rows make six boards of nine rows, each with a light first row and a dark last row
      // as the gap.
      thing.rect(6, 5, 38, 54, "wood", (i, j) => (j % 9 === 8 ? 0 : i === 0 || j % 9 === 0 ? 5 : 3));
    });
    drawOnFloor(floor, (thing) => {
      // Narrower than the boards, so that three columns of wood show on the left and four on the
      // right. Pillow and blanket are then painted over it.
      thing.rect(9, 8, 31, 48, paint, (i, j) => (i < 2 || j < 2 ? 5 : i > 27 ? 2 : 4));
      thing.rect(12, 10, 24, 10, "bone", (i, j) => (j === 0 || i === 0 ? 6 : j > 7 ? 3 : 5));
      thing.poly(corners("9,25 40,22 40,56 17,56"), blanket, (x, y) =>
        (x + y) % 13 === 0 ? 2 : y < 28 ? 5 : 4,
      );
    });
    for (const x of [48, 55])
      drawOnFloor(floor, (thing) => thing.rect(x, 45, 5, 9, "bark", (i, j) => (j < 2 ? 5 : 4 - (i >> 1))));
    drawOnFloor(floor, (thing) => {
      thing.rect(50, 15, 7, 10, "gold", (i, j) => (j < 2 || j > 7 ? 1 : i === 0 ? 4 : 6));
    });
  });

/** Ashes in a ring of stones, a pot and two seats. */
export const coldFire = (): Surface =>
  lying(64, 64, (floor) => {
    floor.ball(26, 16, 17, 11, "night", (a, b) => (Math.hypot(a, b) > 0.85 ? 2 : 1));
    for (const [x, y, tip, top] of [
      [17, 18, 34, 12],
      [19, 12, 35, 20],
    ] as const)
      floor.line(x, y, tip, top, "bark", 3, 3);
    floor.stamp(24, 15, ["4.", "45"], "fire").stamp(31, 17, ["5"], "fire");
    // Nine stones stand at equal angles on an ellipse of 18 by 11 around the ashes. The angle
    // stops one step before the full turn of 6.283, so the first stone at (44, 16) is not painted
    // twice.
    for (let at = 0; at < 9; at++) {
      const turn = (at / 9) * 6.283;
      drawOnFloor(floor, (thing) => {
        thing.ball(26 + Math.cos(turn) * 18, 16 + Math.sin(turn) * 11, 4.4, 3.6, "stone", (a, b) =>
          a + b < -0.3 ? 5 : a + b < 0.6 ? 3 : 2,
        );
      });
    }
    drawOnFloor(floor, (thing) => {
      // The flat dark ellipse over the upper part of the ball makes the opening of the pot.
      thing.ball(55, 20, 7, 6, "steel", (a, b) => (a + b < -0.4 ? 4 : 2)).ball(55, 17, 6, 2.5, "night", 1);
    });
  });

/** Tins and a map with a marked route. */
export const lastSupplies = (paint: Paint): Surface =>
  lying(64, 64, (floor) => {
    drawOnFloor(floor, (thing) => {
      thing.poly(corners("5,8 29,4 33,21 9,26"), "bone", (x, y) => ((x * 3 + y) % 17 === 0 ? 3 : 5));
      // The second line starts where the first ends, at (17, 13), so the route is unbroken. A
      // small cross lies above its end.
      thing
        .line(11, 20, 17, 13, "ruby", 3)
        .line(17, 13, 24, 16, "ruby", 3)
        .stamp(24, 9, ["4.4", ".4.", "4.4"], "ruby");
    });
    for (const [x, y, ramp] of [
      [38, 9, "red"],
      [46, 9, "teal"],
      [54, 9, "red"],
      [42, 18, "gold"],
    ] as const)
      drawOnFloor(floor, (thing) => {
        // The steel lid covers the top two rows of the tin. The label has level 4 in its first
        // four columns and 3 in the last two, which makes it look round.
        thing
          .rect(x, y, 6, 9, ramp, (i, j) => (j < 2 || j === 8 ? 5 : 4 - (i >> 2)))
          .rect(x, y, 6, 2, "steel", 5);
      });
    drawOnFloor(floor, (thing) => {
      thing.rect(50, 21, 12, 5, paint, (i, j) => (j === 0 ? 5 : i > 9 ? 2 : 4));
    });
  });

/** A canvas roof on poles above a sleeping place, against dripping water. */
export const dripShelter = (paint: Paint): Surface =>
  lying(128, 96, (floor) => {
    // The poles come before the canvas so that it hides their tops.
    for (const [x, y, height] of [
      [8, 26, 36],
      [116, 22, 38],
    ] as const)
      floor.rect(x, y, 4, height, "wood", (i) => [5, 4, 2, 1][i]);
    floor.poly(corners("5,22 35,8 92,5 122,18 120,39 92,33 62,44 34,35 8,43"), paint, (x, y) => {
      // The fold is an arch: row 28 at column 62, and about row 37 at column 5. More than four
      // rows below it the canvas lies in shade.
      const fold = Math.abs(x - 62) * 0.16 + 28;
      return y > fold + 4 ? 2 : Math.abs(y - fold) < 1.5 ? 3 : (x + y * 3) % 37 === 0 ? 3 : y < 14 ? 5 : 4;
    });
    for (const [x, y, ramp] of [
      [28, 17, "rust"],
      [86, 12, "blue"],
    ] as const)
      floor.rect(x, y, 13, 9, ramp, (i, j) =>
        i === 0 || j === 0 || i === 12 || j === 8 ? ((i + j) % 2 ? 2 : 5) : 4,
      );
    // One outline around everything joins the poles, canvas and patches into a single object.
    floor.outline();
  });

export const footbridge = (paint: Paint): Surface =>
  lying(128, 96, (floor) => {
    for (const x of [8, 119])
      for (const y of [14, 52]) floor.ball(x, y, 8, 6, "stone", (a, b) => (a + b < 0 ? 4 : 2));
    // Each entry is row, left end and length. The uneven numbers make ragged ends: the first plank
    // covers columns 2 to 123, the second 5 to 125. The row also shifts the worn spots, so that
    // neighbouring planks differ.
    for (const [row, from, length] of [
      [0, 2, 122],
      [1, 5, 121],
      [2, 1, 123],
      [3, 4, 123],
      [4, 1, 121],
      [5, 3, 122],
    ] as const)
      floor.rect(from, 4 + row * 9, length, 9, paint, (i, j) =>
        j === 8 ? 0 : j === 0 ? 5 : i === length - 1 ? 1 : (i * 3 + j * 7 + row * 11) % 47 < 4 ? 2 : 4,
      );
    floor.outline({ lit: 2 });
    // The bolts come after the outline and sit in the fifth row of each plank. Columns 9 and 118
    // lie inside even the shortest plank.
    for (const x of [9, 118]) for (let row = 0; row < 6; row++) floor.put(x, 8 + row * 9, "steel", 6);
  });

export const brokenBarricade = (paint: Paint): Surface =>
  lying(64, 64, (floor) => {
    // The order of the list is the order of painting, so where planks cross, the later one lies on
    // top.
    for (const [plank, ramp] of [
      ["1,9 33,2 35,8 3,16", paint],
      ["6,28 19,10 24,13 12,31", "rust"],
      ["27,21 40,18 41,23 29,26", paint],
      ["40,6 63,13 61,19 38,12", paint],
      ["44,28 60,17 63,21 48,32", "wood"],
    ] as const)
      drawOnFloor(floor, (thing) => {
        thing.poly(corners(plank), ramp, (x, y) => ((x + y * 2) % 23 === 0 ? 1 : (x + y) % 11 === 0 ? 5 : 4));
      });
    for (let at = 0; at < 14; at++)
      floor.put(50 + Math.cos(at * 0.9) * 7, 17 + Math.sin(at * 0.9) * 5, "steel", at % 2 ? 5 : 3);
  });

/** The largest fungus, as tall as the tree that it grew on. */
export function motherCap(cap: Paint): Surface {
  const result = new Surface(96, 128);
  for (const [tip, foot, level] of [
    [14, 118, 3],
    [28, 125, 4],
    [68, 125, 3],
    [84, 117, 2],
  ] as const)
    result.line(46, 108, tip, foot, "bone", level, 5);
  result.poly(corners("36,46 60,46 58,84 66,122 30,122 38,84"), "bone", (x, y) => {
    if ((x * 2 + y) % 19 === 0) return 2;
    return x < 41 ? 5 : x < 50 ? 4 : x < 57 ? 3 : 2;
  });
  // Returning null for the upper half leaves only the underside of the cap. The 17 steps per unit
  // across give narrow stripes of two levels, the gills.
  result.ball(48, 54, 42, 15, cap, (a, b) => (b < 0 ? null : Math.floor((a + 1) * 17) % 2 ? 1 : 2)).outline();
  // The crown has its own surface so that its outline also runs across the stem and the gills. It
  // is cut off at about row 57 (46 + 0.3 * 38), below the top of the underside at row 54, so the
  // two overlap.
  const crown = new Surface(96, 128);
  crown.ball(48, 46, 45, 38, cap, (_a, b, _c, light) =>
    b > 0.3 ? null : light > 0.8 ? 6 : light > 0.45 ? 5 : light > 0.1 ? 4 : 3,
  );
  for (const [x, y, r] of [
    [30, 28, 7],
    [52, 20, 9],
    [72, 36, 6],
    [44, 42, 5],
    [16, 44, 4],
  ] as const)
    crown.ball(x, y, r, r * 0.75, "bone", (a, b) => (a + b < 0 ? 6 : 5));
  result.blit(crown.outline(), 0, 0);
  for (let x = 12; x < 86; x += 9) {
    // The length varies from 6 to 18 with the column but is the same on every run. Column 12 gives
    // 84 % 13 = 6 and a thread of 12 rows; column 21 gives 10.
    const drop = 6 + ((x * 7) % 13);
    result.line(x, 60, x, 60 + drop, cap, 4).stamp(x - 1, 60 + drop, [".6.", "656", ".5."], cap);
  }
  // Here the list of corners serves as plain positions for spots, not as a polygon.
  for (const [x, y] of corners("8,84 20,98 78,94 88,78 14,112 82,110"))
    result.stamp(x, y, [".5.", "565", ".5."], cap);
  return result;
}
