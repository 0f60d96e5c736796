/*
 * Paints the title picture from back to front on a single `Landscape`: sky, moon, clouds,
 * mountains, the graveyard hill with its walkers, the village, and the foreground. The functions
 * `graveyardHill` and `villageHill` return the height of the ground for a column, and objects are
 * placed by such lines or by fixed foot positions. Distance and night come from two methods:
 * `tinted` takes a list of colors, while `inLight` multiplies the colors of a finished picture.
 */
import { fromHex } from "@halvane/shared/pixels/colors";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { HEROES } from "../figures/cast";
import { ENEMIES } from "../figures/enemies";
import type { Heading } from "../figures/heading";
import { drawPerson } from "../figures/person";
import { Landscape, ridge, tinted } from "./landscape";
import { grass } from "./materials";
import { barricade } from "./objects/boundaries";
import { apothecary, cottage, forge } from "./objects/houses";
import { tallgrass } from "./objects/plants";
import { lamp } from "./objects/street";
import { grave } from "./objects/tombs";
import { deadtree, pine, tree } from "./objects/trees";
import { hashUnit, scatter } from "./scatter";
import { shrink } from "./shrink";
import type { Surface } from "./surface";

/**
 * The title picture of the sample game: the moon over the graveyard hill, the undead coming down from it, and Tobble
 * between them and the lit windows of Red Spring. The left half has few details, because the menu is there.
 */
const WIDTH = 640;
const HEIGHT = 360;
const MOON = { x: 402, y: 130, radius: 60 };

/**
 * Each of these three lists has seven colors from dark to light, as many as a `Surface` has levels
 * (0 to 6).
 */
const FAR = ["#1c1c46", "#232453", "#2b2d61", "#363a70", "#454b82", "#5d6598", "#8a93b8"];
const NIGHT = ["#0d1029", "#131838", "#1a2347", "#223257", "#2d4567", "#3f5f78", "#6a8b92"];
const NEAR = ["#0a0c20", "#0f142c", "#141d39", "#1a2a48", "#223a55", "#2f4f60", "#4c7073"];
const LAMPLIGHT = [fromHex("#ffe08a"), fromHex("#f5a94f")];
const MOONLIT: readonly [number, number, number] = [0.62, 0.66, 0.94];
const SILHOUETTE: readonly [number, number, number] = [0.3, 0.32, 0.58];

/** Whether a color belongs to a light, such as a window, a lamp or an eye. Lights aren't darkened. */
const isLight = (red: number, green: number, blue: number) => red > 225 && green > 150 && blue < 150;

/**
 * Multiplies each color channel by its share of the light and keeps the alpha value. In `MOONLIT`,
 * a gray of 100, 100, 100 becomes 62, 66, 94, which is darker and bluer. The result is a new
 * image, so the source isn't changed.
 */
function inLight(picture: Surface | ImageBuffer, light: readonly [number, number, number]): ImageBuffer {
  const source = "toImage" in picture ? picture.toImage() : picture;
  const result = createImage(source.width, source.height);
  for (let index = 0; index < source.data.length; index += 4) {
    const [red = 0, green = 0, blue = 0, alpha = 0] = source.data.subarray(index, index + 4);
    // Decided for each pixel, so a lit window keeps its full color while the wall around it gets
    // darker.
    const share = isLight(red, green, blue) ? ([1, 1, 1] as const) : light;
    result.data.set([red * share[0], green * share[1], blue * share[2], alpha], index);
  }
  return result;
}

function stars(view: Landscape): void {
  for (const { x, y, r } of scatter(WIDTH, 130, 20, 6)) {
    // Keeps stars out of a circle of 74 pixels around the moon, slightly more than its outer glow
    // of 70.
    if (Math.hypot(x - MOON.x, y - MOON.y) < MOON.radius + 14) continue;
    view.set(x, y, fromHex(r > 0.8 ? "#fff6d8" : "#8f96d0"));
  }
}

/**
 * The discs go from large to small, because each one covers the middle of the one before and
 * leaves a ring of it visible.
 */
function moon(view: Landscape): void {
  const { x, y, radius } = MOON;
  view.disc(x, y, radius + 10, "#4a4f8c");
  view.disc(x, y, radius + 4, "#7c82b0");
  view.disc(x, y, radius, "#f4edc6");
  view.disc(x - 3, y - 3, radius - 5, "#fffbe2");
  for (const [dx, dy, size] of [
    [-24, -18, 10],
    [14, -30, 7],
    [26, 6, 12],
    [-8, 16, 8],
    [-36, 12, 5],
  ] as const) {
    view.disc(x + dx, y + dy, size, "#e6deb4");
    // The smaller disc is moved one pixel right and down, so the darker rim is wider at the upper
    // left. For size 10 it is 3 pixels wide on the left and 1 on the right.
    view.disc(x + dx + 1, y + dy + 1, size - 2, "#efe8c2");
  }
}

/**
 * Smaller values are higher in the picture. The top is at x = 356 with a base of 196; at x = 261
 * the base is 196 + 58 * 0.25 = 210.5, and from 190 pixels away it stays at 254. The last term
 * changes only every 9 pixels, which makes the line uneven.
 */
const graveyardHill = (x: number) =>
  Math.round(196 + 58 * Math.min(1, Math.abs((x - 356) / 190)) ** 2 + 3 * hashUnit(Math.floor(x / 9), 1, 3));

interface Walker {
  readonly kind: "shambler" | "armored";
  readonly x: number;
  readonly zoom: number;
  readonly step: number;
  readonly heading: Heading;
  /** How far the enemy has come down the hill. */
  readonly down?: number;
}

/**
 * The origin is the point of the frame that `person` puts at the given x and foot position. The 30
 * rows below it leave space for parts that reach lower than the foot line.
 */
const FRAME = { width: 200, height: 200, originX: 100, originY: 170 };

function person(
  view: Landscape,
  look: Parameters<typeof drawPerson>[0],
  action: string,
  frame: number,
  heading: Heading,
  [x, foot]: readonly [number, number],
  light: readonly [number, number, number],
): void {
  const picture = drawPerson(look, action, frame, 8, heading, FRAME);
  view.put(inLight(picture, light), x - FRAME.originX, foot - FRAME.originY);
}

/** Silhouettes of the undead between gravestones, in front of the moon. */
function horde(view: Landscape): void {
  const stones: readonly (readonly [number, number])[] = [
    [268, 0],
    [300, 1],
    [341, 0],
    [394, 1],
    [432, 0],
  ];
  for (const [x, cross] of stones) {
    const stone = grave(cross ? "cross" : "headstone");
    // Reads the hill 16 pixels to the right of the stone's left edge rather than at the edge
    // itself, so the stone suits the slope beneath it.
    view.put(tinted(stone, NIGHT), x, graveyardHill(x + 16) - 40);
  }
  view.put(tinted(deadtree(3), NIGHT), 216, graveyardHill(262) - 118);
  // Later walkers cover earlier ones. The two that are farther down the hill come last and have a
  // larger zoom, so they look nearer.
  const walkers: readonly Walker[] = [
    { kind: "shambler", x: 290, zoom: 1, step: 1, heading: 7 },
    { kind: "armored", x: 326, zoom: 1, step: 3, heading: 7 },
    { kind: "armored", x: 364, zoom: 1, step: 5, heading: 0 },
    { kind: "shambler", x: 386, zoom: 1, step: 6, heading: 7 },
    { kind: "shambler", x: 420, zoom: 1, step: 2, heading: 7 },
    { kind: "shambler", x: 352, zoom: 1.2, step: 3, heading: 7, down: 44 },
    { kind: "armored", x: 292, zoom: 1.2, step: 1, heading: 7, down: 36 },
  ];
  // Without `down`, the feet are 3 pixels below the hill line, so they don't seem to float above
  // the uneven ground.
  for (const { kind, x, zoom, step, heading, down = 3 } of walkers)
    person(view, { ...ENEMIES[kind], zoom }, "walk", step, heading, [x, graveyardHill(x) + down], SILHOUETTE);
}

/** The line of the hill that rises from the graveyard to the houses. */
const villageHill = (x: number) =>
  Math.round(
    300 - 66 * Math.min(1, Math.max(0, (x - 400) / 90)) ** 0.7 + 3 * hashUnit(Math.floor(x / 11), 2, 3),
  );

function village(view: Landscape): void {
  view.ground(villageHill, tinted(grass(), NIGHT), "#4a6f90");
  for (const [drawing, x, foot] of [
    [pine(2), 590, 232],
    [tree(1), 462, 236],
    [pine(4), 548, 234],
  ] as const)
    view.put(tinted(shrink(drawing, 2), NIGHT), x, foot - drawing.h / 2 + 4);
  // Sorted by foot position, the last number, so that houses lower in the picture cover those
  // behind them.
  const houses: readonly (readonly [Surface, number, number])[] = [
    [cottage(), 484, 240],
    [apothecary(), 574, 242],
    [forge(), 526, 262],
    [cottage(), 602, 268],
  ];
  // The windows are painted over the finished house at fixed offsets in the shrunken picture, so
  // they don't follow when the house drawings change. Each is 7 by 9 pixels, and the skipped
  // middle column and row leave a cross between four panes.
  for (const [house, x, foot] of houses) {
    const top = foot - house.h / 2;
    view.put(inLight(shrink(house, 2), MOONLIT), x, top);
    // All windows are lit.
    for (const left of [14, 59])
      for (let j = 0; j < 9; j++)
        for (let i = 0; i < 7; i++)
          if (i !== 3 && j !== 4) view.set(x + left + i, top + 52 + j, LAMPLIGHT[j < 4 ? 0 : 1]!);
  }
}

function foreground(view: Landscape): void {
  // The same line shapes the ground and places the tall grass, so both must use this function.
  const line = (x: number) => Math.round(ridge(22, 308, 14)(x));
  view.ground(line, tinted(grass(), NEAR), "#3f6f78");
  view.put(inLight(barricade(), MOONLIT), 500, 262);
  view.put(inLight(barricade(), MOONLIT), 592, 266);
  view.put(inLight(lamp(), [0.7, 0.7, 0.95]), 478, 244);
  for (const [seed, x] of [
    [3, 300],
    [5, 352],
    [4, 560],
    [2, 452],
  ] as const)
    view.put(tinted(tallgrass(seed), NEAR), x, line(x) - 14);
  // Tobble is seen from behind, so that the player shares his view.
  person(view, { ...HEROES.tobble, zoom: 2.4 }, "charged-attack-prep", 7, 3, [416, 338], [0.92, 0.9, 1]);
}

/**
 * The order of the calls is the order of the layers. The clouds follow the stars and the moon so
 * that they can pass in front of them, and each hill must be there before the figures that stand
 * on it.
 */
export function moonOverRedSpring(): Landscape {
  const view = new Landscape(WIDTH, HEIGHT);
  view.sky(["#12143a", "#171a47", "#1f2356", "#2b2f68", "#3d3f7c", "#5a5590", "#84709f", "#b48ba4"], 236);
  stars(view);
  moon(view);
  view.cloud(470, 92, 1.1, ["#262a5c", "#353a70", "#6a6d9c"], 5);
  view.cloud(270, 158, 0.9, ["#2b2f64", "#3d427a", "#7c7ca8"], 7);
  view.cloud(120, 70, 1.2, ["#1d2150", "#282d62", "#474d86"], 2);
  view.mountains(ridge(21, 216, 50), FAR.slice(1, 4), 260, 3);
  view.ground(graveyardHill, tinted(grass(), FAR), "#6f79a8");
  horde(view);
  village(view);
  foreground(view);
  return view;
}
