/*
 * Paints camp objects in small pixel pictures, one function to an object, and returns the finished
 * surface. Painting runs from back to front, since a later call covers an earlier one. The shading
 * callbacks of rectangles get the position inside the shape and answer a level, where higher is
 * lighter, or null to leave the pixel as it was. A part that needs an edge of its own is drawn on
 * a second surface, outlined there and then blitted. Whatever is painted after outline(), such as
 * flames or pinned notes, stays without that edge.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { flame } from "./fires";
import { table } from "./furniture";
import { stall } from "./market";
import { box, drum } from "./shapes";

/** Objects that people have built from wreckage. */

/** A tank on blocks that catches the rain, with a tap. */
export function waterButt(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [12, 40]) box(result, x, 51, 12, 3, 7, "slab");
  // The drum comes after the blocks so that its curved foot overlaps their tops and it seems to
  // rest on them. It reaches down to y 53 in the middle, while the blocks start at 51.
  drum(result, 32, 15, 23, 32, 7, paint);
  for (const y of [24, 37]) {
    for (let x = 9; x < 55; x++) {
      const across = (x + 0.5 - 32) / 23;
      // The hoop follows the curve of the rim, so that it seems to run around the front. With y 24
      // it sits at 25 at the outer column (x 9) and at 30 in the middle (x 32).
      const hoop = y + Math.round(6.5 * Math.sqrt(Math.max(0, 1 - across * across)));
      result.put(x, hoop, "steel", across < -0.3 ? 5 : across < 0.3 ? 4 : 2);
      result.put(x, hoop + 1, "steel", 1);
    }
  }
  result.ball(32, 15, 24, 8, paint, (a, b) => (a + b < 0 ? 6 : 5));
  // The water is 4 pixels narrower on each side than the rim below it, which leaves a ring of the
  // rim visible. The dark part at the back is the shade of the inner wall.
  result.ball(32, 15, 20, 5.6, "water", (a, b) => (b < -0.45 ? 1 : Math.hypot(a, b) > 0.85 ? 5 : 3));
  result.rect(24, 15, 9, 1, "water", 6).rect(36, 17, 6, 1, "water", 5);
  result
    .rect(30, 47, 4, 5, "gold", (i) => 5 - i)
    .rect(28, 46, 8, 2, "gold", 5)
    .rect(31, 52, 2, 3, "water", 5);
  return result.outline().contact(35, 58, 26, 4);
}

/** A pot over a ring of stones. */
export function cookFire(): Surface {
  const result = new Surface(64, 64);
  for (let stone = 0; stone < 9; stone++) {
    // 6.283 is a full turn, so the stones stand 40 degrees apart. The added 0.2 turns the ring a
    // little: stone 0 lands near x 52.6, y 49.6 instead of exactly at the right end.
    const angle = (stone / 9) * 6.283 + 0.2;
    const [x, y] = [32 + Math.cos(angle) * 21, 48 + Math.sin(angle) * 8];
    result.ball(x, y, 5.5, 4.5, "stone", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.5 ? 2 : 3));
  }
  result.ball(32, 47, 15, 5, "night", 1);
  result.line(20, 50, 42, 44, "rust", 3, 3).line(22, 44, 44, 50, "rust", 2, 3);
  // The outline is made before the flames, so that the fire has no hard edge from it.
  result.outline();
  flame(result, 20, 38, 0);
  flame(result, 34, 38, 2);
  flame(result, 27, 35, 1);
  // The pot hangs in front of the fire. On its own surface it can be outlined without touching the
  // flames, and the blit then puts it over them.
  const pot = new Surface(64, 64);
  pot.line(9, 53, 31, 4, "wood", 2, 3).line(55, 53, 33, 4, "wood", 3, 3).rect(31, 5, 2, 14, "steel", 3);
  // The bulge of 2 widens the belly from 12 to 14 at half height and lets it return to 12. Base 2
  // makes the side one level darker than a drum with the default.
  drum(pot, 32, 22, 12, 11, 4, "steel", 2, 2);
  pot
    .ball(32, 22, 13, 4, "steel", (a, b) => (a + b < 0 ? 5 : 3))
    .ball(32, 22, 10, 2.8, "rust", (a) => (a < 0 ? 5 : 4));
  return result.blit(pot.outline(), 0, 0).contact(34, 51, 27, 8);
}

/** A market stall under patched canvas: cans, roots and a radio. */
export function tradeStall(paint: Paint): Surface {
  const result = stall(128, paint, (target, y) => {
    // The blue can must stay last in this list. It stands 7 pixels higher than the others, and its
    // foot covers the lids of the red and teal cans, so that it seems to be stacked on them.
    for (const [x, ramp] of [
      [12, "red"],
      [20, "teal"],
      [28, "gold"],
      [17, "blue"],
    ] as const) {
      target
        .rect(x, y - (x === 17 ? 11 : 4), 7, 9, ramp, (i) => [5, 4, 4, 3, 3, 2, 1][i])
        .rect(x, y - (x === 17 ? 12 : 5), 7, 2, "steel", 5);
    }
    // The three lower roots come first and the two upper ones last, so that the upper ones lie on
    // the gaps of the heap.
    for (const [x, dy] of corners("46,4 54,5 62,4 50,0 58,0")) {
      target.ball(x, y + dy, 4.4, 3.6, "rust", (a, b) => (a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 4));
    }
    target.rect(78, y - 8, 24, 14, "moss", (i, j) => (i === 0 || j === 0 ? 5 : i === 23 || j === 13 ? 1 : 3));
    target
      .ball(85, y - 1, 4, 4, "night", (a, b) => (a + b < 0 ? 3 : 1))
      .rect(92, y - 5, 8, 4, "gold", 5)
      .line(98, y - 9, 106, y - 17, "steel", 5);
  });
  // Patches are sewn onto the finished stall. Their border alternates between levels 2 and 4,
  // which reads as stitches, while the inside is a plain 4.
  for (const [x, y] of corners("30,14 88,19")) {
    result.rect(x, y, 10, 8, "straw", (i, j) =>
      i === 0 || j === 0 || i === 9 || j === 7 ? ((i + j) % 2 ? 2 : 4) : 4,
    );
  }
  return result;
}

/**
 * A wall of sandbags in four rows of three, two, three and two, each shifted sideways so that the
 * joints do not line up.
 */
export function sandbags(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const [row, xs] of [
    [0, [2, 22, 42]],
    [1, [11, 32]],
    [2, [3, 23, 43]],
    [3, [13, 34]],
  ] as const) {
    for (const x of xs) {
      const bag = new Surface(64, 64);
      // Rows are built from the ground up, 9 pixels apart, while a bag is about 13 high. Each row
      // therefore overlaps the one below, which works only in this order.
      const y = 46 - row * 9;
      bag.ball(x + 10, y + 6, 11, 6.6, paint, (_a, b, _c, light) =>
        light > 0.78 ? 5 : light > 0.42 ? 4 : b > 0.35 ? 2 : 3,
      );
      bag.line(x + 2, y + 6, x + 7, y + 6, paint, 2).put(x + 19, y + 4, paint, 2);
      // Every bag is outlined alone before it joins the wall. One outline around the whole heap
      // would not separate the bags.
      result.blit(bag.outline({ lit: 2 }), 0, 0);
    }
  }
  return result.contact(33, 57, 29, 4);
}

/** A platform on poles with a ladder and a roof of sheet metal. */
export function watchpost(paint: Paint): Surface {
  const result = new Surface(96, 128);
  for (const x of [12, 78]) {
    result.rect(x, 26, 6, 96, paint, (i) => [5, 5, 4, 3, 2, 1][i]);
  }
  result.line(16, 118, 78, 74, paint, 2, 4).line(78, 118, 16, 74, paint, 3, 4);
  result.rect(20, 34, 56, 24, "night", (_, j) => (j < 5 ? 0 : 2));
  // Ten planks, 7 wide with a gap of 1. The hash gets only the left edge of the plank and
  // constants, so the level is chosen for a whole plank and not for single pixels.
  for (let x = 8; x < 88; x += 8)
    result.rect(x, 52, 7, 18, paint, (i, j) => (j === 0 ? 6 : i === 6 ? 1 : hashUnit(x, 1, 3) < 0.3 ? 3 : 4));
  result.rect(34, 49, 26, 15, "steel", (i, j) => (j === 0 ? 6 : j === 14 ? 0 : [4, 3, 2, 3][i % 4]));
  result.rect(6, 69, 84, 6, paint, (_, j) => [6, 5, 4, 3, 1, 0][j]);
  // The ridges depend on the absolute x: 11 is a dark groove, 12 a light ridge and 13 plain.
  // Beyond x 70 the plain parts drop by one level, for the side away from the light.
  result.poly(corners("10,10 84,6 94,26 2,28"), "rust", (x, y) =>
    y < 12 ? 5 : x % 6 === 5 ? 2 : x % 6 === 0 ? 5 : 4 - (x > 70 ? 1 : 0),
  );
  result.rect(2, 26, 92, 3, "rust", (_, j) => 2 - j);
  for (const x of [41, 53]) result.rect(x, 62, 3, 60, "wood", (i) => 6 - i * 2);
  // The rungs are as wide as both rails together, 15 pixels from x 41, and cover them where they
  // cross.
  for (let y = 70; y < 120; y += 8) result.rect(41, y, 15, 3, "wood", (_, j) => [6, 4, 1][j]);
  result.outline();
  result.ball(25, 44, 3.5, 4.5, "gold", (a, b) => (a + b < 0 ? 6 : 4)).rect(24, 36, 2, 4, "steel", 3);
  return result.contact(50, 121, 42, 5);
}

/**
 * A notice board made from a pallet. It fills the upper cells, so that it can also hang on a wall without its posts.
 */
export function noticePallet(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [9, 49]) result.rect(x, 30, 6, 29, paint, (i) => [5, 4, 4, 3, 2, 1][i]);
  // Adding y to the column moves the dark nail marks from board to board: columns 0, 23 and 46 on
  // the first, 15 and 38 on the second.
  for (const y of [0, 8, 16, 24])
    result.rect(3, y, 58, 8, paint, (i, j) => (j === 0 ? 6 : j === 7 ? 1 : (i + y) % 23 === 0 ? 2 : 4));
  result.outline();
  for (const [x, y, w, h, ink] of [
    [8, 3, 13, 15, 2],
    [24, 1, 16, 11, 3],
    [44, 5, 12, 17, 2],
    [25, 14, 14, 15, 2],
    [9, 20, 12, 9, 3],
  ] as const) {
    result.rect(x, y, w, h, x === 24 ? "gold" : "bone", (i, j) => (j === h - 1 ? 2 : i === w - 1 ? 3 : 5));
    // The lines of writing keep clear of the lower edge of the note. The first note, at y 3 and 15
    // high, gets lines at 7, 10 and 13, each 13 - 4 - 1 = 8 wide.
    for (let line = y + 4; line < y + h - 2; line += 3)
      result.rect(x + 2, line, w - 4 - (line % 3), 1, "night", ink + 1);
    result.put(x + w / 2, y + 1, "ruby", 4);
  }
  return result.contact(34, 59, 28, 3);
}

/** A folding bed with a patched blanket. */
export function cot(paint: Paint, blanket: Paint): Surface {
  const result = new Surface(64, 96);
  for (const [x, y] of corners("9,28 50,28 9,80 50,80")) result.rect(x, y, 4, 12, "steel", (i) => 5 - i);
  result.rect(7, 20, 50, 62, paint, (i, j) => (i < 3 || j < 3 ? 5 : i > 46 || j > 58 ? 1 : 4));
  result.rect(13, 24, 38, 15, "bone", (i, j) => (j < 2 || i < 2 ? 6 : j > 12 || i > 34 ? 3 : 5));
  // The blanket hides the lower part of the frame but leaves a rim of it at the sides. Every
  // twelfth row is a dark fold.
  result.rect(9, 42, 46, 38, blanket, (i, j) => (j < 3 ? 5 : i > 41 ? 2 : j % 12 === 11 ? 2 : 4));
  for (const [x, y, ramp] of [
    [15, 52, "red"],
    [36, 62, "straw"],
    [20, 68, "blue"],
  ] as const) {
    result.rect(x, y, 10, 8, ramp, (i, j) =>
      i === 0 || j === 0 || i === 9 || j === 7 ? ((i + j) % 2 ? 2 : 4) : 3,
    );
  }
  return result.outline().floorShadow(11, 84, 46, 8);
}

/** An oil drum with a door cut into it; the pipe leads out through the roof. */
export function drumStove(paint: Paint): Surface {
  const result = new Surface(64, 96);
  // The pipe is painted before the drum, whose lid then covers its lower end. Rows 13, 27 and 41
  // are two levels darker and look like joints.
  result.rect(28, 0, 8, 42, paint, (i, j) => [5, 5, 4, 4, 3, 2, 2, 1][i]! - (j % 14 === 13 ? 2 : 0));
  for (const x of [14, 44]) result.rect(x, 82, 6, 9, "steel", (i) => 4 - Math.floor(i / 2));
  drum(result, 32, 42, 20, 37, 6, paint);
  result.ball(32, 42, 20, 6, paint, (a, b) => (a + b < 0 ? 5 : 4));
  result.ball(32, 41, 7, 2.5, paint, 1);
  result.rect(21, 58, 22, 18, "night", (i, j) => (i === 0 || j === 0 ? 3 : 0)).outline();
  for (const [x, frame] of [
    [22, 0],
    [32, 1],
    [27, 3],
  ] as const)
    flame(result, x, 66, frame);
  // This bar lies over the last row of the opening, y 75, and is painted after the flames so that
  // they burn behind it.
  result.rect(20, 75, 24, 3, "steel", (_, j) => [5, 3, 1][j]);
  const kettle = new Surface(64, 96);
  kettle
    .ball(42, 36, 7, 6, "blue", (_a, _b, _c, light) => (light > 0.7 ? 6 : light > 0.3 ? 4 : 2))
    .rect(39, 28, 6, 3, "blue", 5)
    .line(48, 34, 53, 30, "blue", 4, 2);
  return result.blit(kettle.outline(), 0, 0).contact(35, 90, 22, 4);
}

/** A table with tin plates and a lantern. */
export function messTable(paint: Paint): Surface {
  // The table moves down by 8 pixels to leave space above it for the lantern, which starts at y
  // 10.
  const result = new Surface(96, 64).blit(table(96, paint), 0, 8);
  for (const [x, y] of corners("16,28 68,29 82,26")) {
    result
      .ball(x, y, 7, 4, "steel", (a, b) => (Math.hypot(a, b) > 0.72 ? 5 : 3))
      .ball(x, y - 1, 3.4, 1.8, "rust", 4);
  }
  result.rect(28, 21, 7, 8, "red", (i) => [5, 4, 4, 3, 3, 2, 1][i]).rect(28, 20, 7, 2, "steel", 5);
  // Null keeps the middle of the lantern open. The gold rectangle that follows fills exactly this
  // hole, x 45 to 52 and y 17 to 24.
  result.rect(44, 14, 10, 13, "steel", (i, j) => (j < 3 || j > 10 ? 3 : i === 0 || i === 9 ? 2 : null));
  result
    .rect(45, 17, 8, 8, "gold", (i, j) => (i > 2 && i < 6 && j > 2 ? 6 : 4))
    .rect(47, 10, 4, 4, "steel", 4);
  return result;
}
