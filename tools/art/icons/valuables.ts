import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb } from "./brushes";

/** Money, raw materials, gems and batteries. */

/** Banknotes in a bundle. */
export function notes(paint: Paint): Surface {
  const icon = newIcon();
  for (const [x, y, level] of [
    [5, 5, 1],
    [3, 9, 1],
    [1, 13, 0],
  ] as const) {
    const note = newIcon()
      .poly(
        [
          [x, y + 2],
          [x + 24, y],
          [x + 26, y + 13],
          [x + 2, y + 16],
        ],
        paint,
        (px, py) => (px + py < 20 ? 6 : 5) - level,
      )
      .outline();
    icon.blit(note, 0, 0);
  }
  icon
    .blit(
      newIcon().ball(14, 21, 4.5, 4.5, paint, (a, b) => (a + b < 0 ? 3 : 2)),
      0,
      0,
    )
    .stamp(12, 19, [".66.", "6...", ".66.", "...6", ".66."], "bone");
  icon.poly(corners("20,13 24,13 25,28 21,28"), "red", (x) => (x < 22 ? 5 : 3));
  return icon.rect(4, 17, 3, 2, paint, 2).rect(4, 25, 3, 1, paint, 2);
}

/** A few scattered coins. */
export function change(metals: readonly Paint[]): Surface {
  const icon = newIcon();
  const places = corners("9,9 22,8 16,17 7,23 24,24");
  places.forEach(([x, y], index) => {
    const metal = metals[index % metals.length]!;
    const coin = newIcon()
      .ball(x, y + 1, 6.5, 6, metal, 2)
      .ball(x, y, 6.5, 6, metal, (a, b) =>
        Math.hypot(a, b) > 0.74 ? (a + b < 0 ? 6 : 3) : a + b < 0 ? 5 : 4,
      )
      .outline();
    icon.blit(coin, 0, 0).rect(x - 1, y - 2, 2, 4, metal, 2);
  });
  return icon;
}

/** Coins cut from two metals, each with a rim, a hole and a mark. */
export function punched(metal: Paint): Surface {
  const icon = newIcon();
  icon
    .ball(12, 12, 10, 10, metal, (a, b) =>
      Math.hypot(a, b) > 0.76 ? (a + b < 0.2 ? 6 : 2) : a + b < 0 ? 4 : 3,
    )
    .outline()
    .rect(9, 9, 5, 5, "night", 0);
  const front = newIcon()
    .poly(corners("16,11 25,12 30,20 26,29 16,30 10,22"), "iron", (x, y) => (x + y < 36 ? 6 : 2))
    .poly(corners("17,13 24,14 28,20 24,27 17,28 12,22"), "iron", (x, y) => (x + y < 41 ? 4 : 3))
    .outline();
  return icon
    .blit(front, 0, 0)
    .stamp(16, 17, ["6..6..6", ".6.6.6.", "..666..", "6666666", "..666.."], metal)
    .rect(19, 24, 3, 3, "night", 0);
}

/** A plate with contacts and a lit line. */
export function chip(metal: Paint, light: Paint): Surface {
  const icon = newIcon();
  icon
    .poly(corners("6,4 22,4 27,9 27,28 6,28"), metal, (x, y) =>
      x + y < 22 ? 6 : x + y < 34 ? 5 : x + y < 46 ? 4 : 3,
    )
    .outline();
  icon
    .rect(9, 8, 12, 9, "panel", (i, j) => (i % 3 === 2 || j === 4 ? 1 : 4))
    .rect(9, 20, 15, 2, light, 6)
    .rect(9, 24, 9, 1, metal, 1);
  return icon.rect(21, 24, 3, 2, light, 5);
}

/** Bent sheet metal, a gear and a pipe. */
export function scrapHeap(metal: Paint, other: Paint = "rust"): Surface {
  const icon = newIcon();
  icon.blit(
    newIcon()
      .poly(corners("3,17 14,8 20,13 10,26 4,25"), other, (x, y) =>
        x + y < 24 ? 5 : (x - y) % 6 === 0 ? 2 : 4,
      )
      .outline(),
    0,
    0,
  );
  const tube = newIcon();
  diagonal(tube, barStroke(metal, 22, 56, 3.5));
  icon.blit(tube.outline(), 0, 0).ball(26.5, 4.5, 1.6, 1.6, "night", 0);
  const gear = newIcon().ball(20, 21, 9.5, 9.5, metal, (a, b) => {
    const ring = Math.hypot(a, b);
    const tooth = Math.floor((Math.atan2(b, a) / Math.PI + 1) * 8) % 2 === 0;
    return ring < 0.32 || (ring > 0.78 && !tooth) ? null : a + b < -0.4 ? 6 : a + b < 0.4 ? 4 : 3;
  });
  return icon.blit(gear.outline(), 0, 0);
}

/** A coil of cable with one loose end. */
export function coil(metal: Paint): Surface {
  const icon = newIcon();
  icon.ball(15, 17, 13, 12.5, metal, (a, b) => {
    const ring = Math.hypot(a, b);
    return ring < 0.42
      ? null
      : (Math.floor(ring * 9) % 2 ? 2 : 4) + (a + b < -0.3 ? 1 : a + b > 0.6 ? -1 : 0);
  });
  icon.line(24, 8, 28, 3, metal, 5, 3).outline();
  for (const [x, y] of corners("4,14 22,21")) icon.rect(x, y, 6, 3, "night", (_, j) => (j ? 1 : 4));
  return icon;
}

/** Bars in a stack: two below, one above. */
export function ingots(metal: Paint, light?: Paint): Surface {
  const icon = newIcon();
  for (const [x, y] of corners("1,18 15,18 8,7")) {
    const ingot = newIcon()
      .poly(
        [
          [x + 3, y],
          [x + 13, y],
          [x + 15, y + 5],
          [x + 1, y + 5],
        ],
        metal,
        (px) => (px < x + 8 ? 6 : 5),
      )
      .poly(
        [
          [x + 1, y + 5],
          [x + 15, y + 5],
          [x + 16, y + 12],
          [x, y + 12],
        ],
        metal,
        (px) => (px < x + 5 ? 4 : px < x + 12 ? 3 : 2),
      );
    icon.blit(ingot.outline(), 0, 0).line(x + 4, y + 8, x + 11, y + 8, light ?? metal, light ? 5 : 1);
  }
  return icon;
}

/** Ore with cube-shaped metal crystals. */
export function cubicOre(metal: Paint): Surface {
  const icon = newIcon();
  icon
    .poly(corners("4,21 8,13 18,10 27,15 29,24 21,30 8,29"), "panel", (x, y) =>
      x + y < 28 ? 4 : x + y < 44 ? 3 : 2,
    )
    .outline();
  for (const [x, y, size] of [
    [6, 11, 9],
    [16, 3, 11],
    [17, 16, 8],
  ] as const) {
    const cube = newIcon().poly(
      [
        [x, y + size * 0.3],
        [x + size / 2, y],
        [x + size, y + size * 0.3],
        [x + size / 2, y + size * 0.6],
      ],
      metal,
      6,
    );
    cube.poly(
      [
        [x, y + size * 0.3],
        [x + size / 2, y + size * 0.6],
        [x + size / 2, y + size * 1.1],
        [x, y + size * 0.8],
      ],
      metal,
      4,
    );
    cube.poly(
      [
        [x + size, y + size * 0.3],
        [x + size / 2, y + size * 0.6],
        [x + size / 2, y + size * 1.1],
        [x + size, y + size * 0.8],
      ],
      metal,
      3,
    );
    icon.blit(cube.outline(), 0, 0);
  }
  return icon;
}

/** Earrings and a necklace in a heap. */
export function trinkets(gem: Paint): Surface {
  const icon = newIcon();
  for (let step = 0; step <= 40; step++) {
    const t = (step / 40) * Math.PI * 2;
    icon.ball(
      15 + Math.cos(t) * 11.5,
      13 + Math.sin(t) * 8.5,
      2.2,
      2.2,
      step % 2 ? "gold" : "bone",
      (a, b) => (a + b < 0 ? 6 : 3),
    );
  }
  icon.outline();
  icon.blit(
    newIcon()
      .poly(corners("15,19 20,23 15,31 10,23"), gem, (x, y) => (x < 15 ? (y < 23 ? 6 : 4) : y < 23 ? 5 : 3))
      .outline(),
    0,
    0,
  );
  icon.blit(
    newIcon()
      .ball(26, 25, 4, 4, "gold", (a, b) => (Math.hypot(a, b) < 0.45 ? null : a + b < 0 ? 6 : 3))
      .outline(),
    0,
    0,
  );
  return glint(icon, 13, 23);
}

/** A power bank with a plug and charge indicators. */
export function powerBank(paint: Paint, light: Paint): Surface {
  const icon = newIcon();
  icon
    .line(22, 27, 28, 22, "night", 4, 2)
    .line(28, 22, 28, 12, "night", 3, 2)
    .rect(27, 6, 4, 6, "steel", (i) => (i < 2 ? 6 : 3))
    .outline();
  icon.blit(
    newIcon()
      .rect(4, 3, 18, 26, paint, (i, j) =>
        Math.min(i, 17 - i) + Math.min(j, 25 - j) < 2 ? null : i + j < 9 ? 6 : i < 5 ? 5 : i > 13 ? 2 : 4,
      )
      .outline(),
    0,
    0,
  );
  for (const x of [7, 10, 13]) icon.rect(x, 24, 2, 2, light, 6);
  return icon.rect(16, 24, 2, 2, "night", 2).poly(corners("14,7 8,15 12,15 11,21 17,12 13,12"), "bone", 6);
}

/** A battery with terminals and cables that still spark. */
export function carBattery(paint: Paint, light: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(7, 5, 5, 5, "red", (i) => (i < 2 ? 5 : 3))
    .rect(20, 5, 5, 5, "night", (i) => (i < 2 ? 5 : 3))
    .outline();
  icon.blit(
    newIcon()
      .rect(3, 9, 26, 20, paint, (i, j) =>
        j < 5 ? (j === 4 ? 1 : i < 9 ? 6 : 5) : j > 17 ? 1 : i < 6 ? 5 : i < 18 ? 4 : 2,
      )
      .outline(),
    0,
    0,
  );
  icon
    .rect(6, 17, 20, 8, "bone", (i, j) => (j === 0 ? 6 : i > 14 ? 3 : 5))
    .rect(8, 20, 4, 2, "red", 3)
    .rect(9, 19, 2, 4, "red", 3)
    .rect(20, 20, 4, 2, "night", 1);
  return icon.stamp(12, 0, ["6....6.6", ".66.6666", "6.666.6.", "..6....6"], light);
}

/** A glowing core in a cage. */
export function core(light: Paint, metal: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(6, 6, 20, 20, "night", 0)
    .ball(16, 16, 8.4, 8.4, light, (a, b) => (Math.hypot(a, b) > 0.8 ? 1 : a + b < -0.2 ? 4 : 3))
    .ball(15, 15, 4, 4, light, (a, b) => (Math.hypot(a, b) < 0.6 ? 6 : 5));
  const cage = newIcon();
  for (const y of [2, 25])
    cage.rect(5, y, 22, 5, metal, (i, j) => (j === 0 ? 6 : j === 4 ? 1 : i < 7 ? 5 : i < 14 ? 4 : 2));
  for (const [x, level] of [
    [4, 5],
    [25, 2],
  ] as const)
    cage.rect(x, 5, 3, 22, metal, (i) => level - (i === 2 ? 1 : 0));
  icon.blit(cage.outline(), 0, 0).rect(14, 3, 5, 1, light, 6);
  return glint(icon, 13, 12);
}

/** A fungus that grew around a light. */
export function blightCore(light: Paint): Surface {
  const icon = newIcon();
  for (const [x, y] of corners("5,5 27,4 2,18 30,19 9,30 24,30"))
    icon.line(16, 17, x, y, "moss", x < 16 ? 3 : 2, 3);
  icon.ball(16, 17, 11, 10.5, "moss", orb).outline();
  icon.ball(16, 17, 6.5, 7.5, light, (a, b) => (Math.hypot(a, b) > 0.8 ? 3 : Math.hypot(a, b) < 0.4 ? 6 : 5));
  for (const [x, y] of corners("8,13 22,12 9,22 22,22")) icon.rect(x, y, 2, 2, light, 5);
  return icon;
}

/** A stone cut in steps, with eight corners. */
export function cutStone(paint: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("10,3 22,3 29,10 29,22 22,29 10,29 3,22 3,10"), paint, (x, y) => {
    if (x > 9 && x < 22 && y > 9 && y < 22) return x + y < 25 ? 6 : x + y < 33 ? 5 : 4;
    const [right, down] = [x - 15.5, y - 15.5];
    if (Math.abs(right) > Math.abs(down)) return right < 0 ? 5 : 2;
    return down < 0 ? 5 : 3;
  });
  icon.outline();
  for (const text of [
    "4,10 9,9",
    "10,4 9,9",
    "21,4 22,9",
    "28,10 22,9",
    "28,21 22,22",
    "21,28 22,22",
    "10,28 9,22",
    "4,21 9,22",
  ]) {
    const [from, to] = corners(text);
    icon.line(from![0], from![1], to![0], to![1], paint, 2);
  }
  return glint(icon, 12, 12);
}

/** A heap of coins with an upright one on top. */
export function hoard(metal: Paint): Surface {
  const icon = newIcon();
  for (const [x, y] of corners("8,27 24,27 16,28 12,23 21,23 6,22 27,21")) {
    icon.blit(
      newIcon()
        .ball(x, y + 1.5, 5.4, 3, metal, (a) => (a < 0 ? 3 : 2))
        .ball(x, y, 5.4, 3, metal, (a, b) => (Math.hypot(a, b) > 0.7 ? 6 : a < 0 ? 5 : 4))
        .outline(),
      0,
      0,
    );
  }
  const coin = newIcon()
    .ball(16, 11, 9, 9.5, metal, (a, b) =>
      Math.hypot(a, b) > 0.78 ? (a + b < 0 ? 6 : 3) : a + b < -0.1 ? 5 : 4,
    )
    .outline();
  return icon.blit(coin, 0, 0).stamp(12, 8, ["2.2.2.2", "2222222", ".22222.", ".22222."], metal);
}
