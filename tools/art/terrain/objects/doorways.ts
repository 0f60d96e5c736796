/*
 * Builds doors from two interchangeable parts: a function that draws the frame and one that draws
 * the leaf. `doorway` runs them in a fixed order on a new surface, with a dark opening between
 * them. Frames read the shared `OPENING`, while leaves receive it as an argument. The functions
 * that take paints only return such a drawing function, and nothing is drawn until `doorway` calls
 * it. `boardedUpDoor` goes one step further and rebuilds a finished door into a lower one.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { stones } from "./facade";

/** Doors of two by three map cells: a frame in the wall, and a door for each building style. */

interface Opening {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/**
 * Centred in 64 pixels, with 13 on each side. It ends at row 93, two rows above the lower edge of
 * the surface.
 */
const OPENING: Opening = { x: 13, y: 38, width: 38, height: 56 };

type DrawFrame = (door: Surface) => void;
type DrawLeaf = (door: Surface, opening: Opening) => void;

/**
 * The frame comes first, as it may fill the whole area of the opening, which is then painted dark.
 * The leaf follows and may leave parts of the darkness visible or draw on the lintel. The outline
 * comes after both, so it takes in the finished shape.
 */
export function doorway(frame: DrawFrame, leaf: DrawLeaf): Surface {
  const result = new Surface(64, 96);
  frame(result);
  const { x, y, width, height } = OPENING;
  result.rect(x, y, width, height, "night", 0);
  leaf(result, OPENING);
  result.outline();
  // The lintel casts a shadow on the door.
  return result.shade(x, y, width, 3, -1);
}

/** Posts and a lintel of one material. */
export const plainFrame =
  (paint: Paint, head = 8): DrawFrame =>
  (door) => {
    const { x, y, width, height } = OPENING;
    // One solid area, 7 pixels wider than the opening on each side. `doorway` paints the opening
    // over its middle, which leaves the posts and the head.
    door.rect(x - 7, y - head, width + 14, height + head, paint, (i, j) =>
      i === 0 || j === 0 ? 5 : i > width + 8 ? 2 : 4,
    );
    door.rect(x - 9, y - head - 3, width + 18, 4, paint, (_, j) => [6, 5, 3, 1][j]);
  };

/** A frame of bricks or stone blocks. */
export const masonryFrame =
  (paint: Paint): DrawFrame =>
  (door) => {
    const { x, y, width } = OPENING;
    // The 70 rows are the 14 above the opening plus its height of 56, so they have to change
    // together with `OPENING`.
    stones(door, x - 10, y - 14, width + 20, 70, paint, 6, { width: 10, height: 5 });
    door.rect(x - 4, y - 7, width + 8, 7, "slab", (i, j) =>
      j === 0 ? 6 : i % 9 === 8 ? 2 : j === 6 ? 1 : 4,
    );
    door.shade(x + width + 5, y - 14, 5, 70, -1);
  };

/**
 * Row 28 lies in the bar between the upper and lower panels of `paintedLeaf`, which end at 25 and
 * start again at 32.
 */
const handle = (door: Surface, { x, y, width }: Opening) =>
  door.stamp(x + width - 7, y + 28, ["54", "43", "32"], "steel");

export const paintedLeaf =
  (paint: Paint): DrawLeaf =>
  (door, opening) => {
    const { x, y, width, height } = opening;
    door.rect(x + 1, y + 1, width - 2, height - 1, paint, (i, j) =>
      i === 0 || j === 0 ? 5 : i === width - 3 ? 1 : 3,
    );
    for (const [left, top, panelHeight] of [
      [6, 6, 20],
      [21, 6, 20],
      [6, 32, 18],
      [21, 32, 18],
    ] as const) {
      // Dark at the top left and light at the bottom right, the reverse of the leaf's own edge, so
      // the panels look sunken.
      door.rect(x + left, y + top, 11, panelHeight, paint, (i, j) =>
        i === 0 || j === 0 ? 1 : i === 10 || j === panelHeight - 1 ? 5 : 2,
      );
    }
    handle(door, opening);
  };

/** A glass double door with a metal frame, for shops. */
export const glassLeaves =
  (paint: Paint, sign: Paint = "leaf"): DrawLeaf =>
  (door, { x, y, width, height }) => {
    // `width` has to be even, or the two leaves would not start on whole pixels.
    const half = width / 2;
    for (const left of [0, half]) {
      door.rect(x + left, y, half, height, paint, (i, j) =>
        i === 0 || j === 0 ? 5 : i === half - 1 ? 1 : 3,
      );
      door.rect(x + left + 3, y + 4, half - 6, height - 14, "panel", (i, j) => {
        // Adding `left` continues the diagonal reflections from one pane to the other, as if both
        // mirrored the same sky.
        const stripe = (i + j + left) % 24;
        return j < 2 ? 1 : stripe < 5 || stripe === 8 ? 5 : 3;
      });
    }
    door.rect(x + half - 4, y + 24, 2, 12, "steel", 5).rect(x + half + 2, y + 24, 2, 12, "steel", 4);
    door.rect(x + 5, y + 10, 10, 6, sign, (_, j) => (j === 0 ? 5 : 4)).rect(x + 7, y + 12, 6, 2, "bone", 6);
  };

export const pushBarLeaf =
  (paint: Paint, sign: Paint): DrawLeaf =>
  (door, { x, y, width, height }) => {
    door.rect(x + 1, y + 1, width - 2, height - 1, paint, (i, j) =>
      i === 0 || j === 0 ? 5 : i > width - 6 ? 2 : 3,
    );
    door.rect(x + 13, y + 8, 12, 12, "panel", (i, j) => (i === 0 || j === 0 ? 0 : (i + j) % 9 < 3 ? 4 : 2));
    door.rect(x + 4, y + 30, width - 8, 4, "steel", (_, j) => [6, 4, 3, 1][j]);
    door.rect(x + 1, y + height - 10, width - 2, 9, "steel", (_, j) => (j === 0 ? 5 : 3));
    // The sign lies above the opening, on the lintel, and relies on the frame being drawn before
    // the leaf.
    door.rect(x + 9, y - 7, 20, 6, sign, (i, j) => (j === 0 ? 5 : i > 3 && i < 15 && j === 3 ? 6 : 3));
  };

/** A door patched with boards and sheet metal. */
export const scrapLeaf =
  (paint: Paint, isSagging = false): DrawLeaf =>
  (door, { x, y, width, height }) => {
    // A sagging door drops 0.13 rows per column, about 5 rows over its whole width, and starts
    // lower, so darkness shows above it.
    const lean = isSagging ? 0.13 : 0;
    const top = isSagging ? 6 : 1;
    for (let i = 0; i < width - 2; i++) {
      const board = Math.floor(i / 7);
      // The random part depends on the board, not on the column, so all 7 columns of a board are
      // cut at the same height. For a sagging door, column 20 belongs to board 2 and starts at 6 +
      // 3 plus that part.
      const start = top + Math.round(i * lean) + Math.floor(hashUnit(board, 2, 3) * 3);
      const level = i % 7 === 6 ? 1 : i % 7 === 0 ? 5 : hashUnit(board, 1, 4) < 0.35 ? 2 : 3;
      for (let j = start; j < height; j++) door.put(x + 1 + i, y + j, paint, level);
    }
    for (const band of [14, 42]) {
      // Drawn column by column so that the bands follow the slope of the boards.
      for (let i = 0; i < width - 2; i++)
        door.rect(x + 1 + i, y + band + Math.round(i * lean), 1, 4, "rust", (_, j) => [5, 4, 2, 1][j]);
    }
    // The metal patch is a straight rectangle, so only a door that hangs level gets it.
    if (!isSagging) {
      door.rect(x + 8, y + 22, 18, 14, "steel", (i, j) => (j === 0 ? 5 : j === 13 ? 0 : [4, 3, 2, 3][i % 4]));
      for (const [i, j] of corners("9,23 24,23 9,34 24,34")) door.put(x + i, y + j, "steel", 6);
    }
    door.rect(x + width - 8, y + 30, 3, 5, "steel", (i) => 5 - i * 2);
  };

/** A low door in a ruin, closed with boards. */
export function boardedUpDoor(paint: Paint, wall: Paint): Surface {
  // Rows 0 to 53 move down by 12 and rows 66 to 95 stay in place, which leaves out the 12 rows
  // between. The foot of the door keeps its position, and the opening shrinks from 56 to 44 rows.
  const whole = doorway(masonryFrame(wall), scrapLeaf(paint, true));
  const low = new Surface(64, 96)
    .blit(whole.crop(0, 0, 64, 54), 0, 12)
    .blit(whole.crop(0, 66, 64, 30), 0, 66);
  // The boards have their own surface so that they are outlined separately from the door behind
  // them. The nails are added after that outline.
  const boards = new Surface(64, 96)
    .poly(corners("8,56 55,66 55,73 8,63"), "straw", (x, y) => ((x + y * 2) % 17 === 0 ? 2 : 4))
    .poly(corners("8,82 55,72 55,79 8,89"), "straw", (x, y) => ((x * 2 + y) % 19 === 0 ? 2 : 4))
    .outline();
  for (const [x, y] of corners("11,60 51,69 11,84 51,76")) boards.put(x, y, "steel", 6);
  return low.blit(boards, 0, 0);
}

/** Iron bars in front of darkness. */
export const barredLeaf =
  (paint: Paint): DrawLeaf =>
  (door, { x, y, width, height }) => {
    // Six bars of 3 pixels with gaps of 3, through which the dark opening from `doorway` stays
    // visible. The crossbars come afterwards and lie in front.
    for (let i = 1; i < width - 2; i += 6)
      door.rect(x + i, y, 3, height, paint, (across) => [5, 3, 1][across]);
    for (const j of [4, 26, 48]) door.rect(x, y + j, width, 4, paint, (_, row) => [6, 4, 3, 1][row]);
    door.rect(x + width - 13, y + 22, 9, 12, paint, (i, j) =>
      i === 0 || j === 0 ? 6 : i === 8 || j === 11 ? 1 : 4,
    );
    door.rect(x + width - 9, y + 27, 2, 4, "night", 0);
  };

interface SlidingOptions {
  readonly light: Paint;
  /** A band of warning stripes across the middle. */
  readonly stripes?: Paint;
  /**
   * A window across the joint of the two plates. Without it, the plates have none.
   */
  readonly pane?: Paint;
  /** Whether the door is welded shut. */
  readonly isWelded?: boolean;
}

/** Two sliding plates that meet in the middle, with a light above. */
export const slidingLeaves =
  (paint: Paint, { light, stripes, pane, isWelded = false }: SlidingOptions): DrawLeaf =>
  (door, { x, y, width, height }) => {
    const half = width / 2;
    for (const left of [0, half]) {
      door.rect(x + left, y, half, height, paint, (i, j) => {
        if (i === 0) return 5;
        if (i === half - 1) return 1;
        return j % 19 === 18 ? 1 : j % 19 === 0 ? 4 : 3;
      });
      // The fields are 19 rows apart, like the seams of the plates, so each lies inside one
      // section.
      for (const j of [5, 24, 43])
        door.rect(x + left + 4, y + j, half - 8, 8, paint, (i, row) =>
          row === 0 || i === 0 ? 1 : row === 7 ? 5 : 2,
        );
    }
    if (pane)
      door.rect(x + 9, y + 8, 20, 12, pane, (i, j) => (i === 0 || j === 0 ? 0 : (i + j) % 11 < 3 ? 5 : 2));
    if (stripes) {
      // Two passes share one diagonal pattern: each returns null where the other paints. Both
      // conditions have to stay the same, or gaps and overlaps appear.
      door.rect(x, y + 34, width, 8, stripes, (i, j) => ((i + j) % 10 < 5 ? (j === 0 ? 5 : 4) : null));
      door.rect(x, y + 34, width, 8, "night", (i, j) => ((i + j) % 10 < 5 ? null : 1));
    }
    if (isWelded) {
      // Two crossing weld seams: one runs from row 10 down to 44, the other from 46 up to 12. The
      // thin light line over the thick dark one leaves a dark rim.
      for (const tilt of [1, -1]) {
        const from = tilt > 0 ? y + 10 : y + 46;
        door
          .line(x + 2, from, x + width - 4, from + tilt * 34, "rust", 2, 4)
          .line(x + 2, from, x + width - 4, from + tilt * 34, "rust", 4, 2);
      }
    }
    door.rect(x + 8, y - 6, width - 16, 4, light, (i, j) =>
      i === 0 || i === width - 17 ? 2 : j === 0 ? 5 : j === 3 ? 3 : 6,
    );
  };
