/*
 * Paints the furniture of a station, mostly on fresh surfaces, with box, counter and foliage for
 * the bulk of the shapes. Bodies are outlined first; many of the small lamps, keys and lines of
 * text follow afterwards and so keep clean edges without an outline. Parts that stand in front,
 * such as screens, stools and plants, get their own surface and outline before they are blitted.
 * The trough also serves as a planter for the streets, so a change to it shows there too.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { TILE } from "../tile-size";
import { counter } from "./counters";
import { foliage } from "./foliage";
import { box } from "./shapes";

/** Furniture of a space station. Cold light is for working devices, warm light for living areas. */

/** A screen with lines of light. Without `light`, it is dark and cracked. */
function screen(
  thing: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  light: Paint | null,
): void {
  // The frame extends 1 pixel beyond the given rectangle on all sides, so callers have to leave
  // that margin.
  thing.rect(x - 1, y - 1, width + 2, height + 2, "steel", (i, j) => (i === 0 || j === 0 ? 5 : 2));
  thing.rect(x, y, width, height, light ?? "night", (i, j) => {
    // A dark screen shows two diagonal cracks. On the large one, 32 by 17, they meet at the middle
    // of the lowest row.
    if (!light) return i === j || i === width - j ? 4 : 1;
    if (i === 0 || j === 0) return 1;
    // Every third row is a line of text whose length varies with the row. At width 32, row 2 ends
    // before column 20 and row 5 before column 21. The lower limit of 2 keeps the remainder
    // defined for very narrow screens.
    return j % 3 === 2 && i > 1 && i < width - 2 - ((j * 5) % Math.max(2, Math.floor(width / 2))) ? 6 : 2;
  });
}

/** A desk with screens, the largest in the middle. */
export function console(paint: Paint, light: Paint | null): Surface {
  // Inside this module the function hides the global `console`, so a call to console.log would not
  // work here.
  const result = new Surface(96, 64);
  result.poly(corners("4,30 92,30 94,58 2,58"), paint, (x, y) => (y > 54 ? 1 : x > 82 ? 2 : 3));
  result.poly(corners("8,18 88,18 93,34 3,34"), paint, (_, y) => (y === 18 ? 6 : y > 31 ? 4 : 5));
  for (const x of [30, 62]) result.rect(x, 36, 1, 20, paint, 1);
  // The strip consists of pieces 13 pixels long with gaps of 3. Without light the pieces remain,
  // but almost black.
  result.rect(8, 44, 80, 3, light ?? "night", (i, j) => (i % 16 > 12 ? null : light ? [4, 5, 3][j] : 1));
  result.outline();
  // The screens overlap the back of the desk. Their own surface gives them an outline there, which
  // a shared one would not draw between screen and desk.
  const desk = new Surface(96, 64);
  screen(desk, 32, 3, 32, 17, light);
  screen(desk, 10, 10, 16, 11, light);
  screen(desk, 70, 10, 16, 11, light);
  result.blit(desk.outline(), 0, 0);
  for (let x = 14; x < 82; x += 5) {
    // From one key to the next, x grows by 5 and this number by 1, modulo 7. So the colours return
    // every seven keys: ruby at x 14 and 49, gold at 29 and 64, and the light in the lower row at
    // 19 and 54.
    const key = (x * 3) % 7;
    result.rect(
      x,
      25,
      3,
      2,
      light && key === 0 ? "ruby" : light && key === 3 ? "gold" : "steel",
      light ? 5 : 3,
    );
    result.rect(x - 1, 29, 3, 2, light && key === 1 ? light : "steel", light ? 4 : 2);
  }
  return result.floorShadow(5, 58, 90, 5);
}

/** A berth with a reading light at its head. */
export function bunk(paint: Paint, blanket: Paint): Surface {
  const result = new Surface(64, 96);
  // This box is the wall at the head. The bed starts at y 30 and covers its last two rows, so the
  // wall seems to stand behind it.
  box(result, 6, 8, 52, 7, 17, paint);
  result
    .rect(38, 18, 12, 4, "gold", (_, j) => [6, 5, 4, 2][j])
    .rect(12, 18, 16, 5, "night", (i, j) => (j === 0 ? 0 : i % 5 === 0 ? 3 : 1));
  result.rect(8, 30, 48, 54, paint, (i) => (i < 3 ? 5 : i > 44 ? 1 : 3));
  result.rect(12, 30, 40, 50, "bone", (i) => (i > 36 ? 3 : 5));
  result.rect(15, 32, 34, 13, "bone", (i, j) => (j < 2 || i < 2 ? 6 : j > 10 || i > 30 ? 3 : 5));
  // The layers follow the order in which a bed is made: frame, mattress, pillow, blanket. Changing
  // it would hide the pillow or the fold at the top of the blanket.
  result.rect(12, 49, 40, 32, blanket, (i, j) => (j < 4 ? 5 : i > 35 ? 2 : j % 9 === 8 ? 2 : 3));
  result.rect(12, 53, 40, 2, "cyan", 4);
  // The board at the foot comes last and covers the end of the blanket at row 80.
  result
    .rect(6, 80, 52, 12, paint, (i, j) => (j === 0 ? 6 : j > 9 ? 1 : i > 46 ? 2 : 3))
    .rect(24, 84, 16, 3, "steel", (_, j) => 5 - j * 2);
  return result.outline().floorShadow(58, 84, 4, 9, 2);
}

/** Two tall lockers with slits, a name plate and a status light. */
export function lockers(paint: Paint): Surface {
  const result = new Surface(64, 96);
  box(result, 5, 8, 54, 8, 74, paint);
  // Two doors, 23 wide, with a gap of 2 between them.
  for (const x of [8, 33]) {
    result.rect(x, 18, 23, 68, paint, (i, j) => (i === 0 || j === 0 ? 5 : i === 22 || j === 67 ? 1 : 3));
    for (const y of [23, 27, 31]) result.rect(x + 5, y, 13, 2, "night", (_, j) => 2 - j);
    result.rect(x + 6, 39, 11, 5, "bone", (_, j) => (j === 4 ? 3 : 5)).rect(x + 8, 41, 6, 1, "night", 3);
    // The handles sit on the inner sides of the doors, at x 26 and 36, so that the doors open away
    // from each other.
    result.rect(x === 8 ? x + 18 : x + 3, 50, 2, 9, "steel", (i) => 6 - i * 3);
  }
  result.outline();
  // The status lights are added after the outline and stay plain spots of colour.
  return result.rect(12, 73, 3, 2, "wisp", 4).rect(37, 73, 3, 2, "ruby", 5).floorShadow(8, 90, 52, 4, 2);
}

/** A metal table with trays and stools in front, fixed to the floor. */
export function canteenTable(paint: Paint): Surface {
  // The callback paints the things on the table top; counter() supplies the table itself.
  const result = counter({ top: paint, front: "steel" }, (things) => {
    for (const [x, food] of [
      [12, "leaf"],
      [44, "rust"],
      [70, "gold"],
    ] as const) {
      things.rect(x, 17, 18, 10, "steel", (i, j) => (i === 0 || j === 0 ? 6 : i === 17 || j === 9 ? 2 : 4));
      things.rect(x + 2, 19, 7, 6, food, (i, j) => (i + j < 4 ? 5 : 3)).rect(x + 11, 19, 5, 3, "bone", 5);
    }
    // The cup stands in the free space between the first tray, which ends at x 29, and the second,
    // which starts at 44.
    things.rect(34, 15, 5, 8, "cyan", (i) => [6, 5, 4, 3, 2][i]);
  });
  for (const x of [21, 48, 75]) {
    // Each stool is blitted over the finished table, outline included, so that it clearly stands
    // in front.
    const stool = new Surface(96, 64);
    stool.rect(x - 2, 48, 4, 11, "steel", (i) => 5 - i).rect(x - 5, 58, 10, 2, "steel", 2);
    // Two equal ellipses, the dark one 2 pixels lower, give the seat its thickness. They also
    // cover the upper end of the leg.
    stool
      .ball(x, 46, 9, 4.5, "ember", (_a, b) => (b > 0.1 ? 1 : 2))
      .ball(x, 44, 9, 4.5, "ember", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.6 ? 3 : 4));
    result.blit(stool.outline(), 0, 0);
  }
  return result;
}

/** Plants in a trough with a strip of light. */
export function trough(paint: Paint, shell: Paint, light: Paint): Surface {
  const result = new Surface(64, 64);
  box(result, 5, 36, 54, 8, 16, shell);
  // The soil lies within the top face of the box, 3 pixels in from each side, so that a rim of the
  // shell remains around it.
  result
    .rect(8, 38, 48, 6, "oak", (_, j) => (j === 0 ? 0 : 1))
    .rect(9, 52, 46, 3, light, (i, j) => (i === 0 || i === 45 ? 2 : j === 1 ? 6 : 4));
  result.outline();
  // The plants are outlined separately and placed last, so that the leaves hang over the rim and
  // hide part of the box.
  const plants = new Surface(64, 64);
  foliage(
    plants,
    [
      [18, 32, 10],
      [33, 24, 13],
      [47, 31, 10],
      [26, 36, 9],
      [40, 36, 9],
    ],
    paint,
    6,
    { bias: 0.35 },
  );
  result.blit(plants.outline(), 0, 0);
  // In the stamp, digits are levels of pink, and the x stands for the gold centre defined in the
  // last argument.
  for (const [x, y] of corners("18,26 38,18 48,30 28,34"))
    result.stamp(x, y, [".5.", "5x5", ".4."], "pink", { x: ["gold", 5] });
  return result.contact(34, 59, 28, 3);
}

/**
 * A light board for announcements on a post. It fills the upper cells, so that it can also hang on walls without the
 * post.
 */
export function lightBoard(paint: Paint, light: Paint): Surface {
  const result = new Surface(64, 64);
  result
    .rect(28, 30, 8, 28, paint, (i) => [5, 5, 4, 3, 3, 2, 1, 1][i])
    .rect(20, 56, 24, 4, paint, (_, j) => [5, 4, 2, 1][j]);
  // The board covers the top of the post. The outline follows here, before the text, because
  // single rows of light would be lost between outlines.
  result.rect(5, 3, 54, 28, paint, (i, j) => (i === 0 || j === 0 ? 6 : i > 50 || j > 24 ? 1 : 3)).outline();
  result.rect(8, 6, 47, 21, light, (i, j) => (i === 0 || j === 0 ? 0 : 1));
  result.rect(11, 8, 24, 3, light, 5);
  for (const [y, width] of [
    [14, 38],
    [17, 30],
    [20, 34],
    [23, 20],
  ] as const)
    result.rect(11, y, width, 1, light, 4);
  // This block has to follow the text: the line at y 20 runs to x 44 and would otherwise cut into
  // its left edge.
  result.rect(44, 19, 8, 6, "gold", (i, j) => (i === 0 || j === 0 ? 6 : 4));
  return result.contact(33, 60, 15, 3);
}

/** A microscope, flasks and a burner on a white bench. */
export const labBench = (paint: Paint) =>
  counter({ top: paint, front: "panel", doors: 4 }, (things) => {
    // The stand comes first, then the foot below it and the slanted tube to the right.
    things
      .rect(14, 6, 5, 14, "steel", (i) => [6, 5, 4, 3, 1][i])
      .rect(9, 20, 16, 4, "steel", (_, j) => [6, 4, 3, 1][j])
      .line(16, 7, 24, 14, "steel", 4, 3);
    for (const [x, ramp] of [
      [36, "cyan"],
      [46, "slime"],
      [55, "violet"],
    ] as const) {
      things
        .ball(x, 21, 5, 4.6, ramp, (a, b) => (a + b < -0.5 ? 6 : a + b > 0.6 ? 2 : 4))
        .rect(x - 1, 11, 3, 7, "steel", (i) => [6, 5, 3][i]);
    }
    // The curve on the display takes the column as an angle in radians. It swings around row 4
    // between rows 2 and 6: column 0 gives 4, column 2 gives 6 and column 5 gives 2.
    things
      .rect(66, 11, 20, 13, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 3))
      .rect(68, 13, 16, 9, "cyan", (i, j) => (j === 4 + Math.round(2 * Math.sin(i)) ? 6 : 1));
  });

/** The number of a bay between warning stripes. */
export function bayMarker(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [10, 48]) result.rect(x, 8, 6, 51, "steel", (i) => [6, 5, 4, 3, 2, 1][i]);
  result.rect(4, 8, 56, 36, paint, (i, j) => (i === 0 || j === 0 ? 6 : i === 55 || j === 35 ? 2 : 4));
  // Null leaves the paint of the plate visible between the dark stripes, so no second colour is
  // needed. The stripes lean because row and column are added.
  for (const y of [10, 38]) result.rect(6, y, 52, 4, "night", (i, j) => ((i + j) % 10 < 5 ? 1 : null));
  result.outline();
  const digits = [
    "1111..1111",
    "1..1....11",
    "1..1....1.",
    "1111...11.",
    "1..1...1..",
    "1..1..11..",
    "1111..1...",
  ];
  // Each mark becomes a square of 3 by 3 pixels. The ten columns and seven rows fill x 17 to 46
  // and y 16 to 36, just between the two striped bands.
  for (const [row, text] of digits.entries()) {
    [...text].forEach((mark, column) => {
      if (mark === "1") result.rect(17 + column * 3, 16 + row * 3, 3, 3, "night", 1);
    });
  }
  return result.contact(34, 59, 27, 3);
}

/** A control panel beside a hatch. Together they close a passage with a width of two cells. */
export function hatchControls(paint: Paint, light: Paint): Surface {
  // The width follows the map cell, but the screen, lamps and strip below have fixed positions
  // that reach x 27. A cell must be at least 28 pixels wide to hold them.
  const result = new Surface(TILE, 43);
  result.rect(0, 1, TILE, 4, paint, (_, j) => (j === 0 ? 4 : 2));
  // Row 23 is a dark joint and row 24 a light edge. Together they divide the front into an upper
  // panel and a slightly darker lower one.
  result.rect(0, 5, TILE, 38, paint, (i, j) =>
    j === 0 || j === 23 ? 1 : i === 0 || j === 24 ? 6 : i === TILE - 1 ? 2 : j < 23 ? 4 : 3,
  );
  result.outline();
  result.rect(4, 9, 24, 12, "night", 1);
  // The text gets darker from line to line, with levels 5, 4 and 3. The longest line ends at x 24,
  // inside the screen.
  for (const [row, length] of [13, 18, 9].entries()) result.rect(7, 11 + row * 3, length, 1, light, 5 - row);
  for (const [at, lamp] of (["ruby", "gold", light] as const).entries())
    result.rect(6 + at * 8, 23, 4, 3, lamp, 5);
  return result.rect(6, 35, 20, 2, light, (i) => (i === 0 || i === 19 ? 3 : 5));
}
