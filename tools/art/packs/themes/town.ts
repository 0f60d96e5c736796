/*
 * Paints a 640 by 360 night street into one Landscape, from back to front: sky and clouds,
 * mountains, two rows of houses, a clock tower, a viaduct with its train, then shops and their
 * signs. The street is computed from the picture so far, so whatever should be mirrored has to be
 * painted before wetStreet; the lamps, the walker and the rain come after it and have no
 * reflection. The houses, the shaft of the clock tower and the shops all go through block, with
 * different colors, window sizes and shares of lit windows.
 */
import { fromHex } from "@halvane/shared/pixels/colors";
import { Landscape, ridge, tinted } from "../../terrain/landscape";
import { streetLight } from "../../terrain/objects/street-furniture";
import { hashUnit, scatter } from "../../terrain/scatter";
import { between, mix, type ViewPalette } from "./view-colors";

/** The title picture: a town late at night, after the rain. */
const SIZE = { width: 640, height: 360 };
/**
 * The first row of the street: walls end just above it and the reflection starts on it.
 */
const STREET = 286;

interface Block {
  readonly x: number;
  readonly top: number;
  readonly width: number;
  readonly wall: string;
  readonly edge: string;
  /** Width and height of a window, and the gaps between them. */
  readonly windows: readonly [width: number, height: number, stepX: number, stepY: number];
  /** Share of lit windows. */
  readonly awake: number;
}

const LIT = ["#ffd889", "#f5b45c", "#ffe9b8", "#9fd0e0"];

function block(view: Landscape, { x, top, width, wall, edge, windows, awake }: Block): void {
  // The steps run from the start of one window to the start of the next, so a window 4 wide with a
  // step of 9 leaves 5 columns of wall.
  const [w, h, stepX, stepY] = windows;
  const dark = mix(wall, "#000000", 0.28);
  for (let y = top; y < STREET; y++)
    for (let i = 0; i < width; i++)
      view.set(x + i, y, fromHex(i < 2 || y < top + 2 ? edge : i > width * 0.78 ? dark : wall));
  for (let y = top + 8; y < STREET - h - 4; y += stepY) {
    for (let i = 5; i < width - w - 3; i += stepX) {
      const chance = hashUnit(x + i, y, 9);
      // The number that lights a window also picks its color. With awake at 0.42, a chance of 0.2
      // gives 0.2 / 0.42 * 4 = 1.9, so LIT[1]. As chance is below awake here, the index stays
      // under 4, and an awake of 0 does not get as far as the division.
      const color =
        chance < awake ? LIT[Math.floor((chance / awake) * LIT.length)]! : mix(wall, "#000000", 0.4);
      for (let b = 0; b < h; b++)
        for (let a = 0; a < w; a++)
          view.set(x + i + a, y + b, fromHex(b === 0 && chance < awake ? mix(color, "#ffffff", 0.4) : color));
    }
  }
}

/** A neon sign. */
function neon(view: Landscape, x: number, y: number, rows: readonly string[], color: string): void {
  // Each character becomes a 2 by 2 dot with a bright upper left pixel, and "." leaves its place
  // empty. Five rows of 15 characters therefore measure 30 by 10 pixels.
  rows.forEach((row, j) => {
    [...row].forEach((letter, i) => {
      if (letter === ".") return;
      for (let a = 0; a < 2; a++)
        for (let b = 0; b < 2; b++)
          view.set(x + i * 2 + a, y + j * 2 + b, fromHex(a + b ? color : mix(color, "#ffffff", 0.7)));
    });
  });
}

function clockTower(view: Landscape, x: number, wall: string, edge: string, light: string): void {
  // The wall goes first, because the ledge covers its seam with the roof and the clock face covers
  // its windows.
  block(view, { x, top: 92, width: 34, wall, edge, windows: [3, 9, 10, 26], awake: 0.2 });
  for (let row = 0; row < 40; row++) {
    const half = (row / 40) ** 1.2 * 20;
    for (let i = -half; i < half; i++)
      view.set(
        x + 17 + i,
        52 + row,
        fromHex(i < -half * 0.4 ? edge : i < half * 0.2 ? wall : mix(wall, "#000000", 0.3)),
      );
  }
  for (let i = -3; i < 37; i++) for (let j = 0; j < 4; j++) view.set(x + i, 90 + j, fromHex(j ? wall : edge));
  view.disc(x + 17, 114, 13, mix(light, "#7a4a20", 0.5));
  view.disc(x + 17, 114, 11, mix(light, "#ffffff", 0.72));
  for (let i = 0; i < 8; i++) view.set(x + 17, 114 - i, fromHex("#2a2230"));
  for (let i = 0; i < 6; i++) view.set(x + 17 + i, 114 + (i >> 1), fromHex("#2a2230"));
}

/** A viaduct above the street, with a lit train. */
function viaduct(view: Landscape, wall: string, edge: string): void {
  const top = 232;
  for (let x = 0; x < SIZE.width; x++) {
    const inArch = (x + 12) % 62;
    for (let y = top; y < STREET; y++) {
      // The opening is a circle of radius 27 around column 34, 34 rows below the top, with a
      // straight shaft under it. At column 34 the row top + 7 is still wall and top + 8 is open,
      // which leaves a deck 8 rows thick. Open pixels are not painted, so the houses behind remain
      // visible.
      const isOpen =
        inArch > 7 && (y - top - 34) ** 2 + (inArch - 34) ** 2 < 27 ** 2
          ? true
          : inArch > 7 && inArch < 61 && y > top + 34;
      if (!isOpen)
        view.set(
          x,
          y,
          fromHex(
            y < top + 2
              ? edge
              : (y - top) % 7 === 6 || (x + (Math.floor((y - top) / 7) % 2) * 5) % 10 === 0
                ? mix(wall, "#000000", 0.22)
                : wall,
          ),
        );
    }
  }
  // Cars are 75 wide and start 78 apart, which leaves gaps of 3. The row just above the deck stays
  // free under the train.
  for (let car = 0; car < 4; car++) {
    const left = 214 + car * 78;
    for (let x = 0; x < 75; x++) {
      for (let y = 0; y < 17; y++) {
        const isWindow = y > 4 && y < 11 && x > 4 && x < 70 && x % 11 > 2;
        view.set(
          left + x,
          top - 18 + y,
          fromHex(
            isWindow
              ? y === 5
                ? "#fff3cf"
                : "#ffd889"
              : y < 2
                ? edge
                : y > 12
                  ? "#a8443c"
                  : mix(wall, "#c9d3dc", 0.35),
          ),
        );
      }
    }
  }
}

/** The wet street reflects everything above it, stretched and broken. */
function wetStreet(view: Landscape, asphalt: string): void {
  const above = view.image.data.slice();
  const tarmac = fromHex(asphalt);
  for (let y = STREET; y < SIZE.height; y++) {
    const depth = y - STREET;
    for (let x = 0; x < SIZE.width; x++) {
      // The shift is an even number of columns, at most 2 at the far edge and 8 at the bottom.
      // Patches 16 wide and 2 rows deep share a phase, so the image breaks into pieces.
      const ripple =
        Math.round(Math.sin(depth * 0.8 + hashUnit(x >> 4, depth >> 1, 3) * 4) * (1 + depth * 0.04)) * 2;
      // Without the clamp, a shift past the side would read from a neighboring row.
      const fromX = Math.max(0, Math.min(SIZE.width - 1, x + ripple));
      // Each row down the street looks 2.1 rows farther up. Depth 10 reads row 285 - 21 = 264, and
      // the last one, depth 73, reads row 132, so a much taller street would run out of picture.
      const from = ((STREET - 1 - Math.round(depth * 2.1)) * SIZE.width + fromX) * 4;
      // Patches 34 wide and 4 rows deep mirror with either 62 or 20 percent; depth * 19 slides
      // each row sideways so that their borders do not line up.
      const wet = hashUnit(Math.floor((x + depth * 19) / 34), depth >> 2, 8) < 0.72 ? 0.62 : 0.2;
      view.set(
        x,
        y,
        [0, 1, 2]
          .map((channel) => above[from + channel]! * wet + tarmac[channel]! * (1 - wet))
          .concat(255) as unknown as readonly [number, number, number, number],
      );
    }
  }
}

/** The lit panel of a street lamp. */
function lampLight(view: Landscape, x: number, y: number, accent: string): void {
  for (let i = 0; i < 9; i++)
    for (let j = 0; j < 3; j++) view.set(x + i, y + j, fromHex(j ? mix(accent, "#ffffff", 0.55) : "#fff6dc"));
}

/** A person on their way home. */
function walker(view: Landscape, x: number, foot: number, coat: string, umbrella: string, rim: string): void {
  // The umbrella is the upper part of an ellipse, about 6 pixels to each side in its top row and
  // 13 in its lowest.
  for (let row = 0; row < 9; row++) {
    const half = Math.sqrt(1 - ((8 - row) / 9) ** 2) * 13;
    for (let i = -half; i < half; i++)
      view.set(
        x + i,
        foot - 41 + row,
        fromHex(
          row === 0 || i < -half + 2 ? rim : Math.abs(i % 7) < 1 ? mix(umbrella, "#000000", 0.3) : umbrella,
        ),
      );
  }
  for (let y = 0; y < 30; y++) {
    // From row 22 half is 0, so the next loop paints nothing and the two legs take over.
    const half = y < 7 ? 3 : y < 22 ? 4 + (y - 7) * 0.2 : 0;
    for (let i = -half; i < half; i++)
      view.set(
        x + i,
        foot - 32 + y,
        fromHex(i < -half + 1.4 ? rim : y < 7 ? mix(coat, "#c88a6c", 0.45) : coat),
      );
    if (y >= 22)
      for (const leg of [-4, 1])
        for (let i = 0; i < 3; i++)
          view.set(
            x + leg + i + (leg > 0 ? (y - 22) >> 2 : 0),
            foot - 32 + y,
            fromHex(mix(coat, "#000000", 0.35)),
          );
  }
  for (let y = 0; y < 14; y++) view.set(x + 5, foot - 33 + y, fromHex(rim));
}

function eveningSky(view: Landscape, { sky, accent, ink }: ViewPalette): void {
  const glow = mix(accent, sky, 0.42);
  view.sky(
    between(
      [
        mix(sky, ink, 0.55),
        mix(sky, "#2c2f63", 0.4),
        mix(sky, "#5a4a86", 0.5),
        mix(glow, "#8a5a8c", 0.55),
        mix(accent, "#e08a78", 0.45),
      ],
      11,
    ),
    262,
  );
  const cloud = [mix(sky, "#3c3566", 0.5), mix(sky, "#6a4f82", 0.6), mix(accent, "#a8607c", 0.6)] as const;
  view.cloud(150, 104, 1.5, cloud, 2);
  view.cloud(420, 70, 1.2, cloud, 7);
  view.cloud(330, 150, 0.8, cloud, 9);
}

function skyline(view: Landscape, { sky, land, accent }: ViewPalette): void {
  view.mountains(
    ridge(8, 212, 34),
    [mix(sky, "#4a3f70", 0.45), mix(sky, "#5a4878", 0.5), mix(sky, "#7a5a84", 0.5)],
    290,
    3,
  );
  const far = mix(sky, "#5a4c7c", 0.55);
  for (const [x, top, width] of [
    [0, 178, 46],
    [58, 196, 60],
    [130, 168, 34],
    [196, 190, 52],
    [262, 150, 30],
    [330, 182, 58],
    [402, 160, 36],
    [556, 150, 40],
    [604, 184, 40],
  ] as const) {
    block(view, {
      x,
      top,
      width,
      wall: far,
      edge: mix(far, accent, 0.35),
      windows: [2, 2, 6, 7],
      awake: 0.22,
    });
  }
  const middle = mix(land, "#3d3a5c", 0.5);
  const rim = mix(middle, accent, 0.45);
  for (const [x, top, width] of [
    [24, 190, 52],
    [96, 206, 70],
    [300, 176, 44],
    [520, 124, 48],
    [588, 158, 56],
  ] as const) {
    block(view, { x, top, width, wall: middle, edge: rim, windows: [4, 5, 9, 11], awake: 0.42 });
  }
  clockTower(view, 444, mix(middle, "#6a5668", 0.4), mix(rim, "#e8b890", 0.4), accent);
  viaduct(view, mix(land, "#6a4350", 0.42), rim);
}

/** The row of shops in the foreground. */
function shops(view: Landscape, accent: string, near: string): void {
  // The walls start at -6 and end at 646, past both sides of the picture, so view.set has to cope
  // with columns outside it.
  for (const [x, top, width] of [
    [-6, 214, 96],
    [534, 196, 112],
  ] as const)
    block(view, {
      x,
      top,
      width,
      wall: near,
      edge: mix(near, accent, 0.4),
      windows: [8, 11, 18, 26],
      awake: 0.4,
    });
  // The fronts go over the lower part of the walls: rows 262 to 267 are a striped awning, 268 to
  // 283 the shop window, and the last two the wall color again.
  for (const [x, width, paint] of [
    [6, 74, "#4a9ad0"],
    [544, 46, accent],
    [596, 42, "#c94a4a"],
  ] as const) {
    for (let i = 0; i < width; i++) {
      for (let y = 262; y < STREET; y++)
        view.set(
          x + i,
          y,
          fromHex(
            y < 268
              ? Math.floor(i / 6) % 2
                ? "#efe6d4"
                : paint
              : y > 283
                ? near
                : i % 16 === 0
                  ? near
                  : mix("#ffe2a0", paint, (y - 268) / 60),
          ),
        );
    }
  }
}

function shopSigns(view: Landscape, near: string): void {
  for (const [x, y, width, word, color] of [
    [
      546,
      226,
      44,
      ["111.111.111.111", "1...1.1.1...1..", "1...111.11..11.", "1...1.1.1...1..", "111.1.1.1...111"],
      "#ff8aa0",
    ],
    [
      18,
      234,
      44,
      ["111.111.111.1.1", "1.1.1.1.1...111", "1.1.111.11..111", "1.1.1...1...1.1", "111.1...111.1.1"],
      "#7fe0f0",
    ],
  ] as const) {
    // The board is 38 by 18, which leaves 4 pixels on each side of lettering that measures 30 by
    // 10; longer words need a larger width.
    for (let i = 0; i < width - 6; i++)
      for (let j = 0; j < 18; j++)
        view.set(
          x + i,
          y + j,
          fromHex(j === 0 || i === 0 ? mix(near, color, 0.4) : mix(near, "#000000", 0.35)),
        );
    neon(view, x + 4, y + 4, word, color);
  }
}

function streetLamps(view: Landscape, { sky, land, accent, ink }: ViewPalette): void {
  const steel = between([mix(ink, sky, 0.3), mix(land, "#5a5a78", 0.4), mix(accent, "#ffffff", 0.3)], 7);
  const lamp = tinted(streetLight("panel"), steel);
  for (const [x, foot] of [
    [116, 316],
    [486, 322],
  ] as const) {
    // Subtracting the height puts the lower edge of the lamp at foot. The lit panels are counted
    // from the lamp's upper left corner, so a lamp of another shape needs new offsets.
    view.put(lamp, x, foot - lamp.height);
    for (const side of [3, 17]) lampLight(view, x + side, foot - lamp.height + 5, accent);
  }
}

/** Light rain. */
function lastDrops(view: Landscape, sky: string): void {
  // Drops with r of 0.35 or less are left out. The others are 7 to 9 pixels long and move one
  // pixel left every four rows.
  for (const { x, y, r } of scatter(SIZE.width, SIZE.height, 26, 12))
    if (r > 0.35)
      for (let i = 0; i < 5 + r * 4; i++) view.set(x - (i >> 2), y + i, fromHex(mix(sky, "#b8c8e8", 0.45)));
}

export function town(palette: ViewPalette): Landscape {
  const { sky, land, accent, ink } = palette;
  const view = new Landscape(SIZE.width, SIZE.height);
  const near = mix(land, ink, 0.35);
  eveningSky(view, palette);
  skyline(view, palette);
  shops(view, accent, near);
  shopSigns(view, near);
  wetStreet(view, mix(land, ink, 0.4));
  streetLamps(view, palette);
  walker(view, 352, 330, mix(ink, "#3a4468", 0.6), "#b8443c", mix(accent, "#ffd8a0", 0.4));
  lastDrops(view, sky);
  return view;
}
