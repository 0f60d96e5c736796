/*
 * Builds square textures of two by two cells for things set into or over walls. Apart from the two
 * roofs, each texture comes from a callback that openings() runs once per cell with an index from
 * 0 to 3, where an odd index is the right column and an index of 2 or more the lower row. The
 * callbacks paint in layers from back to front, so the order of their calls decides what stays
 * visible: wall or backing first, then glass or goods, then frames, clamps and gleams. Window
 * variants first copy the real wall tile for the same index, which keeps the wall pattern aligned.
 */
import { NEIGHBOUR_BITS } from "@halvane/shared/maps/terrain/autotile-masks";
import type { Paint } from "../drawing/paints";
import { plain, SIDE } from "./materials";
import { shingle, thatch } from "./objects/facade";
import { hashUnit } from "./scatter";
import { Surface } from "./surface";
import { TILE } from "./tile-size";
import { type WallLook, wallTile } from "./wall-tiles";

/**
 * Parts of a wall that aren't wall tiles: windows, shop fronts, pipes. Each fills its cell and continues in the cells
 * beside it. As with grounds, the pattern repeats every two cells.
 */
type DrawOpening = (opening: Surface, index: number) => void;

/**
 * Draws each cell on its own surface, so a callback works with coordinates from 0 to TILE - 1
 * wherever its cell ends up. Index 3, for example, is copied to x = TILE, y = TILE.
 */
function openings(draw: DrawOpening): Surface {
  const result = new Surface(SIDE, SIDE, true);
  for (let index = 0; index < 4; index++) {
    const opening = new Surface(TILE, TILE);
    draw(opening, index);
    result.blit(opening, (index % 2) * TILE, Math.floor(index / 2) * TILE);
  }
  return result;
}

/**
 * The bits for the south are left out on purpose. With this mask, wallTile() finds a wall behind
 * and on both sides but none below, so it starts the front at row 0 and takes the foot texture.
 * Adding S would select other parts of the wall.
 */
const { NW, N, NE, W, E } = NEIGHBOUR_BITS;

/** The wall itself, so that its edge and skirting board continue below a window. */
const wallAround = (opening: Surface, wall: WallLook, index: number) =>
  opening.blit(wallTile(NW | N | NE | W | E, index, wall), 0, 0);

/** Glass with diagonal reflections of the sky. */
export const glass = (thing: Surface, x: number, y: number, width: number, height: number, paint: Paint) =>
  thing.rect(x, y, width, height, paint, (i, j) => {
    // The sum is constant along a diagonal, so the stripes move one pixel to the left per row. In
    // row 2, columns 4 to 7 and 10 to 11 are light.
    const stripe = (i + j) % 22;
    if (j < 2) return 1;
    return stripe > 5 && stripe < 10 ? 4 : stripe === 12 || stripe === 13 ? 4 : 2;
  });

/**
 * Both cuts have ten rows. Stamped at row 15, they end at row 24, just above the wooden base in
 * row 25.
 */
const DRESS = [".5.5.", ".4.4.", ".444.", "..4..", ".444.", ".443.", "44433", "44433", "44333", "44333"];
const COAT = [".555.", "44443", "44x43", "44x43", "44x43", "44x43", ".4x3.", ".443.", ".4.3.", ".4.3."];

/** Goods in a shop window with warm light: clothes, cakes, books, flowers. Their base is at row 26. */
const SHOP_GOODS: readonly ((front: Surface) => void)[] = [
  (front) => {
    for (const [x, paint, cut] of [
      [4, "ruby", DRESS],
      [13, "blue", COAT],
      [22, "violet", DRESS],
    ] as const) {
      front.rect(x + 1, 13, 3, 3, "bone", 5).stamp(x, 15, cut, paint, { x: ["bone", 6] });
      front.rect(x, 25, 6, 1, "wood", 2);
    }
  },
  (front) => {
    front.rect(1, 18, 30, 2, "wood", (_, j) => 5 - j * 3);
    for (const x of [3, 12, 21])
      front.ball(x + 4, 16, 4.4, 2.8, "rust", (a, b) => (a + b < -0.4 ? 6 : b > 0.4 ? 2 : 4));
    for (const [x, paint] of [
      [3, "pink"],
      [12, "bone"],
      [21, "leaf"],
    ] as const)
      front.rect(x, 22, 8, 4, paint, (i, j) => (j === 0 ? 6 : i > 5 ? 2 : 4)).put(x + 4, 21, "ruby", 4);
  },
  (front) => {
    const spines: readonly Paint[] = ["ruby", "blue", "leaf", "gold", "plum", "teal", "ember"];
    for (const [shelf, y] of [18, 26].entries()) {
      front.rect(1, y, 30, 1, "wood", 3);
      for (let book = 0; book < 9; book++) {
        // A hash from 0 up to 1 gives 5 to 7 rows. On the lower shelf at row 26, a book of 7
        // starts at row 19, right below the upper shelf in row 18. A taller one would cover that
        // shelf.
        const height = 5 + Math.floor(hashUnit(book, shelf, 7) * 3);
        // Steps of 3 through seven colors repeat only after seven books, so neighbors always
        // differ. The shelf number shifts the sequence by two.
        const paint = spines[(book * 3 + shelf * 2) % spines.length]!;
        if (book !== 5) front.rect(2 + book * 3, y - height, 3, height, paint, (i) => [5, 3, 1][i]);
      }
    }
  },
  (front) => {
    for (const [x, paint, pot] of [
      [2, "pink", "teal"],
      [12, "gold", "rust"],
      [22, "ruby", "bone"],
    ] as const) {
      front.rect(x + 1, 21, 6, 5, pot, (i, j) => (j === 0 ? 5 : i > 3 ? 2 : 4));
      front.ball(x + 4, 16.5, 5, 4.6, "leaf", (a, b) => (a + b < -0.3 ? 5 : 3));
      front.stamp(x, 13, ["..5..5.", "5.....4", "..5.5..", ".....4."], paint);
    }
  },
];

/**
 * A shop window below a sign board, between two thin posts. Several cells in a row look like one wide window with
 * different goods.
 */
export const shopFront = (paint: Paint, trim: Paint = "bone") =>
  openings((front, index) => {
    front.rect(0, 0, TILE, 9, paint, (_, j) => [6, 4, 3, 3, 3, 3, 3, 1, 0][j]);
    let left = 5 + (index % 2) * 3;
    // Letters start at column 23 at the latest and are at most 5 wide, so the last one ends by
    // column 27, inside the cell.
    for (let letter = 0; left < 24; letter++) {
      const width = 3 + Math.floor(hashUnit(index, letter, 2) * 3);
      front.rect(left, 2, width, 4, trim, (i, j) =>
        i === 0 || j === 0 || (j === 3 && width > 3) ? 6 : null,
      );
      left += width + 2;
    }
    front.rect(0, 9, TILE, 18, "gold", (_, j) => (j === 0 ? 1 : j < 3 ? 3 : 4));
    SHOP_GOODS[index]!(front);
    // The gleam comes after the goods so that it lies over them, as on glass in front.
    for (let step = 0; step < 8; step++) front.shade(21 - step, 10 + step * 2, 4, 2, 1);
    front.rect(0, 9, 1, 18, paint, 5).rect(TILE - 1, 9, 1, 18, paint, 1);
    front.rect(0, 27, TILE, 5, paint, (_, j) => [6, 3, 3, 2, 0][j]);
  });

interface WindowOptions {
  readonly frame?: Paint;
  readonly pane?: Paint;
  readonly curtain?: Paint;
  /** Height of the lower edge of the glass. */
  readonly sill?: number;
}

/** Wide windows with a sill. Every second one has curtains. */
export const wallWindow = (
  wall: WallLook,
  { frame = "cream", pane = "panel", curtain = "rose", sill = 23 }: WindowOptions = {},
) =>
  openings((front, index) => {
    wallAround(front, wall, index);
    // The parts depend on each other through the sill. With 23, the frame fills rows 2 to 23, the
    // glass rows 4 to 21 and the sill rows 23 to 26, covering the last row of the frame. A value
    // above 28 would push the sill out of the cell.
    front.rect(3, 2, 26, sill - 1, frame, (i, j) => (i === 0 || j === 0 ? 5 : i === 25 ? 2 : 4));
    glass(front, 5, 4, 22, sill - 5, pane);
    if (index % 2) {
      for (const x of [5, 21])
        front.rect(x, 4, 6, sill - 5, curtain, (i, j) => (j === 0 ? 1 : [4, 5, 3, 4, 3, 2][i]));
    }
    front.rect(15, 4, 2, sill - 5, frame, (i) => (i ? 3 : 5));
    front.rect(1, sill, 30, 4, frame, (_, j) => [5, 4, 2, 0][j]);
  });

export const glassWall = (paint: Paint, frame: Paint = "steel") =>
  openings((front) => {
    glass(front, 0, 0, TILE, TILE, paint);
    front
      .rect(0, 0, TILE, 3, frame, (_, j) => [5, 3, 1][j])
      .rect(0, 28, TILE, 4, frame, (_, j) => [5, 3, 2, 0][j]);
    front.rect(0, 0, 2, TILE, frame, (i) => (i ? 2 : 5)).rect(0, 14, TILE, 2, paint, 5);
  });

export const boardedWindow = (paint: Paint, wall: WallLook) =>
  openings((front, index) => {
    wallAround(front, wall, index).rect(3, 3, 26, 22, "night", 0);
    [4, 10, 16, 21].forEach((y, board) => {
      const tilt = [0, 1, -1, 0][(board + index) % 4]!;
      for (let x = 1; x < 31; x++) {
        // A tilt of 1 lowers the right end by two pixels, and -1 raises it by two. Where tilted
        // boards meet, the later one covers the earlier.
        const top = y + Math.round((x / 31) * tilt * 2);
        front.rect(x, top, 1, 5, paint, (_, j) =>
          j === 0 ? 5 : j === 4 ? 0 : (x + board * 5) % 13 === 0 ? 2 : 4 - (x > 27 ? 1 : 0),
        );
      }
      front.put(4, y + 2, "steel", 5);
      // One pixel of tilt is enough to keep this nail on its board: with a tilt of 1, the board
      // covers y + 2 to y + 6 here, and the nail is at y + 3.
      front.put(27, y + 2 + tilt, "steel", 5);
    });
  });

/** A view into space through thick glass in a metal frame. */
export const viewport = (space: Surface, frame: Paint) =>
  openings((front, index) => {
    front.rect(0, 0, TILE, TILE, frame, (_, j) => (j === 0 ? 5 : j > 28 ? 31 - j : j > 25 ? 4 : 3));
    front.rect(0, 4, TILE, 20, "night", 0);
    // Each index shows another part of the space picture. Index 3 reads columns 32 to 63 and rows
    // 26 to 43, the farthest that any cell reaches.
    for (let y = 5; y < 23; y++)
      for (let x = 0; x < TILE; x++) front.putFrom(x, y, space, x + (index % 2) * TILE, y + index * 7);
    front.rect(0, 23, TILE, 2, frame, (_, j) => 5 - j);
    front.rect(0, 4, 2, 20, frame, (i) => (i ? 2 : 5));
    for (let step = 0; step < 6; step++) front.rect(20 - step, 7 + step * 2, 3, 1, "steel", 2);
  });

/** Pipes and cables along a wall. */
export const conduits = (paint: Paint, accent: Paint) =>
  openings((front, index) => {
    front.rect(0, 0, TILE, TILE, paint, (_, j) => (j === 0 ? 4 : 2));
    for (const [y, height, run] of [
      [3, 8, paint],
      [13, 4, accent],
      [18, 3, "steel"],
      [23, 6, paint],
    ] as const) {
      // Tones run from a bright upper edge to a dark lower one. A height of 8 gives 4, 5, 3, 3, 3,
      // 2, 2, 0, and a height of 3 just 4, 5, 0.
      front.rect(0, y, TILE, height, run, (_, j) =>
        j === 0 ? 4 : j === 1 ? 5 : j === height - 1 ? 0 : j > height / 2 ? 2 : 3,
      );
    }
    const clamp = index % 2 ? 20 : 8;
    front.rect(clamp, 1, 5, 30, "steel", (i, j) => (i === 0 ? 4 : i === 4 ? 0 : j % 9 === 3 ? 4 : 2));
  });

/**
 * Roofs need no separate cells, so one pass over the whole square sets the pattern.
 */
export const tiledRoof = (paint: Paint) =>
  plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, (x, y) => shingle(x % SIDE, y, 3, 2));

export const thatchedRoof = (paint: Paint) => plain(paint, 3).rect(0, 0, SIDE, SIDE, paint, thatch);
