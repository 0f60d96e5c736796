import type { RampName } from "../ramps";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { stones } from "./facade";
import { foliage } from "./nature";
import { banner, box, crate, drum, flame, pot } from "./props";

/** Things that stand in streets and squares. */

export function fountain(): Surface {
  const result = new Surface(128, 128);
  const basin = (y: number, radius: number, height: number, depth: number) => {
    drum(result, 64, y, radius, height, depth, "stone");
    for (let x = 64 - radius; x < 64 + radius; x += 10) {
      for (let row = 0; row < height + depth; row++) result.add(x, y + row, -1);
    }
    result.ball(64, y, radius + 1, depth + 1, "stone", (a, b) => (a + b < 0 ? 6 : 5));
    result.ball(64, y, radius - 4, depth - 2, "water", (a, b) =>
      b < -0.55 ? 1 : Math.hypot(a, b) > 0.88 ? 5 : 3,
    );
  };
  basin(84, 54, 16, 25);
  for (const [x, y, w] of [
    [26, 80, 12],
    [84, 92, 14],
    [50, 100, 16],
    [90, 76, 9],
    [36, 92, 8],
  ] as const) {
    result.rect(x, y, w, 1, "water", 5);
  }
  drum(result, 64, 62, 8, 22, 3, "stone");
  basin(54, 24, 6, 9);
  drum(result, 64, 34, 5, 18, 2, "stone");
  result.ball(64, 33, 8, 6, "stone", (a, b) => (a + b < -0.3 ? 6 : 4));
  result.outline();
  for (const [side, drop] of [
    [-1, 0],
    [1, 1],
  ] as const) {
    for (let step = 0; step < 15; step++) {
      const x = 64 + side * (4 + step);
      const y = Math.round(26 - 6 * Math.sin((step / 14) * 2.6) + step * 1.5) + drop;
      result.rect(x, y, 2, 3, "water", step % 4 === 0 ? 6 : 5);
    }
    for (let y = 62; y < 84; y++) result.rect(64 + side * 22 - 1, y, 2, 1, "water", y % 5 === 0 ? 6 : 5);
    result.stamp(64 + side * 22 - 4, 82, [".5.6.5.", "6555556", ".66.66."], "water");
  }
  return result.contact(68, 104, 56, 16);
}

/** A small roofed shrine with a glowing stone. */
export function shrine(): Surface {
  const result = new Surface(96, 96);
  for (const [y, inset] of [
    [74, 0],
    [66, 8],
  ] as const) {
    result.rect(10 + inset, y, 76 - 2 * inset, 6, "stone", (i, j) => (j === 0 ? 6 : i % 19 === 18 ? 3 : 5));
    result.rect(10 + inset, y + 6, 76 - 2 * inset, 7, "stone", (i, j) =>
      j === 6 || i % 19 === 18 ? 1 : i < 2 ? 4 : 3,
    );
  }
  result.rect(28, 34, 40, 32, "night", 1);
  for (const x of [22, 64]) {
    result.rect(x, 30, 10, 36, "stone", (i) => [5, 5, 4, 4, 3, 3, 3, 2, 2, 1][i]);
    result.rect(x - 2, 62, 14, 5, "stone", (_, j) => [6, 5, 4, 3, 1][j]);
  }
  result.poly(
    [
      [48, 4],
      [88, 28],
      [8, 28],
    ],
    "slab",
    (x, y) => (y > 25 ? 1 : x < 48 ? ((x + y) % 9 === 0 ? 3 : 5) : (x - y) % 9 === 0 ? 2 : 3),
  );
  result.rect(8, 28, 80, 5, "stone", (_, j) => [6, 5, 4, 2, 0][j]);
  result.ball(48, 20, 4, 4, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline();
  result.poly(
    [
      [48, 38],
      [56, 49],
      [48, 63],
      [40, 49],
    ],
    "cyan",
    (x, y) => (x < 46 ? 5 : x < 51 ? 4 : y < 50 ? 3 : 2),
  );
  result.line(45, 44, 43, 49, "cyan", 6).stamp(34, 40, [".5.", "565", ".5."], "cyan");
  result
    .stamp(16, 82, ["4..5..4.", ".44.44..", "21212121"], "turf")
    .stamp(76, 83, ["4..5", ".44.", "2121"], "turf");
  return result.contact(51, 86, 42, 7);
}

export function noticeBoard(): Surface {
  const result = new Surface(64, 64);
  for (const x of [8, 50]) result.rect(x, 10, 6, 48, "wood", (i) => [5, 4, 3, 3, 2, 1][i]);
  result.rect(5, 14, 54, 30, "wood", (i, j) => (j === 0 || i === 0 ? 5 : j === 29 || i === 53 ? 1 : 3));
  result.rect(9, 18, 46, 22, "rust", (_, j) => (j === 0 ? 1 : j % 6 === 5 ? 2 : 3));
  result.poly(
    [
      [2, 13],
      [32, 2],
      [62, 13],
      [62, 17],
      [2, 17],
    ],
    "red",
    (x, y) => (y > 14 ? 1 : x < 32 ? 4 : 3),
  );
  result.outline();
  for (const [x, y, w, h] of [
    [12, 20, 11, 14],
    [26, 22, 12, 9],
    [41, 20, 10, 16],
    [27, 33, 10, 6],
  ] as const) {
    result.rect(x, y, w, h, "bone", (i, j) => (j === h - 1 ? 2 : i > w - 3 ? 4 : 5));
    for (let line = y + 3; line < y + h - 2; line += 3) result.rect(x + 2, line, w - 5, 1, "bone", 2);
    result.put(x + w / 2, y, "ruby", 4);
  }
  return result.contact(34, 58, 28, 4);
}

/** A counter under a striped awning; the goods lie on the counter. */
export function stall(width: number, stripe: RampName, goods: (target: Surface, y: number) => void): Surface {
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

function heap(target: Surface, x: number, y: number, ramp: RampName, count = 6): void {
  for (let index = 0; index < count; index++) {
    const row = index < 3 ? 1 : index < 5 ? 0 : -1;
    const column = index < 3 ? index : index < 5 ? index - 2.5 : 1;
    target.ball(x + column * 5, y + row * 3.5, 3, 3, ramp, (a, b) =>
      a + b < -0.5 ? 5 : a + b > 0.7 ? 2 : 4,
    );
  }
}

function basket(target: Surface, x: number, y: number, ramp: RampName): void {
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

export function trainingDummy(): Surface {
  const result = new Surface(32, 64);
  result.rect(14, 34, 5, 24, "wood", (i) => [5, 4, 3, 2, 1][i]);
  result.rect(2, 26, 28, 5, "wood", (_, j) => [5, 4, 3, 2, 1][j]);
  result.rect(8, 22, 17, 22, "straw", (i, j) => (i < 3 ? 5 : i > 13 ? 2 : j % 6 === 5 ? 2 : 4));
  result.rect(8, 30, 17, 2, "rust", 3).rect(8, 39, 17, 2, "rust", 2);
  result.ball(16.5, 14, 8, 8, "straw", (a, b) => (a + b < -0.5 ? 5 : a > 0.45 ? 2 : 4));
  result.rect(9, 19, 15, 3, "red", (i) => (i < 5 ? 4 : 3));
  result.outline();
  result.stamp(12, 12, ["1.1..1.1", ".1....1.", "1.1..1.1"], "wood");
  return result.contact(19, 58, 10, 4);
}

function weapon(target: Surface, x: number, top: number, ramp: RampName, length: number): void {
  target.rect(x, top, 4, length, ramp, (i, j) => (j < 2 && (i === 0 || i === 3) ? null : [6, 5, 3, 2][i]));
  target.rect(x - 3, top + length, 10, 3, "gold", (_, j) => [5, 3, 1][j]);
  target.rect(x, top + length + 3, 4, 7, "wood", (i) => [4, 4, 3, 2][i]);
}

/** A wooden stand; what leans on it tells the trade. */
function rack(fill: (target: Surface) => void): Surface {
  const result = new Surface(64, 64);
  for (const x of [3, 55]) result.rect(x, 12, 6, 46, "oak", (i) => [6, 5, 4, 4, 3, 1][i]);
  result.rect(3, 18, 58, 5, "oak", (_, j) => [6, 5, 4, 3, 1][j]);
  fill(result);
  result.rect(3, 44, 58, 5, "oak", (_, j) => [6, 5, 4, 3, 1][j]);
  return result.outline().contact(35, 57, 30, 4);
}

export const weaponRack = () =>
  rack((target) => {
    weapon(target, 14, 8, "steel", 26);
    weapon(target, 46, 12, "steel", 22);
    target.line(30, 6, 30, 54, "wood", 4, 3).poly(
      [
        [28, 10],
        [31.5, 0],
        [35, 10],
      ],
      "steel",
      (x) => (x < 31 ? 6 : 3),
    );
    target.ball(38, 36, 8, 9, "blue", (a, b) => (Math.hypot(a, b) > 0.75 ? 3 : a + b < 0 ? 5 : 4));
    target.ball(38, 36, 3, 3, "gold", 4);
  });

export const toolRack = () =>
  rack((target) => {
    for (const x of [14, 30, 46]) target.rect(x, 10, 3, 44, "wood", (i) => [5, 4, 2][i]);
    target.rect(9, 8, 13, 8, "steel", (i, j) => (j < 2 ? 5 : i > 9 ? 2 : 3));
    target.poly(
      [
        [26, 22],
        [28, 6],
        [35, 6],
        [37, 22],
      ],
      "steel",
      (x, y) => (x < 30 ? 5 : y < 9 ? 4 : 3),
    );
    for (const x of [42, 46, 50]) target.rect(x, 4, 2, 12, "steel", (i) => (i ? 2 : 5));
    target.rect(42, 15, 10, 3, "steel", (_, j) => [4, 3, 1][j]);
  });

export function aidCrate(): Surface {
  const result = new Surface(64, 64);
  result.blit(crate(), 26, 10).blit(crate(), 2, 16);
  result.rect(11, 42, 10, 10, "bone", (i, j) => (i === 9 || j === 9 ? 3 : 5));
  result.rect(15, 43, 2, 8, "ruby", 3).rect(12, 46, 8, 2, "ruby", 3);
  result.ball(42, 20, 9, 5, "sand", (a, b) => (a + b < -0.3 ? 5 : 4));
  return result.outline();
}

export function cratePile(): Surface {
  const result = new Surface(64, 96);
  return result.blit(crate(), 32, 44).blit(crate(), 2, 48).blit(crate("rust"), 18, 18);
}

export function barricade(): Surface {
  const result = new Surface(96, 64);
  for (const x of [8, 30, 52, 74]) {
    result.line(x, 54, x + 14, 8, "wood", 2, 7).line(x, 53, x + 14, 7, "wood", 4, 4);
    result.poly(
      [
        [x + 11, 10],
        [x + 18, 0],
        [x + 21, 12],
      ],
      "bone",
      (px) => (px < x + 16 ? 5 : 3),
    );
  }
  for (const y of [24, 40]) {
    result.rect(2, y, 92, 8, "wood", (i, j) => [5, 5, 4, 4, 3, 3, 2, 1][j]! - (i % 29 < 2 ? 1 : 0));
    for (const x of [16, 40, 62, 84]) result.rect(x, y - 1, 4, 10, "bone", (i) => [5, 4, 3, 2][i]);
  }
  return result.outline().floorShadow(6, 56, 88, 6);
}

export function memorialWall(): Surface {
  const result = new Surface(96, 96);
  result.rect(6, 22, 84, 58, "stone", (i, j) => (i < 2 || j < 2 ? 5 : i > 80 ? 2 : 4));
  result.poly(
    [
      [4, 24],
      [48, 6],
      [92, 24],
    ],
    "stone",
    (x, y) => (y < 10 ? 6 : x < 48 ? 5 : 3),
  );
  result.rect(2, 22, 92, 5, "stone", (_, j) => [6, 5, 4, 2, 0][j]);
  for (const x of [14, 52]) {
    result.rect(x, 34, 30, 36, "slab", (i, j) => (i === 0 || j === 0 ? 1 : i === 29 || j === 35 ? 5 : 3));
    for (let y = 39; y < 66; y += 5)
      result.rect(x + 4, y, 14 + ((y * 7) % 9), 2, "gold", (_, j) => (j ? 2 : 4));
  }
  result.rect(2, 78, 92, 8, "stone", (_, j) => [6, 5, 4, 4, 3, 3, 1, 0][j]);
  result.ball(48, 17, 5, 5, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline();
  for (const x of [12, 40, 72])
    result.stamp(x, 76, [".5.", "5x5", ".5.", ".3.", "232"], "pink", {
      x: ["gold", 4],
      3: ["leaf", 4],
      2: ["leaf", 3],
    });
  return result.contact(51, 86, 44, 6);
}

/** Two pillars and a lintel, wide enough to walk through. */
export function stoneArch(): Surface {
  const result = new Surface(128, 128);
  for (const x of [8, 94]) {
    stones(result, x, 40, 26, 76, "stone", x);
    result.shade(x + 19, 40, 7, 76, -1);
    result.rect(x - 3, 108, 32, 10, "stone", (_, j) => [6, 5, 4, 4, 3, 3, 3, 2, 1, 0][j]);
    result.rect(x - 3, 36, 32, 6, "stone", (_, j) => [6, 5, 4, 3, 2, 0][j]);
  }
  for (let y = 4; y < 60; y++) {
    for (let x = 6; x < 122; x++) {
      const outer = Math.hypot((x - 63.5) / 58, (y - 44) / 38);
      const inner = Math.hypot((x - 63.5) / 32, (y - 50) / 25);
      if (outer > 1 || inner < 1 || y > 44) continue;
      const angle = Math.atan2(y - 48, x - 63.5);
      const joint = Math.abs((angle * 5.2) % 1) < 0.11;
      result.put(x, y, "stone", joint ? 1 : outer > 0.93 ? 6 : inner < 1.1 ? 2 : x > 90 ? 3 : 4);
    }
  }
  result.poly(
    [
      [56, 4],
      [72, 4],
      [69, 26],
      [59, 26],
    ],
    "stone",
    (x, y) => (y < 6 ? 6 : x < 60 ? 5 : x > 68 ? 2 : 4),
  );
  result.stamp(61, 11, ["..5..", ".565.", "56665", ".565.", "..5.."], "cyan");
  const ivy = new Surface(128, 128);
  foliage(
    ivy,
    [
      [14, 44, 9],
      [10, 58, 7],
      [18, 32, 7],
      [14, 72, 5],
      [106, 28, 8],
      [116, 40, 6],
    ],
    "leaf",
    4,
    { bias: 0.3 },
  );
  result.outline().blit(ivy.outline({ lit: 1, dark: 1 }), 0, 0);
  return result.contact(24, 116, 20, 5).contact(110, 116, 18, 5);
}

/** An iron gate between two stone posts. */
export function ironGate(): Surface {
  const result = new Surface(128, 96);
  for (const x of [6, 100]) {
    stones(result, x, 22, 22, 66, "stone", x);
    result.shade(x + 16, 22, 6, 66, -1);
    result.rect(x - 3, 16, 28, 7, "stone", (_, j) => [6, 5, 5, 4, 3, 2, 0][j]);
    result.ball(x + 11, 11, 6, 6, "stone", (a, b) => (a + b < -0.4 ? 6 : a + b > 0.6 ? 2 : 4));
  }
  for (let x = 31; x < 98; x += 7) {
    const leaf = Math.abs(x + 1 - 64);
    const top = 24 + Math.round(leaf * 0.35);
    result.rect(x, top, 3, 84 - top, "steel", (i) => [4, 2, 0][i]);
    result.stamp(x - 1, top - 4, ["..5..", ".543.", "..2.."], "steel");
  }
  for (const y of [44, 76]) result.rect(28, y, 72, 4, "steel", (_, j) => [4, 3, 2, 0][j]);
  result.rect(62, 28, 4, 56, "steel", (i) => [3, 2, 1, 0][i]);
  return result.outline().floorShadow(6, 88, 120, 5);
}

export function crypt(): Surface {
  const result = new Surface(96, 96);
  stones(result, 8, 34, 80, 52, "stone", 3);
  result.shade(74, 34, 14, 52, -1);
  result.poly(
    [
      [2, 34],
      [48, 6],
      [94, 34],
    ],
    "slab",
    (x, y) => (x < 48 ? 5 : 3) - ((y + 60) % 8 === 7 ? 2 : 0),
  );
  result.rect(2, 33, 92, 6, "stone", (_, j) => [6, 5, 4, 3, 2, 0][j]);
  result.rect(30, 48, 36, 38, "stone", (i, j) => (i < 4 || j < 4 ? 5 : i > 31 ? 2 : 1));
  result.rect(34, 52, 28, 34, "night", (_, j) => (j > 26 ? 2 : 0));
  for (let step = 0; step < 3; step++) result.rect(34 + step, 78 + step * 3, 28 - 2 * step, 2, "slab", 3);
  result.ball(48, 24, 6, 6, "stone", (a, b) => (a + b < 0 ? 6 : 3));
  result.rect(46, 20, 4, 9, "slab", 1).rect(44, 22, 8, 3, "slab", 1);
  result.outline();
  result
    .stamp(8, 82, ["4..5..4.", ".44.44..", "21212121"], "turf")
    .stamp(76, 82, ["4..5..4.", ".44.44..", "21212121"], "turf");
  return result.contact(51, 87, 43, 6);
}

export function brokenWall(): Surface {
  const result = new Surface(96, 64);
  const heights = [40, 42, 36, 38, 26, 20, 24, 14, 10, 18, 12, 8];
  stones(result, 4, 14, 88, 42, "stone", 2);
  for (let x = 0; x < 96; x++) {
    const height = heights[Math.floor((x - 4) / 7.4)] ?? 0;
    for (let y = 0; y < 56 - height; y++) result.clear(x, y);
    for (let y = 56 - height; y < 60 - height && height > 0; y++) result.put(x, y, "stone", 5);
  }
  for (const [x, y] of [
    [68, 50],
    [80, 53],
    [58, 54],
  ] as const) {
    result.rect(x, y, 9, 6, "stone", (i, j) => (j === 0 || i === 0 ? 5 : j === 5 ? 1 : 3));
  }
  result.outline();
  result
    .stamp(8, 53, ["4..5..4.", ".44.44..", "21212121"], "turf")
    .stamp(40, 53, ["4..5", ".44.", "2121"], "turf");
  return result.floorShadow(8, 57, 84, 5);
}

const rail = (target: Surface, x: number, y: number, w: number) =>
  target.rect(x, y, w, 4, "wood", (_, j) => [5, 4, 2, 1][j]);

function fencePost(target: Surface, x: number): void {
  target.rect(x, 5, 7, 23, "wood", (i, j) => (j < 2 ? 5 : [5, 4, 4, 3, 3, 2, 1][i]));
  target.clear(x, 5);
  target.clear(x + 6, 5);
}

/** Three cells of fence that continue at both ends. */
export function fenceRun(): Surface {
  const result = new Surface(96, 32);
  for (const y of [10, 19]) rail(result, 0, y, 96);
  for (const x of [12, 44, 76]) fencePost(result, x);
  result.outline();
  for (const y of [10, 19])
    for (const x of [0, 95]) result.rect(x, y, 1, 4, "wood", (_, j) => [1, 4, 2, 0][j]);
  return result.floorShadow(0, 28, 96, 3, 1);
}

export function singlePost(): Surface {
  const result = new Surface(32, 32);
  fencePost(result, 12);
  return result.outline().contact(18, 27, 7, 3);
}

export function farmGate(): Surface {
  const result = new Surface(64, 64);
  for (const x of [2, 54]) {
    result.rect(x, 18, 8, 42, "wood", (i, j) => (j < 2 ? 6 : [5, 5, 4, 4, 3, 3, 2, 1][i]));
  }
  for (const y of [28, 38, 48]) rail(result, 9, y, 46);
  result.line(12, 50, 50, 28, "wood", 4, 3);
  result.rect(30, 26, 5, 28, "wood", (i) => [5, 4, 3, 2, 1][i]).rect(49, 38, 5, 3, "steel", 4);
  return result.outline().floorShadow(4, 59, 58, 4);
}

/** Rows of one plant in dark furrows. */
function cropBed(drawPlant: (target: Surface, x: number, y: number, index: number) => void): Surface {
  const result = new Surface(64, 64);
  for (let row = 0; row < 3; row++) {
    const y = 14 + row * 19;
    result.rect(2, y, 60, 7, "clay", (i, j) => (j === 0 ? 3 : j === 6 ? 0 : (i * 5 + j) % 13 === 0 ? 3 : 1));
    for (let column = 0; column < 4; column++) drawPlant(result, 9 + column * 15, y + 3, row * 4 + column);
  }
  return result;
}

export const cabbages = () =>
  cropBed((target, x, y) => {
    target.ball(x, y - 3, 7, 6, "turf", (a, b) => (a + b < -0.7 ? 5 : a + b > 0.7 ? 1 : 3));
    target.ball(x, y - 4, 4, 4, "turf", (a, b) => (a + b < -0.3 ? 6 : 5));
    target.line(x - 5, y - 3, x - 2, y - 1, "turf", 6);
  });

export const wheat = () =>
  cropBed((target, x, y, index) => {
    for (const [dx, height] of [
      [-5, 12],
      [-2, 15],
      [1, 13],
      [4, 16],
      [7, 12],
    ] as const) {
      const lean = (index + dx) % 3 === 0 ? 1 : 0;
      target.line(x + dx, y, x + dx + lean, y - height, "wheat", 2);
      target.stamp(x + dx + lean - 1, y - height - 3, [".5.", "543", "443", ".32"], "wheat");
    }
  });

export const pumpkins = () =>
  cropBed((target, x, y, index) => {
    if (index % 2) {
      target.stamp(x - 5, y - 5, [".44..54.", "4544.444", ".34443..", "..21.2.."], "leaf");
      return;
    }
    target.ball(x, y - 4, 8, 6, "fire", (a, b) =>
      a + b > 0.7 ? 1 : Math.abs((a * 2.2) % 1) < 0.16 ? 2 : a + b < -0.5 ? 4 : 3,
    );
    target.rect(x - 1, y - 11, 3, 3, "leaf", 3);
  });

export const beans = () =>
  cropBed((target, x, y, index) => {
    target.line(x, y, x, y - 17, "wood", 4, 2);
    foliage(
      target,
      [
        [x, y - 12, 5],
        [x + (index % 2 ? 2 : -2), y - 6, 5],
      ],
      "leaf",
      index + 3,
      { step: 3, bias: 0.5 },
    );
    for (const { x: dx, y: dy } of scatter(8, 12, 5, index, { wrap: false }))
      target.rect(x - 4 + dx, y - 16 + dy, 1, 3, "turf", 6);
  });

/** Stairs that lead down into the dark. */
export function stairsDown(): Surface {
  const result = new Surface(96, 96);
  result.rect(6, 10, 84, 78, "stone", (i, j) =>
    i < 2 || j < 2
      ? 6
      : i > 81 || j > 75
        ? 1
        : (i + Math.floor(j / 12) * 9) % 21 === 0 || j % 12 === 11
          ? 2
          : 4,
  );
  result.rect(16, 18, 64, 70, "night", 0);
  for (let step = 0; step < 7; step++) {
    const y = 78 - step * 10;
    const level = 5 - step * 0.7;
    result.rect(16 + step, y, 64 - 2 * step, 10, "slab", (_, j) =>
      j < 2 ? level + 1 : j < 6 ? level : level - 2,
    );
  }
  return result.outline();
}

export function brazier(frame = 0): Surface {
  const result = new Surface(32, 64);
  for (const x of [7, 22]) result.line(x, 56, x + (x < 16 ? 4 : -4), 34, "steel", 2, 3);
  result.ball(16, 34, 12, 7, "steel", (a, b) => (b < -0.1 ? 5 : a < -0.3 ? 4 : a > 0.4 ? 1 : 3));
  result.ball(16, 32, 9, 3, "fire", 1);
  result.outline();
  flame(result, 8, 21, frame);
  flame(result, 16, 22, frame + 2);
  flame(result, 12, 18, frame + 1);
  return result.contact(18, 56, 11, 4);
}

export const planter = () => pot("rust");

export function bannerOnPole(frame = 0): Surface {
  const result = new Surface(48, 96);
  result.rect(22, 6, 4, 84, "wood", (i) => [5, 4, 3, 1][i]);
  result.ball(24, 5, 4, 4, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline().blit(banner("red", frame), 8, 8);
  return result.contact(27, 90, 9, 3);
}
