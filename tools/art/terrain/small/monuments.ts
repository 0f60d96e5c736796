/*
 * Draws upright and fallen stone objects, crystals, a pit and similar things, each on one cell,
 * and lists them by name in a table. Some entries wrap larger drawings from the objects modules;
 * the rest are built here. The usual order is to fill the shapes, outline them, add details that
 * should have no outline, and put the contact shadow last. Shading depends on the shape: polygons
 * pass cell coordinates to the callback, rectangles pass offsets from their own corner, and balls
 * pass offsets divided by their radii.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import * as boundaries from "../objects/boundaries";
import { stones } from "../objects/facade";
import { rock } from "../objects/rocks";
import * as rooms from "../objects/rooms";
import { box, drum } from "../objects/shapes";
import * as tombs from "../objects/tombs";
import * as village from "../objects/village";
import type { Surface } from "../surface";
import { cell, type Draw, face, rail, type SmallThings, small } from "./small-thing";

/** Boulders, graves and other stone objects. */

const moss = (thing: Surface, places: string) => {
  // Each place is the top left corner of a tuft of 4 by 3 pixels. Callers add moss after the
  // outline, so tufts can overlap the dark edge without getting one themselves.
  for (const [x, y] of corners(places)) thing.stamp(x, y, [".454", "4443", "2.3."], "turf");
  return thing;
};

/** The base of a monument. */
const plinth = (thing: Surface, x = 5, width = 22) => {
  // The upper step is inset by 2 on both sides and fills rows 23 to 25, the lower one rows 26 to
  // 29. Monuments that stand on it should therefore reach down to about row 23.
  face(thing, x + 2, 23, width - 4, 3, "stone", 4);
  return face(thing, x, 26, width, 4, "stone", 3);
};

function obelisk(whole: boolean): Surface {
  const result = plinth(cell());
  const top = whole ? "16,0 20,4 22,23 10,23 12,4" : "12,11 15,14 17,9 19,13 21,12 22,23 10,23";
  // The shade falls from left to right, as if lit from the upper left. The brightest level needs y
  // below 4, which just the whole top reaches, since the broken one starts at row 9.
  result.poly(corners(top), "stone", (x, y) => (y < 4 ? 6 : x < 13 ? 5 : x < 18 ? 4 : 2));
  for (const y of [15, 18]) result.rect(13, y, 5, 1, "stone", 1);
  if (!whole) result.poly(corners("22,29 29,22 31,25 26,31"), "stone", (x, y) => (x + y < 52 ? 5 : 3));
  return result.outline().contact(18, 29, 13, 3);
}

function ancientStone(ramp: Paint, glow: boolean): Surface {
  const result = cell();
  result.poly(corners("9,28 7,12 11,4 18,2 23,7 25,17 24,28"), "stone", (x, y) =>
    x + y < 19 ? 5 : x < 14 ? 4 : x < 20 ? 3 : 2,
  );
  result.outline();
  // Both variants are carved after the outline, so the signs get no border. The glowing one also
  // covers its foot with a plinth, while the plain one ignores the ramp and gets a worn spiral and
  // moss.
  if (glow) {
    result.stamp(
      13,
      6,
      ["..5..", ".5.5.", "5.6.5", ".5.5.", "..5..", "..5..", "5.5.5", ".555.", "..5.."],
      ramp,
    );
    plinth(result, 4, 24);
  } else {
    result.stamp(12, 9, [".111..", "1...1.", "1.1..1", "1..11.", ".1...."], "stone");
    moss(result, "7,22 19,24 9,5");
  }
  return result.contact(18, 29, 12, 3);
}

function formation(): Surface {
  const result = cell();
  result.poly(corners("3,28 5,15 9,9 13,13 15,28"), "stone", (x) => (x < 8 ? 5 : x < 12 ? 3 : 2));
  // The border between shades 4 and 3 slants: it is at x = 21 in row 6 and at x = 24 in row 24,
  // where the band of shade 3 has narrowed to nothing.
  result.poly(corners("12,28 13,9 17,1 22,4 26,16 29,28"), "stone", (x, y) =>
    x < 17 ? 5 : x - y / 6 < 20 ? 4 : x < 24 ? 3 : 2,
  );
  result.line(20, 6, 19, 17, "stone", 2).line(19, 17, 22, 25, "stone", 2);
  return moss(result.outline(), "2,25 16,26").contact(18, 28, 14, 3);
}

/**
 * Each entry is x, y, width and height. Later blocks cover earlier ones, and the position in the
 * list also sets the shade and whether a block is kept beside planks.
 */
const BLOCKS = [
  [3, 20, 10, 8],
  [19, 21, 10, 7],
  [10, 12, 11, 8],
  [12, 22, 8, 6],
  [6, 15, 6, 5],
  [21, 14, 6, 5],
] as const;

/** Fallen stones, optionally with planks. */
function rubble(ramp: Paint, withPlanks: boolean): Surface {
  const result = cell();
  if (withPlanks) {
    result.poly(corners("1,24 22,6 25,9 5,28"), "wood", (x, y) => (x + y < 27 ? 4 : 3));
    result.poly(corners("9,7 13,5 29,23 26,26"), "wood", (x, y) => (x - y > 3 ? 4 : 2));
  }
  BLOCKS.forEach(([x, y, width, height], index) => {
    // With planks, only blocks 1, 3 and 5 are drawn, so that the wood below stays visible. Blocks
    // 0 and 3 are one level darker than the others.
    if (!withPlanks || index % 2 === 1) face(result, x, y, width, height, ramp, index % 3 === 0 ? 3 : 4);
  });
  if (withPlanks) result.stamp(5, 22, ["55", "32"], "bone").stamp(23, 26, ["54", "32"], "steel");
  return result.outline().contact(17, 28, 14, 3);
}

function angel(): Surface {
  const result = cell();
  plinth(result, 7, 18);
  result.poly(corners("12,24 13,11 19,11 21,24"), "stone", (x) => (x < 15 ? 5 : x < 18 ? 4 : 2));
  result.ball(16, 7, 3.5, 4, "stone", (a, b) => (a + b < -0.2 ? 6 : 3));
  // Feathers are diagonal stripes where x + y is a multiple of 5. The other wing uses x - y, which
  // mirrors the slope; the 40 added there is itself a multiple of 5 and does not move the stripes.
  result.poly(corners("13,12 4,2 3,10 6,18 12,20"), "stone", (x, y) => ((x + y) % 5 === 0 ? 3 : 5));
  result.poly(corners("19,12 28,2 29,10 26,18 20,20"), "stone", (x, y) => ((x - y + 40) % 5 === 0 ? 1 : 3));
  return result.outline().contact(18, 29, 10, 3);
}

/** A knight who leans on his sword. */
function guardian(): Surface {
  const result = plinth(cell(), 6, 20);
  result.poly(corners("9,24 9,12 12,9 20,9 23,12 23,24"), "stone", (x) => (x < 12 ? 5 : x < 19 ? 4 : 2));
  result.ball(16, 6, 5, 5, "stone", (a, b) => (a + b < -0.3 ? 6 : 3)).rect(13, 6, 6, 1, "night", 0);
  result.rect(15, 0, 2, 4, "stone", 5);
  // The sword follows the outline, because it lies over the body and would otherwise not stand
  // apart from what is outlined around the figure.
  result.outline();
  result.rect(12, 14, 8, 2, "steel", (_, j) => (j ? 3 : 6)).rect(15, 11, 2, 3, "steel", 5);
  return result.rect(15, 16, 2, 10, "steel", (i) => (i ? 3 : 6)).contact(18, 29, 11, 3);
}

function headstone(): Surface {
  const result = cell();
  result.poly(corners("8,28 8,7 11,3 16,1 21,3 24,7 24,28"), "slab", (x, y) =>
    x < 10 || y < 4 ? 6 : x > 21 ? 2 : 4,
  );
  result.outline();
  result.rect(15, 6, 2, 8, "slab", 1).rect(12, 8, 8, 2, "slab", 1);
  // These pairs are not points but a row and a width: "17,9" is a line of 9 pixels in row 17.
  for (const [y, width] of corners("17,9 20,7 23,8")) result.rect(12, y, width, 1, "slab", 1);
  return moss(result, "5,26 20,26").contact(18, 28, 11, 3);
}

/** A stone coffin above the ground. */
function sarcophagus(): Surface {
  const result = cell();
  box(result, 3, 8, 26, 11, 10, "stone", { base: 3 });
  // The lid is 2 pixels wider than the box on both sides. The order of the tests matters: the
  // light left and top edges win over the dark lower rows and the shaded right end.
  result.rect(1, 6, 30, 12, "stone", (i, j) => (i === 0 || j === 0 ? 6 : j > 9 ? 2 : i > 26 ? 3 : 4));
  result.rect(12, 8, 8, 7, "stone", 5).rect(15, 8, 2, 7, "stone", 2).rect(12, 10, 8, 2, "stone", 2);
  return moss(result.outline(), "1,5 5,11 22,7 24,16 9,26").contact(18, 29, 15, 3);
}

function coffin(): Surface {
  const result = cell();
  // Within the lid, columns 10, 15 and 20 are dark and read as joints between boards.
  result.poly(corners("11,2 21,2 26,10 21,29 11,29 6,10"), "oak", (x) =>
    x < 10 ? 5 : x > 21 ? 2 : x % 5 === 0 ? 2 : 4,
  );
  result.outline();
  result.rect(15, 7, 2, 12, "gold", (i) => (i ? 3 : 5)).rect(12, 10, 8, 2, "gold", (_, j) => (j ? 3 : 5));
  return result.contact(19, 27, 12, 4);
}

function corruptedGrave(): Surface {
  const result = cell();
  result.poly(corners("7,28 8,9 12,5 20,4 24,9 25,28"), "slab", (x) => (x < 10 ? 5 : x > 21 ? 1 : 3));
  result.outline();
  // Each segment starts where the previous one ends, so the three form one crack from top to
  // bottom. All cracks come after the outline and keep their full colour.
  result
    .line(16, 5, 13, 12, "violet", 5, 2)
    .line(13, 12, 19, 18, "violet", 4, 2)
    .line(19, 18, 15, 27, "violet", 5, 2);
  result.line(15, 14, 9, 17, "violet", 3).line(18, 18, 23, 15, "violet", 3);
  for (const [x, y] of corners("3,22 26,20 5,14 27,11")) result.stamp(x, y, [".5.", "565", ".4."], "violet");
  return result.contact(18, 28, 12, 3);
}

/** A horned head on a pillar. */
function idol(): Surface {
  const result = plinth(cell(), 5, 22);
  face(result, 10, 17, 12, 7, "slab", 3);
  result.ball(16, 11, 8, 8, "slab", (a, b) => (a + b < -0.5 ? 5 : a > 0.5 ? 2 : 4));
  result.poly(corners("10,7 3,7 1,0 6,3 12,4"), "bone", (_, y) => (y < 3 ? 6 : 4));
  result.poly(corners("22,7 29,7 31,0 26,3 20,4"), "bone", (_, y) => (y < 3 ? 5 : 3));
  result.outline();
  // Eyes and teeth are stamped after the outline, which keeps these small shapes free of dark
  // borders.
  for (const x of [11, 18]) result.stamp(x, 9, ["355", ".66"], "fire");
  return result.stamp(12, 15, ["6.6.6.6", "5.5.5.5"], "bone").contact(18, 29, 12, 3);
}

/** A stone hand that has broken off its arm. */
function fallenMonument(): Surface {
  const result = cell();
  face(result, 1, 23, 14, 7, "stone", 3);
  result.poly(corners("4,23 4,9 7,12 9,7 12,11 12,23"), "stone", (x) => (x < 7 ? 5 : x < 10 ? 4 : 2));
  // The shade follows x + y, so it falls diagonally: 25,15 has the sum 40 and is light, 30,19 has
  // 49 and is dark.
  result.poly(corners("16,20 25,15 30,19 31,26 27,30 17,29"), "stone", (x, y) =>
    x + y < 41 ? 5 : x + y < 49 ? 4 : 2,
  );
  result.outline();
  for (const [x, y] of corners("20,18 23,16 26,16")) result.line(x, y + 3, x + 3, y + 9, "stone", 1);
  result.line(17, 25, 24, 28, "stone", 1);
  return moss(result, "1,27 13,27").contact(18, 30, 14, 2);
}

/** Two figures that raise one hand together. */
function unityMonument(): Surface {
  const result = plinth(cell(), 4, 24);
  // The second value is the lean of the raised arm, not a y. The arms run from 11 to 14 and from
  // 21 to 18, so both hands end close to the middle.
  for (const [x, lean] of corners("11,3 21,-3")) {
    result.line(x, 16, x + lean, 4, "stone", x < 16 ? 5 : 3, 2);
    // Built around the figure's own x: for 11 the body has the corners 7,24 8,13 14,13 and 15,24.
    result.poly(corners(`${x - 4},24 ${x - 3},13 ${x + 3},13 ${x + 4},24`), "stone", (px) =>
      px < x ? 5 : 3,
    );
    result.ball(x, 10, 3, 3, "stone", (a, b) => (a + b < 0 ? 6 : 3));
  }
  // Drawn after both figures, so that it covers the ends of the two arms and joins them into one
  // fist.
  result.ball(16, 3, 3, 3, "stone", 5).outline();
  result.line(8, 16, 13, 20, "violet", 5).line(13, 20, 10, 24, "violet", 4).line(22, 13, 19, 18, "violet", 5);
  return result.line(19, 18, 23, 23, "violet", 4).stamp(15, 2, ["56", "45"], "violet").contact(18, 29, 13, 3);
}

/** A helmet on the hilt of a sword in the ground. */
function lostDefender(): Surface {
  const result = cell();
  // The list has one shade per column, so the width must stay 3; a fourth column would get
  // undefined.
  result.rect(15, 12, 3, 16, "steel", (i) => [6, 4, 2][i]);
  rail(result, 10, 13, 13, 3, "gold");
  // The centre 16.5 is the middle of the blade, which covers columns 15 to 17, and of the guard,
  // which covers 10 to 22.
  result
    .ball(16.5, 8, 7, 6.5, "steel", (a, b) => (a + b < -0.5 ? 6 : a > 0.3 ? 2 : 4))
    .rect(10, 10, 13, 3, "steel", 3);
  result.rect(12, 9, 9, 2, "night", 0).outline();
  result.stamp(18, 17, ["44.", "343", ".44", ".3."], "ruby");
  return moss(result, "10,27 18,27").contact(18, 28, 8, 3);
}

function column(broken: boolean, ramp: Paint, detail: Draw = cell): Surface {
  const result = cell();
  const top = broken ? 12 : 5;
  // The length is derived from the top so that both kinds end at the same height: 5 + 18 and 12 +
  // 11 are both 23. The base drawn afterwards can then stay in one place.
  drum(result, 16, top, 7, 20 - top + 3, 2, ramp);
  for (const x of [11, 15, 19]) result.shade(x, top, 1, 22 - top, -1);
  face(result, 6, 24, 20, 5, ramp, 4);
  // A jagged edge replaces the capital, and a short piece of the shaft lies beside the base.
  if (broken) {
    result.poly(corners("9,13 12,8 15,12 18,9 23,14"), ramp, 5);
    drum(result, 26, 22, 4, 4, 2, ramp);
  } else {
    face(result, 7, 1, 18, 5, ramp, 4);
  }
  return result.outline().blit(detail(), 0, 0).contact(18, 29, 12, 3);
}

/**
 * Placed at 12,10 within its own cell, because the column lays the cell over itself at 0,0 and the
 * skull must land on the shaft.
 */
const skull = () =>
  cell().stamp(12, 10, [".5555.", "555554", "5115114", "5115114", ".55454", ".5.5.4"], "bone");

function boundaryStone(): Surface {
  const result = cell();
  result.poly(corners("10,28 10,10 13,6 20,6 23,10 23,28"), "stone", (x, y) =>
    y < 9 ? 6 : x < 13 ? 5 : x > 19 ? 2 : 4,
  );
  result.rect(10, 13, 14, 4, "ruby", (i, j) => (j === 0 ? 5 : i > 9 ? 2 : 4));
  return moss(result.outline(), "8,26 20,26").contact(18, 28, 10, 3);
}

function seal(): Surface {
  const result = cell();
  // The outer disc is light at the upper left of its rim and dark at the lower right, so it looks
  // raised. The inner disc then covers its middle and leaves a dark groove.
  result.ball(16, 16, 15, 14, "stone", (a, b) => (Math.hypot(a, b) > 0.85 ? (a + b < 0 ? 6 : 2) : 4));
  result.ball(16, 16, 10, 9.5, "stone", (a, b) => (Math.hypot(a, b) > 0.85 ? 1 : 3)).outline();
  // The smaller stone triangle covers the middle of the cyan one, so that a frame remains.
  result.poly(corners("16,9 22,19 10,19"), "cyan", 4).poly(corners("16,12 19,18 13,18"), "stone", 2);
  result.stamp(14, 15, [".66.", "6556", ".66."], "cyan");
  for (const [x, y] of corners("4,14 26,14 15,3 15,27")) result.stamp(x, y, ["5.5", ".6."], "cyan");
  return result;
}

function crystals(): Surface {
  const result = cell();
  // The middle crystal comes last, so it stands in front of the other two.
  for (const shape of [
    "9,28 4,17 8,10 12,16 12,28",
    "20,28 19,15 24,8 28,16 25,28",
    "13,28 10,10 16,1 21,10 19,28",
  ]) {
    const points = corners(shape);
    // The mean of the corners, not half the width, decides where the facets meet. The first
    // crystal has 45 / 5 = 9: columns below 8 are bright, 8 to 10 medium and the rest dark.
    const middle = points.reduce((sum, [x]) => sum + x, 0) / points.length;
    result.poly(points, "violet", (x, y) => (x < middle - 1 ? (y < 14 ? 6 : 5) : x < middle + 2 ? 4 : 2));
  }
  return result.outline({ lit: 2, dark: 0 }).contact(17, 28, 13, 3);
}

function dais(): Surface {
  const result = cell();
  box(result, 0, 3, 32, 22, 6, "slab", { base: 3 });
  // Dark edges at the top and left and light ones opposite make the field look sunken. The numbers
  // 21 and 13 are the last column and row, so they must change with the size.
  result.rect(5, 7, 22, 14, "slab", (i, j) => (i === 0 || j === 0 ? 2 : i === 21 || j === 13 ? 6 : 4));
  return result.outline();
}

function stoneBridge(): Surface {
  const result = cell().rect(0, 0, 32, 32, "pave", 3);
  // The paving covers rows 5 to 26 and reaches one row under each parapet, so no seam shows
  // between them.
  stones(result, 0, 5, 32, 22, "pave", 3, { width: 16, height: 11 });
  for (const y of [0, 26]) {
    rail(result, 0, y, 32, 6, "stone");
    // The joints are 16 apart, and so is 23 from column 7 of the next cell, which keeps the
    // spacing even when bridges stand side by side.
    for (const x of [7, 23]) result.rect(x, y, 1, 6, "stone", 0);
  }
  return result;
}

function pit(): Surface {
  const result = cell();
  // The lower part of the rim is the lightest, as the inner wall that faces the light. The dark
  // disc sits one row lower and is smaller, so the rim stays visible around it.
  result.ball(16, 17, 15, 13, "stone", (a, b) => (b > 0.3 ? 5 : a + b < -0.8 ? 4 : 2));
  result.ball(16, 18, 12, 10, "night", (_, b) => (b < -0.5 ? 0 : b > 0.6 ? 2 : 1));
  for (const [x, y] of corners("6,7 23,8 3,19 27,20")) face(result, x, y, 4, 3, "stone", 4);
  return result;
}

/**
 * Two names may share a drawing, as the angel and the statue do, so a change to one function can
 * alter several objects. Functions with parameters are wrapped, so that their material and variant
 * are fixed here.
 */
export const MONUMENTS: SmallThings = {
  Rock: () => rock(),
  "Rock Formation": formation,
  "Ancient Stone": () => ancientStone("stone", false),
  "Ancient Waystone": () => ancientStone("cyan", true),
  "Boundary Stone": boundaryStone,
  Rubble: () => rubble("stone", false),
  "Foreground Rubble": () => rubble("slab", false),
  Debris: () => rubble("stone", true),
  Shrine: small(village.shrine),
  "Grave Marker": small(() => tombs.grave()),
  "Tall Headstone": headstone,
  "Mossy Tomb": sarcophagus,
  "Corrupted Grave": corruptedGrave,
  Coffin: coffin,
  "Crypt Entrance": small(boundaries.crypt),
  "Stone Angel": angel,
  Statue: angel,
  "Guardian Statue": guardian,
  "Broken Monument": () => obelisk(false),
  "Grave Monument": () => obelisk(true),
  "Boss Monument": idol,
  "Fallen Solidarity Monument": fallenMonument,
  "Corrupted Unity Monument": unityMonument,
  "Lost Defenders Marker": lostDefender,
  "Defenders Memorial Wall": small(village.memorialWall),
  Pillar: small(rooms.column),
  "Crypt Pillar": () => column(false, "slab", skull),
  "Broken Column": () => column(true, "stone"),
  "Exit Seal": seal,
  "Corruption Crystal": crystals,
  Platform: dais,
  "Stone Bridge": stoneBridge,
  Pit: pit,
  Stairs: small(boundaries.stairsDown),
};
