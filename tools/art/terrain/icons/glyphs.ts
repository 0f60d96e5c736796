/*
 * Paints light signs on dark backgrounds for skills and conditions. A glyph is a function that
 * draws straight onto the surface it receives, so glyphs can be layered by calling them one after
 * another. `onPlate` and `onBadge` create the background, run the glyph on it and return that same
 * surface. The glyphs come from three sources: text patterns that are centered and stamped, a
 * computed arc for slashes, and small functions that combine basic shapes. Since a later glyph
 * paints over an earlier one, the order in a combination matters.
 */
import type { RampName } from "../ramps";
import { Surface } from "../surface";
import { newIcon } from "./brushes";

/** What skills and conditions are, as bright signs on a dark plate or badge. */
export type Glyph = (plate: Surface) => void;

/** Skills stand on a square plate with cut corners. */
export function onPlate(rim: RampName, glyph: Glyph): Surface {
  const icon = newIcon();
  icon.rect(1, 1, 30, 30, rim, (i, j) => {
    // Steps to the nearest corner, counted along both axes. Pixel (1, 1) has 2 and is left out,
    // (1, 2) has 3 and becomes part of the dark border, and (2, 2) has 4 and belongs to the frame.
    // The frame is light where i + j < 29, towards the upper left, and darker on the other side.
    const corner = Math.min(i, 29 - i) + Math.min(j, 29 - j);
    if (corner < 3) return null;
    const edge = Math.min(i, j, 29 - i, 29 - j);
    if (edge === 0 || corner === 3) return 0;
    return edge < 3 || corner < 6 ? (i + j < 29 ? 4 : 2) : 1;
  });
  // The inset starts at pixel 4 and is 24 wide, so it fills exactly the part of the plate inside
  // the three pixel frame. The glyph has to come after it or it would be covered.
  const inner = new Surface(32, 32).rect(4, 4, 24, 24, rim, (i, j) => (i + j < 16 ? 1 : 0));
  icon.blit(inner, 0, 0);
  glyph(icon);
  return icon;
}

/** Conditions stand on a round badge. */
export function onBadge(rim: RampName, glyph: Glyph): Surface {
  const icon = newIcon();
  icon.ball(16, 16, 15, 15, rim, (a, b) => {
    // `a` and `b` are offsets from the center as fractions of the radius. Beyond 0.94 lies the
    // dark border, and from 0.8 a ring follows: (-0.6, -0.6) has distance 0.85 and gets the light
    // level 5, (0.6, 0.6) gets level 2.
    const distance = Math.hypot(a, b);
    return distance > 0.94 ? 0 : distance > 0.8 ? (a + b < 0 ? 5 : 2) : a + b < -0.3 ? 1 : 0;
  });
  glyph(icon);
  return icon;
}

/**
 * Mirrors a pattern from left to right; the order of the rows stays.
 */
const flip = (rows: readonly string[]) => rows.map((row) => [...row].reverse().join(""));

const drawn =
  (rows: readonly string[], ramp: RampName, second: RampName = ramp, third: RampName = ramp): Glyph =>
  (plate) => {
    // The longest row counts, and the pattern is centered on (16, 16). A pattern of 12 by 12
    // starts at (10, 10). Odd sizes are rounded: 13 columns give 9.5 and start at 10.
    const width = Math.max(...rows.map((row) => row.length));
    const left = Math.round(16 - width / 2);
    const top = Math.round(16 - rows.length / 2);
    // Digits in a pattern are levels of the first ramp. These letters reach the other two ramps,
    // which fall back to the first one when they are not given.
    plate.stamp(left, top, rows, ramp, {
      a: [second, 3],
      b: [second, 4],
      c: [second, 5],
      d: [second, 6],
      x: [third, 3],
      y: [third, 4],
      z: [third, 5],
    });
  };

/**
 * Each character is one pixel. A dot leaves the plate visible, and a digit is a shade level, here
 * rising towards the core of the flame.
 */
const FLAME = [
  ".......3........",
  "......33........",
  "......343...3...",
  ".....3443..33...",
  "..3..3443..343..",
  "..33344443.343..",
  ".34344554334443.",
  ".34445554444443.",
  "3444556554455443",
  "3445566555555443",
  "3445566655565443",
  ".34556666566543.",
  ".34455666665443.",
  "..344556655443..",
  "...3444554443...",
  ".....333333.....",
];

const FLAKE = [
  ".......55.......",
  "....5..55..5....",
  ".5...5.55.5...5.",
  "..5...5555...5..",
  "...5...55...5...",
  ".55.55.55.55.55.",
  "...5.555555.5...",
  "5555556666555555",
  "5555556666555555",
  "...5.555555.5...",
  ".55.55.55.55.55.",
  "...5...55...5...",
  "..5...5555...5..",
  ".5...5.55.5...5.",
  "....5..55..5....",
  ".......55.......",
];

const BOLT = [
  "........5555",
  ".......5565.",
  "......5565..",
  ".....5565...",
  "....5565....",
  "...556555555",
  "..5566666654",
  ".55555666544",
  ".....556544.",
  "....556544..",
  "....56544...",
  "...56544....",
  "...5544.....",
  "..554.......",
  "..54........",
  "..4.........",
];

const VINE = [
  "......4.....44..",
  ".....454...4554.",
  "..4..4.44.45...4",
  ".454...45445....",
  ".4.44.45..45..4.",
  "...45445...44454",
  "....455.....4.44",
  "...455......4...",
  "..4545..4..45...",
  ".454.45454.45...",
  ".44..4454445....",
  "......4.4555....",
  "....44445.45....",
  "...4555...454...",
  "..455......44...",
  "..44............",
];

const SUN = [
  ".......5........",
  ".......5........",
  "..5....5....5...",
  "...5.......5....",
  ".....55555......",
  "....5566655.....",
  "....5666665.....",
  "555.5666665.555.",
  "....5666665.....",
  "....5566655.....",
  ".....55555......",
  "...5.......5....",
  "..5....5....5...",
  ".......5........",
  ".......5........",
];

const MOON = [
  ".....5555.......",
  "...555544.......",
  "..55544.........",
  ".55544......5...",
  ".5554......565..",
  "55544.......5...",
  "55544...........",
  "55544...........",
  "55554...........",
  "555544.......4..",
  ".555544....444..",
  ".55555444444444.",
  "..555555444444..",
  "...5555555544...",
  ".....555555.....",
];

const WAVE = [
  "......55555.....",
  "....555666555...",
  "...55644444655..",
  "..5564......45..",
  "..564...555..5..",
  ".5564..56.65....",
  ".5654..5...5....",
  ".5654..56..5....",
  "55654...5555....",
  "556654.........5",
  "5556654.....4455",
  "45555666555555.4",
  ".44455555554444.",
  "...4444444444...",
];

const GUST = [
  ".........555....",
  "........5...5...",
  "............5...",
  "55555555555555..",
  "................",
  "..4444444444....",
  "............4...",
  "..........4.4...",
  "...........4....",
  "5555555555555555",
  "...............5",
  "..444444....5..5",
  "........4....55.",
  "......4.4.......",
  ".......4........",
];

const BURST = [
  "......5.........",
  "......55....5...",
  "..5...555..55...",
  "..555.5555555...",
  "...5555666655...",
  "....5666666655..",
  "..5556666666555.",
  "5555666666665...",
  "..55566666655...",
  "....56666665....",
  "...5555666555...",
  "...55.555..555..",
  "..55..55.....5..",
  "..5...5.........",
];

const SKULL = [
  "...555555...",
  "..55555555..",
  ".5555555554.",
  ".5555555554.",
  ".5111551114.",
  ".5111551114.",
  ".5511441154.",
  ".5555115554.",
  "..55511554..",
  "...555554...",
  "...515154...",
  "...515154...",
];

const DROP = [
  ".....5......",
  ".....55.....",
  "....555.....",
  "....5554....",
  "...55554....",
  "..5655544...",
  "..5655544...",
  ".566555444..",
  ".565555444..",
  ".555555443..",
  ".555554443..",
  "..5554443...",
  "...44433....",
];

const SHIELD = [
  "555555555555",
  "566666555554",
  "566555555544",
  "565555555544",
  "565555555444",
  "555555555444",
  "555555554444",
  ".5555554444.",
  ".5555554444.",
  "..55554444..",
  "...555444...",
  "....5544....",
  ".....54.....",
];

/**
 * The letters a and b form the guard in the second ramp, x and y the grip in the third.
 */
const SWORD = [
  "..........55",
  ".........565",
  "........565.",
  ".......565..",
  "......565...",
  ".....565....",
  "a...565.....",
  "ba.565......",
  ".ba65.......",
  "..ba........",
  ".x.ba.......",
  "xy..ba......",
  "y...........",
];

const STAR = [
  "......5......",
  "......5......",
  ".....565.....",
  ".....565.....",
  "5555566655555",
  ".55666666655.",
  "..556666655..",
  "...5666665...",
  "..556656655..",
  "..565...565..",
  ".55.......55.",
];

const HEART = [
  ".555..555.",
  "5665555554",
  "5655555554",
  "5555555544",
  "5555555444",
  ".55555444.",
  "..555444..",
  "...5544...",
  "....54....",
];

/**
 * The iris uses the second ramp, with d as its brightest spot.
 */
const EYE = [
  "....555555....",
  "..5566666655..",
  ".566aabbaa665.",
  "566aabddbaa665",
  "566aabddbaa665",
  ".566aabbaa665.",
  "..5566666655..",
  "....555555....",
];

/**
 * The letter a draws a cross in the second ramp over a speech bubble in the first.
 */
const MOUTH = [
  "..5555555555..",
  ".555555555555.",
  "55aa55555aa555",
  "555aa555aa5555",
  "5555aa5aa55555",
  "55555aaa555555",
  "5555aa5aa55555",
  "555aa555aa5555",
  ".5aa55555aa55.",
  "..5555555555..",
  "...555........",
  "..55..........",
];

const SLEEP = [
  "........55555",
  "...........5.",
  "..........5..",
  ".4444....5...",
  "....4...55555",
  "...4.........",
  "..4..........",
  ".4444........",
  "333..........",
  "..3..........",
  ".3...........",
  "333..........",
];

const HOURGLASS = [
  "5555555555",
  ".5......5.",
  ".5aaaaaa5.",
  "..5aaaa5..",
  "...5aa5...",
  "....55....",
  "...5a.5...",
  "..5.a..5..",
  ".5..a...5.",
  ".5.aaaa.5.",
  ".5aaaaaa5.",
  "5555555555",
];

const WING = [
  "..........555",
  ".......556665",
  ".....5566665.",
  "...556666655.",
  "..566665555..",
  ".5666555665..",
  ".566566655...",
  ".55566655....",
  ".5666555.....",
  ".555565......",
  "...555.......",
];

/**
 * This pattern is not passed to `drawn`. The `dash` glyph stamps it with its own meaning for c, so
 * the top of the boot can be bone at level 6.
 */
const BOOT = [
  "..ccccc......",
  "..54443......",
  "..54443......",
  "..54443......",
  "..544433.....",
  "..5544444444.",
  "..55444444443",
  "..33333333333",
];

const UP = ["...5...", "..565..", ".56665.", "5566655", "..565..", "..565..", "..565..", "..555.."];
/**
 * The copy is needed because `reverse` changes an array in place and would turn `UP` around as
 * well.
 */
const DOWN = [...UP].reverse();

const arrow =
  (rows: readonly string[], ramp: RampName): Glyph =>
  (plate) => {
    // Four copies at level 0, each moved by one pixel, form a dark border around the arrow. The
    // colored arrow has to follow them, or they would cover it. It sits in the lower right corner,
    // from (20, 18).
    for (const [dx, dy] of [
      [-1, 0],
      [1, 0],
      [0, -1],
      [0, 1],
    ] as const) {
      plate.stamp(
        20 + dx,
        18 + dy,
        rows.map((row) => row.replace(/\d/g, "0")),
        ramp,
      );
    }
    plate.stamp(20, 18, rows, ramp);
  };

const both =
  (...glyphs: readonly Glyph[]): Glyph =>
  (plate) => {
    for (const glyph of glyphs) glyph(plate);
  };

/**
 * The arrow is the second glyph, so it stays readable on top of the sign it modifies.
 */
export const raised = (glyph: Glyph) => both(glyph, arrow(UP, "leaf"));
export const lowered = (glyph: Glyph) => both(glyph, arrow(DOWN, "ruby"));

const sweep =
  (ramp: RampName, width: number, turns = 0.55): Glyph =>
  (plate) => {
    for (let step = 0; step < 90; step++) {
      // `t` runs from 0 to exactly 1, because 90 steps have 89 gaps.
      const t = step / 89;
      // The arc starts at 207 degrees, slightly below the left side, and runs clockwise over the
      // top. `turns` is the share of a full circle: 0.55 covers 198 degrees and ends at 9, while
      // 0.95 nearly closes the ring.
      const angle = Math.PI * (1.15 - t * 2 * turns);
      // Half the thickness of the stroke. The sine argument goes from 0.15π to 0.95π, so the
      // stroke starts at about 45% of `width`, is thickest at t = 0.44 and ends thin, at about
      // 16%.
      const half = width * Math.sin(Math.PI * Math.min(1, t * 0.8 + 0.15));
      // Half pixel steps across the stroke avoid gaps on slanted parts. The outer side gets level
      // 6, the inner side level 3.
      for (let out = -half; out <= half; out += 0.5) {
        const radius = 9 + out;
        const level = out > half * 0.3 ? 6 : out > -half * 0.4 ? 5 : 3;
        plate.put(16 + Math.cos(angle) * radius, 17 - Math.sin(angle) * radius, ramp, level);
      }
    }
  };

const lines: Glyph = (plate) => {
  for (const [x, y, width] of [
    [4, 10, 6],
    [3, 15, 8],
    [5, 20, 5],
  ] as const)
    plate.rect(x, y, width, 2, "cyan", 5);
};

const bubble: Glyph = (plate) => {
  // Null keeps the plate visible, so just the shell of the ball is painted.
  plate.ball(16, 16, 10.5, 10.5, "cyan", (a, b) => (Math.hypot(a, b) > 0.86 ? 5 : null));
  plate.rect(10, 10, 4, 2, "cyan", 6).rect(9, 12, 2, 3, "cyan", 6);
};

const halo: Glyph = (plate) => {
  plate.ball(16, 8, 8, 3, "gold", (a, b) => (Math.hypot(a, b) > 0.62 ? 6 : null));
};

const cross: Glyph = (plate) => {
  plate.rect(13, 7, 6, 18, "leaf", (i, j) => (i === 0 || j === 0 ? 6 : i > 4 ? 4 : 5));
  // The second bar covers the crossing, so its light top row runs through without a break.
  plate.rect(7, 13, 18, 6, "leaf", (i, j) => (j === 0 || i === 0 ? 6 : j > 4 ? 4 : 5));
};

const swapped: Glyph = (plate) => {
  const half = [
    "....5......",
    "...55......",
    "..5555555..",
    ".56666665..",
    "..5555555..",
    "...55......",
    "....5......",
  ];
  // The upper arrow points left. The flipped copy is 11 rows lower and 5 columns to the right, and
  // points right.
  plate.stamp(8, 7, half, "gold").stamp(13, 18, flip(half), "cyan");
};

const shot: Glyph = (plate) => {
  plate.line(7, 24, 21, 10, "wood", 5, 2).line(6, 22, 10, 26, "bone", 6, 2).line(9, 19, 13, 23, "bone", 5, 2);
  plate.poly(
    [
      [25, 6],
      [24, 14],
      [17, 7],
    ],
    "steel",
    (x, y) => (x + y < 30 ? 6 : 4),
  );
};

/**
 * Most entries are ready glyphs. `drop`, `shield` and `star` first need a ramp and then return a
 * glyph, and `both` combines the glyphs it is given.
 */
export const GLYPHS = {
  flame: drawn(FLAME, "fire"),
  frost: drawn(FLAKE, "cyan"),
  bolt: drawn(BOLT, "gold"),
  vine: drawn(VINE, "leaf"),
  sun: drawn(SUN, "gold"),
  moon: drawn(MOON, "violet"),
  wave: drawn(WAVE, "water"),
  gust: drawn(GUST, "steel"),
  burst: drawn(BURST, "gold"),
  skull: drawn(SKULL, "bone"),
  drop: (ramp: RampName) => drawn(DROP, ramp),
  shield: (ramp: RampName) => drawn(SHIELD, ramp),
  sword: drawn(SWORD, "steel", "gold", "wood"),
  star: (ramp: RampName) => drawn(STAR, ramp),
  heart: drawn(HEART, "ruby"),
  eye: drawn(EYE, "bone", "violet"),
  mouth: drawn(MOUTH, "bone", "ruby"),
  sleep: drawn(SLEEP, "cyan"),
  hourglass: drawn(HOURGLASS, "bone", "gold"),
  wing: drawn(WING, "cyan"),
  slash: sweep("steel", 2.4),
  heavySlash: sweep("fire", 4.2, 0.7),
  spin: sweep("cyan", 3, 0.95),
  dash: both(lines, (plate) => plate.stamp(12, 10, BOOT, "wood", { c: ["bone", 6] })),
  bubble,
  halo,
  cross,
  swapped,
  shot,
  both,
} as const;
