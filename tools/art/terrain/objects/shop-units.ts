/*
 * Builds shop fronts from one common frame and a callback for the goods. unit() paints the wall,
 * the light and the sign, then a separate surface for the room; the callback fills that room
 * before it is placed in the front. Pillars and pavement come last and close the picture at the
 * sides and at the bottom. The exported functions differ only in their colours, their sign and
 * what they put in the room.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { glass } from "../wall-openings";

/** Shops in a shopping precinct: open fronts without doors, two cells wide and three high. */

const WIDTH = 64;
const HEIGHT = 96;
/**
 * The sign ends at y 44, where the side pillars begin. The length of the pillars is written as
 * HEIGHT - 44, so a change here has to be made there as well.
 */
const SIGN = { y: 27, height: 17 };
/** The visible part of the shop. Positions of goods are relative to its top left corner. */
const ROOM = { x: 4, y: 46, width: 56, height: 44 };

/**
 * The rows of `trade` are a small picture in which a digit is a level and a dot leaves the sign
 * visible. It starts at x 8 and the letters at x 23, so it has room for at most 15 columns.
 */
interface Unit {
  readonly paint: Paint;
  readonly back: Paint;
  readonly trade: readonly string[];
  /** Width of each letter on the sign. */
  readonly writing: readonly number[];
}

/**
 * The letters together with their gaps of 2 may take up to 38 pixels, or they run into the right
 * border of the sign. The widths 4, 4, 4, 4, 4 need 28.
 */
function unit({ paint, back, trade, writing }: Unit, goods: (room: Surface) => void): Surface {
  const result = new Surface(WIDTH, HEIGHT);
  result.rect(0, 0, WIDTH, HEIGHT, "ground #b0a090", (x, j) =>
    x === 0 ? 5 : x === 63 ? 2 : j % 26 === 25 ? 2 : 4,
  );
  // A strip of light below the ceiling.
  result.rect(0, 0, WIDTH, 8, "steel", (_, j) => [2, 3, 4, 4, 3, 3, 2, 1][j]);
  result.rect(8, 9, 48, 4, "gold", (_, j) => [6, 6, 5, 3][j]);
  result.rect(2, SIGN.y, 60, SIGN.height, paint, (i, j) =>
    i === 0 || j === 0 ? 6 : i === 59 || j === SIGN.height - 1 ? 1 : j < 3 ? 4 : 3,
  );
  result.stamp(8, SIGN.y + 5, trade, "bone");
  let left = 23;
  for (const width of writing) {
    // These are only letter-like strokes: a left stem, a top bar, a short piece at the upper right
    // and, from width 4 on, a foot. Null lets the colour of the sign through.
    result.rect(left, SIGN.y + 5, width, 7, "bone", (i, j) =>
      i === 0 || j === 0 || (j === 6 && width > 3) || (i === width - 1 && j < 3) ? 6 : null,
    );
    left += width + 2;
  }
  const room = new Surface(ROOM.width, ROOM.height);
  // The back wall reaches down to row 33, row 34 is the dark line at its foot and the floor
  // follows. Goods with their lower edge below 34 therefore seem to stand on the floor.
  room.rect(0, 0, ROOM.width, ROOM.height, back, (_, j) => (j < 2 ? 2 : j < 34 ? 4 : j === 34 ? 1 : 3));
  // The goods come after the wall of the room and before the blit, since they are part of the room
  // and use its coordinates.
  goods(room);
  result.blit(room, ROOM.x, ROOM.y);
  for (const x of [0, 60])
    result.rect(x, SIGN.y + SIGN.height, 4, HEIGHT - 44, paint, (i) => [5, 4, 2, 1][i]);
  return result.rect(0, 90, WIDTH, 6, "pave", (_, j) => [6, 5, 4, 4, 3, 1][j]);
}

/**
 * A shelf board with a light upper row and a dark lower one. `y` is its top, so goods that stand
 * on it must end at y - 1.
 */
const shelf = (room: Surface, x: number, y: number, width: number) =>
  room.rect(x, y, width, 2, "wood", (_, j) => 6 - j * 4);

export const clothesShop = () =>
  unit(
    {
      paint: "plum",
      back: "cream",
      trade: ["66.66", "66666", ".666.", ".666.", ".666.", ".666."],
      writing: [5, 4, 5, 4],
    },
    (room) => {
      room.rect(3, 7, 32, 2, "steel", (_, j) => 5 - j * 3);
      // The coats hang directly below the rail, 5 pixels apart. Their lengths repeat as 17, 19 and
      // 21, and the longest ends at row 29, just above the folded clothes at 30.
      (["ruby", "blue", "gold", "teal", "violet", "ember"] as const).forEach((paint, coat) => {
        room.rect(4 + coat * 5, 9, 5, 17 + (coat % 3) * 2, paint, (i, j) =>
          j === 0 ? 1 : [5, 4, 4, 3, 1][i],
        );
      });
      room
        .ball(46, 9, 3, 3.4, "bone", 5)
        .poly(corners("40,13 52,13 54,33 38,33"), "ruby", (x) => (x < 45 ? 5 : x > 50 ? 2 : 4));
      // The pole starts at the hem of the dress and carries the dummy, with a foot plate across
      // its end.
      room.rect(45, 33, 2, 7, "steel", 3).rect(41, 39, 11, 2, "steel", 2);
      room
        .rect(5, 33, 26, 7, "wood", (i, j) => (j === 0 || i === 0 ? 6 : j > 5 ? 1 : 4))
        .rect(9, 30, 8, 3, "blue", 4)
        .rect(19, 30, 8, 3, "pink", 4);
    },
  );

export const sweetShop = () =>
  unit(
    {
      paint: "pink",
      back: "rose",
      trade: ["6..66..6", "66.66.66", "66666666", "66.66.66", "6..66..6"],
      writing: [4, 4, 4, 4, 4],
    },
    (room) => {
      for (const [row, y] of [13, 26].entries()) {
        shelf(room, 2, y, 52);
        for (let jar = 0; jar < 6; jar++) {
          // A step of 2 through seven colours gives the six jars of a row different ones. The row
          // shifts the start: the upper shelf begins with ember, violet, ruby and the lower with
          // gold, cyan, ember.
          const paint = (["ember", "leaf", "violet", "gold", "ruby", "cyan", "blue"] as const)[
            (jar * 2 + row * 3) % 7
          ]!;
          // The sweets fill the lower 6 of 9 rows and leave the left column free, so that the
          // light edge of the jar and its empty top stay visible.
          room
            .rect(4 + jar * 8, y - 9, 6, 9, "bone", (i) => (i === 0 ? 6 : 4))
            .rect(5 + jar * 8, y - 6, 5, 6, paint, (i, j) => ((i + j) % 3 ? 4 : 5));
        }
      }
      room.rect(6, 32, 44, 10, "pink", (i, j) => (j < 2 ? 6 : i % 11 === 10 || j === 9 ? 1 : 3));
    },
  );

export const toyShop = () =>
  unit(
    {
      paint: "ember",
      back: "blue",
      trade: [".666.", "66666", "6.6.6", "66666", ".666."],
      writing: [4, 5, 4],
    },
    (room) => {
      shelf(room, 2, 15, 30);
      for (const [x, paint] of [
        [4, "ruby"],
        [12, "gold"],
        [20, "leaf"],
      ] as const)
        room.rect(x, 8, 7, 7, paint, (i, j) => (i === 0 || j === 0 ? 6 : i === 6 ? 2 : 4));
      room
        .ball(43, 19, 7, 6.6, "leather", (a, b) => (a + b < -0.3 ? 5 : 4))
        .ball(43, 32, 9, 9, "leather", (a, b) => (a + b < -0.3 ? 5 : a > 0.6 ? 2 : 4));
      // Ears and feet share the same two x positions, 6 pixels on either side of the middle of the
      // body at 43.
      for (const x of [37, 49]) room.ball(x, 13, 2.6, 2.6, "leather", 3).ball(x, 40, 3.6, 3, "leather", 5);
      room
        .ball(43, 33, 5, 5, "bone", 4)
        .rect(40, 18, 1, 2, "night", 0)
        .rect(45, 18, 1, 2, "night", 0)
        .rect(42, 21, 2, 1, "night", 0);
      // The radius is 42 - y, so that balls of different sizes all rest on the same floor line: a
      // centre at 36 gives a radius of 6, one at 38 a radius of 4.
      for (const [x, y, paint] of [
        [8, 36, "ruby"],
        [19, 37, "gold"],
        [28, 38, "teal"],
      ] as const)
        room.ball(x, y, 42 - y, 42 - y, paint, (a, b) =>
          a + b < -0.5 ? 6 : Math.abs(a) < 0.2 ? 5 : b > 0.5 ? 1 : 3,
        );
    },
  );

export const shoeShop = () =>
  unit(
    {
      paint: "teal",
      back: "bone",
      trade: ["66....", "666...", "66666.", "666666", "6..666"],
      writing: [4, 4, 5, 4],
    },
    (room) => {
      const shoe = ["55....", "544...", "54444.", "444443", "1..111"];
      for (const [row, y] of [10, 21, 32].entries()) {
        room.rect(2, y, 52, 2, "panel", (_, j) => 6 - j * 2);
        for (let pair = 0; pair < 6; pair++) {
          const paint = (["ruby", "umber", "blue", "gold", "night", "leaf", "plum"] as const)[
            (pair * 3 + row * 2) % 7
          ]!;
          // One place in five stays empty: the first and last on the top shelf, the fifth on the
          // middle one and the fourth on the lowest. The shoe is 5 rows high, so y - 5 puts its
          // sole on the board.
          if ((pair + row) % 5) room.stamp(4 + pair * 8, y - 5, shoe, paint);
        }
      }
      room.rect(14, 37, 28, 6, "teal", (i, j) => (j === 0 ? 6 : j > 4 || i > 25 ? 1 : 4));
    },
  );

/** An empty shop behind a closed grille. */
export const emptyUnit = () =>
  unit({ paint: "slab", back: "night", trade: ["......"], writing: [] }, (room) => {
    glass(room, 0, 0, 56, 44, "night");
    // Each bar steps down by 2 pixels for four columns out of eight, which makes the pattern of
    // the grille. The last one starts at 40 and reaches 42, still inside the room.
    for (let y = 0; y < 44; y += 5)
      for (let x = 0; x < 56; x++) room.rect(x, y + (x % 8 < 4 ? 0 : 2), 1, 1, "steel", 4);
    // The notice is painted after the grille and so hangs in front of it.
    room.rect(14, 13, 28, 17, "bone", (i, j) => (i === 0 || j === 0 ? 6 : i === 27 || j === 16 ? 2 : 5));
    room
      .rect(17, 16, 22, 4, "ruby", (i) => (i % 5 === 4 ? null : 3))
      .rect(17, 23, 17, 1, "night", 3)
      .rect(17, 26, 12, 1, "night", 3);
  });
