/*
 * Composes complete building fronts from the shared parts, with extra shapes painted directly. The
 * fronts of full height go through `house`, which paints the wall first and then runs the function
 * with the details. The hotel, the cinema and the repair shop have other sizes, so they create
 * their own surface and paint wall and pavement themselves. In every front the order of calls
 * decides what lies on top. Window contents use positions relative to the display, and all others
 * count from the corner of the front.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { brickTone } from "../wall-fronts";
import { glass } from "../wall-openings";
import { flowerbox } from "./facade";
import {
  bricks,
  concrete,
  display,
  fascia,
  frontSteps,
  GROUND_FLOOR,
  gable,
  HEIGHT,
  house,
  ledge,
  render,
  sash,
  slates,
  streetDoor,
  WIDTH,
} from "./town-house-parts";

/** The houses of a high street. */

const pavementEdge = (front: Surface) => front.rect(0, HEIGHT - 2, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));

/** Capital letters with a height of five pixels. All except N have a width of three pixels. */
const CAPITALS = {
  A: ["###", "#.#", "###", "#.#", "#.#"],
  E: ["###", "#..", "##.", "#..", "###"],
  G: ["###", "#..", "#.#", "#.#", "###"],
  H: ["#.#", "#.#", "###", "#.#", "#.#"],
  L: ["#..", "#..", "#..", "#..", "###"],
  N: ["#..#", "##.#", "#.##", "#..#", "#..#"],
  O: ["###", "#.#", "#.#", "#.#", "###"],
  R: ["##.", "#.#", "##.", "#.#", "#.#"],
  T: ["###", ".#.", ".#.", ".#.", ".#."],
} as const;

/**
 * The letter patterns hold only the mark "#", so the last argument tells the stamp which paint and
 * tone it stands for. The caller does the spacing.
 */
const writeCapital = (
  front: Surface,
  letter: keyof typeof CAPITALS,
  x: number,
  y: number,
  paint: Paint,
  level: number,
) => front.stamp(x, y, CAPITALS[letter], paint, { "#": [paint, level] });

/** Start and width of the words in the film's title. */
const CINEMA_LINES = [
  [
    [9, 12],
    [24, 9],
    [36, 18],
  ],
  [
    [15, 18],
    [37, 12],
  ],
] as const;

/**
 * `wall` colors the bricks, while `paint` colors the sign, window frame and door together.
 */
export const bakery = (paint: Paint, wall: Paint) =>
  house(bricks(wall), (front) => {
    ledge(front, 0, 7, "pave");
    sash(front, 9, 16, { curtain: "bone" });
    sash(front, 39, 16, { isLit: true });
    fascia(front, paint, [".5555.", "5.55.5", "555555", "555555", ".5555."], [5, 4, 5, 3, 5]);
    display(front, paint, (goods) => {
      // The tones are 5 for the upper row of a shelf and 2 for the lower.
      for (const y of [11, 21]) goods.rect(0, y, 28, 2, "wood", (_, j) => 5 - j * 3);
      for (const [x, y] of corners("5,9 14,9 23,9"))
        goods.ball(x, y, 4.2, 2.8, "rust", (a, b) => (a + b < -0.4 ? 6 : b > 0.4 ? 2 : 4));
      // Inside this loop `paint` means the color of one item and hides the parameter of the
      // bakery, which the door below still uses. The items end at row 20, right on the second
      // shelf.
      for (const [x, paint] of [
        [2, "pink"],
        [11, "bone"],
        [20, "ruby"],
      ] as const)
        goods
          .rect(x, 15, 7, 6, paint, (i, j) => (j === 0 ? 6 : i > 4 ? 3 : 4))
          .rect(x + 3, 14, 1, 1, "ruby", 4);
    });
    streetDoor(front, { paint });
  });

/** A shop with medicine, under a green cross. */
export const chemist = () =>
  house(render("cream"), (front) => {
    ledge(front, 4, 6, "cream");
    // The strip of roof fills rows 0 to 3, just above the ledge, which starts at row 4.
    front.rect(0, 0, WIDTH, 4, "slab", (x, j) => (j === 0 ? 5 : x % 8 === 7 ? 1 : 3));
    sash(front, 9, 17, { height: 20, isLit: true, curtain: "teal" });
    sash(front, 39, 17, { height: 20 });
    fascia(front, "leaf", ["..66..", "..66..", "666666", "666666", "..66..", "..66.."], [4, 5, 5, 3, 4, 4]);
    display(front, "leaf", (goods) => {
      for (const y of [12, 22]) goods.rect(0, y, 28, 2, "bone", (_, j) => 6 - j * 3);
      for (const [x, y, paint] of [
        [2, 5, "teal"],
        [8, 7, "ruby"],
        [13, 4, "bone"],
        [20, 6, "blue"],
        [3, 16, "violet"],
        [9, 14, "leaf"],
        [15, 16, "gold"],
        [21, 14, "pink"],
      ] as const) {
        // The row of the shelf that the bottle stands on. Its height follows from that: a bottle
        // at y 5 is 12 - 5 = 7 high, one at y 14 is 22 - 14 = 8 high. A new bottle on the upper
        // shelf must start above row 13.
        const foot = y < 13 ? 12 : 22;
        goods.rect(x, y, 5, foot - y, paint, (i, j) => (j === 0 ? 1 : i === 0 ? 5 : i === 4 ? 2 : 4));
      }
    });
    streetDoor(front, { paint: "leaf" });
  });

/** An apartment house with steps to its door, and a basement window behind railings. */
export const terracedHouse = () =>
  house(render("ground #b9c4c8"), (front) => {
    slates(front, 8);
    for (const [x, y, curtain] of [
      [39, 17, "blue"],
      [39, 44, "ruby"],
    ] as const) {
      // The test on y lights only the lower of the two windows.
      sash(front, x, y, { height: 15, curtain, isLit: y > 20 });
      // The box is as wide as the sill (16 + 6 = 22) and is painted after the window, in front of
      // it.
      flowerbox(front, x - 3, y + 15, 22);
    }
    // The door itself is an object on the map.
    front.rect(1, 12, 30, 4, "bone", (_, j) => [6, 5, 3, 1][j]);
    front.rect(3, 16, 26, 48, "gold", (i, j) => (j === 0 || i % 9 === 8 ? 2 : 5));
    front.rect(3, 64, 26, 32, "pave", 2);
    frontSteps(front, 1, 30);
    front.rect(34, 68, 28, 26, "ground #b9c4c8", 2);
    sash(front, 40, 73, { height: 12, isLit: true });
    // The bars come after the basement window so that they stand in front of it. Each has a gold
    // tip one row above.
    for (let x = 33; x < 64; x += 5)
      front.rect(x, 69, 2, 25, "night", (i) => 3 - i * 2).rect(x, 68, 2, 1, "gold", 5);
    front.rect(32, 72, 32, 2, "night", (_, j) => 4 - j * 3).rect(32, 90, 32, 2, "night", (_, j) => 4 - j * 3);
    pavementEdge(front);
  });

/** The entrance of the shopping precinct: wide steps, glass, and a large name. */
export const precinctEntrance = () =>
  house(concrete("ground #b7b2a6"), (front) => {
    ledge(front, 0, 5, "ruby");
    front.rect(3, 7, 58, 11, "ruby", (i, j) => (i === 0 || j === 0 ? 5 : i === 57 || j === 10 ? 1 : 3));
    // Each letter gets 6 pixels, enough for the N, which is 4 wide. The nine letters run from x 6
    // to 56, inside the sign, which ends at x 60.
    for (const [at, letter] of (["N", "O", "R", "T", "H", "G", "A", "T", "E"] as const).entries())
      writeCapital(front, letter, 6 + at * 6, 10, "bone", 6);
    front.rect(0, 19, WIDTH, 2, "steel", (_, j) => 5 - j * 4);
    // The glass ends at row 63 because the steps start at row 64. The posts must follow it, as
    // they divide it into panes.
    glass(front, 2, 21, 60, 43, "panel");
    for (const x of [0, 31, 46, 61]) front.rect(x, 20, 3, 44, "steel", (i) => [6, 4, 1][i]);
    front.rect(35, 34, 10, 15, "gold", (i, j) => (i === 0 || j === 0 ? 6 : j > 4 && j % 3 === 0 ? 2 : 4));
    front.rect(50, 34, 10, 15, "bone", (i, j) => (i === 0 || j === 0 ? 6 : j < 7 ? 5 : j % 3 === 0 ? 2 : 5));
    front.rect(52, 36, 6, 4, "ruby", 3);
    front.rect(34, 53, 28, 2, "steel", (_, j) => 6 - j * 3);
    frontSteps(front, 0, WIDTH);
    // Painted after the steps, since the rail stands in front of them.
    front.rect(31, 60, 2, 32, "steel", (i) => 6 - i * 4);
  });

/** An office building of glass and concrete, with name plates beside the door. */
export const officeBlock = () =>
  house(concrete("ground #9da6ac"), (front) => {
    ledge(front, 0, 5, "steel");
    for (const y of [10, 30]) {
      glass(front, 3, y, 58, 13, "panel");
      // Bars 2 wide and 19 apart leave panes of 17 pixels.
      for (const x of [3, 22, 41, 60]) front.rect(x, y, 2, 13, "steel", (i) => 5 - i * 2);
      // One pane per floor is lit and fits exactly between two bars: x 24 to 40 on the upper
      // floor, x 43 to 59 on the lower.
      front.rect(y === 10 ? 24 : 43, y + 1, 17, 11, "gold", (_, j) => (j < 3 ? 3 : 5));
      front.rect(1, y + 13, 62, 2, "steel", (_, j) => 6 - j * 4);
    }
    fascia(front, "navy", ["66.66", "66.66", ".....", "66.66", "66.66"], [3, 6, 3, 5, 6]);
    glass(front, 31, 58, 30, 34, "panel");
    for (const x of [30, 45, 60]) front.rect(x, 57, 2, 36, "steel", (i) => 5 - i * 3);
    // The pot is painted after the leaves and hides their lowest rows.
    front
      .rect(36, 82, 6, 10, "leaf", (i, j) => ((i + j) % 3 ? 4 : 2))
      .rect(35, 88, 8, 5, "bone", (_, j) => 5 - j);
    streetDoor(front, { paint: "steel" });
    pavementEdge(front);
  });

export const closedShop = (paint: Paint, wall: Paint) =>
  house(bricks(wall), (front) => {
    ledge(front, 2, 5, "slab");
    sash(front, 9, 16);
    // Four boards of 6 rows close the window. Each has a light top row and a dark gap at the
    // bottom.
    front.rect(38, 14, 18, 24, "wood", (i, j) => (j % 6 === 5 ? 1 : i === 0 || j % 6 === 0 ? 5 : 3));
    fascia(front, "plum", ["......"], [4, 3]);
    // This has to follow the sign board, because it paints over the area of the writing in nearly
    // the same tone as the board.
    front.rect(22, GROUND_FLOOR - 9, 30, 6, "plum", (i, j) => ((i * 3 + j) % 7 === 0 ? 2 : 3));
    // The slats repeat every 4 rows. The three columns at the right are one tone darker, which
    // reaches 0 on the darkest row, so the list cannot hold a lower tone than 1 without going
    // negative.
    front.rect(30, 59, 32, 34, "steel", (i, j) => [5, 4, 3, 1][j % 4]! - (i > 28 ? 1 : 0));
    front.rect(34, 65, 9, 12, "bone", (i, j) => (j < 3 ? 6 : j % 2 && i > 0 && i < 8 ? 3 : 5));
    front.rect(46, 70, 11, 9, "gold", (i, j) => (j === 0 || i === 0 ? 6 : j === 3 || j === 5 ? 1 : 4));
    streetDoor(front, { paint, isGlazed: false });
    pavementEdge(front);
  });

export const bookshop = () =>
  house(render("straw"), (front) => {
    // The gable paints the roofs on both sides over the plaster, so it must come before the attic
    // window and the timber.
    gable(front, 20, "wood");
    for (const x of [0, 30, 60]) front.rect(x, 20, 4, 26, "wood", (i) => [4, 3, 2, 1][i]);
    // The beam covers the upper ends of the three posts, so it comes after them.
    front.rect(0, 20, WIDTH, 3, "wood", (_, j) => [5, 3, 1][j]);
    sash(front, 24, 5, { height: 10, isLit: true });
    sash(front, 9, 28, { height: 12, curtain: "leaf" });
    sash(front, 39, 28, { height: 12, isLit: true });
    fascia(front, "navy", ["55.55.", "565565", "555555", "55.55.", "5...5."], [4, 5, 5, 3]);
    display(front, "navy", (goods) => {
      const spines: readonly Paint[] = ["ruby", "blue", "leaf", "plum", "teal", "ember", "bone"];
      for (const [shelf, y] of [11, 22].entries()) {
        goods.rect(0, y, 28, 2, "wood", (_, j) => 5 - j * 3);
        for (let book = 0; book < 9; book++) {
          const height = 6 + Math.floor(hashUnit(book, shelf, 7) * 3);
          // Steps of 3 through seven colors reach each color once before repeating: the upper
          // shelf starts ruby, plum, bone, leaf. The lower shelf starts two colors later, with
          // leaf.
          const paint = spines[(book * 3 + shelf * 2) % spines.length]!;
          // One book is left out on each shelf, number 4 above and number 5 below, so the gaps do
          // not line up.
          if (book !== 4 + shelf) goods.rect(book * 3 + 1, y - height, 3, height, paint, (i) => [5, 4, 2][i]);
        }
      }
    });
    streetDoor(front, { paint: "navy" });
  });

/** A café with cakes and cups. Its sign is high, so that an awning fits below. */
export const cafe = () =>
  house(bricks("ground #c9c3b4"), (front) => {
    slates(front, 5);
    sash(front, 9, 14, { height: 14, isLit: true, curtain: "pink" });
    sash(front, 39, 14, { height: 14, curtain: "pink" });
    const sign = ["5.5.5..", ".......", "555555.", "555555.5", "555555.5", ".5555.."];
    // An awning on the map covers the right half.
    fascia(front, "rose", sign, [3, 4], { y: 35, left: 18 });
    // Fills the rows between the raised sign, which ends at row 47, and the shop window. The two
    // dark rows look like the shadow of the board.
    front.rect(0, 48, WIDTH, 10, "rose", (_, j) => (j < 2 ? 1 : 3));
    display(front, "rose", (goods) => {
      goods.rect(0, 13, 28, 2, "wood", (_, j) => 5 - j * 3);
      // Each cup takes 7 pixels: 4 for the body, 1 for the handle and 2 free. It ends at row 12,
      // on the shelf.
      for (const x of [2, 9, 16, 23])
        goods
          .rect(x, 9, 4, 4, "bone", (i, j) => (j === 0 ? 6 : i > 2 ? 3 : 5))
          .rect(x + 4, 10, 1, 2, "bone", 4);
      for (const [x, paint] of [
        [3, "pink"],
        [16, "umber"],
      ] as const) {
        // The cake ends at row 21, and its plate is one pixel wider on each side.
        goods.rect(x, 17, 9, 5, paint, (i, j) => (j === 0 ? 6 : j === 2 ? 5 : i > 6 ? 2 : 4));
        goods.rect(x - 1, 22, 11, 1, "bone", 6).rect(x + 3, 23, 3, 2, "bone", 4);
      }
    });
    for (const x of [3, 33]) {
      front.rect(x, 50, 27, 6, "gold", (_, j) => (j < 1 ? 2 : 4));
      // The two bars split the pane into parts of 8, 8 and 9 pixels.
      for (const bar of [8, 17]) front.rect(x + bar, 50, 1, 6, "rose", 4);
    }
    streetDoor(front, { paint: "rose" });
  });

export const bank = () =>
  house(concrete("ground #c3b798"), (front) => {
    const stone = "ground #c3b798";
    // This roof lies behind the pediment, so it is painted first and stays visible only beside the
    // slopes.
    front.rect(0, 0, WIDTH, 22, "slab", (x, y) => (y % 5 === 4 || (x + y) % 13 === 0 ? 1 : 2));
    front.poly(corners("32,1 63,17 63,22 0,22 0,17"), stone, (x, y) => (y > 19 ? 2 : x < 32 ? 5 : 4));
    front.line(0, 17, 32, 1, stone, 6, 2).line(32, 1, 62, 17, stone, 2, 2);
    // a and b are offsets from the center in units of the radius, so everything beyond 0.75
    // becomes the dark ring of the clock face. The hands painted next show three o'clock.
    front.ball(32, 13, 6, 6, "bone", (a, b) => (Math.hypot(a, b) > 0.75 ? (a + b < 0 ? 2 : 1) : 6));
    front.rect(31, 9, 1, 5, "night", 1).rect(31, 13, 4, 1, "night", 1);
    ledge(front, 22, 5, stone);
    front.rect(0, 27, WIDTH, 10, stone, (_, j) => (j === 9 ? 1 : 4));
    // Each pair is the start and width of a mock letter. Null keeps the stone visible inside it.
    for (const [x, width] of [
      [12, 4],
      [18, 6],
      [26, 5],
      [34, 3],
      [39, 6],
      [47, 5],
    ] as const)
      front.rect(x, 29, width, 5, "umber", (i, j) => (i === 0 || j === 0 || j === 4 ? 2 : null));
    // Repaints the whole lower wall in a darker tone, so windows, door and columns must all come
    // later.
    front.rect(0, 37, WIDTH, 59, stone, 2);
    for (const x of [12, 42]) {
      front.rect(x, 43, 10, 40, "bone", 4);
      glass(front, x + 1, 44, 8, 38, "panel");
      for (const y of [53, 63, 73]) front.rect(x + 1, y, 8, 1, "bone", 5);
    }
    // Columns 7 and 8 are the dark gap between the two wings of the door. The handles at x 29 and
    // 34 lie at equal distances from it.
    front.rect(24, 50, 16, 41, "oak", (i, j) =>
      i === 0 || j === 0 ? 1 : i === 7 || i === 8 ? 1 : (j + 2) % 13 < 2 || i % 7 === 2 ? 2 : 4,
    );
    front.rect(22, 46, 20, 4, stone, (_, j) => [6, 5, 3, 1][j]);
    for (const x of [29, 34]) front.rect(x, 71, 1, 4, "gold", (_, j) => 6 - j);
    // Capital and base are one pixel wider than the shaft on each side and go over its ends.
    for (const x of [2, 54])
      front
        .rect(x, 40, 8, 50, stone, (i) => [6, 5, 3, 5, 3, 4, 2, 1][i])
        .rect(x - 1, 37, 10, 4, stone, (_, j) => [6, 5, 4, 1][j])
        .rect(x - 1, 87, 10, 4, stone, (_, j) => [6, 4, 3, 1][j]);
    front.rect(0, 91, WIDTH, 5, "pave", (_, j) => [6, 5, 3, 5, 1][j]);
  });

/** A small hotel with a neon sign. It is two cells high, like the cinema. */
export function hotel(): Surface {
  const front = new Surface(WIDTH, 64);
  front.rect(0, 0, WIDTH, 64, "ground #7d6a78", (x, y) => brickTone(x, y, 5));
  // Only the window at x 47 is lit.
  for (const x of [3, 47]) sash(front, x, 4, { height: 11, isLit: x > 9, curtain: "gold" });
  front.rect(20, 4, 24, 12, "ruby", (i, j) => (i === 0 || j === 0 ? 6 : i === 23 || j === 11 ? 1 : 3));
  // A step of 4 pixels suffices here because this word has no N: each letter is 3 wide with a gap
  // of 1. `precinctEntrance` needs a wider step.
  for (const [at, letter] of (["H", "O", "T", "E", "L"] as const).entries())
    writeCapital(front, letter, 22 + at * 4, 7, "gold", 5);
  front.rect(0, 20, WIDTH, 5, "bone", (_, j) => [6, 5, 4, 2, 1][j]);
  front.rect(4, 30, 18, 28, "bone", 4).rect(42, 30, 18, 28, "bone", 4);
  for (const x of [6, 44]) {
    front.rect(x, 32, 14, 24, "gold", (_, j) => (j < 3 ? 3 : 5));
    for (const curtain of [x, x + 10]) front.rect(curtain, 32, 4, 24, "ruby", (i) => 4 - (i % 2));
  }
  front.rect(23, 30, 18, 32, "oak", (i, j) => (i === 0 || j === 0 ? 1 : i === 8 ? 1 : i === 9 ? 5 : 3));
  for (const x of [25, 34]) glass(front, x, 33, 5, 20, "panel");
  // The awning comes after the doors and hides their upper rows. Shifting x by 2 bits gives
  // stripes 4 pixels wide.
  front.poly(corners("20,25 44,25 48,34 16,34"), "ruby", (x, y) => (y < 27 ? 5 : (x >> 2) % 2 ? 3 : 4));
  for (let x = 16; x < 48; x += 2) front.rect(x, 34, 1, 2, "gold", 5);
  for (const x of [13, 48])
    front
      .ball(x + 1.5, 50, 4, 5, "leaf", (a, b) => (a + b < -0.3 ? 5 : 3))
      .rect(x - 2, 54, 7, 7, "bone", (i, j) => (j === 0 ? 6 : i > 4 ? 2 : 4));
  // The rows are written out because `pavementEdge` counts from `HEIGHT`, which is 96, while this
  // front is only 64 high.
  return front.rect(0, 62, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
}

/** A cinema with bulbs around the film's title. It is two cells high, and the wall above has no windows. */
export function cinema(): Surface {
  const front = new Surface(WIDTH, 64);
  front.rect(0, 0, WIDTH, 64, "plum", (x, y) => (x % 16 === 15 ? 1 : y % 8 === 7 ? 1 : 2));
  front.rect(1, 0, 62, 21, "ruby", (i, j) => (j === 0 || i === 0 ? 6 : j > 18 ? 1 : 3));
  front.rect(4, 3, 56, 15, "bone", (_, j) => (j === 0 ? 6 : 5));
  CINEMA_LINES.forEach((line, row) => {
    line.forEach(([x, width]) => {
      // The two lines start at rows 5 and 11. A stroke falls on every third column, moved by one
      // in the second line, and null lets the light board show between the strokes.
      front.rect(x, 5 + row * 6, width, 4, "night", (i, j) =>
        i === 0 || j === 0 || (i + row) % 3 === 0 ? 1 : null,
      );
    });
  });
  for (let x = 2; x < 62; x += 4)
    front.rect(x, 1, 1, 1, "gold", 6).rect(x + 1, 19, 1, 1, "gold", x % 8 ? 6 : 4);
  for (let y = 4; y < 18; y += 4) front.rect(2, y, 1, 1, "gold", 6).rect(61, y, 1, 1, "gold", 5);
  for (const [x, paint] of [
    [4, "teal"],
    [49, "ember"],
  ] as const) {
    front.rect(x, 28, 12, 18, "gold", (i, j) => (i === 0 || j === 0 ? 6 : 3));
    // The picture leaves a border of 2 pixels of the gold frame on every side.
    front.rect(x + 2, 30, 8, 14, paint, (_, j) => (j > 9 ? 1 : 4)).ball(x + 6, 35, 2.6, 3, "bone", 5);
    front.rect(x + 3, 38, 6, 6, "night", 1);
  }
  front.rect(19, 25, 26, 37, "gold", (i, j) => (i === 0 || j === 0 ? 5 : 2));
  for (const x of [21, 33]) {
    front.rect(x, 27, 10, 35, "ruby", (i, j) => (i === 0 || j === 0 ? 1 : 3));
    glass(front, x + 2, 30, 6, 22, "panel");
    // The handle sits at the edge next to the other door: x 29 on the left one, x 34 on the right
    // one.
    front.rect(x + (x < 30 ? 8 : 1), 42, 1, 7, "gold", 6);
  }
  return front.rect(0, 62, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
}

/** A repair shop for phones, one cell wide. */
export function repairShop(): Surface {
  // At 32 pixels this front is half as wide as the others. `streetDoor`, `display` and `fascia`
  // have positions made for 64, so only `sash` and `glass` are used here.
  const front = new Surface(32, HEIGHT);
  front.rect(0, 0, 32, HEIGHT, "ground #8a9a86", (x, y) => brickTone(x, y, 5));
  front.rect(0, 0, 32, 9, "slab", (x, y) => (y === 8 ? 0 : y % 5 === 4 || x % 8 === 7 ? 1 : 3));
  sash(front, 8, 18, { isLit: true, curtain: "teal" });
  front.rect(0, 44, 32, 13, "ember", (i, j) => (j === 0 ? 6 : j > 10 ? 1 : i === 31 ? 1 : 3));
  // In each group of 5 columns the first is a stroke, the last is a gap, and the others have only
  // their top row painted.
  front
    .stamp(3, 47, ["666.", "6.6.", "6.6.", "666.", "666."], "bone")
    .rect(9, 48, 18, 4, "bone", (i, j) => (i % 5 === 4 ? null : i % 5 === 0 || j === 0 ? 6 : null));
  front.rect(1, 58, 30, 36, "ember", (i, j) => (i === 0 || j === 0 ? 5 : i === 29 ? 1 : 3));
  front.rect(15, 60, 14, 25, "gold", (_, j) => (j < 3 ? 2 : 4));
  // Each phone also draws the shelf below it. Phones with the same y draw the same shelf again,
  // which changes nothing, so a phone at a new y brings its own shelf.
  for (const [x, y, paint] of [
    [17, 64, "navy"],
    [21, 64, "ruby"],
    [25, 64, "teal"],
    [18, 75, "night"],
    [23, 75, "plum"],
  ] as const)
    front
      .rect(x, y, 3, 6, paint, (i, j) => (i === 1 && j > 0 && j < 5 ? 6 : 2))
      .rect(16, y + 7, 12, 1, "wood", 3);
  front.rect(3, 60, 10, 34, "ember", (i, j) => (i === 0 || j === 0 ? 1 : 2));
  glass(front, 5, 63, 6, 20, "panel");
  return front.rect(11, 75, 1, 4, "gold", 6);
}
