/*
 * Draws furniture for rooms as small pictures and lists it by name in FURNITURE. Three builders
 * carry the shared shapes and let the caller fill them in: table() takes a callback for the
 * objects on top, shelves() calls a Fill once for each board, and doors() lays a detail picture
 * over the finished cupboard. Objects on tables and desks are painted after outline(), so they
 * keep their few pixels of detail, whereas the contents of shelves are painted before it. Rows
 * count downward, so objects that stand on something subtract their height from its row.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import * as containers from "../objects/containers";
import * as fires from "../objects/fires";
import * as furniture from "../objects/furniture";
import * as market from "../objects/market";
import * as rooms from "../objects/rooms";
import { box, drum } from "../objects/shapes";
import type { Surface } from "../surface";
import { cell, type Draw, face, post, rail, type SmallThings, small } from "./small-thing";

/** A table from the front, with four legs. `things` draws the objects on it. */
function table(things: (thing: Surface) => void, ramp: Paint = "oak"): Surface {
  // The legs go first and the top covers their upper ends. The things callback runs after
  // outline() and may paint above the table as well as on it, because it gets the whole picture.
  const result = cell();
  for (const x of [3, 25]) post(result, x, 17, 11, 4, ramp);
  result.rect(1, 9, 30, 9, ramp, (i, j) => (j === 0 || i === 0 ? 6 : j === 5 ? 4 : i > 26 ? 4 : 5));
  rail(result, 1, 18, 30, 4, ramp);
  result.outline();
  things(result);
  return result.floorShadow(4, 27, 26, 4, 1);
}

const loaf = (thing: Surface, x: number, y: number) => {
  thing.ball(x, y, 5, 3.4, "rust", (a, b) => (a + b < -0.4 ? 5 : b > 0.4 ? 2 : 4));
  thing.line(x - 2, y - 2, x - 1, y, "bone", 5).line(x + 1, y - 2, x + 2, y, "bone", 5);
};
const apple = (thing: Surface, x: number, y: number, ramp: Paint = "ruby") =>
  thing.stamp(x, y, [".54.", "5443", "4432", ".32."], ramp);

const diningTable = () =>
  table((thing) => {
    // The cloth covers rows 9 to 21 and so hangs over the front edge, which starts at row 18. The
    // blue line in row 19 is its border.
    thing.rect(9, 9, 14, 13, "bone", (i, j) => (i === 0 ? 6 : i === 13 || j === 12 ? 3 : 5));
    thing.rect(9, 19, 14, 1, "blue", 4);
    thing.ball(16, 12, 5.5, 3, "blue", (_, b) => (b < 0 ? 5 : 3));
    // The fruit at x 15 is picked out by its position to become the green one, so moving it means
    // changing the comparison too.
    for (const [x, y] of corners("12,8 15,6 17,9")) apple(thing, x, y, x === 15 ? "leaf" : "ruby");
  });

const workTable = () =>
  table((thing) => {
    thing.rect(3, 5, 7, 5, "steel", (i, j) => (j === 0 ? 6 : i > 4 ? 2 : 4)).rect(5, 10, 3, 6, "steel", 2);
    thing.poly(corners("13,15 26,8 27,12 15,17"), "steel", (_, y) => (y < 12 ? 5 : 4));
    thing.rect(25, 7, 5, 6, "rust", (i, j) => (i === 0 || j === 0 ? 5 : 3)).rect(27, 9, 1, 2, "night", 1);
    for (const [x, y] of corners("12,11 17,10 20,15 12,16")) thing.stamp(x, y, ["65", ".4"], "wheat");
  }, "wood");

const foodTable = () =>
  table((thing) => {
    loaf(thing, 7, 9);
    loaf(thing, 16, 8);
    for (const [x, y] of corners("21,8 25,8 23,5")) apple(thing, x, y);
    thing.rect(21, 12, 9, 4, "straw", (i, j) => ((i + j) % 3 ? 4 : 2));
  });

const meetingTable = () => {
  const result = cell();
  for (const x of [4, 19]) {
    result.rect(x, 2, 9, 8, "oak", (i, j) => (j === 0 ? 6 : i % 4 === 3 && j > 1 ? 1 : 4));
  }
  result.outline();
  // table() makes and outlines a picture of its own. Laying it over the chairs, which already have
  // their outline, puts the table in front of them.
  const board = table((thing) => {
    thing.rect(3, 10, 26, 7, "red", (i, j) => (i === 0 || j === 0 ? 5 : 3));
    thing
      .rect(8, 10, 8, 6, "bone", (i) => (i === 7 ? 3 : 6))
      .rect(10, 12, 4, 1, "bone", 2)
      .rect(10, 14, 3, 1, "bone", 2);
    thing.rect(20, 9, 4, 5, "steel", (i) => 6 - i);
  });
  return result.blit(board, 0, 0);
};

function desk(): Surface {
  const result = cell();
  // The 8 is the depth of the top and the 11 the height of the front. The front thus begins at row
  // 18, and the drawers and the dark space for the knees are placed below that row.
  box(result, 1, 10, 30, 8, 11, "wood", { base: 3 });
  result.rect(11, 20, 10, 9, "night", 1);
  for (const x of [3, 22]) {
    for (const y of [19, 24]) {
      face(result, x, y, 7, 4, "wood", 4);
      result.put(x + 3, y + 1, "gold", 5);
    }
  }
  result.outline();
  result.rect(6, 11, 9, 6, "bone", (i, j) => (i === 8 || j === 5 ? 3 : 6)).rect(8, 13, 5, 1, "bone", 2);
  result.rect(21, 9, 5, 5, "navy", (i, j) => (j === 0 ? 4 : i === 0 ? 3 : 1));
  // The quill is drawn after outline(), since a dark edge around such thin strokes would be wider
  // than the feather itself.
  result.line(23, 9, 28, 1, "bone", 6, 2).line(25, 8, 29, 2, "bone", 4);
  return result.floorShadow(2, 29, 29, 3, 1);
}

function counter(): Surface {
  const result = cell();
  box(result, 0, 11, 32, 7, 12, "oak", { base: 4 });
  for (const x of [2, 12, 22]) {
    // Dark upper and left edges with light lower and right ones make the panels look sunken, the
    // reverse of the raised table top. The doors of a cupboard use the same trick.
    result.rect(x, 21, 8, 7, "oak", (i, j) => (i === 0 || j === 0 ? 2 : i === 7 || j === 6 ? 6 : 3));
  }
  result.outline();
  result.rect(15, 4, 2, 10, "gold", (i) => (i ? 2 : 5)).rect(7, 4, 18, 2, "gold", (_, j) => (j ? 3 : 5));
  for (const x of [7, 24]) {
    result.line(x, 6, x - 3, 10, "gold", 3).line(x, 6, x + 3, 10, "gold", 3);
    result.ball(x + 0.5, 10, 4, 2, "gold", (_, b) => (b < 0 ? 5 : 2));
  }
  return result.floorShadow(1, 30, 31, 2, 1);
}

function chair(): Surface {
  const result = cell();
  for (const x of [8, 20]) post(result, x, 3, 25, 4, "oak");
  for (const y of [5, 11]) rail(result, 12, y, 8, 4, "oak");
  result.rect(8, 17, 16, 5, "red", (i, j) => (i === 0 || j === 0 ? 5 : i > 12 ? 2 : 3));
  rail(result, 8, 22, 16, 3, "oak");
  return result.outline().contact(18, 28, 10, 3);
}

function bench(): Surface {
  const result = cell();
  for (const x of [2, 26]) post(result, x, 6, 22, 4);
  for (const y of [7, 12]) rail(result, 1, y, 30, 4);
  result.rect(0, 18, 32, 5, "wood", (i, j) => (j === 0 || i === 0 ? 6 : j === 2 ? 3 : 5));
  rail(result, 0, 23, 32, 2);
  return result.outline().floorShadow(3, 27, 28, 4, 1);
}

/** Draws objects on a shelf board. `floor` is the height of its surface. */
type Fill = (thing: Surface, floor: number, board: number) => void;

/**
 * Each number in boards is the row of one board, from top to bottom. The fill also gets the index
 * of the board, which it uses to vary the contents from one board to the next.
 */
function shelves(boards: readonly number[], fill: Fill, ramp: Paint = "oak"): Surface {
  const result = cell();
  face(result, 1, 1, 30, 30, ramp, 3).rect(3, 4, 26, 25, ramp, 0);
  boards.forEach((floor, board) => {
    rail(result, 3, floor, 26, 3, ramp);
    fill(result, floor, board);
  });
  return result.outline();
}

/**
 * Each entry holds a paint, a width and a height. A height of 9 is the limit: above a board in row
 * 13 it reaches row 4, the first row inside the frame.
 */
const BOOKS: readonly (readonly [Paint, number, number])[] = [
  ["red", 3, 8],
  ["blue", 3, 9],
  ["leaf", 4, 7],
  ["bone", 2, 8],
  ["violet", 3, 9],
  ["gold", 3, 7],
  ["red", 4, 9],
  ["teal", 2, 8],
];

const books =
  (scrolls = false): Fill =>
  (thing, floor, board) => {
    // Steps of 3 through eight books visit each one before any repeats, and the board shifts the
    // start. Board 0 without scrolls begins with books 0, 3, 6 and 1 at x 4, 7, 9 and 13, and ends
    // at x 28. The first book that would not fit ends the row, even if a narrower one could
    // follow.
    let x = 4;
    for (let index = 0; x < 27; index++) {
      const [ramp, width, height] = BOOKS[(index * 3 + board * 5) % BOOKS.length]!;
      // Every third place holds two stacked scrolls instead of a book. They are 5 columns wide,
      // hence the step, and unlike a book they do not test the space that is left. On board 0 they
      // land at x 9 and 20.
      if (scrolls && (index + board) % 3 === 2) {
        for (const y of [3, 6]) thing.ball(x + 2, floor - y + 1, 2, 2, "bone", (a, b) => (a + b < 0 ? 6 : 3));
        x += 5;
      } else if (x + width < 29) {
        thing.rect(x, floor - height, width, height, ramp, (i, j) =>
          i === 0 || j === 0 ? 5 : j === 2 ? 6 : 3,
        );
        x += width;
      } else break;
    }
  };

/**
 * Seven rows high, so bottles() starts it at floor - 7 and its last row rests directly above the
 * board.
 */
const FLASK = [".44.", ".33.", ".55.", "5554", "5443", "4432", ".32."];
const bottles: Fill = (thing, floor, board) => {
  (["cyan", "ruby", "violet", "gold", "leaf"] as const).forEach((_, index, ramps) => {
    // Each board starts two colors further on: cyan comes first on board 0 and violet on board 1.
    const ramp = ramps[(index + board * 2) % ramps.length]!;
    // The cork replaces the two glass pixels in the top row of the flask, so it must be stamped
    // second.
    thing.stamp(5 + index * 5, floor - 7, FLASK, ramp).stamp(6 + index * 5, floor - 7, ["44"], "wood");
  });
};

const crockery: Fill = (thing, floor, board) => {
  // Only the first board holds plates; any further board gets jars.
  if (board === 0) {
    for (const x of [5, 13, 21]) {
      thing.ball(x + 3, floor - 4, 3.6, 4, "bone", (a, b) =>
        Math.hypot(a, b) > 0.75 ? 4 : a + b < 0 ? 6 : 5,
      );
      thing.put(x + 3, floor - 4, "blue", 4);
    }
  } else {
    for (const [x, ramp] of [
      [5, "rust"],
      [13, "blue"],
      [21, "rust"],
    ] as const) {
      thing.rect(x, floor - 7, 6, 7, ramp, (i, j) => (j === 0 ? 5 : i === 0 ? 4 : i > 3 ? 2 : 3));
      thing.rect(x + 1, floor - 8, 4, 1, "wood", 4);
    }
  }
};

/** A cupboard with two doors. With `glass`, the doors have panes. */
function doors(ramp: Paint, top: number, glass: boolean, detail: Draw = cell): Surface {
  const result = cell();
  rail(result, 2, top, 28, 4, ramp);
  // The heights shrink as top grows, so the cupboard always ends in row 30 and its doors in row
  // 27. With top 6 the doors start in row 12, with top 0 in row 6. The handles stay in row 18
  // either way.
  face(result, 3, top + 4, 26, 27 - top, ramp, 3);
  for (const x of [5, 17]) {
    result.rect(x, top + 6, 10, 22 - top, ramp, (i, j) =>
      i === 0 || j === 0 ? 1 : i === 9 || j === 21 - top ? 5 : 4,
    );
    if (glass) result.rect(x + 2, top + 8, 6, 9, "panel", (i, j) => (i + j === 6 || i + j === 7 ? 5 : 3));
  }
  for (const x of [14, 17]) result.put(x, 18, "gold", 6);
  result.rect(14, 18, 1, 3, "gold", 5).rect(17, 18, 1, 3, "gold", 5);
  for (const x of [4, 25]) result.rect(x, 30, 3, 2, ramp, 1);
  // The detail is laid on last and gets no outline. The default is an empty cell, which leaves the
  // doors plain.
  return result.outline().blit(detail(), 0, 0);
}

function stove(): Surface {
  const result = cell();
  post(result, 20, 0, 12, 5, "steel");
  // The body covers the lower end of the pipe, and the pot follows later so that it stands in
  // front of both.
  box(result, 3, 11, 26, 6, 12, "asphalt", { base: 3 });
  result
    .rect(8, 20, 11, 7, "steel", (i, j) => (i === 0 || j === 0 ? 4 : 1))
    .rect(10, 22, 7, 3, "fire", (_, j) => 4 - j);
  for (const x of [4, 25]) result.rect(x, 28, 3, 3, "steel", 2);
  drum(result, 11, 6, 5, 6, 2, "rust");
  result.ball(11, 6, 5, 2, "bone", 5);
  return result.outline().contact(17, 30, 13, 2);
}

function oilLamp(): Surface {
  const result = cell();
  post(result, 14, 14, 13, 4, "gold");
  result.ball(16, 27, 7, 3, "gold", (a, b) => (b < -0.2 ? 5 : a < 0 ? 4 : 2));
  result.poly(corners("11,2 21,2 25,14 7,14"), "bone", (x, y) => (y > 12 ? 3 : x < 13 ? 5 : x < 19 ? 6 : 4));
  return result.outline().rect(8, 13, 17, 1, "gold", 4).contact(18, 28, 9, 3);
}

function candles(): Surface {
  const result = cell();
  // The candle in the middle is higher and comes last, in front of the other two. Its x of 0 also
  // selects the other argument for fires.candle().
  for (const [x, y] of corners("-7,1 7,3 0,-5")) result.blit(fires.candle(x === 0 ? 1 : 0), x, y);
  return result;
}

function clock(): Surface {
  const result = cell().ball(16, 15, 12, 12, "oak", (a, b) => (a + b < 0 ? 5 : 2));
  result.ball(16, 15, 9, 9, "bone", 5).line(16, 15, 16, 9, "night", 1).line(16, 15, 20, 17, "night", 1);
  for (const [x, y] of corners("16,7 16,22 8,15 23,15")) result.put(x, y, "night", 2);
  return result.outline();
}

function mirror(): Surface {
  const result = cell().ball(16, 15, 10, 14, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  // The glint is a diagonal band around a + b = -0.2, slightly above and to the left of the
  // middle.
  return result.ball(16, 15, 7, 11, "steel", (a, b) => (Math.abs(a + b + 0.2) < 0.25 ? 6 : 4)).outline();
}

/**
 * Builders that need arguments sit inside arrow functions, so that each entry can be called
 * without any. Objects from the other modules are passed to small() as functions.
 */
export const FURNITURE: SmallThings = {
  Bed: small(furniture.bed),
  "Medical Cot": small(rooms.clinicBed),
  Table: diningTable,
  "Meeting Table": meetingTable,
  "Food Distribution Table": foodTable,
  "Community Soup Station": small(market.soupTable),
  Desk: desk,
  Counter: counter,
  "Work Bench": workTable,
  "Workshop Bench": workTable,
  Chair: chair,
  "Village Bench": bench,
  Shelf: () => shelves([14, 26], crockery, "wood"),
  Bookshelf: () => shelves([13, 26], books()),
  "Archive Bookcase": () => shelves([13, 26], books(true), "wood"),
  "Potion Shelf": () => shelves([13, 26], bottles),
  Cabinet: () => doors("oak", 6, true),
  Wardrobe: () => doors("wood", 0, false, () => cell().stamp(12, 1, ["..4554..", ".445544."], "gold")),
  "Field Clinic Cabinet": () =>
    doors("plaster", 3, false, () =>
      cell()
        .stamp(7, 11, [".44.", "4444", "4443", ".33."], "ruby")
        .stamp(20, 11, [".44.", "4444", "4443", ".33."], "ruby"),
    ),
  Stove: stove,
  Fireplace: small(() => fires.hearth(2)),
  "Storage Chest": small(() => containers.chest()),
  Rug: small(rooms.roundRug),
  Lamp: oilLamp,
  Candles: candles,
  Clock: clock,
  Mirror: mirror,
};
