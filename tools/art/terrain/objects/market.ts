import type { Paint } from "../../drawing/paints";
import { Surface } from "../surface";
import { box, drum } from "./shapes";

/** A counter under a striped awning; the goods lie on the counter. */
export function stall(width: number, stripe: Paint, goods: (target: Surface, y: number) => void): Surface {
  const result = new Surface(width, 96);
  for (const x of [6, width - 12]) result.rect(x, 24, 6, 60, "wood", (i) => [5, 4, 3, 3, 2, 1][i]);
  box(result, 4, 52, width - 8, 14, 20, "wood", { boards: 12 });
  goods(result, 52);
  for (let y = 6; y < 30; y++) {
    const slant = Math.round((30 - y) * 0.25);
    for (let x = slant; x < width - slant; x++) {
      const white = Math.floor((x - slant) / 11) % 2 === 1;
      const level = (y < 8 ? 5 : y > 26 ? 2 : 4) - (x > width - slant - 10 ? 1 : 0);
      result.put(x, y, white ? "bone" : stripe, white ? Math.min(6, level + 1) : level);
    }
  }
  for (let x = 0; x < width; x++) {
    const stripeX = x % 11;
    const drop = stripeX === 0 || stripeX === 10 ? 3 : 6;
    const white = Math.floor(x / 11) % 2 === 1;
    for (let j = 0; j < drop; j++) result.put(x, 30 + j, white ? "bone" : stripe, white ? 4 : 3);
  }
  result.shade(8, 36, width - 16, 4, -1);
  return result.outline().floorShadow(8, 84, width - 8, 7);
}

function heap(target: Surface, x: number, y: number, ramp: Paint, count = 6): void {
  for (let index = 0; index < count; index++) {
    const row = index < 3 ? 1 : index < 5 ? 0 : -1;
    const column = index < 3 ? index : index < 5 ? index - 2.5 : 1;
    target.ball(x + column * 5, y + row * 3.5, 3, 3, ramp, (a, b) =>
      a + b < -0.5 ? 5 : a + b > 0.7 ? 2 : 4,
    );
  }
}

function basket(target: Surface, x: number, y: number, ramp: Paint): void {
  target.rect(x, y, 18, 8, "straw", (i, j) => ((i + j) % 4 < 2 ? 4 : 3) - (j === 7 || i > 15 ? 2 : 0));
  heap(target, x + 4, y - 2, ramp);
}

export const produceStall = () =>
  stall(96, "leaf", (target, y) => {
    basket(target, 12, y + 8, "ruby");
    basket(target, 39, y + 8, "gold");
    basket(target, 66, y + 8, "leaf");
  });

export const rationsStall = () =>
  stall(96, "red", (target, y) => {
    for (const x of [14, 34, 54]) {
      target.ball(x + 7, y + 5, 8, 5, "rust", (a, b) => (a + b < -0.4 ? 5 : b > 0.4 ? 2 : 4));
      target.line(x + 4, y + 3, x + 6, y + 6, "bone", 4).line(x + 8, y + 3, x + 10, y + 6, "bone", 4);
    }
    target.ball(80, y + 3, 7, 7, "sand", (a, b) => (a + b < -0.4 ? 5 : a > 0.4 ? 3 : 4));
  });

export function soupTable(): Surface {
  const result = new Surface(96, 64);
  for (const x of [6, 82]) result.rect(x, 40, 7, 18, "oak", (i) => [5, 4, 4, 3, 3, 2, 1][i]);
  result.rect(3, 24, 90, 14, "oak", (i, j) => (j === 0 || i === 0 ? 6 : j % 7 === 6 ? 3 : 5));
  result.rect(3, 38, 90, 6, "oak", (_, j) => [6, 4, 3, 3, 2, 1][j]);
  drum(result, 48, 16, 15, 12, 4, "steel", 1, 2);
  result.ball(48, 16, 16, 5, "steel", (a, b) => (a + b < 0 ? 5 : 3));
  result.ball(48, 16, 13, 3.6, "rust", (a, b) => (b < -0.4 ? 2 : a < 0 ? 4 : 3));
  for (const x of [10, 24, 68, 80]) {
    result.ball(x + 4, 30, 6, 4, "bone", (_a, b) => (b < -0.1 ? 5 : 3));
    result.ball(x + 4, 28.5, 5, 2.2, "rust", 4);
  }
  result.outline();
  for (const [x, y] of [
    [42, 4],
    [52, 1],
  ] as const) {
    result.stamp(x, y, ["..5.", ".5..", ".55.", "..5."], "bone");
  }
  return result.floorShadow(8, 52, 86, 7);
}
