/*
 * Paints small symbols onto a plate. Some glyphs are stamped from rows of text, where a character
 * picks a paint and level, and the others are composed of balls, polygons, lines and rectangles.
 * Shapes are painted in sequence and later ones cover earlier ones, so the order of calls is part
 * of the drawing. Glyphs with a free color are factories that take a paint first. The table at the
 * end collects them all.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import { newIcon, orb } from "./brushes";
import { GLYPHS, type Glyph } from "./glyphs";

/** Actions and conditions, as bright symbols for a dark background. */

const stamped =
  (rows: readonly string[], paint: Paint, second: Paint = paint): Glyph =>
  (plate) => {
    // The widest row sets the width, and the stamp is centered on (16, 16). The fist, 15 by 14,
    // starts at (9, 9).
    const width = Math.max(...rows.map((row) => row.length));
    plate.stamp(Math.round(16 - width / 2), Math.round(16 - rows.length / 2), rows, paint, {
      a: [second, 3],
      b: [second, 4],
      c: [second, 5],
    });
  };

/** A ball with a tail. */
const ball =
  (paint: Paint): Glyph =>
  (plate) => {
    // The tail comes first and grows in size and brightness toward the ball, which then covers its
    // end.
    for (const [x, y, size, level] of [
      [9, 23, 2, 2],
      [11, 20, 3, 3],
      [14, 18, 4, 4],
    ] as const)
      plate.ball(x, y, size, size, paint, level);
    // Here a and b are relative to the radius, so the outer 16 percent becomes a rim and the upper
    // left is brightest.
    plate.ball(19, 13, 6.6, 6.6, paint, (a, b) => (Math.hypot(a, b) > 0.84 ? 4 : a + b < 0.1 ? 6 : 5));
  };

/** Splinters that fly to the upper right. */
const lances =
  (paint: Paint): Glyph =>
  (plate) => {
    for (const [text, level] of [
      ["26,5 24,12 9,24 7,22 19,8", 5],
      ["15,5 14,9 7,15 6,14 11,7", 4],
      ["26,17 25,21 18,27 17,26 22,19", 3],
    ] as const) {
      // Pixels nearer the upper left get one level more. On the large lance, (19, 8) adds up to 27
      // and gets 6, while (9, 24) gives 33 and stays at 5.
      plate.blit(
        newIcon().poly(corners(text), paint, (x, y) => (x + y < 30 ? level + 1 : level)),
        0,
        0,
      );
    }
  };

/**
 * The letters at the bottom use the second paint, so the cuff is blue while the digits stay tan.
 */
const fist = stamped(
  [
    "..33.33.33.....",
    ".355355355333..",
    ".3553553553553.",
    ".3543543543553.",
    ".3543543543543.",
    "33333333333543.",
    "3555555553.543.",
    "35555555554543.",
    "3545555555543..",
    ".354555555543..",
    "..3445555443...",
    "...3444443.....",
    "...3bbbbb3.....",
    "...3aaaaa3.....",
  ],
  "tan",
  "blue",
);

const boot = stamped(
  [
    "..bbbbb.......",
    "..55543.......",
    "..55543.......",
    "..55543.......",
    "..555443......",
    "..5555544433..",
    "..555555554443",
    "..aaaaaaaaaaaa",
    "..aa.aa.aa.aa.",
  ],
  "leather",
  "bone",
);

const spanner: Glyph = (plate) => {
  plate.line(9, 23, 20, 12, "steel", 4, 4).line(9, 22, 20, 11, "steel", 6);
  // The open jaw is a dark polygon laid over the steel ball, so it must follow the ball.
  plate.ball(21.5, 10.5, 5.6, 5.6, "steel", orb).poly(corners("22,9 27,3 29,6 24,11"), "night", 1);
  plate.ball(9.5, 23, 3, 3, "steel", 4).ball(9.5, 23, 1.2, 1.2, "night", 1);
};

const bullets =
  (paint: Paint): Glyph =>
  (plate) => {
    // x is the left end of the bullet and the trail ends there: the second one runs from 8 to 21.
    // Unequal trails keep the three from looking like a grid.
    for (const [x, y, trail] of [
      [19, 8, 8],
      [21, 15, 13],
      [17, 22, 9],
    ] as const) {
      plate
        .rect(x - trail, y + 1, trail, 1, paint, 3)
        .rect(x, y, 5, 3, "gold", (i, j) => (j === 0 ? 6 : i > 2 ? 5 : 4))
        .rect(x + 5, y + 1, 2, 1, "gold", 6);
    }
  };

const flash: Glyph = (plate) => {
  // Borrows the burst from the shared glyphs and must run first, or it could cover the steel
  // center.
  GLYPHS.burst(plate);
  plate.ball(15.5, 15.5, 3.4, 3.4, "steel", 6);
};

const cells =
  (paint: Paint): Glyph =>
  (plate) => {
    for (const [x, y, level] of [
      [11, 7, 4],
      [19, 7, 3],
      [7, 14, 5],
      [15, 14, 6],
      [23, 14, 3],
      [11, 21, 4],
      [19, 21, 5],
    ] as const) {
      // The character 5 is mapped to the level of the cell, so one pattern serves all seven
      // shades.
      plate.stamp(x - 3, y - 2, [".555.", "55555", "55555", "55555", ".555."], paint, { 5: [paint, level] });
    }
    // Centered on (14, 14), the middle of the central cell.
    plate.stamp(13, 13, [".6.", "666", ".6."], "bone");
  };

const trefoil =
  (paint: Paint): Glyph =>
  (plate) => {
    plate.ball(16, 16, 11, 11, paint, (a, b) => {
      // The angle becomes a number from 3.5 to 9.5, and the remainder by 2 splits the circle into
      // six equal sectors, of which every other one is a blade. The offset keeps the value
      // positive, since % in JavaScript keeps the sign.
      const turn = ((Math.atan2(b, a) / Math.PI) * 3 + 6.5) % 2;
      const ring = Math.hypot(a, b);
      // The hub ends at 0.2 and the blades start beyond 0.34; null between them keeps the two
      // apart.
      return ring < 0.2 ? 6 : ring > 0.34 && turn < 1 ? (a + b < 0 ? 5 : 4) : null;
    });
  };

const leaf =
  (paint: Paint): Glyph =>
  (plate) => {
    plate.poly(corners("24,6 25,16 18,24 9,24 8,15 15,8"), paint, (x, y) => (x + y < 31 ? 5 : 4));
    plate
      .line(6, 26, 21, 10, paint, 1)
      .line(14, 18, 12, 13, paint, 2)
      .line(14, 18, 19, 20, paint, 2)
      .line(18, 14, 17, 10, paint, 2);
  };

const horn: Glyph = (plate) => {
  plate
    .poly(corners("6,13 11,12 20,6 20,25 11,19 6,18"), "bone", (x, y) => (y < 13 ? 6 : x < 12 ? 5 : 4))
    .rect(9, 19, 3, 5, "bone", 3);
  // Both bars are centered on row 15, so the taller one reads as the wave further out.
  for (const [x, y, height] of [
    [22, 12, 7],
    [25, 9, 13],
  ] as const)
    plate.rect(x, y, 2, height, "gold", (_, j) => (j === 0 || j === height - 1 ? 4 : 6));
};

const scan =
  (paint: Paint): Glyph =>
  (plate) => {
    for (const size of [11, 7, 3])
      plate.ball(16, 16, size, size, paint, (a, b) => (Math.hypot(a, b) > 1 - 1.4 / size ? 4 : null));
    plate.poly(corners("16,16 22,6 27,13"), paint, 3).line(16, 16, 26, 12, paint, 6);
    plate.rect(10, 12, 2, 2, "gold", 6).rect(13, 21, 2, 2, "gold", 5);
  };

const target =
  (paint: Paint): Glyph =>
  (plate) => {
    // Dividing by the size gives both rings the same thickness of 2 pixels: the inner limit is 0.8
    // for size 10 and about 0.64 for 5.5.
    for (const size of [10, 5.5])
      plate.ball(16, 16, size, size, paint, (a, b) =>
        Math.hypot(a, b) > 1 - 2 / size ? (a + b < 0 ? 6 : 4) : null,
      );
    plate
      .line(16, 3, 16, 9, paint, 5)
      .line(16, 22, 16, 28, paint, 5)
      .line(3, 16, 9, 16, paint, 5)
      .line(22, 16, 28, 16, paint, 5)
      .rect(15, 15, 2, 2, "ruby", 5);
  };

/** Drops, bubbles and a cloud of gas. */
const fumes =
  (paint: Paint): Glyph =>
  (plate) => {
    for (const [x, y, size] of [
      [11, 18, 6],
      [20, 17, 7],
      [15, 11, 6],
    ] as const)
      plate.ball(x, y, size, size, paint, orb);
    // Here `corners` serves as a list of centers for the drops and bubbles, not as an outline.
    for (const [x, y] of corners("9,25 15,26 22,25 24,8")) plate.ball(x, y, 1.6, 1.6, paint, 5);
    // The dark squares go on last, or the cloud would hide them.
    plate.rect(12, 15, 3, 3, "night", 0).rect(18, 15, 3, 3, "night", 0);
  };

/** A bandage on a wound. */
const plaster: Glyph = (plate) => {
  // The second pass mirrors the strip and lifts its shades by one level, so the upper strip stands
  // out where they cross.
  for (const [flip, level] of [
    [false, 0],
    [true, 1],
  ] as const) {
    const strip = newIcon().poly(
      corners("5,9 9,5 27,23 23,27"),
      "skin",
      (x, y) => (x > 11 && x < 21 && y > 11 && y < 21 ? 5 : (x + y) % 7 === 0 ? 2 : 3) + level,
    );
    plate.blit(strip, 0, 0, { flip });
  }
  // The checkered pad covers the crossing, from 13 to 18 both ways.
  plate.rect(13, 13, 6, 6, "bone", (i, j) => ((i + j) % 2 ? 5 : 6));
};

const chains: Glyph = (plate) => {
  // The links are 4 apart in x and y with a radius of 3.4, so neighbors overlap. Null leaves the
  // hole of a link unpainted, and the link before it stays visible there.
  for (const [x, y] of corners("9,9 13,13 17,17 21,21"))
    plate.ball(x + 1, y + 1, 3.4, 3.4, "iron", (a, b) =>
      Math.hypot(a, b) < 0.45 ? null : a + b < 0 ? 6 : 3,
    );
};

/**
 * Entries come in two kinds. `fist`, `boot`, `spanner`, `flash`, `horn`, `plaster` and `chains`
 * are ready glyphs, while the others must be called first, as in `leaf(paint)`, to get one.
 */
export const ACTION_GLYPHS = {
  stamped,
  ball,
  lances,
  fist,
  boot,
  spanner,
  bullets,
  flash,
  cells,
  trefoil,
  leaf,
  horn,
  scan,
  target,
  fumes,
  plaster,
  chains,
} as const;
