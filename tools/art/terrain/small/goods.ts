/*
 * Draws containers, goods, carts and tools as small pictures and lists them by name in GOODS. The
 * helpers keg(), chestOf(), sack() and wheel() paint onto a picture that they are given and leave
 * the outline and shadow to the caller, so one drawing can combine several of them. What is
 * painted later lies in front, which is why groups are built from the back to the front. Marks and
 * small details usually follow outline(), and the shadow comes last.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import * as containers from "../objects/containers";
import * as market from "../objects/market";
import * as practice from "../objects/practice";
import * as rooms from "../objects/rooms";
import { box, drum } from "../objects/shapes";
import * as street from "../objects/street";
import type { Surface } from "../surface";
import { cell, post, rail, type SmallThings, small } from "./small-thing";

/** Supplies, goods and tools of a village. */

function keg(thing: Surface, middle: number, top: number, radius = 6, ramp: Paint = "wood"): void {
  // The middle and top give the center of the lid, not a corner. Both hoops are one pixel wider
  // than the radius on each side, and the lid is painted last over the upper end of the drum.
  drum(thing, middle, top, radius, 11, 2, ramp, 1.5);
  for (const y of [top + 3, top + 9])
    thing.rect(middle - radius - 1, y, radius * 2 + 2, 2, "steel", (i, j) => (j ? 1 : i < radius ? 4 : 2));
  thing.ball(middle, top, radius, 2.5, ramp, (_, b) => (b > 0.2 ? 5 : 4));
}

function barrels(): Surface {
  const result = cell();
  keg(result, 9, 4);
  keg(result, 23, 6);
  // The largest barrel stands in front, so it must come after the other two.
  keg(result, 15, 15, 7);
  return result.outline().contact(18, 29, 13, 3);
}

function chestOf(
  thing: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  ramp: Paint = "wood",
): void {
  // The top of the box is 4 rows deep, so the front starts at y + 4. The corner strips use the
  // same offset and the same height, and they must change together with the box.
  box(thing, x, y, width, 4, height, ramp, { across: 4 });
  for (const side of [x, x + width - 2]) thing.rect(side, y + 4, 2, height, ramp, (i) => (i ? 2 : 5));
}

function crates(mark?: readonly string[]): Surface {
  const result = cell();
  chestOf(result, 9, 1, 14, 9, "rust");
  chestOf(result, 1, 13, 15, 12);
  chestOf(result, 16, 14, 15, 11);
  result.outline();
  // One mark for the front of each crate. The points are tied to the crate positions above: the
  // crate at 9,1 has its front from row 5 on and gets its mark at 13,6.
  if (mark) for (const [x, y] of corners("5,19 20,19 13,6")) result.stamp(x, y, mark, "ruby");
  return result.floorShadow(2, 29, 29, 3, 1);
}

function sack(thing: Surface, x: number, y: number): void {
  thing.ball(x, y, 7, 7, "sand", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.6 ? 2 : 4));
  // The neck narrows from 7 pixels at the top to 3 near the body, and the cord in the next line
  // sits at the narrow end.
  thing.poly(corners(`${x - 3},${y - 10} ${x + 3},${y - 10} ${x + 1},${y - 6} ${x - 1},${y - 6}`), "sand", 5);
  thing.rect(x - 2, y - 7, 4, 2, "rust", 3);
}

function sacks(): Surface {
  const result = cell();
  sack(result, 16, 12);
  sack(result, 9, 21);
  sack(result, 23, 21);
  return result.outline().contact(17, 28, 14, 3);
}

function grainBin(): Surface {
  const result = cell();
  sack(result, 25, 20);
  drum(result, 12, 13, 11, 12, 3, "wood", 1);
  // The grain is a smaller ball, one row higher than the rim, so a ring of wood stays visible
  // around the heap.
  result
    .ball(12, 13, 11, 4, "wood", 5)
    .ball(12, 12, 9, 3.5, "wheat", (a, b) => (a + b < -0.3 ? 6 : b > 0.3 ? 3 : 5));
  result.line(14, 11, 21, 3, "oak", 4, 2).outline();
  for (const [x, y] of corners("7,11 11,13 15,12 9,14")) result.put(x, y, "wheat", 2);
  return result.contact(17, 28, 15, 3);
}

function firewood(): Surface {
  const result = cell();
  for (const [x, y] of corners("6,25 16,25 26,25 11,17 21,17 16,9")) {
    result.ball(x, y, 5, 4.5, "wood", (a, b) => (a + b < -0.7 ? 5 : 2));
    // Year rings come from the distance to the middle in quarters: at 0.25 it rounds to 1 and
    // gives level 3, at 0.5 it rounds to 2 and gives level 4. The slightly larger ball before it
    // remains as bark.
    result.ball(x, y, 3.7, 3.3, "bone", (a, b) => (Math.round(Math.hypot(a, b) * 4) % 2 ? 3 : 4));
  }
  return result.outline({ lit: 2, dark: 0 }).contact(17, 29, 15, 2);
}

function wheel(thing: Surface, x: number, y: number, radius: number): void {
  // The inside stays unpainted, so whatever is behind the wheel shows between the spokes.
  thing.ball(x, y, radius, radius, "oak", (a, b) => (Math.hypot(a, b) > 0.72 ? (a + b < 0 ? 5 : 2) : null));
  // Each direction becomes a line through the hub, so four of them make eight spokes. The 0.7
  // keeps the diagonal ones about as long as the others, and radius - 2 ends them at the inside of
  // the rim.
  for (const [dx, dy] of [
    [1, 0],
    [0, 1],
    [0.7, 0.7],
    [0.7, -0.7],
  ] as const) {
    thing.line(
      x - dx * (radius - 2),
      y - dy * (radius - 2),
      x + dx * (radius - 2),
      y + dy * (radius - 2),
      "oak",
      3,
    );
  }
  thing.rect(x - 1, y - 1, 2, 2, "steel", 5);
}

function cart(broken: boolean): Surface {
  const result = cell();
  if (broken) {
    result.poly(corners("2,12 25,6 27,15 5,23"), "wood", (x, y) =>
      (x + y * 3) % 13 < 2 ? 1 : y < 12 ? 4 : 3,
    );
    result.poly(corners("24,8 31,3 31,6 25,12"), "wood", 3).outline();
    wheel(result, 8, 23, 6.5);
    result.ball(25, 26, 6, 3.5, "oak", (a, b) => (Math.hypot(a, b) > 0.6 && a < 0.5 ? 4 : null));
    return result.contact(17, 29, 13, 2);
  }
  box(result, 1, 6, 24, 6, 10, "wood", { across: 5 });
  result.rect(3, 5, 20, 5, "straw", (i, j) => ((i * 3 + j * 5) % 7 < 3 ? 5 : 4));
  result.line(24, 14, 31, 18, "wood", 4, 2).outline();
  // The wheel follows outline() here as in the broken cart, so its thin spokes and the gaps
  // between them get no extra edges.
  wheel(result, 12, 22, 7);
  return result.contact(15, 29, 12, 2);
}

/** A section of an awning without its stall. Several sections side by side form a longer awning. */
function awning(): Surface {
  const result = cell();
  for (let y = 4; y < 28; y++) {
    // The list tells how many rows below row 22 each column of a scallop reaches: column 0 ends in
    // row 22, column 3 in row 27. The pattern is 8 columns wide, so four scallops fill the 32
    // columns exactly and the next section continues them.
    result.rect(0, y, 32, 1, "red", (i) => {
      const scallop = y - 22 > [0, 2, 4, 5, 5, 4, 2, 0][i % 8]!;
      return scallop ? null : y < 6 ? 5 : y > 21 ? 2 : 4;
    });
    // Pale stripes cover every second scallop. They test solid() to follow the curved edge, so the
    // red must be painted first in the same row.
    result.rect(0, y, 32, 1, "bone", (i) =>
      i % 16 < 8 && result.solid(i, y) ? (y < 6 ? 6 : y > 21 ? 3 : 5) : null,
    );
  }
  return result.floorShadow(0, 28, 32, 4, 2);
}

function hay(): Surface {
  const result = cell();
  box(result, 1, 5, 30, 9, 15, "wheat", { base: 4 });
  // The multiplications scatter the straws without any randomness, so the bale looks the same each
  // time. Straw 5 starts at 3,19, because 55 % 27 is 1 and 35 % 22 is 13, and it falls by one row.
  // The remainders also keep each straw within columns 2 to 31.
  for (let index = 0; index < 34; index++) {
    const [x, y] = [2 + ((index * 11) % 27), 6 + ((index * 7) % 22)];
    result.line(x, y, x + 3, y + (index % 3) - 1, "wheat", index % 2 ? 3 : 6);
  }
  // The 9 matches the depth of the top in the box above: the straps have one level on the top and
  // turn darker, with a shaded side, on the front.
  for (const x of [8, 21]) result.rect(x, 5, 2, 24, "rust", (i, j) => (j < 9 ? 4 : 3 - i));
  return result.outline().floorShadow(2, 29, 30, 3, 1);
}

/** Tools that lean together, handles down. */
function farmTools(): Surface {
  const result = cell();
  // The pairs hold a column and the top row of a handle. Subtracting the top from 29 lets the
  // handles end in the same row whatever their length.
  for (const [x, top] of corners("5,6 14,8 23,3")) result.rect(x, top, 3, 29 - top, "wood", (i) => 5 - i * 2);
  for (const x of [1, 5, 9]) result.rect(x, 0, 2, 8, "steel", (i) => (i ? 3 : 6));
  rail(result, 1, 7, 10, 2, "steel");
  rail(result, 11, 6, 9, 3, "steel");
  for (const x of [11, 14, 17]) result.rect(x, 9, 2, 3, "steel", 3);
  result.poly(corners("23,1 29,2 31,7 31,14 28,8 23,5"), "steel", (x, y) => (x - y > 22 ? 6 : 4));
  // This bar is painted after the tools and so holds them from the front.
  rail(result, 1, 20, 29, 3, "oak");
  return result.outline().contact(17, 29, 13, 2);
}

function gardenTools(): Surface {
  const result = cell();
  result
    .line(27, 28, 24, 3, "wood", 4, 2)
    .poly(corners("20,2 28,2 28,9 24,12 20,9"), "steel", (x) => (x < 23 ? 6 : 3));
  drum(result, 11, 15, 7, 10, 2, "leaf", 0.5);
  result.ball(11, 15, 7, 2.5, "leaf", 5).ball(11, 15, 5, 1.5, "water", 4);
  result.line(4, 24, 0, 14, "leaf", 4, 2).rect(0, 12, 4, 2, "steel", 5);
  result.ball(11, 11, 6, 6, "leaf", (a, b) => (Math.hypot(a, b) > 0.7 && b < 0 ? 4 : null));
  return result.outline().contact(16, 28, 14, 2);
}

function anvil(): Surface {
  const result = cell();
  drum(result, 15, 20, 8, 7, 2, "wood");
  result.poly(corners("1,9 26,9 30,11 24,15 20,17 21,21 9,21 10,17 5,14"), "steel", (_, y) =>
    y < 11 ? 6 : y < 15 ? 4 : 2,
  );
  result
    .line(18, 8, 27, 1, "wood", 4, 2)
    .rect(13, 4, 8, 5, "asphalt", (i, j) => (i === 0 || j === 0 ? 6 : 4));
  return result.outline().contact(17, 29, 11, 2);
}

function weaponStand(): Surface {
  const result = cell();
  for (const [x, top, ramp] of [
    [8, 2, "steel"],
    [14, 0, "steel"],
    [20, 1, "gold"],
    [25, 4, "steel"],
  ] as const) {
    // Each weapon has its tip at x + 1, and the blade is light to the left of it and dark to the
    // right. The callback calls its column px because it still needs the x of the weapon.
    result
      .line(x, 20, x, top + 5, "wood", 4, 2)
      .poly(corners(`${x - 2},${top + 7} ${x + 1},${top} ${x + 4},${top + 7}`), ramp, (px) =>
        px < x + 1 ? 6 : 3,
      );
  }
  // The barrel comes after the weapons and hides the lower ends of their shafts, which reach down
  // to row 20.
  keg(result, 16, 17, 11, "oak");
  return result.outline().contact(18, 30, 12, 2);
}

function lever(): Surface {
  const result = cell();
  box(result, 6, 18, 20, 5, 6, "stone", { base: 3 });
  // A second, darker and thinner line two columns to the right gives the handle its shaded side.
  result.rect(10, 19, 12, 3, "night", 0).line(15, 20, 23, 6, "steel", 5, 2).line(17, 20, 25, 6, "steel", 2);
  result.ball(24, 5, 3.5, 3.5, "ruby", (a, b) => (a + b < -0.4 ? 5 : 3));
  return result.outline().contact(18, 28, 11, 3);
}

function pamphlets(): Surface {
  const result = cell();
  for (const [x, y, height] of [
    [3, 12, 12],
    [17, 17, 8],
  ] as const) {
    // Each sheet is one row high, so the height is also the number of sheets. Every third one
    // sticks out by a pixel, and the levels alternate to keep them apart.
    for (let sheet = 0; sheet < height; sheet++)
      result.rect(x + (sheet % 3 === 1 ? 1 : 0), y + sheet, 13, 1, "bone", sheet % 2 ? 3 : 5);
    result
      .rect(x, y - 5, 13, 6, "bone", 6)
      .rect(x + 2, y - 4, 9, 1, "ruby", 3)
      .rect(x + 2, y - 2, 6, 1, "bone", 2);
  }
  return result.outline({ lit: 2, dark: 1 }).contact(17, 26, 14, 2);
}

function bookPile(): Surface {
  const result = cell();
  // Each book is 5 rows high and the rows differ by 5, so the books rest on each other without
  // gaps. Another book has to keep this step.
  for (const [x, y, width, ramp] of [
    [4, 22, 24, "red"],
    [6, 17, 20, "leaf"],
    [3, 12, 22, "blue"],
    [8, 7, 18, "gold"],
  ] as const) {
    result.rect(x, y, width, 5, ramp, (i, j) => (j === 0 ? 5 : i === 0 ? 4 : j === 4 ? 1 : 3));
    result
      .rect(x + width - 5, y + 1, 4, 3, "bone", (_, j) => (j === 1 ? 3 : 5))
      .rect(x + 4, y + 1, 2, 3, "gold", 5);
  }
  return result.outline().contact(17, 28, 13, 2);
}

function firstAid(): Surface {
  const result = cell();
  box(result, 2, 10, 28, 6, 13, "plaster", { base: 4 });
  // The red cross is painted after outline() and therefore meets the pale box directly. Its place
  // depends on the front, which begins at row 16.
  result.outline().rect(14, 18, 4, 10, "ruby", 3).rect(11, 21, 10, 4, "ruby", 3);
  result
    .stamp(5, 5, [".44.", ".44.", "5554", "5443", "4432"], "cyan")
    .stamp(11, 6, [".44.", "5554", "5443", "4432"], "ruby");
  return result
    .rect(18, 7, 9, 5, "bone", (i, j) => (i === 0 || j === 0 ? 6 : i % 3 === 2 ? 2 : 4))
    .floorShadow(3, 29, 28, 3, 1);
}

/** Supplies for a long stay below ground: jars, a blanket and a chest. */
function refugeStores(): Surface {
  const result = cell();
  chestOf(result, 2, 6, 17, 9, "oak");
  for (const [x, ramp] of [
    [21, "ruby"],
    [26, "gold"],
  ] as const) {
    result.rect(x, 9, 5, 9, ramp, (i, j) => (j < 2 ? 5 : i === 0 ? 5 : 3)).rect(x, 7, 5, 2, "steel", 4);
  }
  result.rect(4, 20, 24, 8, "leaf", (i, j) => (j < 2 ? 5 : j > 5 ? 2 : i % 8 < 2 ? 2 : 3));
  // Rings of alternating levels, taken from the rounded distance to the middle, show the end of
  // the rolled blanket.
  result.ball(28, 24, 3, 4, "leaf", (a, b) => (Math.round(Math.hypot(a, b) * 3) % 2 ? 2 : 5));
  for (const x of [9, 20]) result.rect(x, 20, 2, 8, "rust", 3);
  return result.outline().floorShadow(4, 28, 27, 3, 1);
}

function hiddenCache(): Surface {
  const result = cell();
  chestOf(result, 4, 9, 24, 13);
  // Two sets of diagonals, four pixels apart, cross to form a net. At 10,10 the sum 20 is a
  // multiple of 4 and gives the dark level 2, while 11,10 matches neither test. Adding 40 keeps
  // the difference positive and, as a multiple of 4, does not move the lines.
  result.poly(corners("1,20 5,8 15,5 27,8 31,19 24,17 18,21 11,17 6,21"), "leaf", (x, y) =>
    (x + y) % 4 === 0 || (x - y + 40) % 4 === 0 ? 2 : y < 10 ? 4 : 3,
  );
  result.outline();
  // The leaves are stamped after outline() so that they break up the edge of the net.
  for (const [x, y] of corners("6,6 15,3 24,7 2,15 27,14")) result.stamp(x, y, [".54.", "4432"], "leaf");
  return result.floorShadow(5, 26, 24, 3, 1);
}

function bell(): Surface {
  const result = cell();
  for (const x of [3, 25]) post(result, x, 2, 28);
  rail(result, 1, 2, 30, 4);
  result.poly(corners("12,8 20,8 24,22 8,22"), "gold", (x) => (x < 13 ? 5 : x < 19 ? 4 : 2));
  return result.ball(16, 23, 2, 2, "steel", 2).outline().contact(17, 30, 13, 1);
}

function chain(): Surface {
  const result = cell();
  // Each link is 5 rows high and starts 6 rows below the previous one, so the last of the five
  // ends in row 28. The dots keep the middle of a link open.
  for (let y = 0; y < 30; y += 6) result.stamp(13, y, [".55.", "5..3", "4..2", "4..2", ".32."], "steel");
  return result;
}

export const GOODS: SmallThings = {
  Barrels: barrels,
  // The arrow function makes sure that no argument of a caller ends up as the mark.
  Crates: () => crates(),
  "Co-op Storage Crates": () => crates(["..3..", "33333", ".333.", ".3.3."]),
  "Supply Crate": small(() => containers.crate()),
  Sacks: sacks,
  "Grain Storage": grainBin,
  "Hay Bale": hay,
  Firewood: firewood,
  "Wood Cart": () => cart(false),
  "Broken Cart": () => cart(true),
  "Market Stall": small(market.rationsStall),
  "Co-op Market Stall": small(market.produceStall),
  "Cloth Awning": awning,
  "Village Well": small(street.well),
  "Printed Pamphlets": pamphlets,
  "Community Books": bookPile,
  "First-aid Supply Station": firstAid,
  "Underground Refuge Supplies": refugeStores,
  "Partisan Supply Cache": hiddenCache,
  "Weapon Rack": small(practice.weaponRack),
  "Community Armory Rack": small(practice.weaponRack),
  "Militia Weapon Stand": weaponStand,
  "Militia Training Dummy": small(practice.trainingDummy),
  "Tool Rack": small(practice.toolRack),
  "Agricultural Tools": farmTools,
  "Communal Garden Tools": gardenTools,
  "Repair Anvil": anvil,
  "Smithy Repair Station": small(rooms.forgeHearth),
  "Alarm Bell Post": bell,
  Lever: lever,
  Chain: chain,
};
