import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { flowerbox, stones, thatch, window } from "./facade";
import { house, LARGE, signboard } from "./houses";

/** Houses of seven by six map cells, whose door is an event. */

const MUG = [
  ".........",
  ".666666..",
  ".5555555.",
  ".555555.5",
  ".555555.5",
  ".5555555.",
  ".444444..",
  ".........",
];
const HAMMER = [
  ".........",
  ".4555554.",
  ".4455544.",
  "...44....",
  "...44....",
  "...44....",
  "...44....",
  ".........",
];

/** A window with a small gable, set into the roof. */
function dormer(front: Surface, x: number, y: number): void {
  front.poly(
    corners(`${x + 6},${y - 16} ${x + 17},${y - 2} ${x + 17},${y + 16} ${x - 5},${y + 16} ${x - 5},${y - 2}`),
    "plaster",
    (px) => (px > x + 12 ? 3 : 4),
  );
  window(front, x, y, { width: 12, height: 13, lit: true, shutter: null });
  for (let step = 0; step < 15; step++) {
    for (const [px, isSunny] of [
      [x + 5 - step, true],
      [x + 6 + step, false],
    ] as const) {
      front.rect(px, y - 19 + Math.round(step * 1.2), 1, 7, "red", (_, j) =>
        j === 0 ? 1 : j === 6 ? 0 : isSunny ? 5 : 3,
      );
    }
  }
  front.shade(x - 10, y + 17, 32, 2, -1);
}

/** Two floors under a red roof, with light in every window. */
export function inn(): Surface {
  const plan = { ...LARGE, ridge: 18, eave: 94 };
  return house({ roof: "red", wall: "plaster", plan, chimney: 24, lit: true, shutter: "leaf" }, (front) => {
    for (const x of plan.windows) {
      window(front, x, 149, { width: 14, height: 17, lit: true, shutter: null });
      flowerbox(front, x - 4, 132, 22);
    }
    front
      .rect(15, 139, 66, 4, "wood", (_, j) => [5, 3, 2, 0][j])
      .rect(143, 139, 66, 4, "wood", (_, j) => [5, 3, 2, 0][j]);
    window(front, 103, 112, { width: 18, height: 20, lit: true, shutter: "leaf" });
    dormer(front, 34, 54);
    dormer(front, 176, 54);
    signboard(front, MUG, "gold", { ...plan, eave: 136 });
  });
}

/** The smith's workshop: an arch in the wall with a fire behind. */
function workshop(front: Surface): void {
  const [left, top, width, height] = [148, 140, 54, 48];
  const isOpen = (i: number, j: number) =>
    j > 16 || ((i - width / 2 + 0.5) / (width / 2)) ** 2 + ((j - 16) / 16) ** 2 < 1;
  front.rect(left - 5, top - 5, width + 10, height + 5, "stone", (i, j) => {
    const across = i - width / 2 - 4.5;
    if (j <= 20 && (across / (width / 2 + 5)) ** 2 + ((j - 20) / 20) ** 2 >= 1) return null;
    const turn = Math.atan2(j - 22, across) * 4.5;
    const isJoint = j > 20 ? j % 9 === 0 : Math.abs(turn - Math.round(turn)) < 0.09;
    return isJoint ? 1 : i > width ? 3 : 5;
  });
  front.rect(left, top, width, height, "night", (i, j) => (isOpen(i, j) ? (j > 38 ? 2 : 0) : null));
  front.ball(left + 16, top + 29, 13, 9, "fire", (a, b) =>
    a * a + b * b > 0.7 ? 1 : a * a + b * b > 0.35 ? 2 : 3,
  );
  front.ball(left + 16, top + 31, 6, 5, "fire", (a, b) => (a * a + b * b > 0.5 ? 4 : 5));
  stones(front, left + 3, top + 35, 27, 11, "slab", 3);
  front.poly(corners("182,171 199,171 201,173 196,176 194,181 187,181 186,176 181,174"), "steel", (_, y) =>
    y < 173 ? 5 : 3,
  );
  front.rect(185, 181, 12, 7, "oak", (i, j) => (j === 0 ? 5 : i > 8 ? 2 : 3));
}

/** A stone house with a slate roof. The right half is the open forge. */
export const smithy = () =>
  house(
    {
      roof: "slab",
      wall: "stone",
      plan: { ...LARGE, ridge: 24, eave: 118, windows: [24, 54] },
      seed: 4,
      chimney: 164,
      lit: true,
      shutter: "rust",
    },
    (front) => {
      workshop(front);
      signboard(front, HAMMER, "steel", { ...LARGE, eave: 136 });
    },
  );

/** A thatched house with ivy, and flowers below every window. */
export const gardenCottage = () =>
  house({
    roof: "ground #b48f4e",
    wall: "plaster",
    plan: { ...LARGE, ridge: 25 },
    seed: 7,
    chimney: 168,
    flowers: true,
    ivy: true,
    cover: thatch,
  });

/**
 * A roof on posts, three map cells wide and high. For rooms that authors place, its cells are also used as roof trim:
 * a ridge, left and right edges, and eaves that hang over the wall. The middle cell is a gable.
 */
export function thatchedPorch(straw: Paint): Surface {
  const roof = new Surface(96, 96);
  roof.rect(0, 0, 96, 76, straw, thatch);
  for (let row = 0; row < 9; row++)
    roof.rect(0, row, 96, 1, straw, (x) => [1, 6, 5, 5, 4, 4, 4, 2, 1][row]! - (x % 8 === 7 ? 1 : 0));
  for (let x = 0; x < 96; x++) {
    const fringe = 71 + (((x * 7) % 32) % 5);
    for (let y = fringe; y < 76; y++) roof.clear(x, y);
  }
  roof.rect(0, 66, 96, 3, straw, 2);
  roof.rect(0, 0, 4, 72, "wood", (i) => [1, 5, 4, 2][i]).rect(92, 0, 4, 72, "wood", (i) => [4, 3, 2, 0][i]);
  for (const x of [3, 88]) roof.rect(x, 72, 5, 24, "wood", (i) => [5, 4, 3, 2, 1][i]);
  // The gable.
  roof.poly(corners("48,34 64,52 64,64 32,64 32,52"), "plaster", (x) => (x > 56 ? 3 : 4));
  for (let step = 0; step < 16; step++) {
    const y = 32 + Math.round(step * 1.1);
    roof.rect(47 - step, y, 1, 6, "wood", (_, j) => [1, 5, 4, 3, 2, 0][j]);
    roof.rect(48 + step, y, 1, 6, "wood", (_, j) => [1, 4, 3, 2, 1, 0][j]);
  }
  roof.ball(48, 54, 5, 5, "wood", 2).ball(48, 54, 3.6, 3.6, "panel", (a, b) => (a + b < -0.2 ? 5 : 3));
  return roof;
}
