/*
 * Builds the pieces of a forge as Surface values that do not depend on each other. Bodies are
 * painted and outlined first. Thin tools, glowing metal and handles are added after the outline,
 * so they stay free of a dark border, and a shadow on the floor closes the pieces that are not
 * made by the counter builder.
 */
import { createRandom } from "../../drawing/random";
import { corners } from "../corners";
import { counter } from "../objects/counters";
import { box } from "../objects/shapes";
import type { Surface } from "../surface";
import { canvas } from "./canvas";

/** Furniture of the forge. */

export function quenchingTrough(): Surface {
  const result = canvas(2);
  box(result, 4, 58, 56, 14, 16, "wood", { boards: 14 });
  // Row 0 is dark, as if under the rim. Glints are 4 pixels long and move 5 to the left per row:
  // columns 12 to 15 in row 1, 7 to 10 in row 2.
  result.rect(8, 61, 48, 9, "water", (i, j) => (j === 0 ? 1 : (i + j * 5) % 17 < 4 ? 5 : 3));
  for (const x of [14, 46]) result.rect(x, 72, 4, 17, "steel", (i) => [5, 4, 3, 1][i]);
  result.outline();
  result.line(38, 64, 52, 46, "steel", 5, 2).line(39, 65, 53, 47, "steel", 2).rect(36, 63, 4, 4, "fire", 3);
  for (const [x, y] of corners("34,54 28,48 38,45")) result.stamp(x, y, [".5.", "565", ".5."], "bone");
  return result.floorShadow(8, 89, 52, 5, 2);
}

/** A stone wheel in its trestle, with a crank. */
export function grindstone(): Surface {
  const result = canvas(1);
  for (const x of [4, 24]) result.line(x, 88, x < 16 ? 9 : 20, 62, "wood", x < 16 ? 5 : 3, 4);
  result.rect(3, 70, 27, 4, "wood", (_, j) => [6, 4, 3, 1][j]).outline();
  const wheel = canvas(1);
  // Beyond 0.84 of the radius of 12, about the outer 2 pixels, the stone gets a rim with stronger
  // contrast than the face.
  wheel.ball(16, 60, 12, 12, "stone", (a, b) =>
    Math.hypot(a, b) > 0.84 ? (a + b < 0 ? 6 : 2) : a + b < -0.3 ? 5 : 4,
  );
  wheel.ball(16, 60, 3, 3, "steel", 3).outline().line(16, 60, 24, 55, "steel", 5, 2);
  return result.blit(wheel.rect(23, 50, 3, 6, "wood", 5), 0, 0).contact(18, 88, 14, 3);
}

export function coalHeap(): Surface {
  const result = canvas(2);
  const random = createRandom(8);
  for (let lump = 0; lump < 60; lump++) {
    // Runs from 0 at the base toward 1 at the top. Lump 0 can lie anywhere in 52 columns at row
    // 85, lump 30 in 32.5 columns at row 73. Building upward lets higher lumps cover lower ones.
    const up = lump / 60;
    const x = 32 + (random() - 0.5) * 52 * (1 - up * 0.75);
    const size = 4 + random() * 2;
    result.ball(x, 85 - up * 24, size, size * 0.8, "asphalt", (a, b) =>
      a + b < -0.5 ? 5 : a + b > 0.3 ? 0 : 2,
    );
  }
  result.outline();
  result
    .line(50, 84, 57, 48, "wood", 5, 2)
    .rect(46, 78, 10, 10, "steel", (i, j) => (j === 0 ? 6 : i > 7 ? 2 : 4));
  return result.contact(36, 88, 30, 4);
}

/** A vise, a half-made sword, and a sheet with verses. */
export const workBench = (): Surface =>
  canvas(3).blit(
    counter({ top: "wood", front: "oak" }, (things) => {
      things
        .rect(10, 12, 12, 12, "steel", (i, j) => (j < 3 ? 5 : i > 8 ? 1 : 3))
        .rect(5, 15, 6, 3, "steel", 5);
      // The last two columns keep only the middle two of the four rows, which forms the point.
      things.rect(28, 19, 30, 4, "steel", (i, j) =>
        i > 27 ? (j === 1 || j === 2 ? 6 : null) : [6, 5, 3, 2][j],
      );
      things.rect(25, 17, 3, 8, "gold", 4);
      things.rect(66, 15, 14, 11, "bone", (i, j) => (i === 13 || j === 10 ? 3 : 6));
      // The widths come out as 6, 10 and 10, so the lines end at column 77, inside the sheet.
      for (const y of [18, 20, 23]) things.rect(68, y, 6 + (y % 3) * 2, 1, "ink", 2);
      things.line(78, 22, 86, 10, "bone", 6, 2);
    }),
    0,
    32,
  );

export function armorStand(): Surface {
  const result = canvas(1);
  result.rect(14, 40, 4, 47, "wood", (i) => 5 - i).rect(7, 85, 18, 4, "wood", (_, j) => [6, 4, 3, 1][j]);
  // The first matching test wins, so the dark lower edge and the sides override the ridge at
  // column 16 and the seams at rows 56, 63 and 70.
  result.poly(corners("5,54 11,50 21,50 27,54 25,60 24,74 8,74 7,60"), "steel", (x, y) =>
    y > 71 ? 2 : x < 10 ? 6 : x > 22 ? 2 : x === 16 ? 2 : y % 7 === 0 ? 3 : 4,
  );
  result.rect(8, 67, 16, 3, "red", (_, j) => 4 - j).outline();
  const helmet = canvas(1);
  helmet.ball(16, 43, 8, 8, "steel", (a, b) => (b > 0.5 ? null : a + b < -0.5 ? 6 : a > 0.4 ? 2 : 4));
  helmet.rect(7, 44, 18, 3, "steel", (_, j) => 5 - j).rect(15, 35, 3, 8, "gold", (i) => 5 - i);
  return result.blit(helmet.outline(), 0, 0).contact(18, 88, 12, 3);
}
