import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit, scatter } from "../scatter";
import { Surface } from "../surface";
import { stones } from "./facade";
import { drawOnFloor, withHeap } from "./floor-objects";
import { brokenConcrete } from "./wreckage";

/**
 * Stairs to places below the ground. An event with a gate is at their lower end, and characters can walk on the steps
 * in front of it.
 */

interface Shaft {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

const STEP = 7;

/** Steps that go down toward the player. Only the first `sight` pixels are visible. */
function sunkenSteps(floor: Surface, { x, y, width, height }: Shaft, paint: Paint, sight: number): void {
  floor.rect(x, y, width, height, "night", 0).rect(x, y, width, sight, paint, (i, j) => {
    const depth = j / sight;
    const side = 1 + Math.round(depth * 4);
    if (i < side) return 2 - depth * 2;
    if (i >= width - side) return 4 - depth * 4;
    const isRiser = j % STEP > STEP - 4;
    return (j % STEP === 0 ? 6 : isRiser ? 3 : 5) - depth * 5;
  });
}

/** A shaft with its cover beside it. The lowest row is a heap of earth. */
function openShaft(steps: Paint, rim: Paint, drawCover: (cover: Surface) => void): Surface {
  return withHeap(64, 96, brokenConcrete("slab").crop(0, 32, 64, 32), (floor) => {
    floor.rect(0, 0, 32, 64, rim, (i, j) => (i === 0 || j === 0 ? 5 : i === 31 ? 1 : j % 13 === 12 ? 2 : 4));
    sunkenSteps(floor, { x: 3, y: 3, width: 26, height: 61 }, steps, 28);
    drawOnFloor(floor, drawCover);
  });
}

/** A wooden hatch with its lid beside it. */
export const plankHatch = (paint: Paint): Surface =>
  openShaft(paint, "wood", (lid) => {
    lid.poly(corners("36,9 59,5 62,31 39,35"), "wood", (x, y) => {
      const across = x - 36 - (y - 9) * 0.12;
      return across % 6 < 1 ? 1 : across % 6 < 2 ? 5 : 4;
    });
    for (const y of [13, 27]) lid.line(37, y, 60, y - 4, "rust", 3, 3).line(37, y, 60, y - 4, "rust", 5);
  });

/** The stairs of an underpass, without a railing. */
export const underpassStair = (paint: Paint): Surface =>
  openShaft(paint, "slab", (sign) => {
    sign.poly(corners("37,12 57,8 59,21 39,25"), "blue", (x, y) => (x < 39 || y < 10 ? 5 : 3));
    for (const [x, y] of corners("44,13 48,15 52,16")) sign.rect(x, y, 4, 2, "bone", 5);
    sign.line(41, 30, 60, 27, "steel", 3, 2);
  });

/** The passage into a barrow, between upright stones. */
export function barrowSteps(paint: Paint): Surface {
  const result = new Surface(96, 96);
  for (const x of [22, 66]) stones(result, x, 4, 8, 62, paint, x, { width: 8, height: 9 });
  result.outline();
  sunkenSteps(result, { x: 30, y: 3, width: 36, height: 93 }, paint, 63);
  for (const [x, top] of [
    [3, 58],
    [67, 55],
  ] as const) {
    const stone = new Surface(96, 96);
    stone.poly(
      corners("2,5 9,0 20,1 25,7 26,34 0,34").map(([i, j]) => [x + i, top + j] as const),
      paint,
      (i, j) => {
        const across = i - x;
        if (j < top + 7) return 5;
        return hashUnit(i >> 1, j >> 1, 8) < 0.08 ? 2 : across < 7 ? 4 : across > 20 ? 2 : 3;
      },
    );
    stone.outline();
    for (const at of [0, 9, 18]) stone.stamp(x + at, 89, ["4..5..4", ".44.44.", "2121212"], "turf");
    result.blit(stone, 0, 0);
  }
  return result;
}

/** A floor broken open from below. The lowest row is a heap of earth with a spade. */
export function openedFloor(paint: Paint, slabs: Paint): Surface {
  const result = new Surface(96, 128);
  const reach = (x: number, y: number) => {
    const turn = Math.atan2(y - 48, x - 48);
    return 0.86 + 0.08 * Math.sin(turn * 3 + 1) + 0.06 * Math.sin(turn * 7);
  };
  for (let y = 0; y < 96; y++) {
    for (let x = 0; x < 96; x++) {
      const edge = Math.hypot((x - 48) / 48, (y - 48) / 46) / reach(x, y);
      if (edge > 1 || (edge > 0.9 && hashUnit(x >> 1, y >> 1, 4) < 0.5)) continue;
      result.put(x, y, paint, edge > 0.86 ? 1 : 2);
    }
  }
  const isEarth = (x: number, y: number) => result.level(x, y) === 2 && result.level(x + 4, y + 3) === 2;
  for (const { x, y, r } of scatter(92, 92, 4, 6, { wrap: false, ok: isEarth }))
    result.stamp(x, y, r < 0.5 ? [".34.", "3443", "2332"] : ["34.", "432", ".2."], paint);
  for (const slab of [
    "8,22 25,14 32,24 15,33",
    "66,10 84,17 79,29 63,22",
    "5,62 20,58 25,71 9,76",
    "68,68 86,62 90,74 73,81",
    "36,82 52,79 55,89 39,92",
  ])
    drawOnFloor(result, (thing) => {
      thing.poly(corners(slab), slabs, (x, y) => ((x * 5 + y * 3) % 31 === 0 ? 2 : 4));
    });
  const heap = new Surface(96, 128);
  heap.ball(46, 122, 34, 20, paint, (a, b, _c, light) =>
    b > 0.2 ? null : light > 0.7 ? 5 : light > 0.3 ? 4 : a > 0.5 ? 2 : 3,
  );
  heap.line(60, 98, 66, 118, "wood", 4, 2).rect(56, 96, 8, 2, "wood", 5);
  return result.blit(heap.outline(), 0, 0).contact(48, 124, 34, 4);
}
