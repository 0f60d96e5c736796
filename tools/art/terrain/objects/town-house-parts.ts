/*
 * Supplies the building blocks from which a house front is put together. `house` makes an empty
 * front and runs the given steps on it in order, so the wall has to come first and details after
 * it. The wall makers take a paint and return such a step, while the other parts paint directly on
 * the front they are given. Door and shop window sit at fixed places that fit beside each other.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { brickTone } from "../wall-fronts";
import { glass } from "../wall-openings";

/** Parts of terraced houses. Each house is two map cells wide and three high, with its door on the left. */

export const WIDTH = 64;
export const HEIGHT = 96;
/** The top of the ground floor, below the sign board. */
export const GROUND_FLOOR = 56;
/**
 * With its frame the door fills x 2 to 29, and the frame of `DISPLAY` starts at x 30. Moving or
 * widening one of them means adjusting the other.
 */
const DOOR = { x: 5, width: 22, height: 36 };
const DISPLAY = { x: 32, y: 60, width: 28, height: 25 };

type Draw = (house: Surface) => void;

export const bricks =
  (paint: Paint): Draw =>
  (house) =>
    house.rect(0, 0, WIDTH, HEIGHT, paint, (x, y) => brickTone(x, y, 3));

/** Smooth plaster with corner stones and streaks of rain. */
export const render =
  (paint: Paint): Draw =>
  (house) => {
    // Each band of nine rows has its streak in a different column. For y 9 to 17 the band adds 23,
    // and x 49 gives 343 + 23 = 366 = 6 * 61, so the streak is there.
    house.rect(0, 0, WIDTH, HEIGHT, paint, (x, y) => ((x * 7 + Math.floor(y / 9) * 23) % 61 === 0 ? 3 : 4));
    for (const x of [0, WIDTH - 5])
      house.rect(x, 0, 5, HEIGHT, paint, (i, j) => (j % 8 === 7 || (x > 0 && i === 0) ? 2 : i === 4 ? 3 : 5));
  };

export const concrete =
  (paint: Paint): Draw =>
  (house) =>
    house.rect(0, 0, WIDTH, HEIGHT, paint, (x, y) =>
      x % 32 === 31 || y % 24 === 23 ? 2 : x % 32 === 0 ? 5 : 4,
    );

/** A ledge with a shadow below it, as wide as the house. */
export function ledge(house: Surface, y: number, height: number, paint: Paint): void {
  // The first matching test wins. A height of 7 gives the tones 6, 4, 4, 4, 3, 3, 1.
  house.rect(0, y, WIDTH, height, paint, (_, j) =>
    j === 0 ? 6 : j === height - 1 ? 1 : j < height / 2 ? 4 : 3,
  );
  // This darkens what is already painted, so the wall must exist before the ledge.
  house.shade(0, y + height, WIDTH, 2, -1);
}

/**
 * Width and height measure the opening alone. Lintel and sill reach 3 pixels further on each side,
 * 5 rows above and 4 rows below.
 */
interface SashOptions {
  readonly width?: number;
  readonly height?: number;
  readonly isLit?: boolean;
  readonly curtain?: Paint;
}

/** A window of two panes above each other, under a lintel. */
export function sash(
  house: Surface,
  x: number,
  y: number,
  { width = 16, height = 22, isLit = false, curtain }: SashOptions = {},
): void {
  house.rect(x - 3, y - 5, width + 6, 4, "pave", (_, j) => [6, 5, 4, 2][j]);
  house.rect(x - 1, y - 1, width + 2, height + 2, "bone", (i, j) => (i === 0 || j === 0 ? 6 : 4));
  if (isLit) house.rect(x + 1, y + 1, width - 2, height - 2, "gold", (_, j) => (j < 2 ? 3 : 5));
  else glass(house, x + 1, y + 1, width - 2, height - 2, "panel");
  // Curtains go over the pane but under the middle bar, which is painted next.
  if (curtain) {
    for (const left of [x + 1, x + width - 5])
      house.rect(left, y + 1, 4, height - 2, curtain, (i, j) => (j < 2 ? 2 : i % 2 ? 3 : 4));
  }
  house.rect(x, y + height / 2 - 1, width, 2, "bone", (_, j) => (j ? 3 : 6));
  house.rect(x - 3, y + height + 1, width + 6, 3, "pave", (_, j) => [6, 4, 1][j]);
}

/** The sign board above a shop, with a picture and some writing. */
export function fascia(
  house: Surface,
  paint: Paint,
  trade: readonly string[],
  writing: readonly number[],
  { y = GROUND_FLOOR - 12, left = 22 } = {},
): void {
  // The last two rows are tested before the side edges, so the shadow runs the full width.
  house.rect(0, y, WIDTH, 13, paint, (i, j) =>
    j === 0 ? 6 : j === 12 ? 0 : j === 11 ? 1 : i === 0 ? 5 : i === WIDTH - 1 ? 1 : j === 1 ? 4 : 3,
  );
  house.stamp(7, y + 3, trade, "bone");
  // Each number in `writing` is the width of one mock letter, followed by a gap of 2. From x 22,
  // the widths 5, 4, 5, 3, 5 start at 22, 29, 35, 42 and 47. Nothing wraps, so the sum has to fit
  // the board.
  let x = left;
  for (const width of writing) {
    house.rect(x, y + 4, width, 5, "bone", (i, j) =>
      i === 0 || j === 0 || (i === width - 1 && j !== 2) || (j === 4 && width > 3) ? 6 : null,
    );
    x += width + 2;
  }
}

interface ShopDoorOptions {
  readonly paint: Paint;
  readonly isGlazed?: boolean;
}

export function streetDoor(house: Surface, { paint, isGlazed = true }: ShopDoorOptions): void {
  const { x, width, height } = DOOR;
  // The door stands on a step of 3 rows: 96 - 3 - 36 = 57.
  const y = HEIGHT - 3 - height;
  house.rect(x - 3, y - 2, width + 6, height + 2, paint, (i, j) =>
    i === 0 || j === 0 ? 6 : i > width + 3 ? 1 : 4,
  );
  house.rect(x, y, width, height, paint, (i, j) => (i === 0 || j === 0 ? 1 : i === width - 1 ? 5 : 3));
  if (isGlazed) {
    glass(house, x + 4, y + 4, width - 8, height - 13, "panel");
    house
      .rect(x + 7, y + 9, 9, 6, "bone", (i, j) => (j === 0 || i === 0 ? 6 : 5))
      .rect(x + 9, y + 11, 5, 1, "ruby", 3);
  } else {
    house.rect(x + 4, y + 4, width - 8, 7, "gold", (i, j) => (j === 0 ? 3 : (i + 1) % 5 === 0 ? 2 : 5));
    for (const [left, top] of corners("4,14 12,14 4,24 12,24"))
      house.rect(x + left, y + top, 6, 8, paint, (i, j) =>
        i === 0 || j === 0 ? 1 : i === 5 || j === 7 ? 5 : 2,
      );
  }
  house.rect(x + width - 4, y + 18, 2, 4, "gold", (_, j) => 6 - j);
  house.rect(x - 4, HEIGHT - 3, width + 8, 3, "pave", (_, j) => [6, 4, 1][j]);
}

/** A shop window on a paneled base. The positions of `goods` are relative to its top left corner. */
export function display(house: Surface, frame: Paint, goods: (goods: Surface) => void): void {
  const { x, y, width, height } = DISPLAY;
  house.rect(x - 2, y - 3, width + 4, HEIGHT - y + 3, frame, (i, j) =>
    i === 0 || j === 0 ? 5 : i === width + 3 ? 1 : 3,
  );
  // A separate surface lets `goods` count from the window's corner. The goods go between the
  // background and the slanting shine, which therefore lies over them.
  const window = new Surface(width, height);
  window.rect(0, 0, width, height, "gold", (_, j) => (j < 3 ? 1 : j < 6 ? 3 : 4));
  goods(window);
  for (let step = 0; step < 9; step++) window.shade(width - 9 - step, step * 2, 4, 2, 1);
  house.blit(window, x, y);
  house.rect(x, y + height, width, 2, frame, (_, j) => 6 - j * 2);
  house.rect(x + 2, HEIGHT - 7, width - 4, 4, frame, (i, j) => (i === 0 || j === 0 ? 1 : 2));
  house.rect(0, HEIGHT - 2, WIDTH, 2, "pave", (_, j) => (j ? 1 : 3));
}

export function house(...parts: readonly Draw[]): Surface {
  const result = new Surface(WIDTH, HEIGHT);
  for (const draw of parts) draw(result);
  return result;
}

/** A slate roof that ends at the eaves. */
export function slates(house: Surface, height: number): void {
  house.rect(0, 0, WIDTH, height, "slab", (x, y) => {
    const row = Math.floor(y / 5);
    return y % 5 === 4 || (x + row * 4) % 8 === 7 ? 1 : y % 5 === 0 ? 4 : 3;
  });
  house.rect(0, height, WIDTH, 3, "bone", (_, j) => [6, 4, 1][j]);
}

/** The gable of a house between the roofs behind it. */
export function gable(house: Surface, height: number, trim: Paint): void {
  const middle = WIDTH / 2;
  for (let y = 0; y < height; y++) {
    // Half the width of the wall grows from 7 at the top to almost 32. With a height of 20, row 10
    // gives 7 + 13 = 20. Only the roofs outside it and the trim are painted, so the wall between
    // them stays.
    const half = 7 + Math.round((y * (middle - 7)) / height);
    for (const x of [0, middle + half])
      house.rect(x, y, middle - half, 1, "slab", (i) =>
        y % 5 === 4 || hashUnit(i >> 3, y, 2) < 0.1 ? 1 : 2,
      );
    for (const [x, level] of [
      [middle - half, 6],
      [middle + half - 3, 3],
    ] as const)
      house.rect(x, y, 3, 1, trim, level);
  }
}

/** Stone steps up to a door at waist height, `width` pixels wide. */
export function frontSteps(house: Surface, x: number, width: number): void {
  // Four steps of 8 rows from y 64 end exactly at `HEIGHT`.
  const rise = 8;
  for (let step = 0; step < 4; step++) {
    house.rect(x, 64 + step * rise, width, rise, "pave", (i, j) =>
      j === 0 ? 6 : j < 4 ? 5 : j === rise - 1 ? 1 : i % 31 === 30 ? 2 : 3,
    );
  }
}
