import type { Paint } from "../../drawing/paints";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { bush, flowers, tallgrass } from "./plants";
import { flatStones, rock } from "./rocks";

/** Fronds that bend outwards from one root, the middle ones longest. */
export function fern(target: Surface, x: number, y: number, size: number, ramp: Paint = "leaf"): void {
  for (const [bend, length] of [
    [-1, 0.75],
    [1, 0.75],
    [-0.7, 0.95],
    [0.7, 0.95],
    [-0.3, 1.1],
    [0.3, 1.1],
  ] as const) {
    const steps = Math.round(size * length);
    for (let step = 0; step < steps; step++) {
      const t = step / steps;
      const frondX = x + bend * size * t;
      const frondY = y - size * (1.5 * t - 0.95 * t * t) * length;
      const half = Math.round(0.2 * size * Math.sin(Math.PI * Math.min(1, t * 0.9 + 0.1)) + 0.3);
      const level = (bend < 0 ? 4 : 3) + (t > 0.4 ? 1 : 0);
      for (let j = -half; j <= half; j++) {
        if (step % 2 === 0 || j === 0) target.put(frondX, frondY + j, ramp, j > 0 ? level - 1 : level);
      }
    }
  }
}

/** Scatters small drawings over an oval, from back to front. */
function spread(
  target: Surface,
  distance: number,
  seed: number,
  draw: (x: number, y: number, r: number) => void,
  margin = 6,
): Surface {
  const { w, h } = target;
  const inOval = (x: number, y: number) =>
    Math.hypot((x - w / 2) / (w / 2 - margin), (y - h / 2) / (h / 2 - margin)) < 1;
  const places = scatter(w, h, distance, seed, { wrap: false, ok: inOval });
  for (const { x, y, r } of places.sort((a, b) => a.y - b.y)) draw(x, y, r);
  return target;
}

export function ferns(): Surface {
  const result = new Surface(128, 96);
  for (const [x, y, size] of [
    [68, 32, 19],
    [26, 48, 20],
    [104, 50, 20],
    [62, 66, 23],
    [28, 88, 21],
    [98, 90, 22],
    [112, 26, 13],
  ] as const) {
    fern(result, x, y, size);
  }
  return result;
}

/** Soft moss with small flowers and a few stones. */
export function mossIsland(): Surface {
  const result = new Surface(160, 128);
  spread(
    result,
    6,
    9,
    (x, y, r) => {
      result.stamp(
        x - 3,
        y - 2,
        r < 0.5 ? [".444..", "444444", ".4444."] : ["..44.", "44444", ".444."],
        "turf",
      );
    },
    14,
  );
  spread(
    result,
    12,
    10,
    (x, y, r) => {
      result.stamp(x, y, r < 0.5 ? ["5.5", ".4."] : [".5.", "5.5", ".3."], "turf");
    },
    18,
  );
  result
    .blit(flatStones(), 26, 36)
    .blit(flatStones(), 92, 74, { flip: true })
    .blit(flowers(3, "bone"), 62, 26);
  return result.blit(flowers(2, "violet"), 104, 40).blit(flowers(5, "bone"), 46, 78);
}

const LEAF_SHAPES = [
  [".5.", "454", ".3."],
  ["54.", ".43"],
  [".54", "43."],
  ["5", "3"],
];
const LEAF_RAMPS: Paint[] = ["red", "gold", "rust", "gold"];

export function leafDrift(): Surface {
  const result = new Surface(160, 96);
  return spread(result, 6, 21, (x, y, r) => {
    result.stamp(x, y, LEAF_SHAPES[Math.floor(r * 40) % 4]!, LEAF_RAMPS[Math.floor(r * 4)]!);
  });
}

/** A root that swells out of the ground and sinks back into it. */
export function root(
  target: Surface,
  x: number,
  y: number,
  length: number,
  seed: number,
  ramp: Paint = "wood",
): void {
  for (let step = 0; step < length; step++) {
    const t = step / length;
    const thickness = Math.round(1 + 5 * Math.sin(Math.PI * Math.min(1, t * 0.85 + 0.12)));
    const rise = Math.sin(t * 5 + seed) * 4 + t * (seed % 3) * 5;
    for (let j = 0; j < thickness; j++) {
      const level = j === 0 ? 5 : j === thickness - 1 ? 1 : j < 3 ? 4 : 3;
      target.put(x + step, y + rise + j - thickness / 2, ramp, level);
    }
  }
}

export function rootDrift(): Surface {
  const result = new Surface(160, 96);
  root(result, 20, 18, 76, 1);
  root(result, 84, 30, 62, 5);
  root(result, 10, 44, 66, 3);
  root(result, 66, 58, 74, 8);
  root(result, 30, 76, 52, 2);
  result.outline({ lit: 2, dark: 0 });
  spread(result, 13, 5, (x, y, r) => {
    if (!result.solid(x, y))
      result.stamp(x, y, LEAF_SHAPES[Math.floor(r * 40) % 4]!, r < 0.5 ? "rust" : "gold");
  });
  return result.blit(tallgrass(2), 112, 4).blit(tallgrass(4), 0, 58).blit(tallgrass(1), 104, 62);
}

/** Old paving stones, partly covered with grass. */
export function wornStones(): Surface {
  const result = new Surface(128, 96);
  const slabs = [
    [14, 12, 28, 17],
    [48, 8, 24, 16],
    [80, 16, 30, 17],
    [4, 38, 24, 16],
    [34, 34, 30, 18],
    [72, 42, 22, 16],
    [100, 44, 22, 15],
    [18, 62, 26, 16],
    [52, 60, 26, 18],
    [86, 68, 28, 16],
  ] as const;
  for (const [x, y, w, h] of slabs) {
    result.rect(x, y, w, h, "stone", (i, j) => {
      const corner = (i < 2 || i >= w - 2) && (j < 1 || j >= h - 1);
      return corner ? null : j === h - 1 || i === w - 1 ? 1 : j < 2 || i === 0 ? 4 : 3;
    });
    result.stamp(x + 4, y + 4, ["2...", ".22.", "...2"], "stone");
    result
      .stamp(x - 2, y + h - 3, ["4..5", ".44.", "2121"], "turf")
      .stamp(x + w - 4, y - 1, ["5.4", ".4."], "turf");
  }
  return result;
}

export function lowThicket(): Surface {
  const result = new Surface(160, 96);
  const bushes = [
    [28, 6, 3],
    [64, 0, 5],
    [98, 8, 6],
    [4, 26, 1],
    [44, 22, 2],
    [80, 26, 4],
    [120, 30, 7],
    [22, 46, 8],
    [60, 48, 9],
    [98, 52, 10],
    [40, 62, 11],
    [126, 58, 12],
  ] as const;
  for (const [x, y, seed] of bushes)
    result.blit(bush(seed, "leaf", seed % 3 === 0 ? "ruby" : undefined), x, y);
  return result;
}

export function fallenLog(): Surface {
  const result = new Surface(96, 64);
  result.rect(14, 22, 66, 22, "wood", (i, j) => {
    const bark = (i * 7 + j * 13) % 17 === 0 || (j % 7 === 5 && (i + j * 3) % 23 < 12);
    return (j < 3 ? 5 : j < 8 ? 4 : j < 14 ? 3 : j < 19 ? 2 : 1) - (bark ? 1 : 0);
  });
  result.ball(80, 33, 8, 11, "bone", (a, b) => {
    const ring = Math.round(Math.hypot(a, b) * 6);
    return ring % 2 ? 2 : 4;
  });
  result.ball(14, 33, 6, 11, "wood", (a) => (a < 0 ? 3 : null));
  result.line(40, 22, 46, 10, "wood", 4, 5).line(42, 22, 48, 11, "wood", 2, 2);
  result.outline();
  result
    .stamp(22, 19, ["..5445..", ".444444.", "34.44.43"], "leaf")
    .stamp(54, 20, [".454.", "44444", "3.4.3"], "leaf");
  result.stamp(30, 38, [".55.", "5555", ".66."], "bone").stamp(35, 41, [".5.", "555", ".6."], "bone");
  result.blit(tallgrass(2), 0, 26).blit(tallgrass(4), 62, 30);
  return result.contact(48, 44, 40, 6);
}

export function trailVerge(): Surface {
  const result = new Surface(160, 64);
  result.blit(tallgrass(1), 2, 4).blit(flowers(4, "bone"), 30, 12).blit(flatStones(), 56, 4);
  result.blit(tallgrass(5), 90, 4).blit(flowers(5, "gold"), 120, 22).blit(tallgrass(3), 58, 30);
  return result.blit(flowers(8, "pink"), 8, 30);
}

const BLOSSOMS = [
  [".55.", "5xx5", "5xx4", ".44."],
  [".5.5.", "55x55", ".5x4.", ".4.4."],
  [".55.", "5554", "x44x", ".33."],
];
const BLOSSOM_RAMPS: Paint[] = ["pink", "gold", "bone", "violet"];

/** A bed of leaves and blossoms, with a separate area for each color. */
export function flowerBed(): Surface {
  const result = new Surface(64, 64);
  spread(
    result,
    5,
    31,
    (x, y, r) => {
      result.stamp(
        x - 3,
        y,
        r < 0.5 ? [".3.4..3", "43.43.4", ".43434.", "..222.."] : ["4..3.4.", ".43.43.", "..333..", "...2..."],
        "leaf",
      );
    },
    8,
  );
  return spread(
    result,
    9,
    32,
    (x, y, r) => {
      const ramp = BLOSSOM_RAMPS[(x < 32 ? 0 : 1) + (y < 32 ? 0 : 2)]!;
      result.stamp(x - 2, y + 3, ["..3", ".3.", ".2."], "leaf");
      result.stamp(x - 2, y - 2, BLOSSOMS[Math.floor(r * 3)]!, ramp, {
        x: [ramp === "gold" ? "rust" : "gold", 4],
      });
    },
    9,
  );
}

export function rockPile(): Surface {
  const result = new Surface(96, 64);
  result.blit(rock(), 34, 4).blit(rock(), 8, 20).blit(rock(), 58, 18).blit(rock(false), 36, 28);
  return result.blit(tallgrass(3), 22, 32).blit(tallgrass(5), 64, 34);
}
