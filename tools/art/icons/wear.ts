/*
 * Draws icons of things to wear, from garments and armor to belts, rings and medals. The functions
 * paint from back to front, so later shapes cover earlier ones; glassEye starts from a finished
 * pendant instead of an empty icon. The outline comes after the large shapes, and buckles, clasps
 * and dots that follow it get no edge of their own. Callbacks choose the level of a paint for each
 * pixel: those of rect count from the rectangle's own corner, those of poly get positions in the
 * icon.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { glint, newIcon, orb } from "./brushes";

interface Cut {
  cloth: Paint;
  trim: Paint;
  /** The row of the lower edge. */
  hem?: number;
  sleeves?: boolean;
  open?: boolean;
}

export function garment({ cloth, trim, hem = 27, sleeves = true, open = false }: Cut): Surface {
  const icon = newIcon();
  if (sleeves) {
    // Side mirrors the sleeve around column 16: x(14) is 2 on the left and 30 on the right. The
    // sleeves come before the body, which covers their inner ends.
    for (const [side, level] of [
      [-1, 4],
      [1, 2],
    ] as const) {
      const x = (value: number) => 16 + side * value;
      icon.poly(
        [
          [x(8), 5],
          [x(14), 15],
          [x(11), 19],
          [x(6), 12],
        ],
        cloth,
        level,
      );
      icon.line(x(14) - (side > 0 ? 1 : 0), 15, x(11), 18, trim, 4, 2);
    }
  }
  // Longer garments widen more. The default hem of 27 gives 2.45, so the lower edge runs from 5.55
  // to 26.45; a hem above row 20 would make it narrower than the shoulders.
  const flare = (hem - 20) * 0.35;
  icon.poly(
    [
      [8, 4],
      [24, 4],
      [23, 14],
      [24 + flare, hem],
      [8 - flare, hem],
      [9, 14],
    ],
    cloth,
    (x, y) => (x < 11 ? 5 : x < 18 ? 4 : x < 22 ? 3 : 2) - ((x * 3 + y) % 13 === 0 && y > 18 ? 1 : 0),
  );
  icon.poly(corners("11,3 21,3 16,10"), trim, (x) => (x < 16 ? 5 : 3));
  icon.rect(8, 17, 16, 3, trim, (i, j) => (j === 2 ? 1 : i < 6 ? 5 : 3));
  // Repeats the flare of the body, rounded to whole pixels, so the trim follows the lower edge:
  // for hem 27 it starts at column 6, is 21 wide and fills rows 25 and 26.
  icon.rect(Math.round(8 - flare), hem - 2, Math.round(16 + 2 * flare), 2, trim, (i) => (i < 7 ? 4 : 2));
  // Comes after the belt and the hem trim, because the opening runs through both.
  if (open) icon.rect(15, 9, 2, hem - 9, trim, (i) => (i ? 1 : 5));
  icon.outline();
  return icon.stamp(14, 17, ["555", "5.5", "555"], "gold");
}

export function cuirass(metal: Paint): Surface {
  const icon = newIcon();
  for (const [x, level] of [
    [7, 5],
    [25, 3],
  ] as const) {
    icon.ball(x, 9, 5, 5, metal, (a, b) => (a + b < 0 ? level : level - 1));
  }
  // Covers the inner halves of the shoulder balls. The darker part starts at row 21, just below
  // the gold strap in rows 19 and 20.
  icon.poly(
    corners("8,5 24,5 25,15 22,28 10,28 7,15"),
    metal,
    (x, y) => (x < 11 ? 6 : x < 16 ? 5 : x < 20 ? 3 : 2) - (y > 20 ? 1 : 0),
  );
  icon.ball(16, 5, 5, 3.5, "night", 1).rect(15, 9, 2, 18, metal, (i) => (i ? 2 : 6));
  icon.rect(9, 19, 14, 2, "gold", (i) => (i < 6 ? 5 : 3));
  return icon.outline();
}

export function cloak(cloth: Paint): Surface {
  const icon = newIcon();
  // The divisor grows with y, so the folds spread downward: about 2.6 pixels wide at row 4 and 5.9
  // at row 28. At x 22, y 20 the sum is 6 / 1.2 + 16 = 21, which gives index 5 and level 2. The
  // sum must not fall below 0, because % keeps the sign and the lookup would find nothing.
  icon.poly(
    corners("12,3 20,3 27,28 21,26 16,29 11,26 5,28"),
    cloth,
    (x, y) => [5, 4, 3, 4, 3, 2, 3, 2][Math.floor(((x - 16) / (0.5 + y * 0.035) + 16) / 4) % 8],
  );
  icon.ball(16, 6, 7, 5, cloth, (a, b) => (b > 0.3 ? 1 : a + b < 0 ? 5 : 3));
  icon.outline();
  return icon.ball(16, 11, 2.5, 2.5, "gold", orb);
}

export function gloves(leather: Paint, cuff: Paint): Surface {
  const icon = newIcon();
  const glove = (x: number, y: number, shade: number) => {
    // Each glove gets its own icon and outline before it is copied, so the edge of the front glove
    // separates it from the one behind.
    const hand = newIcon();
    for (let finger = 0; finger < 4; finger++) {
      // The fingers end at different heights but all reach below y + 8, where the palm covers
      // their lower ends.
      hand.rect(x + finger * 3, y + [2, 0, 1, 3][finger]!, 3, 10, leather, (i) => [5, 4, 2][i]! - shade);
    }
    hand.rect(x, y + 8, 12, 9, leather, (i) => (i < 3 ? 5 : i < 9 ? 4 : 2) - shade);
    hand.rect(x - 3, y + 8, 4, 6, leather, 4 - shade);
    hand.rect(x, y + 16, 13, 4, cuff, (_, j) => [6, 5, 4, 2][j]! - shade);
    icon.blit(hand.outline(), 0, 0);
  };
  // The rear glove is first and one level darker.
  glove(16, 3, 1);
  glove(5, 9, 0);
  return icon;
}

/** Guards for the forearm: wide at the elbow, ridged, and buckled at the side. */
export function bracers(metal: Paint): Surface {
  const icon = newIcon();
  for (const [x, y, darker] of [
    [15, 1, 1],
    [2, 7, 0],
  ] as const) {
    const bracer = newIcon().poly(
      [
        [x, y + 2],
        [x + 7, y],
        [x + 14, y + 2],
        [x + 11, y + 20],
        [x + 7, y + 21],
        [x + 3, y + 20],
      ],
      metal,
      (px) => (px < x + 4 ? 5 : px < x + 7 ? 6 : px < x + 10 ? 3 : 2) - darker,
    );
    bracer.outline();
    // The lower strap is shorter, 8 pixels instead of 12, because the guard narrows toward the
    // wrist.
    for (const row of [6, 16])
      bracer.rect(x + (row > 9 ? 3 : 1), y + row, row > 9 ? 8 : 12, 2, "leather", (i) => (i < 4 ? 5 : 3));
    for (const row of [6, 16]) bracer.rect(x + 6, y + row, 2, 2, "gold", 5);
    icon.blit(bracer, 0, 0);
  }
  return icon;
}

/** A broad belt with a large buckle, two pouches and a hammer in its loop. */
export function belt(): Surface {
  const icon = newIcon();
  icon.rect(1, 8, 30, 7, "oak", (i, j) => (j === 0 ? 5 : j > 5 ? 1 : i > 22 ? 2 : 3));
  for (const x of [3, 19]) {
    icon.rect(x, 12, 10, 13, "rust", (i, j) => (j === 12 ? 1 : i < 2 ? 5 : i > 7 ? 2 : 4));
    icon.rect(x - 1, 12, 12, 5, "straw", (i, j) => (j === 4 ? 1 : i > 8 ? 3 : 5));
  }
  // The hammer hangs in front of the pouches, and its head covers the end of the handle.
  icon
    .rect(14, 15, 3, 13, "wood", (i) => [6, 4, 2][i])
    .rect(11, 26, 9, 4, "steel", (i, j) => (j < 2 ? 6 : i > 5 ? 2 : 4));
  icon.outline();
  for (const x of [7, 23]) icon.stamp(x, 15, ["55", "53"], "gold");
  return icon.stamp(
    11,
    6,
    [
      ".666666665",
      "6544444443",
      "64......43",
      "64.6666643",
      "64......43",
      "64......43",
      "6544444443",
      ".533333332",
    ],
    "gold",
  );
}

export function satchel(): Surface {
  const icon = newIcon();
  icon.line(6, 14, 14, 2, "wood", 3, 2).line(14, 2, 25, 13, "wood", 2, 2);
  icon.rect(4, 12, 24, 16, "wood", (i, j) => (i < 3 ? 5 : i > 19 ? 2 : j === 15 ? 1 : 3));
  icon.rect(4, 12, 24, 9, "rust", (i, j) => (j === 0 ? 6 : j === 8 ? 2 : i > 19 ? 3 : 4));
  // The clasp covers the last two rows of the flap, 19 and 20, and three rows of the bag below.
  return icon.outline().rect(14, 19, 4, 5, "gold", (i, j) => (j === 4 ? 2 : i < 2 ? 5 : 4));
}

export function pendant(gem: Paint, setting: Paint = "gold"): Surface {
  const icon = newIcon();
  // Places 25 links on half an ellipse, from (5, 3) through (15, 16) at step 12 to (25, 3). Odd
  // and even links differ in level, so they stay distinct where they overlap.
  for (let step = 0; step <= 24; step++) {
    const t = (step / 24) * Math.PI;
    icon.rect(
      Math.round(15 - Math.cos(t) * 10),
      Math.round(3 + Math.sin(t) * 13),
      2,
      2,
      setting,
      step % 2 ? 5 : 3,
    );
  }
  icon.ball(16, 22, 7, 7, setting, orb);
  icon.ball(16, 22, 4.6, 4.6, gem, orb);
  icon.outline();
  glint(icon, 14, 20);
  return icon;
}

/** A glass eye on a chain. */
export function glassEye(setting: Paint): Surface {
  const icon = pendant("blue", setting);
  // The first ball is slightly larger than the pendant's gem, 4.8 against 4.6, and covers it. The
  // next ones shrink, so each leaves a ring of the one before.
  icon.ball(16, 22, 4.8, 4.8, "blue", 3).ball(16, 22, 3.6, 3.6, "bone", 6).ball(16, 22, 2.4, 2.4, "cyan", 3);
  return icon.rect(15, 21, 2, 2, "night", 0).rect(12, 18, 2, 1, "bone", 6);
}

export function signet(): Surface {
  const icon = newIcon();
  icon.ball(16, 20, 10, 9, "steel", (a, b) => (a + b < -0.6 ? 6 : a + b < 0.4 ? 4 : 2));
  // Cuts the finger hole, an ellipse around (15.5, 20.5). In row 20, column 21 gives about 0.89
  // and is cleared, while column 22 gives about 1.05 and stays.
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) if (Math.hypot((x - 15.5) / 6.2, (y - 20.5) / 5.6) < 1) icon.clear(x, y);
  }
  icon.rect(9, 5, 14, 9, "gold", (i, j) => (i === 0 || j === 0 ? 6 : i === 13 || j === 8 ? 2 : 4));
  icon.outline();
  return icon.stamp(13, 7, ["1...1", ".1.1.", "..1..", ".1.1."], "gold");
}

export function bandana(): Surface {
  const icon = newIcon();
  icon.poly(corners("3,8 29,8 16,26"), "ruby", (x, y) => (y < 11 ? 5 : x < 14 ? 4 : 3));
  icon.poly(corners("25,7 31,3 30,10"), "ruby", 4).poly(corners("25,9 31,14 27,15"), "ruby", 2);
  icon.outline();
  for (const [x, y] of [
    [9, 13],
    [15, 12],
    [21, 13],
    [12, 17],
    [18, 17],
    [15, 21],
  ] as const)
    icon.rect(x, y, 2, 2, "bone", 6);
  return icon;
}

export function medal(ribbon: Paint, metal: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("8,2 15,2 19,15 13,15"), ribbon, 5).poly(corners("24,2 17,2 13,15 19,15"), ribbon, 3);
  icon.ball(16, 21, 8, 8, metal, orb);
  icon.outline();
  // The palette entry draws the star in the medal's own metal at level 6.
  return icon.stamp(12, 17, ["...5...", "..555..", "5555555", ".55555.", ".55.55."], metal, {
    5: [metal, 6],
  });
}
