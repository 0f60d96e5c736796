/*
 * Each function builds one piece of furniture from rectangles, lines and balls on a surface and
 * returns it. The desk and the checkout leave their body to the shared counter and only add the
 * things on it through a callback. Levels often come from small functions: a rectangle passes
 * column and row counted from its own corner, a polygon passes surface coordinates, and a ball
 * passes offsets from its middle relative to its radii. Where such a function gives null, the
 * pixel below stays visible. Details drawn after the outline call, such as writing and posters,
 * get no outline.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { counter } from "./counters";
import { box, drum } from "./shapes";

/** Furniture of offices and shops. */

/** A swivel chair, whose back hides the person on it. */
export function officeChair(paint: Paint): Surface {
  const result = new Surface(32, 64);
  // The stem and feet come first, because the seat and then the back cover their upper ends.
  result
    .rect(14, 42, 4, 11, "steel", (i) => [5, 4, 2, 1][i])
    .line(16, 52, 6, 57, "steel", 3, 2)
    .line(16, 52, 26, 57, "steel", 2, 2)
    .rect(15, 52, 3, 7, "steel", 4);
  for (const x of [6, 16, 26]) result.ball(x, 59, 2, 2, "night", 3);
  result.rect(5, 33, 22, 9, paint, (i, j) => (j === 0 ? 6 : i > 18 || j > 6 ? 2 : 4));
  // The null corners, two pixels high at the top and one at the bottom, round off the back. Every
  // sixth row is a dark seam.
  result.rect(7, 10, 18, 24, paint, (i, j) =>
    (i === 0 || i === 17) && (j < 2 || j > 22) ? null : i < 2 || j < 2 ? 5 : i > 14 ? 2 : j % 6 === 5 ? 2 : 3,
  );
  return result.outline().contact(18, 59, 13, 3);
}

export function officeDesk(paint: Paint): Surface {
  const result = new Surface(96, 64).blit(officeChair("blue"), 0, 0);
  // The callback draws in the coordinates of the counter, before the crop. A thing at x 36
  // therefore ends up at 36 - 15 + 30 = 51 on the finished surface.
  const desk = counter({ top: paint, front: "steel", width: 62 }, (things) => {
    // The lines of text on the screen differ in length: rows 0, 3, 6 and 9 light up 14, 15, 16 and
    // 17 pixels.
    things
      .rect(36, 1, 26, 16, "night", (i, j) => (i === 0 || j === 0 ? 5 : 2))
      .rect(38, 3, 22, 12, "panel", (i, j) => (j % 3 === 0 && i < 14 + ((j * 5) % 7) ? 6 : 2))
      .rect(46, 17, 6, 3, "steel", (_, j) => 4 - j);
    things
      .rect(38, 23, 20, 4, "bone", (i, j) => (j === 3 ? 2 : i % 3 === 2 ? 3 : 5))
      .rect(66, 15, 9, 11, "bone", (i, j) => (i === 8 || j === 10 ? 3 : j % 3 === 2 ? 4 : 6));
    things.rect(24, 17, 5, 7, "ruby", (i) => [5, 4, 3, 2, 1][i]);
  });
  // The desk is drawn over the chair and overlaps its last two columns. The crop of 66 pixels at x
  // 30 ends exactly at the width of 96.
  return result.blit(desk.crop(15, 0, 66, 64), 30, 0);
}

/** A bottle turned upside down on its stand. */
export function waterCooler(paint: Paint): Surface {
  const result = new Surface(32, 64);
  box(result, 6, 29, 20, 5, 24, "bone");
  result
    .rect(9, 37, 14, 7, "steel", (i, j) => (i === 0 || j === 0 ? 1 : 3))
    .rect(11, 37, 2, 4, "blue", 4)
    .rect(18, 37, 2, 4, "ruby", 4);
  drum(result, 16, 10, 9, 17, 3, paint);
  // This ellipse has the middle and the half width of the drum, so it replaces the shading of its
  // top. The narrow strip is a reflection down the side.
  result.ball(16, 10, 9, 3.4, paint, (a, b) => (a + b < 0 ? 6 : 5)).rect(10, 14, 2, 11, paint, 6);
  return result.outline().contact(18, 59, 13, 3);
}

export function serverRack(paint: Paint): Surface {
  const result = new Surface(32, 96);
  box(result, 2, 6, 28, 7, 78, paint);
  for (let y = 16; y < 84; y += 8) {
    result.rect(5, y, 22, 6, "night", (i, j) => (j === 0 ? 3 : i === 0 ? 2 : 0));
    for (let x = 7; x < 25; x += 3) {
      // Gives each lamp a fixed state that looks random. In the row at y 16, x 7 gives 83 % 11 =
      // 6, which is gold, x 10 gives 10, which stays off, and x 13 gives 3, which is wisp.
      const state = (x * 5 + y * 3) % 11;
      if (state < 7) result.rect(x, y + 2, 2, 1, state < 4 ? "wisp" : state < 6 ? "cyan" : "gold", 4);
    }
    result.rect(7, y + 4, 13, 1, "steel", 2);
  }
  return result.outline().contact(18, 91, 15, 3);
}

export function whiteboard(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // The legs are drawn first, so that the board hides their upper part.
  for (const x of [9, 52]) result.rect(x, 10, 3, 50, "steel", (i) => 5 - i * 2);
  result
    .rect(3, 6, 58, 38, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 3))
    .rect(5, 8, 54, 33, paint, (i, j) => (i > 49 ? 4 : j < 2 ? 4 : 5))
    .rect(8, 42, 48, 4, "steel", (_, j) => [6, 4, 2, 1][j])
    .outline();
  result.rect(10, 13, 16, 2, "blue", 3).rect(10, 17, 11, 1, "blue", 3);
  // Three strokes form a rising curve and the last two form the head of its arrow, both ending
  // near 42,17.
  result
    .line(12, 34, 20, 26, "ruby", 4, 2)
    .line(20, 26, 28, 30, "ruby", 4, 2)
    .line(28, 30, 42, 17, "ruby", 4, 2)
    .line(36, 17, 43, 17, "ruby", 4, 2)
    .line(42, 17, 42, 23, "ruby", 4, 2);
  // A note on the board, then two pens. The pens start one row above the tray, so they seem to lie
  // on it.
  result
    .rect(46, 28, 8, 7, "gold", (i, j) => (i === 7 || j === 6 ? 3 : 5))
    .rect(14, 41, 6, 2, "ruby", 4)
    .rect(23, 41, 6, 2, "blue", 4);
  return result.contact(34, 60, 26, 2);
}

/** A checkout: the belt, the till, and a light with the number of the lane. */
export const checkout = (paint: Paint) =>
  counter({ top: paint, front: paint, doors: 1 }, (things) => {
    // The dark column after every five is a joint of the belt. The goods below are drawn over it.
    things.rect(8, 16, 44, 12, "night", (i, j) => (i === 0 || j === 0 ? 4 : i % 6 === 5 ? 1 : 2));
    for (const [x, y, ramp] of [
      [14, 14, "ruby"],
      [24, 17, "leaf"],
      [34, 13, "gold"],
    ] as const)
      things.rect(x, y, 7, 10, ramp, (i, j) => (j === 0 ? 6 : [5, 4, 4, 3, 3, 2, 1][i]));
    things
      .rect(60, 14, 20, 12, "steel", (i, j) => (i === 0 || j === 0 ? 6 : j > 7 ? 2 : 4))
      .rect(62, 5, 15, 10, "night", (i, j) => (i === 0 || j === 0 ? 5 : 1))
      .rect(64, 8, 9, 1, "wisp", 5)
      .rect(64, 11, 6, 1, "wisp", 5);
    // The post of the light comes first, then the lamp over its upper end, and the number last.
    things
      .rect(85, 4, 3, 22, "steel", (i) => 6 - i * 2)
      .rect(82, 1, 9, 9, "gold", (i, j) => (i === 0 || j === 0 ? 6 : 5))
      .rect(86, 3, 2, 5, "night", 1);
  });

export function chestFreezer(paint: Paint): Surface {
  const result = new Surface(64, 64);
  box(result, 3, 14, 58, 19, 26, paint);
  // The two darkest rows at the top are the shadow of the rim. The packages start below them, at
  // row 19 or lower.
  result.rect(7, 17, 50, 13, "panel", (_, j) => (j < 2 ? 0 : 2));
  for (const [x, y, ramp] of [
    [9, 20, "blue"],
    [18, 19, "ruby"],
    [27, 21, "gold"],
    [36, 19, "leaf"],
    [46, 20, "pink"],
  ] as const)
    result
      .rect(x, y, 8, 8, ramp, (i, j) => (i === 0 || j === 0 ? 5 : i === 7 ? 2 : 3))
      .rect(x + 2, y + 3, 4, 2, "bone", 6);
  // Three slanted reflections over the packages make the glass visible. Each moves 0.7 pixels to
  // the left per row, 7.7 in total, so they have to be drawn after the goods.
  for (let step = 0; step < 12; step++)
    for (const x of [22, 26, 44]) result.put(x - step * 0.7, 17 + step, "bone", 6);
  result
    .rect(31, 16, 3, 15, "steel", (i) => [6, 4, 2][i])
    .rect(5, 40, 54, 4, "blue", (_, j) => (j === 0 ? 5 : 4));
  for (let x = 8; x < 30; x += 3) result.rect(x, 49, 2, 6, "night", 2);
  return result.outline().contact(34, 60, 30, 3);
}

/** Fruit in slanted crates, each kind with its price. */
export function produceStand(paint: Paint): Surface {
  const result = new Surface(64, 64);
  box(result, 4, 20, 56, 4, 35, "wood");
  // Paint, x and y of each crate. Only the third crate takes the color of the caller.
  const kinds: readonly (readonly [Paint, number, number])[] = [
    ["ruby", 7, 18],
    ["gold", 34, 18],
    [paint, 7, 36],
    ["ember", 34, 36],
  ];
  for (const [ramp, x, y] of kinds) {
    result.rect(x, y, 23, 15, "oak", (i, j) => (i === 0 || j === 0 ? 5 : j > 11 ? 3 : 0));
    for (let row = 0; row < 3; row++)
      for (let fruit = 0; fruit < 3; fruit++) {
        // Odd rows are shifted by 2 pixels. In the crate at x 7, the first fruits have their
        // middles at 11.5, 13.5 and 11.5. Rows are 4 apart but fruits are 7.2 high, so each row
        // covers the bottom of the one above, and the dark rim keeps fruits of one color apart.
        result.ball(x + 4.5 + fruit * 6 + (row % 2) * 2, y + 1 + row * 4, 3.6, 3.6, ramp, (a, b) =>
          Math.hypot(a, b) > 0.74 ? 2 : a + b < -0.3 ? 6 : 4,
        );
      }
    result
      .rect(x + 8, y + 11, 8, 5, "bone", (_, j) => (j === 4 ? 3 : 6))
      .rect(x + 10, y + 13, 4, 1, "ruby", 3);
  }
  return result.outline().contact(34, 59, 29, 3);
}

/** A wire basket on four small wheels. */
export function trolley(paint: Paint): Surface {
  const result = new Surface(64, 64);
  const basket = corners("10,20 54,17 49,42 16,42");
  result.poly(basket, "night", (_, y) => (y < 24 ? 2 : 3));
  // The same shape again, now only the wires: where the function gives null, the dark inside
  // remains visible.
  result.poly(basket, paint, (x, y) => ((x + 1) % 5 === 0 || y % 6 === 0 ? 5 : null));
  result
    .line(10, 20, 3, 12, paint, 5, 3)
    .rect(1, 10, 9, 4, "ruby", (_, j) => 5 - j)
    .line(10, 19, 54, 16, paint, 6, 2);
  result
    .line(17, 42, 14, 54, paint, 3, 2)
    .line(47, 42, 50, 54, paint, 3, 2)
    .line(14, 52, 50, 52, paint, 4, 2);
  for (const x of [15, 49]) result.ball(x, 57, 3.4, 3.4, "night", (a, b) => (a + b < 0 ? 4 : 1));
  result.outline();
  // The goods have their own surface, so that their outline also separates them from the basket,
  // which is already outlined.
  const shopping = new Surface(64, 64);
  shopping
    .rect(20, 11, 9, 11, "wood", (i, j) => (i === 0 || j === 0 ? 6 : i > 6 ? 2 : 4))
    .ball(36, 18, 6, 5, "leaf", (a, b) => (a + b < 0 ? 5 : 3))
    .rect(43, 9, 4, 12, "gold", (i) => 5 - i);
  return result.blit(shopping.outline(), 0, 0).contact(34, 60, 22, 3);
}

/** A clad column with a poster. */
export function precinctColumn(paint: Paint): Surface {
  const result = new Surface(32, 96);
  drum(result, 16, 8, 11, 76, 4, paint);
  // Darkens two joints along the curve of the column. The joint at 30 starts there at x 5 and
  // sinks to row 34 at x 16, which makes the surface look round. `Math.max` prevents the root of a
  // negative number if the range of x ever exceeds the radius of 11.
  for (const y of [30, 56])
    for (let x = 5; x < 27; x++)
      result.add(x, y + Math.round(3.5 * Math.sqrt(Math.max(0, 1 - ((x - 16) / 11) ** 2))), -1);
  for (const y of [4, 80]) drum(result, 16, y, 13, 7, 4, "steel");
  result.ball(16, 4, 13, 4, "steel", (a, b) => (a + b < 0 ? 6 : 5)).outline();
  result
    .rect(9, 37, 13, 18, "ruby", (i, j) => (i === 0 || j === 0 ? 6 : i > 10 ? 2 : 4))
    .rect(11, 40, 9, 4, "bone", 6)
    .ball(15, 49, 3.4, 3.4, "gold", 5);
  return result.contact(18, 90, 14, 3);
}

export function priceSign(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result
    .rect(30, 40, 5, 18, "steel", (i) => [6, 5, 3, 2, 1][i])
    .rect(20, 56, 25, 4, "steel", (_, j) => [6, 4, 2, 1][j]);
  result.rect(8, 4, 48, 38, paint, (i, j) => (i === 0 || j === 0 ? 6 : i > 43 || j > 34 ? 2 : 4)).outline();
  result.rect(11, 7, 42, 10, "ruby", (_, j) => (j === 0 ? 5 : 4));
  // Suggests letters without spelling a word: each block shows only its left column and its second
  // row.
  for (const [x, width] of [
    [14, 5],
    [21, 7],
    [30, 4],
    [36, 6],
    [44, 5],
  ] as const)
    result.rect(x, 10, width, 4, "bone", (i, j) => (i === 0 || j === 1 ? 6 : null));
  // A percent sign: two rings, whose open middles show the board, and a slash between them.
  result
    .ball(20, 25, 4, 4, "night", (a, b) => (Math.hypot(a, b) > 0.45 ? 1 : null))
    .ball(44, 34, 4, 4, "night", (a, b) => (Math.hypot(a, b) > 0.45 ? 1 : null))
    .line(42, 21, 21, 37, "night", 1, 3);
  return result.contact(34, 60, 16, 3);
}
