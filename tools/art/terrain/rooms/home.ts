/*
 * Draws household pieces by stacking shapes from back to front. The window, the shelf and the coat
 * hooks are finished by onWall; the other furniture is outlined here and gets a shadow on the
 * floor. Loose things such as the coat, the blanket or the pot are drawn on a canvas of their own,
 * outlined there and then laid over the piece. The way out is a flat floor picture and has neither
 * outline nor shadow.
 */
import { corners } from "../corners";
import { candle } from "../objects/fires";
import { box, drum } from "../objects/shapes";
import type { Surface } from "../surface";
import { canvas, onWall } from "./canvas";

/** Furniture of Tobble's untidy home. */

export function window(): Surface {
  const result = canvas(1);
  result.rect(3, 38, 26, 34, "wood", (i, j) => (i === 0 || j === 0 ? 5 : i === 25 || j === 33 ? 1 : 3));
  // The remainder of i + j gives diagonal bands of reflected light, four pixels wide and 17 apart.
  // Below row 20 the glass is dark.
  result.rect(6, 41, 20, 28, "blue", (i, j) => (j > 20 ? 2 : (i + j) % 17 < 4 ? 5 : j < 9 ? 4 : 3));
  result.rect(6, 62, 20, 7, "leaf", (i, j) => ((i * 5 + j) % 7 < 3 ? 3 : 2));
  // The bars follow the glass and the leaves, so they run in front of both.
  result.rect(15, 41, 2, 28, "wood", (i) => 5 - i * 2).rect(6, 54, 20, 2, "wood", (_, j) => 5 - j * 2);
  result.rect(1, 71, 30, 4, "wood", (_, j) => [6, 5, 3, 1][j]);
  return onWall(result);
}

export function wallShelf(): Surface {
  const result = canvas(2);
  // The boards have their tops at 50 and 70, and the dishes are placed to end there: plates at 44
  // + 6, cups at 62 + 8, the jar at 59 + 11.
  for (const y of [50, 70]) result.rect(4, y, 56, 4, "wood", (_, j) => [6, 4, 3, 1][j]);
  for (const x of [8, 52]) result.rect(x, 54, 3, 22, "oak", (i) => 5 - i);
  for (const x of [13, 25, 37])
    result.ball(x, 44, 6, 6, "bone", (a, b) => (Math.hypot(a, b) > 0.62 ? 5 : a + b < 0 ? 4 : 3));
  for (const [x, ramp] of [
    [12, "rust"],
    [22, "blue"],
    [33, "rust"],
  ] as const)
    result
      .rect(x, 62, 7, 8, ramp, (i, j) => (j === 0 ? 5 : [5, 4, 4, 3, 3, 2, 1][i]))
      .rect(x + 7, 64, 2, 4, ramp, 3);
  result.rect(44, 59, 9, 11, "cyan", (i, j) => (j < 2 ? 5 : [4, 6, 4, 3, 3, 3, 3, 2, 1][i]));
  result.rect(46, 57, 5, 2, "wood", 4).rect(46, 40, 9, 10, "leaf", (i) => [5, 4, 4, 4, 3, 3, 2, 2, 1][i]);
  return onWall(result);
}

export function coatHooks(): Surface {
  const result = canvas(2);
  result.rect(4, 40, 56, 6, "wood", (i, j) => (j === 0 ? 6 : j === 5 ? 1 : i > 50 ? 3 : 4));
  for (const x of [16, 36, 51]) result.rect(x, 44, 3, 5, "gold", (i) => 5 - i);
  const coat = canvas(2);
  // Shading uses canvas coordinates here. x 17 is the front seam, and the buttons at x 15 sit just
  // beside it.
  coat.poly(corners("11,48 17,45 23,48 28,55 26,67 24,66 25,82 9,82 10,66 8,67 6,55"), "blue", (x, y) =>
    x < 10 ? 5 : x > 23 ? 2 : y > 79 ? 2 : x === 17 ? 1 : 4,
  );
  coat.rect(9, 67, 17, 3, "oak", (_, j) => 4 - j).rect(16, 67, 3, 3, "gold", 5);
  for (const y of [53, 59, 74]) coat.put(15, y, "gold", 5);
  result.blit(coat.outline(), 0, 0);
  const scarf = canvas(2);
  // Two of every seven rows are brighter and form the stripes. The second end is shorter and
  // darker, so it seems to hang behind the first.
  scarf.rect(33, 47, 5, 28, "ruby", (i, j) => (j % 7 > 4 ? 5 : [5, 4, 4, 3, 2][i]));
  scarf.rect(38, 47, 4, 20, "ruby", (i, j) => (j % 7 > 4 ? 4 : [3, 3, 2, 1][i]));
  return onWall(result.blit(scarf.outline(), 0, 0));
}

/** A wardrobe that doesn't close, because a sleeve is stuck in its door. */
export function wardrobe(): Surface {
  const result = canvas(2);
  box(result, 5, 14, 54, 9, 66, "oak", { base: 4 });
  result.rect(3, 20, 58, 5, "oak", (_, j) => [6, 5, 4, 2, 0][j]);
  for (const x of [8, 33])
    result.rect(x, 29, 23, 52, "oak", (i, j) =>
      i === 0 || j === 0 ? 6 : i === 22 || j === 51 ? 1 : j === 25 ? 2 : j === 26 ? 6 : 4,
    );
  result.rect(28, 50, 2, 7, "gold", (i) => 5 - i * 2).rect(34, 50, 2, 7, "gold", (i) => 5 - i * 2);
  for (const x of [6, 52]) result.rect(x, 86, 6, 4, "oak", 2);
  result.outline();
  // The sleeve comes after the outline and covers the gap between the doors at x 31 and 32.
  result.poly(corners("30,66 35,67 36,79 31,81 29,76"), "ruby", (x) => (x < 32 ? 5 : 3));
  return result.floorShadow(8, 89, 54, 5, 2);
}

/** An iron stove with a pot that has been on since morning. */
export function stove(): Surface {
  const result = canvas(2);
  // Levels rise to 4 in the second column and then fall to 0, which makes the pipe look round. The
  // body of the stove is drawn later and covers its foot.
  result.rect(42, 2, 9, 46, "steel", (i) => [3, 4, 3, 2, 2, 1, 1, 0, 0][i]);
  result.rect(40, 30, 13, 3, "steel", (_, j) => 4 - j);
  box(result, 5, 46, 54, 13, 25, "asphalt");
  result.rect(11, 64, 23, 15, "night", (i, j) => (i === 0 || j === 0 ? 3 : 0));
  result.rect(14, 68, 17, 8, "fire", (i, j) => ((i * 3 + j * 5) % 7 < 2 ? 4 : j > 4 ? 3 : 2));
  result.rect(39, 64, 15, 15, "asphalt", (i, j) => (i === 0 || j === 0 ? 6 : i === 14 || j === 14 ? 1 : 4));
  result.rect(44, 70, 6, 2, "steel", 5);
  for (const x of [8, 51]) result.rect(x, 84, 5, 6, "asphalt", 1);
  result.outline();
  const pot = canvas(2);
  drum(pot, 21, 38, 11, 12, 4, "rust");
  // The pot is outlined before its contents, the spoon and the steam are added, so these have no
  // dark edge.
  pot
    .ball(21, 38, 12, 4.5, "rust", (a, b) => (a + b < 0 ? 6 : 4))
    .outline()
    .ball(21, 38, 9, 3, "ember", 3);
  pot.line(26, 38, 33, 27, "wood", 5, 2);
  for (const [x, y] of corners("15,27 22,22")) pot.stamp(x, y, ["..5.", ".5..", ".55.", "..5."], "bone");
  return result.blit(pot, 0, 0).floorShadow(9, 89, 50, 5, 2);
}

export function armchair(): Surface {
  const result = canvas(2);
  // null cuts two pixels from both upper corners to round them. The test with 12 puts dark seams
  // at columns 10, 22 and 34.
  result.rect(12, 36, 40, 32, "red", (i, j) =>
    (i < 2 || i > 37) && j < 2 ? null : j < 3 ? 5 : i < 3 ? 5 : i > 34 ? 2 : (i + 2) % 12 === 0 ? 2 : 4,
  );
  result.rect(13, 62, 38, 12, "red", (i, j) => (j === 0 ? 6 : j > 9 ? 2 : i > 33 ? 3 : 5));
  result.rect(13, 74, 38, 10, "red", (i, j) => (j > 7 ? 1 : i > 32 ? 2 : 3));
  for (const x of [5, 47])
    result.rect(x, 52, 12, 33, "red", (i, j) =>
      (i === 0 || i === 11) && j === 0 ? null : j < 5 ? 5 : i > 8 || j > 30 ? 1 : i < 2 ? 4 : 3,
    );
  for (const x of [7, 51]) result.rect(x, 85, 5, 4, "oak", 3);
  result.outline();
  const blanket = canvas(2);
  // Two diagonals cross to make a check, dark in one direction and bright in the other. x - y is
  // negative in most places, and % would keep the sign; adding 90, a multiple of 9, makes it
  // positive without moving the pattern.
  blanket.poly(corners("4,51 18,50 20,74 14,77 9,74 4,78"), "straw", (x, y) =>
    (x + y) % 9 < 2 ? 2 : (x - y + 90) % 9 < 2 ? 5 : x > 15 ? 3 : 4,
  );
  result.blit(blanket.outline({ lit: 2, dark: 1 }), 0, 0);
  result.rect(50, 46, 6, 7, "bone", (i, j) => (j === 0 ? 6 : 5 - (i >> 1))).rect(56, 48, 2, 3, "bone", 4);
  return result.floorShadow(9, 88, 50, 5, 2);
}

/** A table for one, with laundry on the second chair. */
export function supperTable(): Surface {
  const result = canvas(3);
  // The chairs come first because they stand behind the table, which hides everything below y 44.
  for (const x of [15, 61]) {
    const chair = canvas(3);
    // Posts at both sides, and between them slats of four rows with gaps of five. The gaps are
    // null, so the background shows through.
    chair.rect(x, 22, 20, 24, "oak", (i, j) =>
      i < 3 || i > 16 ? (i % 17 === 0 ? 6 : 3) : j % 9 < 4 ? 5 : null,
    );
    chair.rect(x, 42, 20, 6, "red", (_, j) => 5 - (j >> 1));
    result.blit(chair.outline(), 0, 0);
  }
  // The laundry lies over the right chair, so it has to follow the loop.
  result.poly(corners("62,21 77,19 84,24 82,39 76,44 66,42 61,33"), "blue", (x, y) =>
    x < 66 ? 5 : (x + y) % 11 < 2 ? 2 : 4,
  );
  const table = canvas(3);
  for (const x of [8, 80]) table.rect(x, 66, 8, 22, "wood", (i) => [6, 5, 5, 4, 4, 3, 2, 1][i]);
  table.rect(3, 44, 90, 20, "wood", (i, j) => (j === 0 || i === 0 ? 6 : j % 7 === 6 ? 3 : i > 84 ? 4 : 5));
  table.rect(3, 64, 90, 6, "wood", (_, j) => [6, 4, 3, 3, 2, 1][j]);
  table.outline();
  table
    .ball(25, 54, 9, 5, "bone", (a, b) => (Math.hypot(a, b) > 0.7 ? 6 : 4))
    .ball(25, 53, 5, 2.6, "rust", 4);
  table.rect(37, 50, 2, 8, "steel", (i) => 6 - i * 2);
  const bowl = canvas(3);
  // Cutting off the upper part with b < -0.2 opens the bowl. The fruit is drawn afterwards and
  // rises above its rim.
  bowl.ball(64, 55, 11, 6, "rust", (a, b) => (b < -0.2 ? null : a < -0.2 ? 5 : a > 0.5 ? 2 : 3));
  for (const [x, y] of corners("58,50 69,50 64,46"))
    bowl
      .ball(x, y, 5, 4.6, "pink", (a, b) => (b > 0.2 ? 6 : a + b < -0.4 ? 5 : 3))
      .rect(x - 1, y - 7, 3, 4, "leaf", 5);
  table.blit(bowl.outline({ lit: 2, dark: 1 }), 0, 0).blit(candle(), 31, 27);
  return result.blit(table, 0, 0).floorShadow(9, 86, 82, 7, 2);
}

export function pamphletTable(): Surface {
  const result = canvas(1);
  for (const x of [4, 23]) result.rect(x, 68, 5, 21, "oak", (i) => 6 - i);
  result.rect(2, 56, 28, 12, "oak", (i, j) => (i === 0 || j === 0 ? 6 : j % 6 === 5 ? 3 : 5));
  result.rect(2, 68, 28, 5, "oak", (_, j) => [5, 3, 3, 2, 1][j]).outline();
  const paper = canvas(1);
  // Six sheets rise by two pixels each, from y 60 to 50, and every second one is shifted by a
  // pixel, so the stack looks untidy. The cover below ends at row 49, right on top of it.
  for (let sheet = 0; sheet < 6; sheet++)
    paper.rect(5 + (sheet % 2), 60 - sheet * 2, 12, 2, "bone", (i, j) => (j ? 2 : i > 9 ? 4 : 6));
  paper.rect(5, 44, 12, 6, "bone", (i, j) => (i === 0 || j === 0 ? 6 : 5)).rect(7, 46, 8, 2, "ruby", 3);
  paper.poly(corners("19,59 27,57 28,64 20,66"), "bone", 5).rect(21, 61, 5, 1, "ruby", 3);
  return result.blit(paper.outline({ lit: 3, dark: 1 }), 0, 0).contact(18, 88, 14, 3);
}

/** The front door from the inside. It opens toward the player, with evening light on the mat. */
export function wayOut(): Surface {
  // Just 36 pixels high, because this piece lies on the floor. It fills its whole canvas.
  const result = canvas(1, 36);
  result.rect(0, 0, 32, 36, "floor", (_, j) => (j % 8 === 7 ? 2 : j > 24 ? 5 : 4));
  result.rect(5, 5, 22, 16, "leaf", (i, j) =>
    i === 0 || j === 0 || i === 21 || j === 15 ? 2 : (i + j) % 4 === 0 ? 5 : 4,
  );
  // Evening light grows brighter toward the lower edge. The door posts come last and cover its
  // ends.
  result.rect(0, 29, 32, 7, "gold", (_, j) => [4, 5, 5, 6, 6, 6, 6][j]);
  for (const x of [0, 28]) result.rect(x, 0, 4, 36, "wood", (i) => [5, 4, 3, 1][i]);
  return result;
}
