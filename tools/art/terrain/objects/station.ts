import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { counter } from "./counters";
import { cargoCrate } from "./drums";
import { foliage } from "./foliage";
import { box, drum } from "./shapes";

/** Fittings and machines of a station in space. Cold light marks what works, a warm one what people use. */

/** A screen with lines of light; dark ones have cracked. */
function screen(
  thing: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  light: Paint | null,
): void {
  thing.rect(x - 1, y - 1, width + 2, height + 2, "steel", (i, j) => (i === 0 || j === 0 ? 5 : 2));
  thing.rect(x, y, width, height, light ?? "night", (i, j) => {
    if (!light) return i === j || i === width - j ? 4 : 1;
    if (i === 0 || j === 0) return 1;
    return j % 3 === 2 && i > 1 && i < width - 2 - ((j * 5) % Math.max(2, Math.floor(width / 2))) ? 6 : 2;
  });
}

/** A desk of screens; the big one stands in the middle. */
export function console(paint: Paint, light: Paint | null): Surface {
  const result = new Surface(96, 64);
  result.poly(corners("4,30 92,30 94,58 2,58"), paint, (x, y) => (y > 54 ? 1 : x > 82 ? 2 : 3));
  result.poly(corners("8,18 88,18 93,34 3,34"), paint, (_, y) => (y === 18 ? 6 : y > 31 ? 4 : 5));
  for (const x of [30, 62]) result.rect(x, 36, 1, 20, paint, 1);
  result.rect(8, 44, 80, 3, light ?? "night", (i, j) => (i % 16 > 12 ? null : light ? [4, 5, 3][j] : 1));
  result.outline();
  const desk = new Surface(96, 64);
  screen(desk, 32, 3, 32, 17, light);
  screen(desk, 10, 10, 16, 11, light);
  screen(desk, 70, 10, 16, 11, light);
  result.blit(desk.outline(), 0, 0);
  for (let x = 14; x < 82; x += 5) {
    const key = (x * 3) % 7;
    result.rect(
      x,
      25,
      3,
      2,
      light && key === 0 ? "ruby" : light && key === 3 ? "gold" : "steel",
      light ? 5 : 3,
    );
    result.rect(x - 1, 29, 3, 2, light && key === 1 ? light : "steel", light ? 4 : 2);
  }
  return result.floorShadow(5, 58, 90, 5);
}

/** A girder with a foot and a head of bolted plates. */
export function strut(paint: Paint): Surface {
  const result = new Surface(32, 96);
  result.rect(8, 8, 16, 78, paint, (i) => [5, 5, 4, 1, 1, 1, 2, 2, 2, 2, 1, 1, 4, 3, 2, 1][i]);
  for (let y = 12; y < 80; y += 14) {
    result.line(11, y, 20, y + 12, paint, 4, 2).line(20, y, 11, y + 12, paint, 3, 2);
  }
  for (const y of [2, 80]) {
    box(result, 3, y, 26, 4, 7, paint);
    for (const x of [6, 24]) result.put(x, y + 7, "steel", 6);
  }
  result.rect(8, 42, 16, 6, "gold", (i, j) => ((i + j) % 8 < 4 ? 4 : null));
  return result.outline().contact(18, 90, 14, 3);
}

/** Steam that rises from a grate in the floor. */
export function steamVent(paint: Paint): Surface {
  const result = new Surface(32, 32);
  result.rect(3, 14, 26, 16, "steel", (i, j) => (i === 0 || j === 0 ? 5 : i === 25 || j === 15 ? 1 : 3));
  for (let y = 17; y < 28; y += 3) result.rect(6, y, 20, 2, "night", 0);
  result
    .rect(3, 14, 26, 2, paint, (i) => (i % 8 < 4 ? 4 : null))
    .rect(3, 28, 26, 2, paint, (i) => (i % 8 < 4 ? 3 : null));
  result.outline();
  for (const [x, y, radius] of [
    [13, 17, 5],
    [19, 12, 6],
    [12, 7, 5],
    [20, 4, 3.5],
  ] as const) {
    result.ball(x, y, radius, radius * 0.8, "bone", (a, b, _c, lit) =>
      (Math.round(a * 9) + Math.round(b * 9)) % 2 && Math.hypot(a, b) > 0.55
        ? null
        : lit > 0.6
          ? 6
          : lit > 0.1
            ? 5
            : 4,
    );
  }
  return result;
}

/** A berth with a reading light at its head. */
export function bunk(paint: Paint, blanket: Paint): Surface {
  const result = new Surface(64, 96);
  box(result, 6, 8, 52, 7, 17, paint);
  result
    .rect(38, 18, 12, 4, "gold", (_, j) => [6, 5, 4, 2][j])
    .rect(12, 18, 16, 5, "night", (i, j) => (j === 0 ? 0 : i % 5 === 0 ? 3 : 1));
  result.rect(8, 30, 48, 54, paint, (i) => (i < 3 ? 5 : i > 44 ? 1 : 3));
  result.rect(12, 30, 40, 50, "bone", (i) => (i > 36 ? 3 : 5));
  result.rect(15, 32, 34, 13, "bone", (i, j) => (j < 2 || i < 2 ? 6 : j > 10 || i > 30 ? 3 : 5));
  result.rect(12, 49, 40, 32, blanket, (i, j) => (j < 4 ? 5 : i > 35 ? 2 : j % 9 === 8 ? 2 : 3));
  result.rect(12, 53, 40, 2, "cyan", 4);
  result
    .rect(6, 80, 52, 12, paint, (i, j) => (j === 0 ? 6 : j > 9 ? 1 : i > 46 ? 2 : 3))
    .rect(24, 84, 16, 3, "steel", (_, j) => 5 - j * 2);
  return result.outline().floorShadow(58, 84, 4, 9, 2);
}

/** Two tall doors with slits, a name plate and a lamp that says who is in. */
export function lockers(paint: Paint): Surface {
  const result = new Surface(64, 96);
  box(result, 5, 8, 54, 8, 74, paint);
  for (const x of [8, 33]) {
    result.rect(x, 18, 23, 68, paint, (i, j) => (i === 0 || j === 0 ? 5 : i === 22 || j === 67 ? 1 : 3));
    for (const y of [23, 27, 31]) result.rect(x + 5, y, 13, 2, "night", (_, j) => 2 - j);
    result.rect(x + 6, 39, 11, 5, "bone", (_, j) => (j === 4 ? 3 : 5)).rect(x + 8, 41, 6, 1, "night", 3);
    result.rect(x === 8 ? x + 18 : x + 3, 50, 2, 9, "steel", (i) => 6 - i * 3);
  }
  result.outline();
  return result.rect(12, 73, 3, 2, "wisp", 4).rect(37, 73, 3, 2, "ruby", 5).floorShadow(8, 90, 52, 4, 2);
}

/** Trays on a metal table that is bolted to the floor. */
export const canteenTable = (paint: Paint) =>
  counter({ top: paint, front: "steel" }, (things) => {
    for (const [x, food] of [
      [12, "leaf"],
      [44, "rust"],
      [70, "gold"],
    ] as const) {
      things.rect(x, 17, 18, 10, "steel", (i, j) => (i === 0 || j === 0 ? 6 : i === 17 || j === 9 ? 2 : 4));
      things.rect(x + 2, 19, 7, 6, food, (i, j) => (i + j < 4 ? 5 : 3)).rect(x + 11, 19, 5, 3, "bone", 5);
    }
    things.rect(34, 15, 5, 8, "cyan", (i) => [6, 5, 4, 3, 2][i]);
  });

/** Plants under care, in a trough with a strip of light. */
export function trough(paint: Paint, shell: Paint, light: Paint): Surface {
  const result = new Surface(64, 64);
  box(result, 5, 36, 54, 8, 16, shell);
  result
    .rect(8, 38, 48, 6, "oak", (_, j) => (j === 0 ? 0 : 1))
    .rect(9, 52, 46, 3, light, (i, j) => (i === 0 || i === 45 ? 2 : j === 1 ? 6 : 4));
  result.outline();
  const plants = new Surface(64, 64);
  foliage(
    plants,
    [
      [18, 32, 10],
      [33, 24, 13],
      [47, 31, 10],
      [26, 36, 9],
      [40, 36, 9],
    ],
    paint,
    6,
    { bias: 0.35 },
  );
  result.blit(plants.outline(), 0, 0);
  for (const [x, y] of corners("18,26 38,18 48,30 28,34"))
    result.stamp(x, y, [".5.", "5x5", ".4."], "pink", { x: ["gold", 5] });
  return result.contact(34, 59, 28, 3);
}

/** A board of light on a post, for announcements. */
export function lightBoard(paint: Paint, light: Paint): Surface {
  const result = new Surface(64, 64);
  result
    .rect(28, 40, 8, 18, paint, (i) => [5, 5, 4, 3, 3, 2, 1, 1][i])
    .rect(20, 56, 24, 4, paint, (_, j) => [5, 4, 2, 1][j]);
  result.rect(5, 6, 54, 36, paint, (i, j) => (i === 0 || j === 0 ? 6 : i > 50 || j > 32 ? 1 : 3)).outline();
  result.rect(9, 10, 46, 28, light, (i, j) => (i === 0 || j === 0 ? 0 : 1));
  result.rect(12, 13, 24, 3, light, 5);
  for (const [y, width] of [
    [19, 38],
    [23, 32],
    [27, 36],
    [31, 20],
  ] as const)
    result.rect(12, y, width, 1, light, 4);
  result.rect(44, 28, 8, 7, "gold", (i, j) => (i === 0 || j === 0 ? 6 : 4));
  return result.contact(33, 60, 15, 3);
}

/** A microscope, flasks and a burner on a white bench. */
export const labBench = (paint: Paint) =>
  counter({ top: paint, front: "panel", doors: 4 }, (things) => {
    things
      .rect(14, 6, 5, 14, "steel", (i) => [6, 5, 4, 3, 1][i])
      .rect(9, 20, 16, 4, "steel", (_, j) => [6, 4, 3, 1][j])
      .line(16, 7, 24, 14, "steel", 4, 3);
    for (const [x, ramp] of [
      [36, "cyan"],
      [46, "slime"],
      [55, "violet"],
    ] as const) {
      things
        .ball(x, 21, 5, 4.6, ramp, (a, b) => (a + b < -0.5 ? 6 : a + b > 0.6 ? 2 : 4))
        .rect(x - 1, 11, 3, 7, "steel", (i) => [6, 5, 3][i]);
    }
    things
      .rect(66, 11, 20, 13, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 3))
      .rect(68, 13, 16, 9, "cyan", (i, j) => (j === 4 + Math.round(2 * Math.sin(i)) ? 6 : 1));
  });

/** Someone, or something, sleeps in the liquid. */
export function tank(paint: Paint): Surface {
  const result = new Surface(64, 96);
  drum(result, 32, 74, 24, 10, 7, "steel");
  result.ball(32, 74, 24, 7, "steel", (a, b) => (a + b < 0 ? 5 : 4));
  drum(result, 32, 20, 19, 54, 5, paint);
  const sleeper = "32,32 38,35 38,42 41,48 39,61 36,70 28,70 25,61 23,48 26,42 26,35";
  result.poly(corners(sleeper), paint, (x) => (x < 30 ? 2 : 1));
  for (const [x, y] of corners("20,62 42,54 22,40 44,36 40,26 24,28 18,50"))
    result.stamp(x, y, [".6", "5."], paint);
  result.rect(18, 24, 3, 48, paint, 6).rect(23, 26, 1, 40, paint, 5);
  drum(result, 32, 12, 23, 8, 6, "steel");
  result.ball(32, 12, 23, 6, "steel", (a, b) => (a + b < 0 ? 6 : 5)).ball(32, 12, 12, 3, "steel", 2);
  for (const x of [16, 30, 44]) result.rect(x, 83, 5, 3, x === 30 ? "gold" : "cyan", 5);
  return result.outline().contact(35, 88, 26, 5);
}

/** A column of light between rings of metal. */
export function reactor(paint: Paint): Surface {
  const result = new Surface(64, 96);
  drum(result, 32, 70, 27, 14, 8, "steel");
  result.ball(32, 70, 27, 8, "steel", (a, b) => (Math.hypot(a, b) < 0.62 ? 1 : a + b < 0 ? 6 : 4));
  result.rect(
    20,
    14,
    24,
    58,
    paint,
    (i) => [2, 3, 3, 4, 4, 5, 5, 5, 6, 6, 6, 6, 6, 6, 6, 5, 5, 5, 4, 4, 4, 3, 3, 2][i],
  );
  for (const [x, y] of corners("28,60 36,48 30,34 37,24 33,54 27,42")) result.rect(x, y, 2, 6, "steel", 6);
  for (const y of [22, 38, 54]) {
    drum(result, 32, y, 18, 5, 5, "steel");
    for (const x of [17, 30, 44]) result.put(x, y + 5, paint, 5);
  }
  for (const x of [8, 50]) result.rect(x, 14, 6, 58, "steel", (i) => [6, 5, 4, 3, 2, 1][i]);
  drum(result, 32, 8, 26, 8, 6, "steel");
  result.ball(32, 8, 26, 6, "steel", (a, b) => (a + b < 0 ? 6 : 5));
  result.outline();
  for (let x = 10; x < 54; x += 9) result.rect(x, 81 + (x > 20 && x < 44 ? 3 : 0), 5, 2, "gold", 5);
  return result.contact(35, 88, 28, 5);
}

/** Boxes under a net on a pallet. */
export function loadedPallet(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result.rect(3, 54, 58, 4, "wood", (_, j) => [6, 4, 2, 1][j]);
  for (const x of [4, 27, 50]) result.rect(x, 57, 10, 4, "wood", (i) => (i > 6 ? 1 : 3));
  box(result, 5, 28, 27, 8, 18, paint);
  box(result, 32, 26, 27, 9, 19, "steel");
  box(result, 14, 8, 32, 9, 13, "#7f8f6a");
  for (const x of [17, 44]) result.rect(x, 28, 2, 26, "gold", (i) => 5 - i * 2);
  result
    .rect(28, 9, 3, 21, "gold", (i) => [5, 4, 2][i])
    .rect(37, 39, 10, 8, "bone", 5)
    .rect(39, 41, 6, 1, "night", 2)
    .rect(39, 44, 4, 1, "night", 2);
  return result.outline().contact(34, 60, 29, 3);
}

/** An arm that lifts containers: base, two joints and a claw. */
export function loaderArm(paint: Paint): Surface {
  const result = new Surface(96, 96);
  box(result, 8, 74, 42, 8, 10, paint);
  drum(result, 29, 62, 15, 10, 5, "gold");
  result.ball(29, 62, 15, 5, "gold", (a, b) => (a + b < 0 ? 5 : 4)).outline();
  const limb = (from: readonly [number, number], to: readonly [number, number], ramp: Paint) => {
    const part = new Surface(96, 96);
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    const length = Math.hypot(dx, dy);
    const [nx, ny] = [(-dy / length) * 6, (dx / length) * 6];
    part.poly(
      [
        [from[0] - nx, from[1] - ny],
        [to[0] - nx, to[1] - ny],
        [to[0] + nx, to[1] + ny],
        [from[0] + nx, from[1] + ny],
      ],
      ramp,
      (x, y) => {
        const across = ((x - from[0]) * nx + (y - from[1]) * ny) / 36;
        const isUpper = ny > 0 ? across < -0.3 : across > 0.3;
        return isUpper ? 5 : Math.abs(across) < 0.35 ? 4 : 2;
      },
    );
    result.blit(part.outline(), 0, 0);
  };
  limb([29, 60], [38, 22], "gold");
  limb([38, 20], [76, 34], "gold");
  for (const [x, y] of corners("29,60 38,21 75,34")) {
    const joint = new Surface(96, 96);
    joint.ball(x, y, 9, 9, "steel", (a, b) =>
      Math.hypot(a, b) < 0.4 ? 1 : a + b < -0.3 ? 6 : a + b > 0.5 ? 2 : 4,
    );
    result.blit(joint.outline(), 0, 0);
  }
  const claw = new Surface(96, 96);
  claw
    .rect(72, 42, 7, 12, "steel", (i) => [6, 5, 4, 4, 3, 2, 1][i])
    .poly(corners("66,53 86,53 90,70 84,70 81,59 70,59 67,70 61,70"), "steel", (x) => (x < 74 ? 5 : 3));
  const load = new Surface(96, 96);
  box(load, 58, 66, 34, 8, 18, "#7f8f6a", { across: 6 });
  load.rect(70, 77, 11, 8, "bone", (i, j) => (i === 10 || j === 7 ? 3 : 5));
  result.blit(load.outline(), 0, 0).blit(claw.outline(), 0, 0);
  return result.contact(32, 89, 25, 4).contact(77, 91, 18, 3);
}

/** The number of a bay between warning stripes. */
export function bayMarker(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [10, 48]) result.rect(x, 8, 6, 51, "steel", (i) => [6, 5, 4, 3, 2, 1][i]);
  result.rect(4, 8, 56, 36, paint, (i, j) => (i === 0 || j === 0 ? 6 : i === 55 || j === 35 ? 2 : 4));
  for (const y of [10, 38]) result.rect(6, y, 52, 4, "night", (i, j) => ((i + j) % 10 < 5 ? 1 : null));
  result.outline();
  const digits = [
    "1111..1111",
    "1..1....11",
    "1..1....1.",
    "1111...11.",
    "1..1...1..",
    "1..1..11..",
    "1111..1...",
  ];
  for (const [row, text] of digits.entries()) {
    [...text].forEach((mark, column) => {
      if (mark === "1") result.rect(17 + column * 3, 16 + row * 3, 3, 3, "night", 1);
    });
  }
  return result.contact(34, 59, 27, 3);
}

/** Plates, pipes and cables that came down from the ceiling. */
export function debris(paint: Paint): Surface {
  const result = new Surface(64, 64);
  const pieces: readonly (readonly [string, Paint])[] = [
    ["6,44 30,30 42,36 18,52", paint],
    ["28,26 50,20 58,34 38,42", "steel"],
    ["34,44 56,40 60,52 40,58", paint],
    ["12,52 30,46 36,56 18,61", "steel"],
    ["20,24 34,16 38,24 26,33", paint],
  ];
  for (const [outline, ramp] of pieces) {
    const piece = new Surface(64, 64);
    const plate = corners(outline);
    piece.poly(
      plate.map(([x, y]) => [x, y + 3] as const),
      ramp,
      1,
    );
    piece.poly(plate, ramp, (x, y) => ((x + y * 2) % 19 === 0 ? 2 : x + y < 66 ? 5 : 4));
    result.blit(piece.outline(), 0, 0);
  }
  for (const [x, y, tip, top, ramp] of [
    [10, 40, 2, 26, "ruby"],
    [48, 24, 60, 12, "cyan"],
    [30, 40, 22, 14, "gold"],
  ] as const) {
    result
      .line(x, y, (x + tip) / 2 + 4, (y + top) / 2, ramp, 2, 2)
      .line((x + tip) / 2 + 4, (y + top) / 2, tip, top, ramp, 4, 2);
  }
  for (const { x, y } of scatter(58, 44, 13, 5, { wrap: false }))
    if (!result.solid(x + 2, y + 16)) result.stamp(x + 2, y + 16, ["54", "21"], "steel");
  return result.contact(33, 50, 29, 11);
}

/** A girder that has come down and bent. */
export function fallenStrut(paint: Paint): Surface {
  const result = new Surface(96, 64);
  const bend = (x: number) => Math.round(46 - x * 0.42 + Math.max(0, x - 56) * 0.5);
  for (let x = 4; x < 92; x++) {
    const y = bend(x);
    const isRung = x % 13 < 3;
    result.rect(x, y, 1, 19, paint, (_, j) =>
      j < 2 ? 6 : j < 4 ? 4 : j > 16 ? 1 : j > 14 ? 3 : isRung || (x + j) % 13 < 2 ? 3 : 0,
    );
  }
  box(result, 1, 42, 12, 5, 15, paint);
  result.rect(60, bend(60) - 1, 9, 4, "rust", (_, j) => 4 - j).outline();
  result.stamp(44, 14, [".6.", "656", ".5."], "gold").stamp(50, 8, ["5.", ".6"], "gold");
  return result.contact(50, 55, 42, 6);
}

/** A lamp that turns when everything else has gone out. */
export function emergencyLight(paint: Paint): Surface {
  const result = new Surface(32, 64);
  result
    .rect(13, 30, 6, 27, "steel", (i) => [5, 5, 4, 3, 2, 1][i])
    .rect(7, 55, 18, 5, "steel", (_, j) => [6, 4, 3, 2, 1][j]);
  result.rect(13, 40, 6, 4, "gold", (i, j) => ((i + j) % 4 < 2 ? 4 : 1));
  result.rect(8, 27, 16, 4, "steel", (_, j) => [5, 4, 3, 1][j]);
  result
    .ball(16, 27, 8, 11, paint, (a, b) => (b > 0 ? null : a < -0.5 ? 4 : a < 0.15 ? 6 : a < 0.6 ? 5 : 3))
    .outline();
  for (const [x, y, tip, top] of [
    [6, 18, 2, 14],
    [26, 18, 30, 14],
    [16, 12, 16, 6],
  ] as const)
    result.line(x, y, tip, top, paint, 5, 2);
  return result.contact(18, 59, 11, 3);
}

/** A crate whose side has burst; what was in it lies before it. */
export function splitCrate(paint: Paint): Surface {
  const result = cargoCrate(paint, "rust", "bone");
  result.poly(corners("12,34 20,30 26,38 34,31 44,38 42,50 34,56 16,55 9,46"), "night", 0);
  for (const [x, y, ramp] of [
    [14, 48, "steel"],
    [23, 50, "cyan"],
    [32, 49, "steel"],
  ] as const) {
    result.rect(x, y, 8, 11, ramp, (i, j) => (i === 0 || j === 0 ? 6 : i > 5 ? 2 : 4));
  }
  return result;
}
