import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { stones } from "./facade";
import { drum } from "./shapes";

/** Three hand-drawn flames. The next three frames mirror them. */
const FLAMES = [
  ["....5...", "...55...", "...565..", "..5665..", ".456665.", ".456665.", ".345654.", "..3443.."],
  ["..5.....", "..55.5..", "...565..", "..5665..", ".456665.", ".456665.", ".345654.", "..3443.."],
  ["...5....", "...55...", "..5565..", "..56665.", ".4566665", ".456665.", ".345654.", "..3443.."],
];

export function flame(thing: Surface, x: number, y: number, frame: number): Surface {
  const rows = FLAMES[frame % 3]!;
  const leaning = frame > 2 ? rows.map((row) => [...row].reverse().join("")) : rows;
  return thing.stamp(x, y, leaning, "fire", {
    3: ["fire", 2],
    4: ["fire", 3],
    5: ["fire", 4],
    6: ["fire", 5],
  });
}

/** A wall torch. If `frame` is null, it isn't lit. */
export function torch(frame: number | null): Surface {
  const result = new Surface(32, 48);
  result.poly(corners("12,22 20,22 18,38 14,38"), "wood", (x) => (x < 15 ? 4 : x < 17 ? 3 : 1));
  result.rect(11, 20, 10, 4, "steel", (i, j) => (j === 0 ? 4 : i > 6 ? 1 : 2));
  result.rect(13, 32, 6, 2, "steel", 3);
  result.outline();
  return frame === null ? result : flame(result, 12, 12, frame);
}

/** The facets of the save crystal, relative to its center. */
const CRYSTAL = [
  [4, "0,-18 -11,-3 -5,1"],
  [5, "0,-18 -5,1 3,1"],
  [3, "0,-18 3,1 11,-3"],
  [3, "-11,-3 -5,1 0,19"],
  [4, "-5,1 3,1 0,19"],
  [2, "3,1 11,-3 0,19"],
] as const;
/** The crystal's height and the position of its sparkle, by frame. */
const HOVER = [0, -1, -2, -2, -1, 0];
const SPARKLES = corners("38,12 7,20 40,30 9,8 36,22 6,34");

/** A crystal that hovers over a ring of stone. */
export function crystal(frame = 0, ramp: Paint = "cyan"): Surface {
  const result = new Surface(48, 64);
  drum(result, 24, 50, 14, 5, 5, "stone");
  result.ball(24, 50, 14, 5, "stone", (a, b) => (a + b < 0 ? 5 : 4));
  result.ball(24, 50, 10, 3.3, ramp, (a, b) => (a * a + b * b > 0.6 ? 1 : 3));
  result.outline();
  const gem = new Surface(48, 64);
  const middle = 24 + HOVER[frame]!;
  for (const [level, facet] of CRYSTAL) {
    gem.poly(
      corners(facet).map(([x, y]) => [24 + x, middle + y] as const),
      ramp,
      level,
    );
  }
  gem.outline({ lit: 1, dark: 1 });
  gem.line(22, middle - 10, 19, middle - 2, ramp, 6).line(21, middle - 10, 18, middle - 3, ramp, 6);
  result.blit(gem, 0, 0).stamp(...SPARKLES[frame]!, [".5.", "565", ".5."], ramp);
  return result.contact(27, 56, 18, 5);
}

const CANDLE_FLAMES = [
  ["..5..", "..5..", ".565.", ".566.", ".464.", "..4.."],
  [".5...", "..5..", ".565.", ".566.", ".464.", "..4.."],
];

export function candle(frame = 0): Surface {
  const result = new Surface(32, 32);
  result.ball(16, 26, 7, 3, "gold", (a) => (a < -0.2 ? 5 : a < 0.5 ? 3 : 2));
  result.rect(14, 15, 5, 11, "bone", (i) => [5, 6, 5, 4, 2][i]);
  result.put(13, 18, "bone", 5);
  result.outline({ lit: 2, dark: 1 });
  return result.stamp(14, 9, CANDLE_FLAMES[frame]!, "fire");
}

/** Flames of a hearth fire: position, height, and a phase so that they move separately. */
const TONGUES = [
  [36, 13, 0],
  [42, 21, 1],
  [49, 24, 2],
  [56, 16, 0],
  [61, 9, 1],
] as const;
const FLICKER = [0, 3, 1, 4, 2, -1];

function tongue(thing: Surface, x: number, height: number, frame: number, step: number): void {
  const tall = height + FLICKER[(frame + step * 2) % 6]!;
  for (let row = 0; row < tall; row++) {
    const up = row / tall;
    const halfWidth = (3 + height / 8) * Math.sin(Math.PI * (0.22 + 0.78 * (1 - up)) * 0.98) * 1.05;
    const bend = Math.sin(up * 4 + frame + step) * 1.6 * up;
    for (let across = -halfWidth; across <= halfWidth; across++) {
      const cool = Math.abs(across) / halfWidth + up * 0.6;
      thing.put(x + across + bend, 80 - row, "fire", cool < 0.3 ? 5 : cool < 0.62 ? 4 : cool < 1 ? 3 : 2);
    }
  }
}

/** A fireplace of stone with its chimney, a mantelpiece and a log fire. */
export function hearth(frame = 0): Surface {
  const result = new Surface(96, 96);
  const stone = { width: 14, height: 8 };
  stones(result, 22, 0, 52, 32, "stone", 8, stone);
  stones(result, 12, 32, 72, 56, "stone", 8, stone);
  result.shade(66, 0, 8, 32, -1).shade(74, 32, 10, 56, -1);
  result.rect(8, 28, 80, 8, "oak", (_, j) => [6, 5, 4, 4, 3, 3, 2, 0][j]);
  result.rect(26, 48, 44, 40, "night", (i, j) => {
    const isOpen = j > 14 || ((i - 21.5) / 22) ** 2 + ((j - 14) / 14) ** 2 < 1;
    return isOpen ? (j > 32 ? 1 : 0) : null;
  });
  result.rect(34, 80, 28, 5, "rust", (_, j) => [4, 3, 2, 1, 0][j]);
  result.rect(38, 76, 22, 5, "rust", (_, j) => [5, 3, 2, 1, 0][j]);
  result.rect(36, 82, 24, 1, "fire", 3);
  for (const [x, height, step] of TONGUES) tongue(result, x, height, frame, step);
  result.outline();
  return result.rect(10, 88, 78, 5, "stone", (_, j) => [5, 4, 3, 2, 0][j]);
}

/** A tall iron stand with three candles, which replaces street lamps indoors. */
export function candleStand(lit = true): Surface {
  const result = new Surface(32, 88);
  result.rect(14, 26, 4, 50, "steel", (i) => [4, 3, 1, 0][i]);
  for (const x of [4, 25]) result.rect(x, 22, 3, 9, "steel", (i) => 4 - i);
  result.rect(4, 30, 24, 3, "steel", (_, j) => [5, 3, 1][j]);
  result.ball(16, 46, 3.5, 3, "steel", (a, b) => (a + b < 0 ? 5 : 2));
  result.line(15, 74, 7, 80, "steel", 3, 3).line(16, 74, 23, 80, "steel", 1, 3);
  for (const [x, top] of [
    [3, 14],
    [13, 18],
    [24, 13],
  ] as const)
    result.rect(x, top, 5, 24 - top + (x === 13 ? 4 : 0), "bone", (i, j) =>
      j === 0 ? 6 : [5, 5, 4, 3, 2][i],
    );
  result.outline();
  if (lit)
    for (const [x, top, frame] of [
      [3, 8, 0],
      [13, 12, 1],
      [24, 7, 0],
    ] as const)
      result.stamp(x, top, CANDLE_FLAMES[frame]!, "fire");
  return result.contact(18, 80, 11, 3);
}
