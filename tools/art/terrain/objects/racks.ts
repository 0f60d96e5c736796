/*
 * Paints storage furniture into 64 by 96 surfaces, from back to front. `goods` turns names and
 * paints into a filler, and `rack` calls that filler once per board with one generator shared by
 * the whole rack. `cabinet` stands apart: it has closed fronts with handles and uses no random
 * numbers.
 */
import type { Paint } from "../../drawing/paints";
import { createRandom } from "../../drawing/random";
import { Surface } from "../surface";
import { box } from "./shapes";

/** Shelves, cupboards and racks of two by three map cells, with their goods. */

/** Fills one shelf board. `y` is its surface, `height` the space above it. */
type FillBoard = (
  rack: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  random: () => number,
) => void;

/**
 * `x` is the left edge and `y` the row just below the goods, so drawing goes upward. `width` is
 * the room taken on the board, which for box, jar and bottle includes an empty column.
 */
type Goods = Readonly<{ width: number; draw: (rack: Surface, x: number, y: number, paint: Paint) => void }>;

const GOODS = {
  can: {
    width: 6,
    draw: (rack, x, y, paint) => {
      rack
        .rect(x, y - 8, 6, 8, paint, (i) => [5, 4, 4, 3, 2, 1][i])
        .rect(x, y - 9, 6, 2, "steel", (_, j) => 6 - j * 2);
      rack.rect(x, y - 5, 6, 2, "bone", (i) => (i > 3 ? 3 : 5));
    },
  },
  box: {
    width: 10,
    draw: (rack, x, y, paint) => {
      rack.rect(x, y - 10, 9, 10, paint, (i, j) => (j === 0 || i === 0 ? 5 : i === 8 ? 1 : j === 3 ? 2 : 3));
      rack.rect(x + 2, y - 6, 5, 3, "bone", 5);
    },
  },
  jar: {
    width: 7,
    draw: (rack, x, y, paint) => {
      rack
        .rect(x, y - 9, 6, 9, paint, (i) => [4, 6, 4, 3, 3, 1][i])
        .rect(x + 1, y - 11, 4, 2, "steel", (i) => 5 - i);
    },
  },
  bottle: {
    width: 5,
    draw: (rack, x, y, paint) => {
      rack.rect(x, y - 8, 4, 8, paint, (i) => [5, 4, 3, 1][i]).rect(x + 1, y - 12, 2, 4, paint, (i) => 4 - i);
    },
  },
  book: {
    width: 4,
    draw: (rack, x, y, paint) => {
      // The position sets the height, from 9 to 12 rows: 10 at x = 13. Books that touch are
      // equally high, since each is 4 wide.
      const height = 9 + (x % 4);
      rack.rect(x, y - height, 4, height, paint, (i, j) => (j === 2 ? 5 : [5, 3, 3, 1][i]));
    },
  },
  bundle: {
    width: 12,
    draw: (rack, x, y, paint) => {
      rack
        .ball(x + 5.5, y - 4, 6, 4.4, paint, (a, b) => (a + b < -0.4 ? 5 : b > 0.5 ? 2 : 4))
        .rect(x + 5, y - 8, 2, 8, "bone", 3);
    },
  },
} satisfies Record<string, Goods>;

type GoodsName = keyof typeof GOODS;

/** Goods side by side with gaps, in alternating colors. */
export const goods =
  (names: readonly GoodsName[], paints: readonly Paint[]): FillBoard =>
  (rack, x, y, width, _height, random) => {
    let left = x + 1;
    while (true) {
      // An added or removed random call shifts all later picks, also on the boards that follow.
      // `names` must not be empty, or this line throws.
      const { width: own, draw } = GOODS[names[Math.floor(random() * names.length)]!];
      // The first pick that doesn't fit ends the row, even if a narrower one would.
      if (left + own > x + width) return;
      if (random() > 0.12) draw(rack, left, y, paints[Math.floor(random() * paints.length)]!);
      left += own + (random() < 0.3 ? 1 : 0);
    }
  };

interface RackOptions {
  readonly boards?: number;
  /** Whether there is a back panel. Otherwise the wall is visible. */
  readonly hasBack?: boolean;
  readonly seed?: number;
}

/** An open rack: posts, boards, and goods on each board. */
export function rack(
  paint: Paint,
  fill: FillBoard,
  { boards = 4, hasBack = true, seed = 1 }: RackOptions = {},
): Surface {
  const result = new Surface(64, 96);
  const random = createRandom(seed);
  const [top, bottom] = [12, 88];
  // Four boards give 70 / 4 = 17.5, so their surfaces are at 33, 50, 68 and 85. The last board, 3
  // thick, ends at `bottom`.
  const step = (bottom - top - 6) / boards;
  if (hasBack) result.rect(4, top, 56, bottom - top, paint, (_, j) => (Math.floor(j % step) < 3 ? 0 : 1));
  else result.rect(5, top, 54, bottom - top, "night", (_, j) => (Math.floor(j % step) < 3 ? 0 : 1));
  for (let board = 1; board <= boards; board++) {
    const y = Math.round(top + 3 + board * step);
    // Goods come before their board, so that its edge covers what hangs below `y`.
    fill(result, 6, y, 51, step - 4, random);
    result.rect(3, y, 58, 3, paint, (_, j) => [6, 4, 1][j]);
  }
  result.rect(2, top - 5, 60, 8, paint, (i, j) => (j === 0 || i === 0 ? 6 : j > 5 ? 2 : 5));
  for (const x of [2, 57]) result.rect(x, top + 3, 5, bottom - top, paint, (i) => [5, 4, 3, 2, 1][i]);
  return result.outline().floorShadow(4, 90, 58, 5, 2);
}

export function cabinet(paint: Paint, rows: number, columns = 1, top = 12): Surface {
  const result = new Surface(64, 96);
  box(result, 7, top, 50, 9, 82 - top, paint);
  const height = (80 - top) / rows;
  const width = 46 / columns;
  for (let row = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++) {
      // Two columns are 23 apart: the fronts start at 9 and 32 and are 22 wide, which leaves one
      // column between them.
      const x = 9 + Math.round(column * width);
      const y = top + 11 + Math.round(row * height);
      const [w, h] = [Math.round(width) - 1, Math.round(height) - 2];
      result.rect(x, y, w, h, paint, (i, j) => (i === 0 || j === 0 ? 5 : i === w - 1 || j === h - 1 ? 1 : 3));
      // A single column gets a pull across the front. Otherwise the handles of the first two
      // columns face each other.
      if (columns === 1) result.rect(x + w / 2 - 5, y + 4, 10, 3, "steel", (_, j) => [6, 4, 1][j]);
      else result.rect(column === 0 ? x + w - 5 : x + 3, y + h / 2 - 5, 2, 9, "steel", (i) => 6 - i * 3);
    }
  }
  return result.outline().floorShadow(9, 91, 50, 4, 2);
}
