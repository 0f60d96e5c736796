/**
 * Draws the picture of the welcome screen: a traveller above a green valley at first light.
 * `npx tsx tools/art/cover/draw-cover.ts` writes it into the editor's page.
 */
import { writeFileSync } from "node:fs";
import { resolve } from "node:path";
import { PNG } from "pngjs";

type Color = readonly [red: number, green: number, blue: number];

const WIDTH = 400;
const HEIGHT = 250;
const SCALE = 4;
const OUTPUT = resolve(import.meta.dirname, "../../../apps/editor/src/page/assets/cover.png");

const pixels = new Uint8Array(WIDTH * HEIGHT * 3);

/** The 4 × 4 ordering that turns a smooth blend into a pattern of few colours. */
const DITHER = [0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5].map((rank) => (rank + 0.5) / 16);

const hex = (text: string): Color =>
  [0, 2, 4].map((at) => Number.parseInt(text.slice(at, at + 2), 16)) as never;
const mix = (a: Color, b: Color, t: number): Color =>
  a.map((channel, index) => channel + ((b[index] ?? 0) - channel) * t) as never;
const noise = (x: number, seed: number) => {
  const value = Math.sin(x * 127.1 + seed * 311.7) * 43758.5453;
  return value - Math.floor(value);
};
const smoothNoise = (x: number, seed: number) => {
  const cell = Math.floor(x);
  const t = x - cell;
  return noise(cell, seed) + (noise(cell + 1, seed) - noise(cell, seed)) * t * t * (3 - 2 * t);
};

function plot(x: number, y: number, color: Color) {
  const column = Math.round(x);
  const row = Math.round(y);
  if (column < 0 || row < 0 || column >= WIDTH || row >= HEIGHT) return;
  pixels.set(color, (row * WIDTH + column) * 3);
}

function box(x: number, y: number, width: number, height: number, color: Color) {
  for (let row = 0; row < height; row += 1) {
    for (let column = 0; column < width; column += 1) plot(x + column, y + row, color);
  }
}

/** Steps through a ramp, dithered between neighbours. */
function ramp(colors: readonly Color[], t: number, x: number, y: number): Color {
  const place = Math.min(1, Math.max(0, t)) * (colors.length - 1);
  const step = Math.floor(place);
  const threshold = DITHER[(y & 3) * 4 + (x & 3)] ?? 0.5;
  return colors[Math.min(colors.length - 1, step + (place - step > threshold ? 1 : 0))] as Color;
}

const SKY = ["2f6f86", "3f8795", "5da3a0", "86bda5", "b4d3a6", "e2dfa6", "f6d48f", "f7bd76"].map(hex);
const SUN = { x: 286, y: 96 };

function drawSky() {
  for (let y = 0; y < 150; y += 1) {
    for (let x = 0; x < WIDTH; x += 1) {
      const distance = Math.hypot(x - SUN.x, (y - SUN.y) * 1.2);
      plot(x, y, ramp(SKY, y / 150 + Math.max(0, 0.42 - distance / 260), x, y));
      if (distance < 15) plot(x, y, hex(distance < 13 ? "fff6d8" : "ffe7ae"));
    }
  }
}

function drawCloud(centre: number, top: number, width: number, seed: number) {
  for (let x = 0; x < width; x += 1) {
    const bulge = Math.sin((x / width) * Math.PI) * (4 + 9 * smoothNoise(x / 9, seed));
    for (let y = 0; y < bulge; y += 1) {
      const lit = y > bulge - 2.5;
      plot(centre - width / 2 + x, top - y, hex(lit ? "fff0cc" : y < 2 ? "c5d3b4" : "e6e2bc"));
    }
  }
}

interface Ridge {
  base: number;
  rise: number;
  stretch: number;
  seed: number;
  crest: Color;
  foot: Color;
}

const ridgeTop = ({ base, rise, stretch, seed }: Ridge, x: number) =>
  base -
  rise * smoothNoise(x / stretch, seed) -
  rise * 0.35 * smoothNoise(x / (stretch / 4), seed + 1) -
  rise * 0.1 * smoothNoise(x / 3, seed + 2);

function drawRidge(ridge: Ridge, depth: number) {
  const shades = [0, 0.33, 0.66, 1].map((t) => mix(ridge.crest, ridge.foot, t));
  for (let x = 0; x < WIDTH; x += 1) {
    const top = Math.round(ridgeTop(ridge, x));
    const slope = ridgeTop(ridge, x + 2) - top;
    for (let y = top; y < HEIGHT; y += 1) {
      const sunlit = slope < -0.4 && y - top < 9 ? -0.2 : 0;
      plot(x, y, ramp(shades, (y - top) / depth + sunlit, x, y));
    }
  }
}

function drawPine(x: number, foot: number, height: number, dark: Color, light: Color) {
  for (let y = 0; y < height; y += 1) {
    const reach = (y / height) * height * 0.3 + (y % 4) * 0.45;
    for (let column = -reach; column <= reach; column += 1) {
      plot(x + column, foot - height + y, column > reach * 0.25 ? light : dark);
    }
  }
  box(x, foot, 1, 2, dark);
}

function drawForest(ridge: Ridge, spacing: number, height: number, dark: string, light: string) {
  for (let x = -4; x < WIDTH + 4; x += spacing * (0.6 + noise(x, ridge.seed))) {
    const size = height * (0.65 + 0.6 * noise(x, ridge.seed + 7));
    if (noise(Math.floor(x / 40), ridge.seed + 3) < 0.25) continue;
    drawPine(Math.round(x), Math.round(ridgeTop(ridge, x)) + 4, size, hex(dark), hex(light));
  }
}

function drawCastle(x: number, foot: number) {
  const wall = hex("587f80");
  const lit = hex("a9b891");
  const roof = hex("3f6470");
  const tower = (left: number, width: number, height: number) => {
    box(x + left, foot - height, width, height, wall);
    box(x + left + width - 2, foot - height, 2, height, lit);
    for (let row = 0; row < width + 2; row += 1) {
      box(x + left - 1 + row / 2, foot - height - row, width + 2 - row, 1, roof);
    }
    plot(x + left + width / 2 - 1, foot - height + 4, hex("ffe7ae"));
  };
  box(x, foot - 12, 38, 12, wall);
  for (let column = 0; column < 38; column += 4) box(x + column, foot - 14, 2, 2, wall);
  tower(-3, 7, 20);
  tower(13, 9, 33);
  tower(34, 7, 23);
}

/** The river comes out of the valley towards the viewer, catching the sky. */
function drawRiver() {
  const water = ["f3dc9c", "b7d0a6", "7fb3a4", "4d8a8d"].map(hex);
  for (let y = 156; y < 214; y += 1) {
    const t = (y - 156) / 58;
    const centre = 176 + Math.sin(t * 5.2) * 30 * (0.3 + t) - t * 50;
    const half = 1.5 + t * t * 24;
    for (let x = centre - half; x < centre + half; x += 1) {
      const glint = noise(Math.floor(x / 5), y) > 0.86 ? -0.4 : 0;
      plot(x, y, ramp(water, t + glint, Math.round(x), y));
    }
  }
}

function drawCliff() {
  const grass = ["6fae5a", "4c8c50", "2f6a48", "1f4a3c"].map(hex);
  const rock = ["4b5f58", "35494a", "243639", "18282d"].map(hex);
  for (let x = 196; x < WIDTH; x += 1) {
    const lip = 172 - Math.min(20, (x - 196) * 0.55) - 3 * smoothNoise(x / 12, 60);
    const under = lip + 7 + 4 * smoothNoise(x / 5, 61);
    const bottom = x < 250 ? lip + 10 + (x - 196) * 1.6 : HEIGHT;
    for (let y = Math.round(lip); y < bottom; y += 1) {
      const onTop = y < under;
      const depth = onTop ? (y - lip) / 9 : (y - under) / 60 + 0.35 * smoothNoise((x + y * 0.4) / 7, 62);
      plot(x, y, ramp(onTop ? grass : rock, depth, x, y));
    }
    if (noise(x, 63) > 0.5) box(x, lip - 2 - 2 * noise(x, 64), 1, 3, grass[x % 2] as Color);
  }
}

/** Each letter is one pixel: the traveller looks out over the valley, cloak in the wind. */
const TRAVELLER = [
  "........hhh.........",
  ".......hhhhh........",
  ".......hhssl........",
  ".......hhssl........",
  "........hss.........",
  "....rrrrrrrl.......w",
  "..rrrrrrrttl......w.",
  ".rrRrrrrrtttl....w..",
  "rrRRrrrrrttttl..w...",
  "rRR.rrrrrttb.ssw....",
  "RR..rrrrrttb..gg....",
  "R...rRrrrbbb.g......",
  "....RRrrrttl........",
  "...RRRrrrttl........",
  "...RR.RrrTTl........",
  "......RR.TTl........",
  ".......T.TT.........",
  ".......TT.TT........",
  ".......kk.kk........",
  ".......kkkkkk.......",
];
const CLOTHES: Record<string, Color> = {
  h: hex("4a2c22"),
  s: hex("e0a67c"),
  l: hex("ffe2a8"),
  r: hex("b8443c"),
  R: hex("7d2b34"),
  t: hex("39586a"),
  T: hex("263c4c"),
  b: hex("8a5a32"),
  w: hex("f4f6e6"),
  g: hex("d9a648"),
  k: hex("2a2023"),
};

function drawTraveller(left: number, top: number) {
  TRAVELLER.forEach((row, y) => {
    [...row].forEach((letter, x) => {
      const color = CLOTHES[letter];
      if (color) box(left - x * 2, top + y * 2, 2, 2, color);
    });
  });
}

const ridge = (
  base: number,
  rise: number,
  stretch: number,
  seed: number,
  crest: string,
  foot: string,
): Ridge => ({
  base,
  rise,
  stretch,
  seed,
  crest: hex(crest),
  foot: hex(foot),
});

drawSky();
drawCloud(70, 62, 92, 3);
drawCloud(182, 42, 64, 5);
drawCloud(368, 50, 74, 8);
drawRidge(ridge(134, 62, 62, 11, "7fa9a4", "b9cda6"), 60);
drawCastle(138, 113);
drawRidge(ridge(146, 42, 44, 21, "5c9390", "a5c49b"), 46);
const woods = ridge(156, 30, 58, 31, "4f8f72", "8fba7c");
drawRidge(woods, 36);
drawForest(woods, 5, 9, "3a7566", "5d9b74");
const meadow = ridge(176, 22, 90, 41, "6aa85f", "2f6f50");
drawRidge(meadow, 48);
drawRiver();
drawForest(meadow, 13, 19, "1f5647", "3f8256");
const foreground = ridge(226, 18, 70, 51, "2c6a4a", "123029");
drawRidge(foreground, 26);
drawForest(foreground, 17, 34, "10332c", "1f5441");
drawCliff();
drawTraveller(262, 114);

const png = new PNG({ width: WIDTH * SCALE, height: HEIGHT * SCALE, colorType: 2 });
for (let y = 0; y < png.height; y += 1) {
  for (let x = 0; x < png.width; x += 1) {
    const source = (Math.floor(y / SCALE) * WIDTH + Math.floor(x / SCALE)) * 3;
    const target = (y * png.width + x) * 4;
    png.data.set(pixels.subarray(source, source + 3), target);
    png.data[target + 3] = 255;
  }
}
writeFileSync(OUTPUT, PNG.sync.write(png, { colorType: 2 }));
