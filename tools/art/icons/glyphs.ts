/*
 * Builds skill and status symbols and the two kinds of background they stand on. A glyph is a
 * function that paints onto a surface it receives, so symbols can be combined by running several
 * on the same plate. The background functions paint the plate first, call the glyph once and
 * return the icon. Some glyphs stamp rows of characters, others calculate their shapes, and the
 * table at the end makes them available by name. Since the plate is already filled, symbols that
 * need a dark edge paint it themselves, underneath.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import { Surface } from "../terrain/surface";
import { newIcon } from "./brushes";
import {
  BOLT,
  BOOT,
  BURST,
  DOWN,
  DROP,
  EYE,
  FLAKE,
  FLAME,
  GUST,
  HEART,
  HOURGLASS,
  MOON,
  MOUTH,
  ROTTEN_HEART,
  SHIELD,
  SKULL,
  SLEEP,
  STAR,
  SUN,
  SWORD,
  UP,
  WAVE,
} from "./glyph-drawings";

/** Draws the symbol of a skill or status effect on a dark background. */
export type Glyph = (plate: Surface) => void;

/** Icons of skills have a square background with cut corners. */
export function onPlate(rim: Paint, glyph: Glyph): Surface {
  const icon = newIcon();
  icon.rect(1, 1, 30, 30, rim, (i, j) => {
    // Adds the distances to the nearest vertical and horizontal side. On the top row, i = 2 gives
    // 2 and is cut away, while i = 3 gives 3 and becomes part of the dark edge.
    const corner = Math.min(i, 29 - i) + Math.min(j, 29 - j);
    if (corner < 3) return null;
    const edge = Math.min(i, j, 29 - i, 29 - j);
    if (edge === 0 || corner === 3) return 0;
    return edge < 3 || corner < 6 ? (i + j < 29 ? 4 : 2) : 1;
  });
  // The field begins at pixel 4, right after the three rim pixels 1 to 3, and uses only the two
  // darkest levels so that symbols stand out.
  const inner = new Surface(32, 32).rect(4, 4, 24, 24, rim, (i, j) => (i + j < 16 ? 1 : 0));
  icon.blit(inner, 0, 0);
  glyph(icon);
  return icon;
}

/** Icons of status effects have a round background. */
export function onBadge(rim: Paint, glyph: Glyph): Surface {
  const icon = newIcon();
  icon.ball(16, 16, 15, 15, rim, (a, b) => {
    // The distance is 1 at the edge of the disc. The dark ring beyond 0.94 serves as the outline,
    // and the lit rim lies between 0.8 and 0.94.
    const distance = Math.hypot(a, b);
    return distance > 0.94 ? 0 : distance > 0.8 ? (a + b < 0 ? 5 : 2) : a + b < -0.3 ? 1 : 0;
  });
  glyph(icon);
  return icon;
}

/**
 * Mirrors each row within its own length, so rows must be padded to equal width to share one axis.
 */
const flip = (rows: readonly string[]) => rows.map((row) => [...row].reverse().join(""));

/**
 * Centers a drawing on the plate; the longest row sets the width, and a width of 9 starts at
 * column 12. Letters a to d select the second paint and x to z the third, and both fall back to
 * the main ramp when omitted.
 */
const drawn =
  (rows: readonly string[], ramp: Paint, second: Paint = ramp, third: Paint = ramp): Glyph =>
  (plate) => {
    const width = Math.max(...rows.map((row) => row.length));
    const left = Math.round(16 - width / 2);
    const top = Math.round(16 - rows.length / 2);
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

const arrow =
  (rows: readonly string[], ramp: Paint): Glyph =>
  (plate) => {
    // Four copies, each moved by one pixel and with all digits set to 0, form a dark edge. The
    // colored arrow must follow, or they would cover it.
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

/**
 * Paints in the order given, so later glyphs cover earlier ones; the arrows for raised and lowered
 * effects rely on this.
 */
const both =
  (...glyphs: readonly Glyph[]): Glyph =>
  (plate) => {
    for (const glyph of glyphs) glyph(plate);
  };

export const raised = (glyph: Glyph) => both(glyph, arrow(UP, "leaf"));
export const lowered = (glyph: Glyph) => both(glyph, arrow(DOWN, "ruby"));

/**
 * Draws an arc of radius 9 that covers the given share of a full circle: 0.95 turns through 342
 * degrees.
 */
const sweep =
  (ramp: Paint, width: number, turns = 0.55): Glyph =>
  (plate) => {
    for (let step = 0; step < 90; step++) {
      const t = step / 89;
      const angle = Math.PI * (1.15 - t * 2 * turns);
      // The stroke swells and then thins out. For a width of 3, the half-width is about 1.4 at the
      // start, 3 shortly before the middle and 0.5 at the end.
      const half = width * Math.sin(Math.PI * Math.min(1, t * 0.8 + 0.15));
      for (let out = -half; out <= half; out += 0.5) {
        const radius = 9 + out;
        const level = out > half * 0.3 ? 6 : out > -half * 0.4 ? 5 : 3;
        plate.put(16 + Math.cos(angle) * radius, 17 - Math.sin(angle) * radius, ramp, level);
      }
    }
  };

/** The arc of an attack: a sickle shape with a bright edge. */
const sickle =
  (ramp: Paint, depth: number, inset = 0): Glyph =>
  (plate) => {
    const radius = 12 - inset;
    for (let y = 4; y < 28; y++) {
      for (let x = 4; x < 28; x++) {
        // A pixel must lie inside the large circle and outside a slightly smaller one moved to the
        // lower left. For a depth of 4 the second center is (12, 18.5), which leaves a crescent
        // that is thickest at the upper right.
        const toEdge = radius - Math.hypot(x - 15, y - 16.5);
        const toHollow = Math.hypot(x - 15 + depth * 0.75, y - 16.5 - depth * 0.5) - (radius - 0.6);
        if (toEdge > 0 && toHollow > 0) plate.put(x, y, ramp, toEdge < 2 ? 6 : toEdge < 4 ? 5 : 4);
      }
    }
  };

/** A sword hit with sparks. */
const strike: Glyph = (plate) => {
  // The burst is dimmed by two levels so that the blade remains the brightest part.
  const sparks = BURST.map((row) => row.replace(/5/g, "3").replace(/6/g, "4"));
  plate.stamp(11, 4, sparks, "fire");
  // Wider dark strokes go underneath and show as an edge around the blade and guard.
  plate.line(10, 20, 21, 9, "night", 0, 5).line(7, 17, 12, 22, "night", 0, 4);
  plate
    .line(11, 20, 22, 9, "steel", 5, 3)
    .line(11, 19, 21, 9, "steel", 6, 1)
    .line(13, 22, 24, 11, "steel", 3, 1);
  plate.line(8, 17, 14, 23, "gold", 5, 2).line(6, 24, 9, 21, "wood", 4, 3);
};

/** A thick, winding stem with thorns on both sides. */
const vine: Glyph = (plate) => {
  // The middle of the stem swings up to 6 pixels to either side of column 15.
  const bend = (y: number) => Math.round(15 + Math.sin((y - 5) * 0.36) * 6);
  // Each thorn overlaps the stem by one column. The stem is painted afterwards and covers that
  // column, so no gap appears between them.
  for (const [y, side] of [
    [8, 1],
    [11, -1],
    [15, 1],
    [19, -1],
    [23, 1],
  ] as const) {
    const thorn = side > 0 ? ["555..", "55555", "55..."] : ["..555", "55555", "...55"];
    plate.stamp(bend(y) + (side > 0 ? 3 : -6), y - 1, thorn, "leaf");
  }
  for (let y = 5; y < 27; y++) plate.rect(bend(y) - 2, y, 6, 1, "leaf", (i) => [6, 6, 5, 4, 3, 2][i]);
};

/** Two arrow heads, for speed. */
const onward: Glyph = (plate) => {
  for (const left of [7, 15]) {
    for (let row = 0; row < 15; row++) {
      // The shift grows from 0 to 7 at the middle row and shrinks back to 0, which forms the
      // point.
      const shift = 7 - Math.abs(row - 7);
      plate.rect(left + shift, 9 + row, 4, 1, "gold", (i) => (row < 7 ? 6 : i < 2 ? 5 : 4));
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
  // Returning null inside the ring leaves the background visible through the bubble.
  plate.ball(16, 16, 10.5, 10.5, "cyan", (a, b) => (Math.hypot(a, b) > 0.86 ? 5 : null));
  plate.rect(10, 10, 4, 2, "cyan", 6).rect(9, 12, 2, 3, "cyan", 6);
};

const lungs: Glyph = (plate) => {
  plate
    .rect(15, 6, 2, 7, "bone", (i) => (i ? 4 : 6))
    .line(14, 13, 11, 15, "bone", 5, 2)
    .line(17, 13, 20, 15, "bone", 4, 2);
  const lobe = [
    "....55.",
    "..5555.",
    ".55665.",
    ".56665.",
    "556655.",
    "556555.",
    "55555..",
    "5555...",
    "444....",
  ];
  // The right lobe is the left one mirrored about the windpipe.
  plate.stamp(7, 11, lobe, "pink").stamp(18, 11, flip(lobe), "pink");
};

const halo: Glyph = (plate) => {
  plate.ball(16, 8, 8, 3, "gold", (a, b) => (Math.hypot(a, b) > 0.62 ? 6 : null));
};

const cross: Glyph = (plate) => {
  plate.rect(13, 7, 6, 18, "leaf", (i, j) => (i === 0 || j === 0 ? 6 : i > 4 ? 4 : 5));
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
  plate.stamp(8, 7, half, "gold").stamp(13, 18, flip(half), "cyan");
};

const shot: Glyph = (plate) => {
  plate.line(7, 24, 21, 10, "wood", 5, 2).line(6, 22, 10, 26, "bone", 6, 2).line(9, 19, 13, 23, "bone", 5, 2);
  plate.poly(corners("25,6 24,14 17,7"), "steel", (x, y) => (x + y < 30 ? 6 : 4));
};

/**
 * Most entries are ready to use as glyphs. The drop, shield and star first need a paint, and the
 * last entry takes glyphs and combines them into one.
 */
export const GLYPHS = {
  flame: drawn(FLAME, "fire"),
  frost: drawn(FLAKE, "cyan"),
  bolt: drawn(BOLT, "gold"),
  vine,
  sun: drawn(SUN, "gold"),
  moon: drawn(MOON, "violet"),
  wave: drawn(WAVE, "water"),
  gust: drawn(GUST, "steel"),
  burst: drawn(BURST, "gold"),
  skull: drawn(SKULL, "bone"),
  drop: (ramp: Paint) => drawn(DROP, ramp),
  shield: (ramp: Paint) => drawn(SHIELD, ramp),
  sword: drawn(SWORD, "steel", "gold", "wood"),
  star: (ramp: Paint) => drawn(STAR, ramp),
  heart: drawn(HEART, "ruby"),
  rot: drawn(ROTTEN_HEART, "ruby", "violet", "leaf"),
  eye: drawn(EYE, "bone", "violet"),
  mouth: drawn(MOUTH, "bone", "ruby"),
  sleep: drawn(SLEEP, "cyan"),
  hourglass: drawn(HOURGLASS, "bone", "gold"),
  onward,
  slash: both(sickle("steel", 4), sickle("steel", 2, 5)),
  heavySlash: strike,
  /** A heavy pipe that swings down. */
  swing: both(sickle("steel", 3), (plate) => {
    // The widest, dark stroke comes first and remains visible as an edge around the iron.
    plate
      .line(7, 24, 19, 10, "night", 0, 6)
      .line(8, 24, 19, 11, "iron", 3, 4)
      .line(8, 23, 18, 11, "iron", 6, 1);
    plate.line(7, 25, 11, 20, "rust", 4, 4);
  }),
  spin: sweep("cyan", 3, 0.95),
  dash: both(lines, (plate) => plate.stamp(12, 10, BOOT, "wood", { c: ["bone", 6] })),
  bubble,
  lungs,
  halo,
  cross,
  swapped,
  shot,
  both,
} as const;
