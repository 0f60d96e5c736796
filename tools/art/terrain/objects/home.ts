import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { counter } from "./counters";
import { box, drum } from "./shapes";

/** Furniture of an apartment. */

/** A double bed with an open quilt. It blocks its two lower cells, because characters can't pass behind its head. */
export function doubleBed(paint: Paint): Surface {
  const result = new Surface(64, 96);
  box(result, 4, 33, 56, 4, 14, paint, { boards: 14 });
  result.rect(6, 45, 52, 42, "bone", (i) => (i > 46 ? 3 : 5));
  for (const x of [9, 33])
    result.rect(x, 46, 22, 12, "bone", (i, j) =>
      (i === 0 || i === 21) && (j === 0 || j === 11) ? null : j < 2 || i < 2 ? 6 : j > 9 || i > 19 ? 3 : 5,
    );
  result.rect(5, 60, 54, 28, paint, (i, j) =>
    j > 24 ? 1 : i < 2 ? 5 : i > 47 ? 2 : (i + j) % 16 < 1 || (i - j + 64) % 16 < 1 ? 4 : 3,
  );
  result.poly(corners("5,60 59,60 59,64 30,70 5,64"), "bone", (x, y) => (y > 66 ? 3 : x > 50 ? 3 : 5));
  for (const x of [6, 52]) result.rect(x, 87, 5, 4, "oak", (i) => 4 - i);
  return result.outline().floorShadow(8, 88, 52, 5);
}

export function sofa(paint: Paint): Surface {
  const result = new Surface(96, 64);
  result.rect(8, 6, 80, 28, paint, (i, j) =>
    j === 0 ? 6 : j < 4 ? 5 : i === 39 || i === 40 ? 1 : i > 72 ? 3 : 4,
  );
  for (const x of [14, 49])
    result.rect(x, 28, 33, 14, paint, (i, j) => (j === 0 || i === 0 ? 6 : i === 32 || j > 11 ? 2 : 5));
  result.rect(12, 42, 72, 13, paint, (i, j) => (j === 0 ? 4 : j > 10 ? 1 : i > 62 ? 2 : 3));
  for (const x of [2, 80])
    result.rect(x, 19, 14, 37, paint, (i, j) =>
      (i === 0 || i === 13) && j === 0 ? null : j < 5 ? 5 : i > 10 || j > 34 ? 1 : i < 2 ? 4 : 3,
    );
  result.outline();
  const cushions = new Surface(96, 64);
  for (const [x, ramp] of [
    [19, "gold"],
    [63, "bone"],
  ] as const) {
    cushions.poly(
      [
        [x, 20],
        [x + 7, 15],
        [x + 15, 19],
        [x + 14, 31],
        [x + 5, 33],
        [x - 1, 29],
      ],
      ramp,
      (px, py) => (px + py < x + 28 ? 5 : px + py > x + 40 ? 2 : 4),
    );
  }
  return result.blit(cushions.outline({ lit: 2 }), 0, 0).floorShadow(6, 57, 86, 6);
}

/** Worktop with a sink, a kettle and a board. */
export const kitchenCounter = (paint: Paint) =>
  counter({ top: paint, front: "cream", doors: 3 }, (things) => {
    things
      .rect(34, 17, 26, 10, "steel", (i, j) => (i === 0 || j === 0 ? 2 : i === 25 || j === 9 ? 6 : 4))
      .rect(46, 7, 3, 11, "steel", (i) => 6 - i * 2)
      .rect(42, 7, 7, 3, "steel", (_, j) => 6 - j);
    things
      .ball(18, 19, 7, 7, "red", (_a, b, _c, lit) => (b > 0.7 ? 1 : lit > 0.7 ? 6 : lit > 0.3 ? 4 : 2))
      .rect(15, 10, 6, 3, "night", 3)
      .line(24, 19, 29, 14, "red", 4, 2)
      .line(11, 8, 24, 8, "night", 4, 2);
    things
      .rect(66, 19, 20, 8, "wood", (i, j) => (i === 0 || j === 0 ? 6 : j === 7 ? 2 : 4))
      .ball(73, 21, 4, 3, "leaf", (a, b) => (a + b < 0 ? 5 : 3))
      .rect(78, 20, 6, 2, "steel", 5);
  });

/** Jars, a loaf and a small oven on a counter. */
export const kitchenWorktop = () =>
  counter({ top: "slab", front: "cream", doors: 4 }, (things) => {
    for (const [x, ramp] of [
      [8, "rust"],
      [17, "leaf"],
      [26, "gold"],
    ] as const)
      things.rect(x, 13, 7, 12, ramp, (i, j) => (j < 3 ? 5 - i / 2 : [5, 6, 4, 3, 3, 2, 1][i]));
    things.ball(50, 20, 11, 5.6, "rust", (a, b) => (a + b < -0.5 ? 6 : b > 0.5 ? 2 : 4));
    for (const x of [44, 49, 54]) things.line(x, 17, x + 2, 20, "rust", 2);
    things
      .rect(70, 8, 17, 17, "steel", (i, j) => (i === 0 || j === 0 ? 6 : i > 13 ? 2 : 4))
      .rect(73, 12, 8, 9, "night", 1);
  });

export function fridge(paint: Paint): Surface {
  const result = new Surface(64, 96);
  box(result, 9, 8, 46, 8, 75, paint);
  result
    .rect(11, 17, 42, 24, paint, (i, j) => (i === 0 || j === 0 ? 6 : i > 36 ? 3 : j === 23 ? 1 : 4))
    .rect(11, 43, 42, 45, paint, (i, j) => (i === 0 || j === 0 ? 6 : i > 36 ? 3 : j === 44 ? 1 : 4));
  for (const [y, height] of [
    [26, 11],
    [48, 18],
  ] as const)
    result.rect(15, y, 3, height, "steel", (i) => [6, 4, 2][i]);
  result.outline();
  for (const [x, y, ramp] of [
    [29, 47, "gold"],
    [37, 56, "pink"],
    [27, 60, "bone"],
  ] as const)
    result.rect(x, y, 8, 8, ramp, (i, j) => (j > 6 ? 2 : i === 7 ? 3 : 5)).put(x + 3, y, "ruby", 4);
  return result.floorShadow(11, 90, 46, 4, 2);
}

export function housePlant(paint: Paint, pot: Paint): Surface {
  const result = new Surface(64, 64);
  drum(result, 32, 44, 11, 12, 4, pot, 1);
  result
    .ball(32, 44, 12, 4.4, pot, (a, b) => (a + b < 0 ? 6 : 5))
    .ball(32, 44, 9, 3, "oak", 0)
    .outline();
  const leaves = [
    [12, 30, 2],
    [52, 31, 2],
    [18, 16, 3],
    [47, 15, 3],
    [32, 7, 4],
    [8, 41, 3],
    [57, 42, 2],
    [25, 24, 5],
    [41, 25, 4],
  ] as const;
  for (const [x, y, tone] of leaves) {
    const leaf = new Surface(64, 64);
    leaf.line(32, 43, x, y, "leaf", 2);
    const [dx, dy] = [x - 32, y - 43];
    const length = Math.hypot(dx, dy);
    const [nx, ny] = [(-dy / length) * 7, (dx / length) * 7];
    const [mx, my] = [32 + dx * 0.68, 43 + dy * 0.68];
    leaf.poly(
      [
        [32 + dx * 0.4, 43 + dy * 0.4],
        [mx + nx, my + ny],
        [x, y],
        [mx - nx, my - ny],
      ],
      paint,
      (px, py) => ((px - mx) * nx + (py - my) * ny > 0 ? tone - 1 : tone + 1),
    );
    result.blit(leaf.outline({ lit: 1, dark: 1 }), 0, 0);
  }
  return result.contact(35, 59, 16, 4);
}

export function television(paint: Paint): Surface {
  const result = new Surface(64, 64);
  box(result, 4, 42, 56, 6, 11, "oak");
  result
    .rect(8, 50, 22, 6, "oak", (i, j) => (i === 0 || j === 0 ? 1 : 2))
    .rect(34, 50, 22, 6, "oak", (i, j) => (i === 0 || j === 0 ? 1 : 2));
  result.outline();
  const set = new Surface(64, 64);
  set
    .rect(26, 38, 12, 5, "steel", (_, j) => [4, 3, 2, 1, 1][j])
    .rect(4, 8, 56, 32, paint, (i, j) => (i === 0 || j === 0 ? 6 : i === 55 || j === 31 ? 1 : 3));
  result.blit(set.outline(), 0, 0);
  result
    .rect(7, 11, 50, 26, "blue", (_, j) => (j > 17 ? null : j < 8 ? 4 : 5))
    .rect(7, 28, 50, 9, "leaf", (i, j) => (j === 0 ? 5 : (i + j) % 9 === 0 ? 5 : 3));
  result
    .poly(corners("14,28 26,17 38,28"), "slab", (x) => (x < 26 ? 5 : 3))
    .ball(46, 17, 4, 4, "gold", 5)
    .rect(40, 40, 10, 3, "night", 3);
  return result.contact(34, 60, 29, 2);
}

export function oven(): Surface {
  const result = new Surface(64, 64);
  box(result, 7, 14, 50, 14, 31, "steel");
  for (const [x, y] of corners("20,18 44,18 20,24 44,24"))
    result.ball(x, y, 6, 2.2, "night", (a, b) => (Math.hypot(a, b) > 0.6 ? 3 : 0));
  for (const x of [12, 20, 40, 48]) result.ball(x + 1, 31.5, 2, 2, "night", (a, b) => (a + b < 0 ? 4 : 1));
  result.rect(27, 29, 10, 4, "leaf", (i, j) => (j === 1 && i % 4 !== 3 ? 6 : 1));
  result
    .rect(11, 36, 42, 18, "night", (i, j) => (i === 0 || j === 0 ? 4 : 1))
    .rect(15, 41, 34, 10, "fire", (i, j) => (i < 2 || j < 1 ? 1 : j > 6 ? 3 : 2))
    .rect(17, 46, 30, 1, "steel", 3);
  result.rect(13, 37, 38, 2, "steel", (_, j) => 6 - j * 3);
  return result.outline().contact(34, 59, 28, 3);
}

/** A table for two. Its chairs are at the near side, with a gap between them. */
export function diningTable(): Surface {
  const result = new Surface(96, 64);
  result
    .rect(4, 8, 88, 20, "wood", (i, j) => (j === 0 || i === 0 ? 6 : j % 9 === 8 ? 4 : i > 80 ? 4 : 5))
    .rect(4, 28, 88, 5, "wood", (_, j) => [6, 4, 3, 2, 1][j]);
  result
    .rect(44, 33, 9, 20, "wood", (i) => [5, 5, 4, 4, 3, 3, 2, 2, 1][i])
    .rect(36, 52, 25, 4, "wood", (_, j) => [5, 3, 2, 1][j])
    .outline();
  const things = new Surface(96, 64);
  for (const x of [20, 76]) things.ball(x, 17, 9, 5, "bone", (a, b) => (Math.hypot(a, b) > 0.68 ? 6 : 4));
  things
    .rect(45, 11, 6, 9, "cyan", (i) => [5, 6, 4, 3, 2, 1][i])
    .ball(48, 8, 5, 4, "pink", (a, b) => (a + b < 0 ? 5 : 3));
  result.blit(things.outline({ lit: 2 }), 0, 0);
  for (const x of [6, 70]) {
    const chair = new Surface(96, 64);
    chair
      .rect(x, 38, 20, 8, "red", (i, j) => (j === 0 || i === 0 ? 6 : i > 16 ? 3 : 4))
      .rect(x, 46, 20, 3, "wood", (_, j) => 5 - j * 2);
    for (const i of [1, 16]) chair.rect(x + i, 49, 3, 11, "wood", (across) => 5 - across * 2);
    result.blit(chair.outline(), 0, 0);
  }
  return result.contact(50, 57, 18, 3);
}

/** Cupboards above a worktop, one of them slightly open. */
export function wallCupboard(): Surface {
  const result = new Surface(64, 64);
  result
    .rect(2, 14, 60, 5, "cream", (_, j) => [6, 5, 5, 4, 3][j])
    .rect(2, 19, 60, 33, "cream", (i, j) => (j === 32 ? 1 : i > 54 ? 3 : 4));
  for (const x of [5, 24])
    result
      .rect(x, 22, 17, 27, "cream", (i, j) => (i === 0 || j === 0 ? 6 : i === 16 || j === 26 ? 1 : 4))
      .rect(x === 5 ? 19 : 26, 39, 2, 6, "steel", (i) => 5 - i * 2);
  result.rect(43, 22, 16, 27, "night", 1).rect(43, 34, 16, 2, "cream", (_, j) => 4 - j * 2);
  for (const [x, y, ramp] of [
    [45, 28, "blue"],
    [50, 27, "gold"],
    [45, 43, "bone"],
    [51, 42, "bone"],
  ] as const)
    result.rect(x, y, 4, y < 30 ? 6 : 6, ramp, (i) => [5, 4, 3, 2][i]);
  result.poly(corners("58,22 62,25 62,53 58,49"), "cream", (x) => (x > 60 ? 2 : 3));
  return result.outline().floorShadow(4, 53, 58, 3, 2);
}

export function standardLamp(): Surface {
  const result = new Surface(32, 96);
  result
    .rect(15, 34, 3, 52, "wood", (i) => [5, 3, 1][i])
    .ball(16.5, 87, 8, 3.4, "wood", (a, b) => (a + b < 0 ? 5 : 2));
  result.poly(corners("11,16 22,16 27,36 6,36"), "gold", (x, y) =>
    y < 18 ? 4 : y > 33 ? 3 : x > 22 ? 4 : 6,
  );
  result.outline({ lit: 2, dark: 1 });
  return result.rect(19, 37, 1, 6, "gold", 5).contact(18, 88, 9, 3);
}

/** Framed pictures above a small table with a phone and letters. */
export function picturesAndTable(): Surface {
  const result = new Surface(64, 64);
  const frame = (x: number, y: number, width: number, height: number, paint: Paint) =>
    result
      .rect(x, y, width, height, "wood", (i, j) =>
        i === 0 || j === 0 ? 6 : i > width - 2 || j > height - 2 ? 1 : 4,
      )
      .rect(x + 2, y + 2, width - 4, height - 4, paint, (i, j) =>
        j > (height - 4) / 2 + (i % 5) / 2 ? 2 : 5,
      );
  frame(6, 12, 15, 14, "blue");
  frame(25, 10, 12, 17, "rose");
  frame(42, 13, 17, 12, "leaf");
  for (const x of [12, 48]) result.rect(x, 44, 4, 16, "wood", (i) => 5 - i);
  result.rect(9, 38, 46, 8, "wood", (i, j) => (j < 4 ? 5 : j === 7 || i > 43 ? 1 : 3));
  result.rect(14, 33, 11, 6, "ruby", (i, j) => (j < 2 ? 5 : i > 7 ? 2 : 3)).rect(36, 37, 11, 3, "bone", 6);
  return result.outline({ lit: 2 }).contact(33, 59, 24, 3);
}

/** An unhinged door among wood shavings. */
export function planedDoor(paint: Paint): Surface {
  const result = new Surface(64, 96);
  const leaf = new Surface(64, 96);
  leaf.poly(corners("14,13 45,11 48,86 12,88"), paint, (x, y) => (x < 16 || y < 14 ? 5 : x > 44 ? 2 : 3));
  for (const [x, y] of corners("19,18 32,18 19,48 32,48")) {
    const height = y < 40 ? 24 : 32;
    leaf.rect(x, y, 10, height, paint, (i, j) =>
      i === 0 || j === 0 ? 1 : i === 9 || j === height - 1 ? 5 : 2,
    );
  }
  leaf.rect(14, 46, 3, 4, "gold", (_, j) => 6 - j).rect(45, 14, 2, 70, "bone", 5);
  result.blit(leaf.outline(), 0, 0).floorShadow(14, 87, 42, 5, 2);
  for (const [x, y] of corners("6,86 20,90 34,88 50,87 56,91 28,92"))
    result.stamp(x, y, [".55.", "5..4", ".43."], "straw");
  return result
    .rect(49, 79, 13, 5, "wood", (i, j) => (j === 0 ? 6 : i > 10 ? 1 : 3))
    .rect(53, 76, 4, 3, "steel", 5);
}
