/*
 * Builds pictures of village objects by painting onto a Surface in layers, so later calls cover
 * earlier ones. Solid parts come first, usually closed by outline(), and water, flames, paper or
 * flowers follow so that they get no contour. Shading callbacks choose a tone number per pixel,
 * with the higher numbers toward the upper left of rounded parts. Nothing is shared between calls,
 * and a frame argument is simply handed on to the flame or banner helper.
 */
import { corners } from "../corners";
import { Surface } from "../surface";
import { crate } from "./containers";
import { flame } from "./fires";
import { drum } from "./shapes";
import { banner } from "./street";

/**
 * Painted from the bottom up: large basin, ripples, column, small basin, spout. The ripples must
 * precede the column and the small basin, which stand in front of the water.
 */
export function fountain(): Surface {
  const result = new Surface(128, 128);
  // Wall joints are lowered by one tone with add() instead of being painted over, and the rim and
  // water drawn next cover their upper ends. For basin(54, 24, 6, 9) the joints fall at x 40, 50,
  // 60, 70 and 80 and run 15 rows down from y 54.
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
    // The sine holds the jet almost level before the linear term pulls it down: on the left side y
    // is 26 at step 0, 31 at step 7 and 44 at step 14.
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
  // The lower step is drawn first. The riser of the upper one reaches y 78, so in the middle only
  // row 79 of the lower tread stays visible.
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
    // The list holds one tone per column, so its length must match the width of 10; a wider pillar
    // would read undefined.
    result.rect(x, 30, 10, 36, "stone", (i) => [5, 5, 4, 4, 3, 3, 3, 2, 2, 1][i]);
    result.rect(x - 2, 62, 14, 5, "stone", (_, j) => [6, 5, 4, 3, 1][j]);
  }
  result.poly(corners("48,4 88,28 8,28"), "slab", (x, y) =>
    y > 25 ? 1 : x < 48 ? ((x + y) % 9 === 0 ? 3 : 5) : (x - y) % 9 === 0 ? 2 : 3,
  );
  result.rect(8, 28, 80, 5, "stone", (_, j) => [6, 5, 4, 2, 0][j]);
  result.ball(48, 20, 4, 4, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline();
  // The stone comes after outline() so that no dark contour dulls its edge.
  result.poly(corners("48,38 56,49 48,63 40,49"), "cyan", (x, y) =>
    x < 46 ? 5 : x < 51 ? 4 : y < 50 ? 3 : 2,
  );
  result.line(45, 44, 43, 49, "cyan", 6).stamp(34, 40, [".5.", "565", ".5."], "cyan");
  result
    .stamp(16, 82, ["4..5..4.", ".44.44..", "21212121"], "turf")
    .stamp(76, 83, ["4..5", ".44.", "2121"], "turf");
  return result.contact(51, 86, 42, 7);
}

/**
 * The papers are pinned on after outline(), so they lie flat on the board without a contour.
 */
export function noticeBoard(): Surface {
  const result = new Surface(64, 64);
  for (const x of [8, 50]) result.rect(x, 10, 6, 48, "wood", (i) => [5, 4, 3, 3, 2, 1][i]);
  result.rect(5, 14, 54, 30, "wood", (i, j) => (j === 0 || i === 0 ? 5 : j === 29 || i === 53 ? 1 : 3));
  result.rect(9, 18, 46, 22, "rust", (_, j) => (j === 0 ? 1 : j % 6 === 5 ? 2 : 3));
  result.poly(corners("2,13 32,2 62,13 62,17 2,17"), "red", (x, y) => (y > 14 ? 1 : x < 32 ? 4 : 3));
  result.outline();
  for (const [x, y, w, h] of [
    [12, 20, 11, 14],
    [26, 22, 12, 9],
    [41, 20, 10, 16],
    [27, 33, 10, 6],
  ] as const) {
    result.rect(x, y, w, h, "bone", (i, j) => (j === h - 1 ? 2 : i > w - 3 ? 4 : 5));
    // Writing starts three rows down and stops short of the shaded bottom edge: a sheet at y 20
    // with height 14 gets lines at 23, 26 and 29.
    for (let line = y + 3; line < y + h - 2; line += 3) result.rect(x + 2, line, w - 5, 1, "bone", 2);
    result.put(x + w / 2, y, "ruby", 4);
  }
  return result.contact(34, 58, 28, 4);
}

/**
 * The rust crate is blitted last because it rests on the other two and has to overlap them.
 */
export function cratePile(): Surface {
  const result = new Surface(64, 96);
  return result.blit(crate(), 32, 44).blit(crate(), 2, 48).blit(crate("rust"), 18, 18);
}

export function memorialWall(): Surface {
  const result = new Surface(96, 96);
  result.rect(6, 22, 84, 58, "stone", (i, j) => (i < 2 || j < 2 ? 5 : i > 80 ? 2 : 4));
  result.poly(corners("4,24 48,6 92,24"), "stone", (x, y) => (y < 10 ? 6 : x < 48 ? 5 : 3));
  result.rect(2, 22, 92, 5, "stone", (_, j) => [6, 5, 4, 2, 0][j]);
  for (const x of [14, 52]) {
    result.rect(x, 34, 30, 36, "slab", (i, j) => (i === 0 || j === 0 ? 1 : i === 29 || j === 35 ? 5 : 3));
    // The remainder varies the line length from 14 to 22 pixels without randomness, which stays
    // inside the 30 pixel panel. At y 39 it is 273 % 9 = 3, so the line is 17 long.
    for (let y = 39; y < 66; y += 5)
      result.rect(x + 4, y, 14 + ((y * 7) % 9), 2, "gold", (_, j) => (j ? 2 : 4));
  }
  result.rect(2, 78, 92, 8, "stone", (_, j) => [6, 5, 4, 4, 3, 3, 1, 0][j]);
  result.ball(48, 17, 5, 5, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline();
  // The legend redirects x, 3 and 2 to other paints; the digit 5 has no entry and keeps the pink
  // of the call.
  for (const x of [12, 40, 72])
    result.stamp(x, 76, [".5.", "5x5", ".5.", ".3.", "232"], "pink", {
      x: ["gold", 4],
      3: ["leaf", 4],
      2: ["leaf", 3],
    });
  return result.contact(51, 86, 44, 6);
}

/**
 * The three flames get the frame shifted by 0, 2 and 1, so they do not flicker in step.
 */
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

/**
 * Only the pole is outlined here; the banner is laid over it afterwards and is the one part that
 * depends on the frame.
 */
export function bannerOnPole(frame = 0): Surface {
  const result = new Surface(48, 96);
  result.rect(22, 6, 4, 84, "wood", (i) => [5, 4, 3, 1][i]);
  result.ball(24, 5, 4, 4, "gold", (a, b) => (a + b < 0 ? 5 : 3));
  result.outline().blit(banner("red", frame), 8, 8);
  return result.contact(27, 90, 9, 3);
}

/**
 * The cross is two bars centred on the 10 by 10 label, and the single outline() at the end
 * encloses crates, label and sack together.
 */
export function aidCrate(): Surface {
  const result = new Surface(64, 64);
  result.blit(crate(), 26, 10).blit(crate(), 2, 16);
  result.rect(11, 42, 10, 10, "bone", (i, j) => (i === 9 || j === 9 ? 3 : 5));
  result.rect(15, 43, 2, 8, "ruby", 3).rect(12, 46, 8, 2, "ruby", 3);
  result.ball(42, 20, 9, 5, "sand", (a, b) => (a + b < -0.3 ? 5 : 4));
  return result.outline();
}
