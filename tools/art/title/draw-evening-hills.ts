/*
 * Paints a fixed evening landscape of 480 × 270 pixels and writes it to disk as a PNG. One canvas
 * passes through all steps from the farthest layer to the nearest: sky, two ridges, two rows of
 * trees, then the hill. Each layer fills its columns down to the lower edge and covers what is
 * behind it, so the calls can't be reordered. Shapes vary through seeded noise with constant
 * seeds.
 */
import { writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { type ColorValue, seededNoise, toRgba } from "@halvane/shared/pixels/colors";
import { PixelCanvas } from "@halvane/shared/pixels/pixel-canvas";
import { encodePng } from "../drawing/png";

/**
 * Resolved from this module and not from the working directory. An existing picture is
 * overwritten, but a missing folder makes the write fail.
 */
const OUTPUT = fileURLToPath(
  new URL("../../../apps/runtime/src/standalone/evening-hills.png", import.meta.url),
);

const WIDTH = 480;
const HEIGHT = 270;
const SKY = [
  "#141433",
  "#1b1b42",
  "#262353",
  "#382c66",
  "#533673",
  "#76437a",
  "#a2547a",
  "#cf6f72",
  "#ee9770",
  "#f8c383",
].map((color) => toRgba(color));
const SKY_HEIGHT = 190;

/** Draws hills in the evening, with the hero on the nearest one: the default title picture of games. */
export function drawEveningHills(): void {
  const canvas = new PixelCanvas(WIDTH, HEIGHT);
  drawSky(canvas);
  drawRidge(canvas, { base: 168, height: 34, color: "#6a3f72", light: "#7f4b7c", seed: 3, jagged: 7 });
  drawRidge(canvas, { base: 184, height: 22, color: "#46315f", light: "#563a69", seed: 11, jagged: 4 });
  drawForest(canvas, 202, 12, "#2d274d", 21);
  drawForest(canvas, 222, 20, "#1d1d3a", 37);
  drawHill(canvas);
  writeFileSync(OUTPUT, encodePng(canvas.image));
}

function drawSky(canvas: PixelCanvas): void {
  const band = SKY_HEIGHT / (SKY.length - 1);
  for (let y = 0; y < HEIGHT; y += 1) {
    // The limit keeps upper at 8 or less, so upper + 1 is still a color of SKY.
    const place = Math.min(y, SKY_HEIGHT - 1) / band;
    const upper = Math.floor(place);
    for (let x = 0; x < WIDTH; x += 1) {
      // Dithers the edges between bands of color.
      const threshold = DITHER[(y % 4) * 4 + (x % 4)]! / 16;
      // In row 30, place is about 1.42, and the thresholds are 0.19, 0.69, 0.06 and 0.56. Columns
      // 0 and 2 of every four therefore take SKY[2], the others SKY[1].
      canvas.pixel(x, y, SKY[place - upper > threshold ? upper + 1 : upper]!);
    }
  }
  for (let star = 0; star < 150; star += 1) {
    const x = seededNoise(star, 1, 5) * WIDTH;
    // The exponent gathers stars near the top: a noise of 0.5 gives row 29 instead of 44.
    const y = seededNoise(star, 2, 5) ** 1.6 * 88;
    canvas.pixel(x, y, star % 5 === 0 ? "#fff3d2" : "#8f84b8");
  }
  canvas.ellipse(356, 62, 25, 25, "#5a3f7c");
  canvas.ellipse(356, 62, 20, 20, "#ffe9bd");
  canvas.ellipse(350, 57, 5, 4, "#f3cf9d");
  canvas.ellipse(362, 68, 4, 3, "#f3cf9d");
  canvas.ellipse(363, 55, 2, 2, "#f3cf9d");
  for (const [x, y, width] of CLOUDS) {
    canvas.rect(x, y, width, 2, "#8d4f7d");
    canvas.rect(x + 12, y - 2, width * 0.55, 2, "#a75f80");
    canvas.rect(x - 10, y + 2, width * 0.7, 1, "#75447a");
  }
}

const DITHER = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5];
const CLOUDS = [
  [300, 96, 84],
  [402, 112, 70],
  [196, 118, 96],
  [40, 106, 62],
] as const;

interface Ridge {
  base: number;
  height: number;
  color: ColorValue;
  light: ColorValue;
  seed: number;
  jagged: number;
}

function drawRidge(canvas: PixelCanvas, { base, height, color, light, seed, jagged }: Ridge): void {
  let previous = 0;
  for (let x = 0; x < WIDTH; x += 1) {
    const wave = Math.sin(x / 47 + seed) * 0.5 + Math.sin(x / 19 + seed * 2) * 0.25;
    const rough = smoothNoise(x / 9, seed) * jagged;
    // The waves add up to 0.75 at most in either direction. At x = 0 with seed 3 they nearly
    // cancel out, so the far ridge starts near row 151, less the roughness.
    const top = Math.round(base - height * (0.5 + wave) - rough);
    canvas.rect(x, top, 1, HEIGHT - top, color);
    // Slopes that face the low sun.
    if (top > previous) canvas.rect(x, top, 1, 6 + Math.round(smoothNoise(x / 3, seed) * 8), light);
    // Rows count downward, so a larger top in the next column means that the ridge falls to the
    // right.
    previous = top;
  }
}

/**
 * Blends linearly between the noise of two whole numbers, so the curve has no jumps. A place of
 * 2.25 takes 75% of cell 2 and 25% of cell 3.
 */
function smoothNoise(place: number, seed: number): number {
  const cell = Math.floor(place);
  const share = place - cell;
  return seededNoise(cell, 0, seed) * (1 - share) + seededNoise(cell + 1, 0, seed) * share;
}

function drawForest(
  canvas: PixelCanvas,
  base: number,
  height: number,
  color: ColorValue,
  seed: number,
): void {
  canvas.rect(0, base, WIDTH, HEIGHT - base, color);
  // Starts and ends outside the picture so that trees at the edges are cut off naturally. The
  // height must be at least 1.25, or the step rounds to 0 and the loop never ends.
  for (let x = -4; x < WIDTH + 8; x += Math.round(height * 0.4)) {
    const tall = height * (0.6 + seededNoise(x + 8, 0, seed) * 0.9);
    const half = tall * 0.27;
    for (let part = 0; part < 3; part += 1) {
      // Each tier starts before the one above ends. The last ends at 96% of the tree's height, and
      // the trunk closes the gap to the ground.
      const top = base - tall + part * tall * 0.26;
      const reach = half * (0.55 + part * 0.3);
      canvas.polygon(
        [
          [x, top],
          [x - reach, top + tall * 0.44],
          [x + reach, top + tall * 0.44],
        ],
        color,
      );
    }
    canvas.rect(x - 1, base - 3, 2, 5, color);
  }
}

/**
 * A bell curve with its peak at x = 352, in row 218. It falls to row 247 at x = 202 and to row 264
 * at the left edge, where the 6 keeps a strip of ground.
 */
const hillTop = (x: number) => Math.round(HEIGHT - 46 * Math.exp(-(((x - 352) / 150) ** 2)) - 6);

function drawHill(canvas: PixelCanvas): void {
  for (let x = 0; x < WIDTH; x += 1) {
    const top = hillTop(x);
    canvas.rect(x, top, 1, HEIGHT - top, "#10122a");
    canvas.pixel(x, top, "#3a3f63");
    // Grass comes after the bright rim because it replaces the rim pixel in its column.
    if (seededNoise(x, 4, 9) > 0.6) canvas.rect(x, top - 2, 1, 3, "#262a4c");
  }
}
