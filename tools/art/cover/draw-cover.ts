import { writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { fromHex } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { enlargePicture } from "../drawing/picture";
import { encodePng } from "../drawing/png";
import { HEROES } from "../figures/cast";
import { drawPerson } from "../figures/person";
import { Landscape, type Ridge, ridge, tinted } from "../terrain/landscape";
import { grass } from "../terrain/materials";
import { bush, flowers, tallgrass } from "../terrain/objects/plants";
import { rock } from "../terrain/objects/rocks";
import { pine, tree } from "../terrain/objects/trees";
import { hashUnit, torusNoise } from "../terrain/scatter";
import { shrink } from "../terrain/shrink";

/**
 * The picture of the welcome screen: a young hero above a wide valley in the morning. All important parts are at half
 * height, so that every crop contains them. The lower part is dark for the text in front.
 */
const OUTPUT = fileURLToPath(new URL("../../../apps/editor/src/page/assets/cover.png", import.meta.url));
const WIDTH = 800;
const HEIGHT = 500;
const HORIZON = 236;
const SUN = { x: 250, y: 176 };
const CASTLE = { x: 356, foot: 226 };

const view = new Landscape(WIDTH, HEIGHT);

function drawSky(): void {
  const glow = (x: number, y: number) => Math.max(0, 0.42 - Math.hypot(x - SUN.x, (y - SUN.y) * 1.5) / 520);
  const colors = [
    "#1d4a6e",
    "#27628a",
    "#3a7fa0",
    "#5a9fb0",
    "#86bdb8",
    "#b7d6bd",
    "#e2e4ba",
    "#f8dfa4",
    "#fdcd8b",
  ];
  view.sky(colors, HORIZON + 10, glow);
  view.disc(SUN.x, SUN.y, 30, "#ffe9b0");
  view.disc(SUN.x, SUN.y, 26, "#fffbe6");
  view.cloud(130, 92, 1.7, ["#a9cbc0", "#dfe6c8", "#fff6d8"], 1);
  view.cloud(470, 62, 1.3, ["#6ba5b2", "#9cc5bf", "#dfe6cc"], 4);
  view.cloud(688, 112, 1.9, ["#7fb2b8", "#b2d2c4", "#eeeccb"], 7);
  view.cloud(330, 128, 0.9, ["#c9dabb", "#efe8bf", "#fff3cc"], 9);
}

const SHADE = fromHex("#41658a");
const WALL = fromHex("#5d83a0");
const LIT = fromHex("#dcd6b4");
const ROOF = [fromHex("#8a4a58"), fromHex("#b9605c"), fromHex("#e58f6c")];
const LAMP = fromHex("#ffe08a");

function box(x: number, y: number, width: number, height: number): void {
  for (let j = 0; j < height; j++) {
    for (let i = 0; i < width; i++) {
      const tone = i < Math.min(5, width * 0.22) ? LIT : i > width * 0.7 ? SHADE : WALL;
      view.set(x + i, y + j, tone);
    }
  }
}

function tower(x: number, top: number, width: number, roof: number): void {
  box(x, top, width, CASTLE.foot + 6 - top);
  for (let row = 0; row < roof; row++) {
    const half = (row / roof) * (width / 2 + 3);
    for (let i = -half; i <= half; i++) {
      view.set(x + width / 2 + i, top - roof + row, ROOF[i < -half * 0.35 ? 2 : i < half * 0.4 ? 1 : 0]!);
    }
  }
  for (let y = top + 9; y < CASTLE.foot - 16; y += 22) {
    for (let j = 0; j < 5; j++) for (let i = 0; i < 2; i++) view.set(x + width / 2 + i, y + j, LAMP);
  }
}

function battlements(x: number, top: number, width: number): void {
  box(x, top, width, CASTLE.foot + 8 - top);
  for (let i = 0; i < width; i += 6) box(x + i, top - 4, 3, 4);
}

function drawCastle(): void {
  const { x, foot } = CASTLE;
  battlements(x, foot - 44, 116);
  tower(x - 8, foot - 72, 20, 28);
  tower(x + 104, foot - 66, 20, 28);
  battlements(x + 28, foot - 76, 62);
  tower(x + 24, foot - 100, 16, 26);
  tower(x + 76, foot - 92, 16, 24);
  tower(x + 44, foot - 122, 26, 42);
  for (let i = 0; i < 20; i++) {
    const half = 5 - i * 0.25;
    for (let j = -half; j < half; j++)
      view.set(x + 57 + i, foot - 166 + Math.sin(i / 4) * 1.5 + j, ROOF[j < 0 ? 2 : 1]!);
  }
}

/** Small houses in the valley, each with a lit window. */
function hamlet(x: number, y: number, size: number): void {
  for (let j = 0; j < size; j++) {
    for (let i = 0; i < size * 1.6; i++)
      view.set(x + i, y + j, fromHex(i < size * 1.1 ? "#f0dfb4" : "#b59c8c"));
  }
  for (let row = 0; row < size * 0.9; row++) {
    const out = row * 0.5;
    for (let i = -out; i < size * 1.6 + out; i++) {
      view.set(x + i, y - size * 0.9 + row, ROOF[i < size * 0.8 ? 2 : 1]!);
    }
  }
  for (let j = 0; j < 3; j++)
    for (let i = 0; i < 2; i++) view.set(x + size * 0.4 + i, y + size * 0.4 + j, LAMP);
  view.set(x + size * 1.2, y + size * 0.5, fromHex("#6b4a4c"));
}

/** The river comes from the hills toward the viewer, and reflects the colors of the sky. */
function drawRiver(from: number, to: number): void {
  const tones = ["#fdebb8", "#cfe3c6", "#8cc3c0", "#4f9bab", "#2f7390"].map((color) => fromHex(color));
  for (let y = from; y < to; y++) {
    const t = (y - from) / (to - from);
    const middle = 300 + Math.sin(t * 6.4 + 0.5) * 74 * (0.25 + t * 0.9) - t * 70;
    const half = 2.5 + t * t * 46;
    for (let x = Math.round(middle - half); x < middle + half; x++) {
      const edge = Math.min(x - middle + half, middle + half - x);
      const streak = hashUnit(Math.floor((x + y * 13) / 14), Math.floor(y / 2), 3);
      const tone = edge < 1.6 ? 1 : t * 3.4 + (streak < 0.22 ? -1.4 : streak > 0.85 ? 0.8 : 0);
      view.set(x, y, tones[Math.max(0, Math.min(4, Math.round(tone)))]!);
    }
  }
}

/** The edge of the rock with the hero. The valley is on its left. */
const LEDGE_END = 526;
const ledge: Ridge = (x) => {
  const rise = Math.min(1, Math.max(0, (x - LEDGE_END) / 50));
  return Math.round(
    372 - 34 * Math.sqrt(rise) - (x - LEDGE_END) * 0.035 + 3 * hashUnit(Math.floor(x / 23), 1, 4),
  );
};
const rockFace = (y: number) =>
  LEDGE_END +
  Math.max(0, y - 384) * 0.5 +
  9 * hashUnit(Math.floor(y / 13), 5, 4) +
  4 * hashUnit(Math.floor(y / 5), 6, 4);

function drawCliff(): void {
  const rock = ["#8d7767", "#6d5a58", "#504950", "#383a4c", "#262d44"].map((color) => fromHex(color));
  const turf = ["#d4dd76", "#9cc358", "#6fa650", "#4a8450", "#2f6148"].map((color) => fromHex(color));
  const layers = torusNoise(256, 32, 9);
  for (let x = LEDGE_END; x < WIDTH; x++) {
    const top = ledge(x);
    const grass = 13 + 5 * hashUnit(Math.floor(x / 5), 2, 4) + 6 * hashUnit(Math.floor(x / 19), 3, 4);
    for (let y = top; y < HEIGHT; y++) {
      const depth = y - top;
      if (depth < grass) view.set(x, y, turf[Math.min(4, Math.floor((depth / grass) * 5))]!);
      else if (x > rockFace(y)) {
        const across = x + 7 * layers(40, y * 1.6);
        const column = Math.floor(across / 19);
        const along = y + 40 * hashUnit(column, 1, 7);
        const place = (across % 19) + ((along % 34) - 17) * 0.12;
        const face = place < 3 ? -1 : place > 14 ? 1 : 0;
        const block = hashUnit(column, Math.floor(along / 34), 9) * 1.1;
        const tone = (depth - grass) / 46 + 1 + face + block;
        view.set(x, y, rock[Math.max(0, Math.min(4, Math.floor(tone)))]!);
      }
    }
  }
}

/** Darkens the lower part to the color of the page, in hard steps. */
function darken(image: ImageBuffer): void {
  const dark = fromHex("#0c1724");
  for (let y = 330; y < HEIGHT; y++) {
    for (let x = 0; x < WIDTH; x++) {
      const dash = hashUnit(Math.floor((x + y * 37) / 22), Math.floor(y / 2), 6) * 0.6;
      const share = Math.min(0.93, (Math.floor(((y - 330) / 150) * 12 + dash) / 12) * 0.95);
      const offset = (y * WIDTH + x) * 4;
      for (let channel = 0; channel < 3; channel++) {
        image.data[offset + channel] = image.data[offset + channel]! * (1 - share) + dark[channel]! * share;
      }
    }
  }
}

const DISTANT = ["#2f6670", "#3f7c7c", "#57957f", "#6ba884", "#82b98a", "#a3cc92", "#cfe2a4"];
const MIDDLE = ["#1d4f56", "#2a6660", "#41825f", "#579a60", "#70ae62", "#9cc869", "#d3e08a"];
const NEAR = ["#0e222c", "#143237", "#1c4640", "#2a5f48", "#43804e", "#74aa57", "#bcd272"];

/** Trees on several hills, from back to front. */
function plant(
  colors: readonly string[],
  places: readonly (readonly [kind: "fir" | "oak", x: number, foot: number])[],
) {
  places.forEach(([kind, x, foot], index) => {
    const drawing = kind === "fir" ? pine(index + 1) : tree(index + 1);
    view.put(tinted(drawing, colors), x - drawing.w / 2, foot - drawing.h + 10);
  });
}

function paintFarCountry(): void {
  drawSky();
  view.mountains(ridge(3, 182, 108, 1.1, 210), ["#6f9fb0", "#85b0b8", "#a8c8c0", "#f6efd2"], HORIZON + 24, 2);
  view.mountains(ridge(9, 212, 52, 1, 180), ["#54889a", "#6598a2", "#85b0a8"], HORIZON + 30, 5);
  drawCastle();
  view.forest(
    (x) => Math.round(226 + ((x - 415) / 150) ** 2 * 9),
    ["#35707a", "#468688", "#6aa394"],
    3,
    0.8,
    5,
  );
  view.ground(ridge(7, 262, 16), tinted(grass(), DISTANT), "#c3dc98");
  drawRiver(262, 420);
  for (const [x, y, size] of [
    [196, 276, 8],
    [226, 270, 7],
    [250, 284, 9],
    [172, 290, 9],
    [208, 298, 10],
  ] as const) {
    hamlet(x, y, size);
  }
  for (const [seed, x, foot] of [
    [1, 40, 282],
    [2, 76, 288],
    [5, 112, 280],
    [3, 146, 302],
    [4, 448, 284],
    [6, 478, 292],
    [7, 512, 286],
    [8, 556, 298],
    [1, 596, 292],
    [3, 636, 300],
  ] as const) {
    view.put(tinted(shrink(tree(seed), 3), DISTANT), x - 21, foot - 40);
  }
}

function paintValley(): void {
  const nearMeadow = ridge(14, 330, 26);
  const bank = (x: number) => Math.round(nearMeadow(x) + 26 * Math.exp(-(((x - 262) / 70) ** 2)));
  view.ground(bank, tinted(grass(), MIDDLE), "#b9d876");
  drawRiver(262, 420);
  plant(MIDDLE, [
    ["fir", 20, 336],
    ["fir", 62, 344],
    ["oak", 128, 352],
    ["fir", 408, 340],
    ["oak", 466, 352],
  ]);
  const foreground = ridge(22, 404, 30);
  view.ground(foreground, tinted(grass(), NEAR), "#4a8a50");
  plant(NEAR, [
    ["fir", 300, 414],
    ["fir", 336, 424],
    ["oak", 30, 420],
    ["fir", 96, 416],
    ["fir", 134, 428],
    ["fir", 440, 420],
    ["oak", 492, 436],
  ]);
}

function paintLedge(): void {
  drawCliff();
  view.put(tree(4), 690, 226);
  view.put(pine(2), 654, 246);
  view.put(bush(2, "leaf", "ruby"), 742, 318);
  view.put(rock(), 548, 316);
  for (const [picture, x, y] of [
    [flowers(1, "pink"), 664, 330],
    [flowers(2, "gold"), 560, 336],
    [tallgrass(3), 640, 322],
    [tallgrass(5), 580, 318],
    [flowers(3, "bone"), 716, 336],
  ] as const) {
    view.put(picture, x, y);
  }
  const frame = { width: 160, height: 180, originX: 80, originY: 150 };
  view.put(drawPerson({ ...HEROES.tobble, zoom: 2.1 }, "idle", 0, 4, 3, frame), 530, 198);
}

export function drawCover(): void {
  paintFarCountry();
  paintValley();
  paintLedge();
  darken(view.image);
  writeFileSync(OUTPUT, encodePng(enlargePicture(view.image, 2)));
}
