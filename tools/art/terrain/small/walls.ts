/*
 * Draws walls, doors, roofs, fences, cliffs and bridges, and lists them in WALLS by tile name.
 * Whole surfaces such as plasterWall() and roofTile() serve as the ground for damaged versions,
 * which paint holes and broken parts over them. Some functions return a finished surface and
 * others return a function that draws one, so the table wraps the first kind and calls the second
 * kind directly. Large arches and gates are reduced with small(), while pieces of long fences are
 * cut out at full size.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { planks } from "../materials";
import * as boundaries from "../objects/boundaries";
import { beam, door, shingle, stones, window } from "../objects/facade";
import * as street from "../objects/street";
import { scatter } from "../scatter";
import type { Surface } from "../surface";
import { TILE } from "../tile-size";
import { cell, type Draw, face, post, rail, type SmallThings, small } from "./small-thing";

export const wallPiece =
  (ramp: Paint, seed = 1): Draw =>
  () => {
    const result = cell();
    stones(result, 0, 0, TILE, TILE, ramp, seed);
    // The top 4 rows become a ledge that gets darker downward and ends in a dark line. The list
    // needs one level for each row of this strip.
    return result.rect(0, 0, TILE, 4, ramp, (_, j) => [6, 5, 4, 1][j]);
  };

/** Rows of stones that continue in the tiles above and below. */
const laidWall =
  (ramp: Paint): Draw =>
  () => {
    const result = cell();
    // Stones of 16 by 8 fit a cell of 32 pixels a whole number of times, so the joints can meet
    // those of the next tile.
    stones(result, 0, 0, TILE, TILE, ramp, 1, { width: 16, height: 8 });
    return result;
  };

/**
 * The seams between the boards are tested first, so the darker upright line at column 30 is broken
 * by them.
 */
export const timberWall = (): Surface =>
  cell().rect(0, 0, TILE, TILE, "wood", (i, j) =>
    j % 8 === 7 ? 1 : j % 8 === 0 ? 5 : i % 31 === 30 ? 2 : 3,
  );

/** Plaster. Some variants show a timber beam. */
export function plasterWall(number: number): Surface {
  const result = cell().rect(0, 0, TILE, TILE, "plaster", 4);
  // The number selects the pattern of patches as well as the beam below. On the base level 4,
  // about half the patches are meant to be darker and the rest lighter, depending on r.
  for (const { x, y, r } of scatter(24, 26, 11, number, { wrap: false })) {
    result.stamp(x + 2, y + 2, r < 0.5 ? ["3333.", ".333"] : ["555", ".555"], "plaster");
  }
  // Of four successive numbers, one gets a beam across the top, one an upright beam and two stay
  // bare. The window tiles use 0 and so have no beam behind the glass.
  if (number % 4 === 1) beam(result, 0, 0, TILE, 5);
  if (number % 4 === 3) beam(result, 13, 0, 6, TILE);
  return result;
}

export const roofTile = (ramp: Paint, seed = 1): Surface =>
  cell().rect(0, 0, TILE, TILE, ramp, (i, j) => shingle(i, j, 3, seed));

/** Layered rock that recedes toward the top. */
function cliff(top: boolean): Surface {
  const result = cell();
  const heights = [0, 6, 11, 17, 22, 27];
  result.rect(0, 0, TILE, TILE, "clay", (i, j) => {
    const wave = Math.round(1.5 * Math.sin((i / TILE) * 2 * Math.PI) + Math.sin((i / 16) * 2 * Math.PI));
    // Finds the lowest layer that starts at or above this pixel. With no wave, j 12 belongs to the
    // layer that starts at 11 and is its second row, so it gets the light edge. If the wave lifts
    // the position above the first layer, the index is -1 and the start falls back to 0.
    const row = heights.findLastIndex((height) => height <= j + wave);
    const inRow = j + wave - (heights[row] ?? 0);
    // Each layer moves its upright cracks by 11 pixels, so they do not form one line down the
    // cliff. A crack leaves out the light edge of its layer.
    const joint = (i + row * 11) % 16;
    if (inRow === 0 || (joint === 0 && inRow > 1)) return 0;
    if (inRow === 1) return 5;
    return joint === 1 ? 4 : joint > 12 ? 2 : row % 2 ? 3 : 2 + (joint < 8 ? 1 : 0);
  });
  if (!top) return result;
  return result.rect(0, 0, TILE, 12, "turf", (i, j) => {
    // The blades end between row 7 and row 10, inside the 12 rows of the rectangle. Below them
    // null keeps the rock that is already there.
    const blade = 7 + ((i * 5) % 4);
    return j > blade ? null : j === blade ? 1 : j === blade - 1 ? 2 : j > 4 ? 4 : 3;
  });
}

function caveEntrance(): Surface {
  const result = cliff(false);
  result.ball(16, 19, 13, 16, "clay", (a, b) => (a + b < -0.4 ? 5 : 1));
  // The ball makes the round top of the opening and the rectangle its straight sides. Both are
  // smaller than the clay ball before them, which remains as a rim.
  result
    .ball(16, 20, 10, 14, "night", (_, b) => (b > 0.3 ? 1 : 0))
    .rect(6, 20, 20, 12, "night", (_, j) => (j > 8 ? 2 : 0));
  for (const [x, y] of corners("5,28 23,29 9,30")) result.ball(x + 1, y, 2.5, 2, "clay", 4);
  return result;
}

function openDoor(): Surface {
  const result = cell();
  face(result, 2, 0, 28, TILE, "wood", 2).rect(6, 4, 20, 28, "night", 0);
  // The shadow on the floor grows by one pixel per row, from 6 pixels wide at the back to 11 at
  // the front. The door leaf is painted over its left part.
  result.rect(6, 26, 20, 6, "wood", (i, j) => (i > 5 + j ? 2 : 1));
  // The open door, on the left.
  result.poly(corners("6,4 11,7 11,32 6,32"), "wood", (x) => (x < 7 ? 5 : x < 10 ? 3 : 1));
  return result.rect(9, 19, 1, 2, "gold", 5);
}

function boardDoor(ramp: Paint, bands: Paint): Surface {
  const result = cell();
  face(result, 2, 0, 28, TILE, ramp, 2);
  // Four boards of 5 pixels, with a light left edge and a dark gap on the right.
  result.rect(6, 3, 20, 29, ramp, (i) => (i % 5 === 4 ? 1 : i % 5 === 0 ? 5 : 4));
  for (const y of [8, 24]) rail(result, 6, y, 20, 3, bands);
  return result.stamp(22, 16, ["54", "32", "2."], "gold");
}

function ironDoor(): Surface {
  const result = cell();
  stones(result, 0, 0, TILE, TILE, "stone", 5);
  face(result, 4, 2, 24, 30, "steel", 2);
  for (const y of [6, 16, 26]) {
    rail(result, 4, y, 24, 3, "steel");
    for (const x of [6, 12, 18, 25]) result.put(x, y, "steel", 6);
  }
  // The hatch lies between the bands at y 6 and 16. Its bars are painted after the dark opening,
  // or they would vanish in it.
  result.rect(11, 10, 10, 4, "night", 0);
  for (const x of [13, 16, 19]) result.rect(x, 10, 1, 4, "steel", 4);
  return result.stamp(22, 20, ["54", "43", "32"], "gold");
}

function mausoleumDoor(): Surface {
  const result = cell();
  stones(result, 0, 0, TILE, TILE, "slab", 5);
  // An arch is a ball with a rectangle that starts at the height of its centre and is as wide as
  // the ball. The next line repeats this at a smaller size for the opening.
  result.ball(16, 13, 13, 12, "stone", 4).rect(3, 13, 26, 19, "stone", (i) => (i < 2 ? 6 : i > 23 ? 2 : 4));
  result.ball(16, 14, 10, 10, "steel", 1).rect(6, 14, 20, 18, "steel", 1);
  // The outer bars start lower because the arch is lower there: about y 10 at x 7, but about y 5
  // at x 11.
  for (let x = 7; x < 26; x += 4)
    result.rect(x, x === 7 || x === 23 ? 10 : 5, 2, 27, "steel", (i) => (i ? 2 : 4));
  rail(result, 6, 18, 20, 3, "steel");
  return result.stamp(14, 16, ["4554", "5..4", "4..3", ".33."], "gold");
}

function portcullis(): Surface {
  const result = cell();
  for (let x = 2; x < 30; x += 6) {
    post(result, x, 0, 27, 3, "steel");
    result.stamp(x, 27, ["432", ".3."], "steel");
  }
  // The crossbars come after the upright bars and so pass in front of them. They span the full
  // cell, which lets them continue in a neighbouring gate.
  for (const y of [4, 12, 20]) rail(result, 0, y, TILE, 3, "steel");
  return result.outline().floorShadow(1, 29, 30, 3);
}

function ironFence(): Surface {
  const result = cell();
  for (let x = 1; x < TILE; x += 5) {
    post(result, x, 7, 21, 2, "steel");
    result.stamp(x - 1, 4, [".5..", "5432", ".43."], "steel");
  }
  for (const y of [11, 23]) rail(result, 0, y, TILE, 2, "steel");
  return result.outline().floorShadow(0, 28, TILE, 3, 1);
}

function brokenFence(): Surface {
  const result = cell();
  post(result, 5, 8, 21, 6);
  rail(result, 0, 12, 15, 4);
  result.poly(corners("14,12 18,13 15,16 14,16"), "wood", 3).rect(0, 20, 9, 4, "wood", (_, j) => 5 - j);
  // The other post, on the ground.
  result.poly(corners("13,27 29,21 31,25 15,31"), "wood", (x, y) => (x + y * 2.4 < 79 ? 5 : 3));
  return result.outline().stamp(2, 26, ["4..5", ".44.", "2121"], "turf").contact(12, 29, 10, 2);
}

function damagedRoof(): Surface {
  const result = roofTile("slab", 4);
  result.poly(corners("7,8 15,5 20,10 27,11 25,20 17,24 9,20"), "night", 0);
  // The rafters are painted after the hole, so they show inside it.
  for (const x of [10, 18]) result.line(x, 7, x + 2, 22, "oak", 4, 2);
  result.line(8, 14, 26, 15, "oak", 3, 2);
  return result;
}

function brokenWindow(): Surface {
  const result = plasterWall(0);
  // The same position and size as in the Window tile. Change both together, or the broken window
  // will no longer match the whole one.
  window(result, 7, 6, { width: 18, height: 19, shutter: null });
  for (const hole of ["9,8 15,8 13,14 10,12", "17,15 23,17 23,24 18,23"])
    result.poly(corners(hole), "night", 0);
  result.line(3, 14, 6, 20, "plaster", 1).line(6, 20, 4, 27, "plaster", 1).line(27, 3, 29, 9, "plaster", 1);
  return result;
}

function damagedDoor(): Surface {
  const result = boardDoor("oak", "rust");
  // The holes come after the bands and cut through them. The plank on the next line is painted
  // last, because it is nailed across the damage.
  result
    .poly(corners("12,3 17,3 18,13 15,17 13,10"), "night", 0)
    .poly(corners("20,21 26,24 26,32 19,32"), "night", 0);
  return result.line(8, 12, 22, 19, "wood", 5, 2).line(8, 14, 22, 21, "wood", 2);
}

function collapsedArch(): Surface {
  const result = boundaries.stoneArch();
  for (let y = 0; y < 128; y++) {
    for (let x = 0; x < 128; x++) {
      // The break is a wavy line that moves left further down, from x 70 at the top to about 55 at
      // y 100. What lies to its right is cleared, except for a stump beyond x 88 and below about y
      // 86. So (100, 50) goes and (100, 100) stays.
      const broken = 70 + 5 * Math.sin(y / 3) - y * 0.2;
      if (x > broken && !(x > 88 && y > 86 + 3 * Math.sin(x / 2))) result.clear(x, y);
    }
  }
  for (const [x, y] of corners("56,104 70,100 76,110")) face(result, x, y, 14, 10, "stone", 4);
  // The contour is drawn after the clearing and the rubble, so it follows the new edges. All of
  // this uses the large size of the arch and must happen before small().
  return result.outline();
}

function mausoleumWall(): Surface {
  // The second pair of brackets runs the function that wallPiece() returns. The rail that follows
  // is 6 rows high and hides the ledge of 4 rows.
  const result = wallPiece("slab", 7)();
  rail(result, 0, 0, TILE, 6, "stone");
  for (const x of [0, 26]) post(result, x, 6, 26, 6, "stone");
  return result.stamp(13, 14, [".111.", "1...1", "1.1.1", "1...1", ".111.", "..1..", "..1.."], "slab");
}

/** Round logs side by side, held by a rail on each side. */
function logBridge(): Surface {
  const result = cell();
  for (let x = 0; x < TILE; x += 8) {
    // The list has one level for each of the 8 columns of a log, which makes it look round. Its
    // length must match the width of the log.
    result.rect(x, 2, 8, 28, "bark", (i, j) => (j === 0 || j === 27 ? 1 : [3, 5, 4, 4, 3, 3, 2, 0][i]!));
    // The marks in the bark start 2 pixels lower on each log, so they do not form a row.
    result.line(x + 3, 8 + x / 4, x + 3, 14 + x / 4, "bark", 2);
  }
  for (const y of [0, 26]) rail(result, 0, y, TILE, 5, "wood");
  return result;
}

/**
 * This table is built when the module loads. Calls such as laidWall("stone") run at that moment
 * but return a function, so no wall is painted yet.
 */
export const WALLS: SmallThings = {
  "Small Bridge": logBridge,
  "Stone Wall": laidWall("stone"),
  "Brick Wall": laidWall("rust"),
  "Plaster Wall": () => plasterWall(3),
  "Wood Wall": timberWall,
  "Cliff Face": () => cliff(false),
  "Cliff Top": () => cliff(true),
  "Cave Entrance": caveEntrance,
  Window: () => {
    const result = plasterWall(0);
    window(result, 7, 6, { width: 18, height: 19, shutter: null });
    return result;
  },
  "Closed Door": () => {
    const result = cell();
    door(result, 4, 3, { width: 24, height: 29 });
    return result;
  },
  "Open Door": openDoor,
  "Interior Door": () => boardDoor("oak", "steel"),
  "Iron Door": ironDoor,
  "Mausoleum Door": mausoleumDoor,
  "Mausoleum Wall": mausoleumWall,
  "Mausoleum Roof": () => roofTile("slab"),
  Chimney: () => {
    const result = cell();
    stones(result, 5, 6, 22, 25, "stone", 3);
    rail(result, 3, 3, 26, 6, "stone");
    // The dark opening lies within the cap and must be painted after it.
    return result.rect(9, 4, 14, 2, "night", 0).outline();
  },
  "Fence Horizontal": () => boundaries.fenceRun().crop(32, 0, TILE, TILE),
  "Village Fence": () => boundaries.fenceRun().crop(32, 0, TILE, TILE),
  "Fence Vertical": () => street.fenceAhead().crop(0, 8, TILE, TILE),
  "Fence Gate": small(boundaries.farmGate),
  "Iron Fence": ironFence,
  "Iron Gate": small(boundaries.ironGate),
  Gate: portcullis,
  "Broken Fence": brokenFence,
  "Broken Wall": small(boundaries.brokenWall),
  "Ruined Wall": small(boundaries.brokenWall),
  "Damaged Roof": damagedRoof,
  "Broken Window": brokenWindow,
  "Damaged Door": damagedDoor,
  "Collapsed Arch": small(collapsedArch),
  Arch: small(boundaries.stoneArch),
  "Foreground Arch": small(boundaries.stoneArch),
  "Wood Bridge": () => {
    const result = planks("wood", 3).crop(0, 0, TILE, TILE);
    // The rails cover rows 0 to 3 and 28 to 31, over the ends of the planks.
    for (const y of [0, 28]) rail(result, 0, y, TILE, 4);
    return result;
  },
};
