import type { Paint } from "../../drawing/paints";
import { createRandom } from "../../drawing/random";
import { corners } from "../corners";
import { Surface } from "../surface";
import { candle } from "./fires";
import { box, drum } from "./shapes";

export function table(width = 64, ramp: Paint = "oak"): Surface {
  const result = new Surface(width, 56);
  for (const x of [5, width - 12]) result.rect(x, 30, 7, 20, ramp, (i) => [5, 4, 4, 3, 3, 2, 1][i]);
  result.rect(2, 12, width - 4, 20, ramp, (i, j) => {
    if (j === 0 || i === 0) return 6;
    return j % 7 === 6 ? 3 : i > width - 9 ? 4 : 5;
  });
  result.rect(2, 31, width - 4, 6, ramp, (_, j) => [6, 4, 3, 3, 2, 1][j]);
  for (const [x, y] of corners("12,15 30,22 44,17")) {
    if (x < width - 14) result.rect(x, y, 9, 1, ramp, 4);
  }
  return result.outline().floorShadow(6, 46, width - 6, 8, 1);
}

/** A small cupboard with a candle on it. */
export function stand(): Surface {
  const result = new Surface(32, 48);
  box(result, 4, 14, 24, 11, 18, "oak", { base: 4 });
  for (const [y, height] of [
    [28, 6],
    [36, 5],
  ] as const) {
    result.rect(8, y, 16, height, "oak", (i, j) =>
      i === 0 || j === 0 ? 2 : i === 15 || j === height - 1 ? 5 : 3,
    );
    result.rect(15, y + 2, 3, 2, "gold", 4);
  }
  return result.outline().blit(candle(), 0, -6).contact(18, 42, 14, 4);
}

export function stool(cushion: Paint = "red"): Surface {
  const result = new Surface(32, 32);
  for (const x of [9, 20]) result.rect(x, 17, 4, 10, "oak", (i) => 4 - i);
  result.ball(16, 14, 9, 6, "oak", 2);
  result.ball(16, 13, 9, 6, cushion, (a, b) => (a * a + b * b > 0.72 ? 2 : a + b < -0.35 ? 5 : 3));
  return result.outline().contact(18, 27, 10, 3);
}

const BOOK_RAMPS: readonly Paint[] = ["red", "blue", "leaf", "violet", "bone", "gold", "cyan"];

/** Fills a shelf board with books and a few flasks. */
function fillBoard(result: Surface, y: number, random: () => number): void {
  const end = result.w;
  let x = 6;
  while (x < end - 9) {
    if (random() < 0.1) {
      if (x < end - 18) {
        result.ball(x + 5, y + 12, 4.5, 4.5, "cyan", (a, b) => (a + b < -0.3 ? 5 : 3));
        result.rect(x + 4, y + 5, 3, 4, "cyan", 4).rect(x + 4, y + 4, 3, 2, "wood", 3);
      }
      x += 12;
      continue;
    }
    const width = 3 + Math.floor(random() * 3);
    const height = 11 + Math.floor(random() * 4);
    const ramp = BOOK_RAMPS[Math.floor(random() * 7)]!;
    if (x + width > end - 6) break;
    result.rect(x, y + 17 - height, width, height, ramp, (i, j) =>
      j === 0 || i === 0 ? 4 : i === width - 1 ? 1 : 3,
    );
    if (width > 3) {
      result.rect(x + 1, y + 20 - height, width - 2, 1, "gold", 4);
      result.rect(x + 1, y + 14, width - 2, 1, "gold", 3);
    }
    x += width + (random() < 0.12 ? 3 : 0);
  }
}

export function shelf(width = 64, seed = 1, ramp: Paint = "oak"): Surface {
  const result = new Surface(width, 80);
  const random = createRandom(seed);
  box(result, 1, 3, width - 2, 7, 68, ramp);
  for (const y of [14, 34, 54]) {
    result.rect(5, y, width - 10, 17, ramp, (_, j) => (j < 3 ? 0 : 1));
    result.rect(4, y + 17, width - 8, 3, ramp, (_, j) => [6, 4, 1][j]);
    fillBoard(result, y, random);
  }
  return result.outline().floorShadow(3, 71, width - 3, 9, 2);
}

export function bed(blanket: Paint = "blue"): Surface {
  const result = new Surface(64, 96);
  box(result, 8, 6, 48, 4, 24, "oak", { boards: 8 });
  const mattress = (i: number) => (i < 1 ? 5 : i > 41 ? 3 : 4);
  result.rect(10, 26, 44, 56, "bone", mattress);
  result.rect(14, 26, 36, 14, "bone", (i, j) => {
    if (j < 2) return i < 2 ? 3 : 6;
    return j > 11 || i > 33 ? 3 : 5;
  });
  result.rect(28, 30, 9, 1, "bone", 4).rect(15, 39, 34, 1, "bone", 2);
  result.rect(9, 44, 46, 36, blanket, (i, j) => (i < 2 ? 4 : i > 42 || j > 32 ? 2 : 3));
  result.rect(9, 43, 46, 7, "bone", (i, j) => (j === 0 ? 6 : j === 6 ? 2 : i > 42 ? 3 : 5));
  for (let row = 0; row < 3; row++) {
    for (let column = 0; column < 4; column++) {
      const x = 13 + column * 10 + (row & 1) * 4;
      result.stamp(x, 54 + row * 9, ["..5..", ".5.5.", "..5.."], blanket);
    }
  }
  result.line(22, 52, 19, 61, blanket, 2).line(40, 60, 37, 72, blanket, 2);
  box(result, 7, 78, 50, 3, 10, "oak", { boards: 10 });
  for (const x of [6, 53]) {
    result.rect(x, 74, 6, 18, "oak", (i) => [5, 5, 4, 3, 2, 1][i]);
    result.rect(x, 72, 6, 3, "gold", (i) => (i < 3 ? 4 : 2));
  }
  result.outline();
  return result.floorShadow(61, 84, 1, 10, 10).floorShadow(10, 84, 52, 12);
}

/** The tips of the leaves with their tones, from back to front. */
const POT_LEAVES = [
  [4, 18, 3],
  [28, 19, 2],
  [8, 10, 4],
  [23, 9, 3],
  [15, 5, 5],
  [12, 15, 4],
  [21, 16, 3],
] as const;

/** A plant in a clay pot. */
export function pot(): Surface {
  const result = new Surface(32, 48);
  drum(result, 16, 30, 8, 9, 3, "rust", 1);
  result.ball(16, 30, 9, 3.4, "rust", (_, b) => (b > 0.1 ? 5 : 4));
  result.ball(16, 30, 7, 2.2, "oak", 0);
  for (const [x, y, level] of POT_LEAVES) {
    const middle = [(x + 16) / 2, (y + 29) / 2] as const;
    result.line(16, 29, x, y, "leaf", 2);
    result.poly(
      [
        [16, 29],
        [middle[0] - 4, middle[1] - 3],
        [x, y],
        [middle[0] + 3, middle[1] + 1],
      ],
      "leaf",
      level,
    );
  }
  return result.outline().contact(18, 41, 11, 3);
}
