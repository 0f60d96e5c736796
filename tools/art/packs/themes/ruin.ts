/*
 * Paints the title picture from back to front onto one landscape, so that later steps cover
 * earlier ones. `ruinedSkyline` lays down the sky, the distant shells and the nearer ruins with
 * their road and vines, and `ruin` continues on the same landscape with the camp and the
 * foreground. Colors are mixed from the palette, and `hazeOf` gives sky, distance and camp a
 * common tint. Irregular details come from `hashUnit` with fixed seeds and positions.
 */
import { fromHex } from "@halvane/shared/pixels/colors";
import { Landscape, ridge, tinted } from "../../terrain/landscape";
import { dirt } from "../../terrain/materials";
import { tallgrass } from "../../terrain/objects/plants";
import { watchpost } from "../../terrain/objects/settlement";
import { deadtree } from "../../terrain/objects/trees";
import { carWreck, scrapBarricade } from "../../terrain/objects/wreckage";
import { hashUnit } from "../../terrain/scatter";
import { between, mix, type ViewPalette } from "./view-colors";

/** The title picture of a ruined city, with a few lit shacks in front. */
const SIZE = { width: 640, height: 360 };

/**
 * `x` and `top` mark the upper left corner before the collapse, and the broken edge lies at or
 * below `top`. The seed decides breaks, openings and rods, so neighbors need different seeds to
 * look different.
 */
interface Shell {
  readonly x: number;
  readonly top: number;
  readonly width: number;
  readonly seed: number;
}

/** A building without walls. Its upper floors have collapsed, and steel rods stick out. */
function shell(
  view: Landscape,
  { x, top, width, seed }: Shell,
  foot: number,
  [dark, base, lit]: readonly [string, string, string],
  sky: string,
): void {
  // First remaining row of a column. Steps 9 columns wide carry most of the height and steps 3
  // columns wide roughen them: hash values of 0.5 and 0.2 lower the edge by round((0.35 + 0.06) *
  // 44) = 18 pixels.
  const broken = (i: number) =>
    top +
    Math.round(
      (hashUnit(Math.floor(i / 9), 1, seed) * 0.7 + hashUnit(Math.floor(i / 3), 2, seed) * 0.3) * 44,
    );
  for (let i = 0; i < width; i++) {
    for (let y = broken(i); y < foot; y++) {
      // Floors repeat every 15 rows, counted from `top` and not from the broken edge, so they stay
      // level across the building. Rows 0 to 3 are the slab and the rest is room height.
      const floor = (y - top) % 15;
      const pillar = i % 13 < 3;
      // Hashing the number of the bay and of the floor, not the pixel, opens or closes a whole bay
      // at once.
      const isOpen =
        floor > 3 && !pillar && hashUnit(Math.floor(i / 13), Math.floor((y - top) / 15), seed) < 0.72;
      // An open bay either gets a dark back wall or stays see-through. In a see-through bay
      // nothing is painted, so whatever was drawn before shows, except in the right quarter, which
      // is shaded.
      if (isOpen) {
        if (hashUnit(Math.floor(i / 13), Math.floor((y - top) / 15), seed + 3) < 0.4)
          view.set(x + i, y, fromHex(dark));
        else if (i > width * 0.75) view.set(x + i, y, fromHex(mix(dark, sky, 0.35)));
        continue;
      }
      view.set(
        x + i,
        y,
        fromHex(
          i < 2 || floor === 0 || (pillar && i % 13 === 0)
            ? lit
            : floor === 3
              ? dark
              : i > width * 0.7
                ? mix(base, dark, 0.5)
                : base,
        ),
      );
    }
    // One rod in each block of 9 columns, rising from the broken edge. `j >> 2` bends it one pixel
    // to the right for every four rows.
    if (i % 9 === 4)
      for (let j = 1; j < 5 + hashUnit(i, 5, seed) * 9; j++)
        view.set(x + i + (j >> 2), broken(i) - j, fromHex(dark));
  }
}

/** A broken elevated road. */
function highway(view: Landscape, [dark, base, lit]: readonly [string, string, string]): void {
  // Top row of the road, which falls slightly to the right: 198 at x = 24 and 206 at x = 250.
  // Pillars, railing and deck share it, so they stay joined if the slope changes.
  const deck = (x: number) => 206 + Math.round((x - 250) * 0.035);
  // The pillars start at the top of the road and are drawn first, so that the deck covers their
  // heads.
  for (const x of [24, 120, 216])
    for (let y = deck(x); y < 300; y++)
      for (let i = 0; i < 15; i++) view.set(x + i, y, fromHex(i < 2 ? lit : i > 10 ? dark : base));
  // The column where each row of the deck breaks off, between 292 and 304. The loop below has to
  // run past the largest of these, and the railing stops earlier to stay off the jagged end.
  const end = (y: number) => 292 + Math.round(hashUnit(y, 1, 3) * 12);
  for (let x = 0; x < 306; x++) {
    for (let y = deck(x); y < deck(x) + 14; y++)
      if (x < end(y - deck(x)))
        view.set(x, y, fromHex(y < deck(x) + 2 ? lit : y > deck(x) + 10 ? dark : base));
    if (x % 22 < 2 && x < 286) for (let j = 1; j < 8; j++) view.set(x, deck(x) - j, fromHex(dark));
    if (x < 260) view.set(x, deck(x) - 7, fromHex(x % 60 < 44 ? lit : dark));
  }
  // A piece that hangs from steel rods.
  for (let i = 0; i < 34; i++)
    for (let j = 0; j < 12; j++)
      view.set(300 + i * 0.62 + j * 0.2, 222 + i * 1.25 + j, fromHex(j < 2 ? lit : j > 8 ? dark : base));
  // The rods start at row 212, inside the deck, and end at 225, inside the hanging piece, which
  // begins at 222. They have to move along with either of them.
  for (const rod of [0, 5, 9])
    for (let j = 0; j < 14; j++) view.set(294 + rod + (j >> 1), 212 + j, fromHex(dark));
}

/** Bulbs on a cord from post to post. */
function stringOfLights(
  view: Landscape,
  from: readonly [number, number],
  to: readonly [number, number],
  cord: string,
): void {
  // The cord is walked from left to right, so `to` must lie to the right of `from`; a length of
  // zero would also divide by zero.
  const length = to[0] - from[0];
  for (let i = 0; i <= length; i++) {
    const share = i / length;
    // A straight line plus half a sine wave, so the ends stay fixed and the middle sags by 13
    // pixels. From (300, 262) to (398, 264) the middle hangs at 263 + 13 = 276.
    const y = Math.round(from[1] + (to[1] - from[1]) * share + Math.sin(share * Math.PI) * 13);
    view.set(from[0] + i, y, fromHex(cord));
    // Starting at 7 keeps the first bulb clear of the post: bulbs hang at 7, 22, 37 and so on.
    if (i % 15 !== 7) continue;
    for (const [dx, dy, color] of [
      [0, 1, "#fff4cc"],
      [0, 2, "#fff4cc"],
      [-1, 2, "#ffd07a"],
      [1, 2, "#ffd07a"],
      [0, 3, "#ffb45c"],
      [-1, 1, "#ffb45c"],
      [1, 1, "#ffb45c"],
    ] as const)
      view.set(from[0] + i + dx, y + dy, fromHex(color));
  }
}

/** A shack of tin and canvas with a warm window. */
function shack(
  view: Landscape,
  x: number,
  foot: number,
  width: number,
  wall: string,
  roof: string,
  rim: string,
): void {
  // Height follows the width, but window and door have fixed sizes. The window ends at 0.3 * width
  // + 7 and the door starts at 0.64 * width, so they overlap in shacks narrower than about 21
  // pixels.
  const height = Math.round(width * 0.6);
  for (let i = 0; i < width; i++) {
    for (let y = 0; y < height; y++)
      view.set(
        x + i,
        foot - y,
        fromHex(
          i % 5 === 4
            ? mix(wall, "#000000", 0.3)
            : i < 2
              ? rim
              : i > width * 0.7
                ? mix(wall, "#000000", 0.2)
                : wall,
        ),
      );
    // Lowers the roof toward the right, by 5 pixels at the far end of a shack 36 pixels wide.
    const slope = Math.round(i * 0.14);
    for (let y = 0; y < 5; y++)
      view.set(
        x + i,
        foot - height - 4 + y + slope - 3,
        fromHex(y === 0 ? rim : i % 4 === 3 ? mix(roof, "#000000", 0.3) : roof),
      );
  }
  // Column 3 keeps the color of the wall and divides the window into two panes.
  for (let i = 0; i < 7; i++)
    for (let j = 0; j < 7; j++)
      view.set(
        x + width * 0.3 + i,
        foot - height * 0.62 + j,
        fromHex(i === 3 ? wall : j < 2 ? "#fff0c0" : "#ffc468"),
      );
  for (let i = 0; i < 7; i++)
    for (let j = 0; j < 13; j++)
      view.set(x + width * 0.64 + i, foot - 12 + j, fromHex(mix(wall, "#000000", 0.55)));
}

function campfire(view: Landscape, x: number, foot: number): void {
  for (let column = -6; column <= 6; column++) {
    // Flames are 17 to 22 pixels tall in the middle and shrink toward the sides, where the hash
    // makes them uneven.
    const tall = Math.round((1 - Math.abs(column) / 7) * 17 + hashUnit(column, 1, 2) * 5);
    for (let y = 0; y < tall; y++) {
      // Rises with height and with distance from the middle, so the white core stays low and
      // central. Halfway up column 3 it is 0.5 + 0.25 = 0.75, which is orange.
      const heat = y / tall + Math.abs(column) / 12;
      view.set(
        x + column,
        foot - y,
        fromHex(heat < 0.35 ? "#fff6cc" : heat < 0.65 ? "#ffd060" : heat < 0.95 ? "#f58b35" : "#c8482f"),
      );
    }
  }
}

/** A person at a fire: a dark figure with a warm edge on the side of the fire. */
function sitter(view: Landscape, x: number, foot: number, toFire: number, coat: string, rim: string): void {
  for (let y = 0; y < 21; y++) {
    // Half the width of the figure in each row: an ellipse for the head, 3 at the neck, then
    // shoulders that widen from 5 to 7. The head ends at row 7, so the value under the root stays
    // positive.
    const half =
      y < 8 ? Math.sqrt(1 - ((y - 3.5) / 4.6) ** 2) * 4 : y === 8 ? 3 : Math.min(7, 5 + (y - 9) * 0.5);
    // The sign of `toFire` picks the side of the glowing edge: positive when the fire is to the
    // right, negative when it is to the left.
    for (let i = -half; i < half; i++)
      view.set(x + i, foot - 21 + y, fromHex((toFire > 0 ? i > half - 2.4 : i < -half + 2.4) ? rim : coat));
  }
}

/** Plants that hang from a ledge. */
function vine(view: Landscape, x: number, top: number, length: number, green: string): void {
  for (let strand = -5; strand < 6; strand++) {
    // Strands differ in length, from about a third of `length` up to all of it, which frays the
    // lower end.
    const reach = length * (0.35 + hashUnit(x + strand, top, 7) * 0.65);
    for (let y = 0; y < reach; y++) {
      // One value decides both whether there is a leaf and its shade: below 0.16 it is pale, below
      // 0.45 green, below 0.72 dark, and above that a gap remains.
      const leaf = hashUnit(x + strand, y, 8);
      if (leaf < 0.72)
        view.set(
          x + strand + Math.sin(y * 0.3 + strand) * 1.2,
          top + y,
          fromHex(
            leaf < 0.16 ? mix(green, "#e8d898", 0.4) : leaf < 0.45 ? green : mix(green, "#14222c", 0.45),
          ),
        );
    }
  }
}

/** The color of the haze above the horizon. */
const hazeOf = ({ accent }: ViewPalette) => mix(accent, "#f6d9a0", 0.5);

function lowSun(view: Landscape, palette: ViewPalette): void {
  const { sky, accent } = palette;
  const haze = hazeOf(palette);
  view.sky(
    between(
      [
        mix(sky, "#2c2838", 0.5),
        mix(sky, "#6a5058", 0.4),
        mix(sky, accent, 0.35),
        mix(accent, "#d8a070", 0.35),
        haze,
        mix(haze, "#fff0cc", 0.5),
      ],
      12,
    ),
    262,
  );
  // The larger, weaker disc is the glow. It comes first, so the sun covers its middle.
  view.disc(420, 186, 46, mix(haze, "#fff0cc", 0.45));
  view.disc(420, 186, 38, "#fff3d6");
  const cloud = [mix(sky, "#5a4450", 0.5), mix(sky, accent, 0.45), mix(accent, "#ffe0b0", 0.55)] as const;
  view.cloud(120, 78, 1.7, cloud, 4);
  view.cloud(330, 108, 1, cloud, 9);
  view.cloud(590, 92, 1.4, cloud, 6);
}

function farRuins(view: Landscape, palette: ViewPalette): void {
  const { sky, accent } = palette;
  const horizon = mix(accent, hazeOf(palette), 0.55);
  view.fill(ridge(11, 236, 14), mix(horizon, sky, 0.35));
  const farTones = [mix(horizon, sky, 0.6), mix(horizon, sky, 0.35), mix(horizon, "#fff0cc", 0.25)] as const;
  for (const [index, [x, top, width]] of (
    [
      [8, 150, 40],
      [70, 178, 34],
      [142, 134, 44],
      [232, 168, 40],
      [318, 184, 30],
      [478, 140, 42],
      [540, 172, 36],
      [604, 156, 40],
    ] as const
  ).entries()) {
    // The position in the list supplies the seed, so reordering the list changes how the buildings
    // break. The horizon color takes the place of the sky to blend the shaded openings into the
    // haze.
    shell(view, { x, top, width, seed: index + 2 }, 262, farTones, horizon);
  }
}

function overgrownRuins(view: Landscape, { sky, accent, frame, mana }: ViewPalette): void {
  const middle = [mix(sky, "#1c2638", 0.66), mix(sky, "#4c6470", 0.5), mix(accent, frame, 0.45)] as const;
  shell(view, { x: 494, top: 64, width: 66, seed: 21 }, 286, middle, sky);
  shell(view, { x: 570, top: 128, width: 78, seed: 33 }, 290, middle, sky);
  shell(view, { x: 436, top: 176, width: 46, seed: 17 }, 282, middle, sky);
  highway(view, middle);
  const green = mix(mana, "#3a5a34", 0.4);
  // Each start must touch something that is already drawn. The last three hang from the road: at x
  // = 60 its rows run from 199 to 212, and the vine begins at 210.
  for (const [x, top, length] of [
    [498, 118, 44],
    [540, 96, 62],
    [574, 150, 50],
    [628, 158, 46],
    [440, 200, 34],
    [60, 210, 26],
    [150, 214, 34],
    [190, 216, 22],
  ] as const)
    vine(view, x, top, length, green);
}

function camp(view: Landscape, palette: ViewPalette): void {
  const { sky, land, accent, ink } = palette;
  const haze = hazeOf(palette);
  const dust = mix(land, accent, 0.4);
  view.ground(ridge(15, 268, 10), dirt(3, `ground ${dust}`), mix(accent, haze, 0.4));
  const people = between(
    [mix(ink, sky, 0.25), mix(land, "#5a4638", 0.5), mix(accent, "#7a5a44", 0.5), haze],
    7,
  );
  const tin = {
    wall: mix(land, "#6a5040", 0.45),
    roof: mix(land, "#8a5a40", 0.55),
    rim: mix(accent, "#ffd8a0", 0.3),
  };
  for (const [x, foot, width] of [
    [296, 296, 36],
    [348, 290, 30],
    [400, 298, 42],
    [466, 294, 34],
  ] as const)
    shack(view, x, foot, width, tin.wall, tin.roof, tin.rim);
  const post = tinted(watchpost("wood"), people);
  // Drawings are placed by their upper left corner, so subtracting the height sets the feet of the
  // post on row 318.
  view.put(post, 520, 318 - post.height);
  // Both cords share the point (398, 264), which makes them look like one line across the camp.
  stringOfLights(view, [300, 262], [398, 264], people[1]!);
  stringOfLights(view, [398, 264], [548, 232], people[1]!);
  campfire(view, 376, 322);
  // The fire burns at x = 376, so the figure to its left faces right and the other two face left.
  // The last one sits farthest away and gets a duller edge.
  sitter(view, 352, 328, 1, people[0]!, "#f0a050");
  sitter(view, 400, 328, -1, people[0]!, "#f0a050");
  sitter(view, 414, 324, -1, people[1]!, "#d88844");
}

/** Dark silhouettes in front of the camp. */
function foreground(view: Landscape, palette: ViewPalette): void {
  const { land, accent, ink } = palette;
  const near = between(
    [mix(ink, "#1c1a2c", 0.4), mix(land, ink, 0.4), mix(accent, land, 0.35), hazeOf(palette)],
    7,
  );
  // The ground is lowest at x = 370, near row 344, and climbs toward both sides, to about 314 at x
  // = 40. This hollow leaves the fire and the people, whose feet are at 322 to 328, uncovered.
  view.ground(
    (x) => Math.round(344 - Math.abs((x - 370) / 330) ** 1.8 * 30 + hashUnit(x >> 1, 1, 6) * 2),
    dirt(5, `ground ${mix(land, ink, 0.4)}`),
    mix(accent, land, 0.5),
  );
  const wreck = tinted(carWreck("rust"), near);
  const fence = tinted(scrapBarricade("wood"), near);
  for (const [drawing, x, foot] of [
    [tinted(deadtree(3), near), -6, 344],
    [wreck, 74, 350],
    [fence, 560, 350],
    [tinted(tallgrass(2), near), 224, 358],
    [tinted(tallgrass(5), near), 500, 358],
    [tinted(tallgrass(1), near), 26, 356],
  ] as const) {
    view.put(drawing, x, foot - drawing.height);
  }
}

/** Draws only the distant part of the view. */
export function ruinedSkyline(palette: ViewPalette): Landscape {
  const view = new Landscape(SIZE.width, SIZE.height);
  lowSun(view, palette);
  farRuins(view, palette);
  overgrownRuins(view, palette);
  return view;
}

/**
 * `ruinedSkyline` returns a new landscape on each call, so drawing on it here affects no other
 * picture.
 */
export function ruin(palette: ViewPalette): Landscape {
  const view = ruinedSkyline(palette);
  camp(view, palette);
  foreground(view, palette);
  return view;
}
