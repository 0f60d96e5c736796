import { fromHex, type Rgba } from "@halvane/shared/pixels/colors";
import { Landscape, ridge, tinted } from "./landscape";
import { bush } from "./objects/plants";
import { pine, tree } from "./objects/trees";
import { hashUnit, scatter } from "./scatter";

/** The title of the sample game: a castle over a lake in the last light. */
const WIDTH = 640;
const HEIGHT = 360;
const SHORE = 214;
const SUN = { x: 210, y: 176 };

const STONE = ["#1d1a42", "#2b2657", "#42366f", "#7a5288"].map((color) => fromHex(color));
const ROOF = ["#40214f", "#6d3260", "#a8506f"].map((color) => fromHex(color));
const GLOW = [fromHex("#ffe08a"), fromHex("#f59a4a")];
const NIGHT = ["#12112f", "#1b1a42", "#282555", "#3b3068", "#5d3f78", "#96567f", "#d9817f"];

function stars(view: Landscape): void {
  for (const { x, y, r } of scatter(WIDTH, 100, 22, 6)) {
    view.set(x, y, fromHex(r > 0.8 ? "#fff6d8" : "#a99be0"));
    if (r < 0.93) continue;
    for (const [dx, dy] of [
      [1, 0],
      [-1, 0],
      [0, 1],
      [0, -1],
    ] as const) {
      view.set(x + dx, y + dy, fromHex("#8a7fd0"));
    }
  }
}

/** A tower with a pointed roof, or with battlements when it has none. */
function tower(view: Landscape, x: number, top: number, width: number, foot: number, roof = 0): void {
  const tone = (i: number) => STONE[i < 2 ? 3 : i < width * 0.4 ? 2 : i < width * 0.75 ? 1 : 0]!;
  for (let y = top; y < foot; y++) for (let i = 0; i < width; i++) view.set(x + i, y, tone(i));
  for (let row = 0; row < roof; row++) {
    const half = (row / roof) * (width / 2 + 3);
    for (let i = -half; i <= half; i++) {
      view.set(x + width / 2 + i, top - roof + row, ROOF[i < -half * 0.4 ? 2 : i < half * 0.3 ? 1 : 0]!);
    }
  }
  if (roof > 0) return;
  for (let i = -2; i < width + 2; i++) {
    for (let j = -5; j < 1; j++)
      if (j > -3 || (i + 60) % 6 < 3) view.set(x + i, top + j, tone(Math.max(2, i)));
  }
}

function castle(view: Landscape): void {
  tower(view, 430, 150, 130, 226);
  tower(view, 462, 112, 66, 200);
  tower(view, 480, 78, 26, 160, 38);
  tower(view, 424, 134, 20, 226, 30);
  tower(view, 548, 130, 22, 226, 34);
  tower(view, 456, 104, 14, 160, 22);
  tower(view, 520, 98, 15, 160, 26);
  for (const [x, y] of [
    [491, 92],
    [491, 116],
    [432, 150],
    [558, 146],
    [461, 118],
    [526, 112],
    [478, 134],
    [504, 134],
    [470, 172],
    [494, 172],
    [518, 172],
  ] as const) {
    for (let j = 0; j < 5; j++)
      for (let i = j ? 0 : 1; i < (j ? 3 : 2); i++) view.set(x + i, y + j, GLOW[j < 3 ? 0 : 1]!);
  }
}

/** The lake mirrors what is above it in broken strokes, and carries the sun's path. */
function lake(view: Landscape): void {
  const above = view.image.data.slice();
  for (let y = SHORE; y < HEIGHT; y++) {
    for (let x = 0; x < WIDTH; x++) {
      const depth = y - SHORE;
      const stroke = hashUnit(Math.floor((x + depth * 31) / 22), depth, 2);
      const shift = Math.round(Math.sin(depth * 0.9 + stroke * 5) * (1 + depth * 0.05)) * 2;
      const fromX = Math.max(0, Math.min(WIDTH - 1, x + shift));
      const from = (Math.max(0, SHORE - 1 - Math.round(depth * 1.35)) * WIDTH + fromX) * 4;
      const [red = 0, green = 0, blue = 0] = above.subarray(from, from + 3);
      view.set(x, y, [red * 0.78, green * 0.78, blue * 0.95 + 8, 255]);
    }
  }
  for (let stroke = 0; stroke < 60; stroke++) {
    const half = (8 + stroke * 0.35) * (0.4 + hashUnit(stroke, 1, 4));
    const middle = SUN.x + (hashUnit(stroke, 2, 4) - 0.5) * 22;
    const color: Rgba = fromHex(stroke < 34 ? "#ffe6ae" : "#f7b58e");
    for (let i = -half; i < half; i++) view.set(middle + i, SHORE + 4 + stroke * 2.1, color);
  }
}

function island(view: Landscape): void {
  for (let x = 385; x < 610; x++) {
    const top = SHORE + Math.round(((x - 497) / 105) ** 4 * 18 - 4 * hashUnit(x >> 3, 0, 3));
    for (let y = top; y < 232 - Math.abs(x - 497) * 0.05; y++) {
      view.set(x, y, STONE[y - top < 2 ? 2 : y > 227 ? 0 : 1]!);
    }
  }
}

function nearShore(view: Landscape): void {
  const line = ridge(33, 322, 26);
  for (let x = 0; x < WIDTH; x++) {
    const blades = [0, 2, 1, 3, 0, 1, 4, 2][Math.floor(hashUnit(x >> 1, 0, 9) * 8)]!;
    const top = line(x) - Math.round(((x - 330) / 320) ** 2 * 34) + 12;
    for (let y = top - blades; y < HEIGHT; y++) {
      view.set(
        x,
        y,
        fromHex(y < top + 1 ? NIGHT[4]! : y < top + 7 ? NIGHT[3]! : y < top + 20 ? NIGHT[2]! : NIGHT[1]!),
      );
    }
  }
  for (const [drawing, x, y] of [
    [pine(4), 88, 212],
    [pine(1), 44, 210],
    [tree(1), -50, 206],
    [pine(2), 548, 214],
    [tree(5), 578, 208],
    [bush(1), 136, 300],
    [bush(3), 526, 300],
  ] as const) {
    view.put(tinted(drawing, NIGHT), x, y);
  }
}

export function duskLake(): Landscape {
  const view = new Landscape(WIDTH, HEIGHT);
  view.sky(["#23255a", "#37317a", "#5b3f8c", "#8a5192", "#c06a8e", "#ea8f83", "#fbb985", "#fddc9c"], 215);
  stars(view);
  view.disc(SUN.x, SUN.y, 27, "#ffeeb4");
  view.disc(SUN.x, SUN.y, 23, "#fffbe0");
  view.cloud(90, 120, 1.3, ["#7d4b8f", "#b0628f", "#f2a08c"], 2);
  view.cloud(330, 142, 0.9, ["#a85f8f", "#dc8288", "#fcc592"], 5);
  view.cloud(560, 92, 1.4, ["#5f4189", "#8a5192", "#d27d90"], 7);
  view.cloud(250, 74, 0.8, ["#5f4189", "#7c4a90", "#b96a90"], 9);
  view.mountains(ridge(21, 176, 62), ["#5a4585", "#6c4f8c", "#94638f", "#e59a92"], 216, 3);
  view.mountains(ridge(25, 198, 30), ["#433a74", "#4d417c", "#6d5088"], 218, 6);
  castle(view);
  lake(view);
  island(view);
  nearShore(view);
  return view;
}
