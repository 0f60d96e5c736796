/*
 * Draws fires, lights, shelters and barriers as small pictures and gathers them by name in CAMPS.
 * The usual order is to start from cell(), paint from back to front, call outline(), add glowing
 * or tiny parts that should stay free of that outline, and finish with a shadow on the ground.
 * Callbacks choose a brightness level for each pixel: rect() passes offsets within the rectangle,
 * poly() passes picture coordinates, and ball() passes the position relative to its middle. Larger
 * drawings go through small() instead.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import * as boundaries from "../objects/boundaries";
import * as fires from "../objects/fires";
import * as cover from "../objects/ground-cover";
import * as market from "../objects/market";
import * as street from "../objects/street";
import * as village from "../objects/village";
import type { Surface } from "../surface";
import { cell, face, post, rail, type SmallThings, small } from "./small-thing";

/** Fires, lamps, tents and barricades. */

function campfire(): Surface {
  const result = cell();
  for (const [x, y] of corners("3,22 7,27 14,29 21,28 26,23 23,17 8,17"))
    result.ball(x + 1, y, 3, 2.3, "stone", (a, b) => (a + b < -0.3 ? 5 : 3));
  result.line(7, 25, 21, 17, "wood", 4, 3).line(9, 17, 22, 25, "wood", 3, 3).outline();
  // The third number is the frame, so each of the three flames gets its own. They come after
  // outline(), which therefore covers only the stones and logs.
  for (const [x, y, frame] of [
    [7, 11, 0],
    [15, 12, 1],
    [11, 6, 2],
  ] as const)
    fires.flame(result, x, y, frame);
  return result.stamp(13, 18, [".55.", "5665", "4554"], "fire").contact(17, 27, 14, 3);
}

function standingTorch(): Surface {
  const result = cell();
  // Both post() and rail() take a position, a length and a thickness, but a post runs down and a
  // rail runs across: here 16 rows by 4 columns, then 10 columns by 4 rows.
  post(result, 14, 13, 16, 4);
  for (const x of [10, 19]) result.line(x, 29, 16, 22, "wood", 2, 2);
  rail(result, 11, 11, 10, 4, "steel");
  result.outline();
  fires.flame(result, 12, 3, 0);
  return result.stamp(13, 6, [".55.", "5665", "5665"], "fire").contact(17, 29, 8, 2);
}

function lantern(glass: Paint): Surface {
  const result = cell();
  // A null level leaves the pixel as it was. Only the upper rim of the ball is painted, which
  // gives an open carrying ring.
  result.ball(16, 9, 6, 6, "steel", (a, b) => (Math.hypot(a, b) > 0.75 && b < 0.2 ? 4 : null));
  result.poly(corners("9,13 16,7 23,13"), "steel", (x) => (x < 16 ? 5 : 2));
  result.rect(10, 13, 12, 11, glass, (i, j) =>
    i === 0 || i === 11 ? 3 : Math.hypot(i - 5.5, j - 6) < 3.5 ? 6 : 5,
  );
  for (const x of [9, 21]) result.rect(x, 13, 2, 12, "steel", (i) => (i ? 1 : 4));
  rail(result, 8, 24, 16, 3, "steel");
  return result.outline().contact(17, 27, 10, 3);
}

function paperLantern(): Surface {
  const result = cell();
  post(result, 5, 1, 28, 3);
  rail(result, 5, 2, 18, 2);
  result.rect(19, 4, 1, 4, "steel", 3);
  result.ball(19.5, 14, 8, 7, "red", (a, b) =>
    Math.hypot(a, b) < 0.45 ? 5 : a + b < -0.4 ? 5 : a > 0.5 ? 3 : 4,
  );
  for (const x of [15, 19, 23]) result.shade(x, 8, 1, 13, -1);
  result.rect(16, 6, 7, 2, "gold", 4).rect(16, 20, 7, 2, "gold", 3).outline();
  for (const x of [17, 19, 21]) result.rect(x, 22, 1, 4, "gold", 4);
  return result.contact(8, 29, 5, 2);
}

function tent(ramp: Paint, cross: boolean): Surface {
  const result = cell();
  result.poly(corners("5,12 16,2 27,12 31,28 1,28"), ramp, (x, y) =>
    y < 12 ? (x < 16 ? 6 : 4) : x < 6 ? 5 : x > 25 ? 2 : 4,
  );
  result.rect(4, 12, 24, 1, ramp, 2);
  result
    .poly(corners("16,15 22,28 10,28"), "night", 1)
    .poly(corners("16,15 10,28 8,28 14,15"), ramp, 6)
    .outline();
  if (cross) result.rect(15, 5, 2, 6, "ruby", 3).rect(13, 7, 6, 2, "ruby", 3);
  return result.floorShadow(3, 28, 29, 3, 1);
}

function smallTent(): Surface {
  const result = cell();
  result.poly(corners("16,2 30,28 2,28"), "bone", (x) => (x < 14 ? 5 : 3));
  result.poly(corners("16,12 21,28 12,28"), "night", 1).rect(14, 5, 4, 4, "ruby", 3);
  return result.outline().contact(18, 28, 15, 3);
}

/** Cold ashes and an abandoned bed roll. */
function coldCamp(): Surface {
  const result = cell();
  result.ball(9, 22, 8, 5, "ash", (a, b) => (Math.hypot(a, b) < 0.6 ? 1 : 2));
  for (const [x, y] of corners("2,20 4,26 11,27 16,22 12,17 6,17")) result.ball(x, y, 2.5, 2, "stone", 4);
  result.line(5, 23, 13, 20, "asphalt", 3, 2);
  // The weave shows only from column 18 on, because both results are 4 to the left of it. In row
  // 8, column 20 gives 52 % 17 = 1 and level 4, while column 22 gives 54 % 17 = 3 and level 3.
  result.poly(corners("14,5 27,2 31,13 19,17"), "moss", (x, y) =>
    (x + y * 4) % 17 < 3 ? 4 : x < 18 ? 4 : 3,
  );
  result.poly(corners("14,5 18,4 21,16 19,17"), "cream", 3);
  return result.outline().contact(23, 16, 9, 2);
}

/** A camouflaged shelter of branches and leaves. */
function shelter(): Surface {
  const result = cell();
  result.poly(corners("2,28 11,5 25,3 31,27"), "leaf", (x, y) => ((x * 3 + y * 5) % 9 < 4 ? 3 : 2));
  result.poly(corners("8,28 13,13 20,13 24,28"), "night", 0);
  for (const ends of ["3,28 13,3", "29,28 22,2", "8,12 28,11"]) {
    // The cast only tells the compiler that there are two points. Nothing checks it at run time,
    // and a string with a single point would fail in this destructuring.
    const [[fromX, fromY], [toX, toY]] = corners(ends) as [[number, number], [number, number]];
    result.line(fromX, fromY, toX, toY, "wood", 4, 2);
  }
  result.outline();
  for (const [x, y] of corners("4,17 7,10 11,5 17,3 22,6 25,13 26,20 2,23 14,8 20,9"))
    result.stamp(x, y, [".454.", "45443", "3.32."], "leaf");
  return result.contact(17, 28, 14, 2);
}

/**
 * Paints one bag around its middle and leaves the outline to sandbags(), so that the whole pile is
 * outlined in one go.
 */
function bag(thing: Surface, x: number, y: number): void {
  thing.ball(x, y, 6, 3.8, "sand", (a, b) => (b < -0.4 ? 5 : b > 0.4 ? 2 : a > 0.5 ? 3 : 4));
  thing.line(x + 3, y - 2, x + 3, y + 2, "sand", 2);
}

function sandbags(): Surface {
  const result = cell();
  for (const [x, y] of corners("10,10 22,10 5,17 16,17 27,17 10,24 22,24 1,24 31,24")) bag(result, x, y);
  return result.outline().floorShadow(0, 28, 32, 3, 1);
}

/** Two crossed frames with a beam between them. */
function roadBlock(): Surface {
  const result = cell();
  for (const x of [2, 21]) result.line(x, 28, x + 8, 9, "wood", 4, 2).line(x + 8, 28, x, 9, "wood", 2, 2);
  result.rect(0, 12, 32, 7, "bone", (_, j) => [6, 5, 5, 4, 4, 3, 2][j]);
  // Null keeps the pale plank visible between the red stripes. Row 0 is red in columns 0 to 5 and
  // 12 to 17, and each lower row moves the stripes one column to the left. The list needs one
  // level for each of the seven rows.
  result.rect(0, 12, 32, 7, "ruby", (i, j) => ((i + j) % 12 < 6 ? [5, 4, 3, 3, 3, 2, 1][j] : null));
  return result.outline().contact(17, 28, 14, 2);
}

function litBarricade(): Surface {
  const result = cell();
  for (const x of [2, 24]) post(result, x, 8, 21, 5);
  // These pairs are not points: the first number is the row of the plank's left end, the second
  // how far its right end is lower. "17,-2" runs from row 17 to row 15.
  for (const [y, tilt] of corners("11,2 17,-2 23,1")) {
    // Here j is a row of the picture, not an offset, hence the comparison with y.
    result.poly(corners(`0,${y} 31,${y + tilt} 31,${y + tilt + 4} 0,${y + 4}`), "wood", (x, j) =>
      j < y + 1 ? 5 : x % 14 === 0 ? 1 : 3,
    );
  }
  result.outline();
  result
    .rect(13, 3, 7, 8, "gold", (i, j) => (i === 0 || i === 6 ? 2 : j < 2 ? 4 : 6))
    .rect(12, 1, 9, 2, "steel", 3)
    .rect(12, 11, 9, 2, "steel", 2);
  return result.floorShadow(1, 28, 30, 3, 1);
}

function fallenBeams(): Surface {
  const result = cell();
  result.poly(corners("0,23 25,2 30,7 5,29"), "wood", (x, y) => (x + y < 27 ? 5 : x + y < 31 ? 3 : 2));
  result.poly(corners("3,6 9,2 31,23 26,28"), "oak", (x, y) => (x - y > 4 ? 5 : x - y > -1 ? 4 : 2));
  result.outline();
  for (const [x, y] of corners("8,20 22,8 12,9 24,21")) result.put(x, y, "steel", 6);
  return result.contact(17, 27, 14, 3);
}

function burnedWood(): Surface {
  const result = cell();
  for (const [y, left, right] of [
    [10, 5, 27],
    [17, 1, 24],
    [23, 7, 31],
  ] as const) {
    // There is one level for each of the six rows. Cracks of level 0 repeat every seven columns
    // and slant: columns 0, 7 and 14 in the first row, 6 and 13 in the next.
    result.rect(left, y, right - left, 6, "asphalt", (i, j) =>
      (i + j) % 7 === 0 ? 0 : [5, 4, 3, 2, 1, 0][j],
    );
    result.ball(right, y + 3, 2.5, 3, "ash", (a, b) => (a + b < 0 ? 5 : 3));
  }
  result.outline();
  for (const [x, y] of corners("9,13 17,20 22,12 13,26 5,19 25,25"))
    result.stamp(x, y, ["353", ".4."], "fire");
  return result.contact(17, 29, 14, 2);
}

function abandonedStall(): Surface {
  const stall = market.stall(96, "moss", () => {});
  for (const [left, width, top] of [
    [18, 16, 14],
    [60, 14, 22],
    [78, 18, 8],
  ] as const) {
    // Clears each hole from a ragged upper edge down to row 39. Since (x * 7) % 6 equals x % 6,
    // the edge is a sawtooth: with top 14, column 18 starts at row 14, column 23 at row 19, and
    // column 24 at row 14 again. The outline must follow, so that it is made from the torn shape.
    for (let x = left; x < left + width; x++)
      for (let y = top + ((x * 7) % 6); y < 40; y++) stall.clear(x, y);
  }
  return stall.outline();
}

/**
 * Drawings made in a cell() are listed directly, and those that come from larger objects are
 * wrapped in small(). Some names share one drawing, so a change to it shows under each of them.
 */
export const CAMPS: SmallThings = {
  Campfire: campfire,
  Brazier: small(village.brazier),
  "Ceremonial Brazier": small(village.brazier),
  "Wall Torch": () => {
    const result = cell().blit(fires.torch(0), 0, -8);
    return face(result, 10, 26, 12, 3, "steel", 2);
  },
  "Arena Torch": standingTorch,
  Lantern: () => lantern("gold"),
  "Street Lamp": small(street.lamp),
  "Community Lantern": paperLantern,
  "Emergency Tent": smallTent,
  "Aid Tent": () => tent("bone", true),
  "Abandoned Camp": coldCamp,
  "Abandoned Stall": small(abandonedStall),
  "Hidden Forest Shelter": shelter,
  Barricade: small(boundaries.barricade),
  "Community Defense Barricade": small(boundaries.barricade),
  "Barricade with Lantern": litBarricade,
  "Road Block": roadBlock,
  "Defense Sandbags": sandbags,
  "Collapsed Beam": fallenBeams,
  "Burned Wood": burnedWood,
  "Fallen Log": small(cover.fallenLog),
};
