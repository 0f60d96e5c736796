/*
 * Draws wasteland objects, from wrecks and barricades to camp furniture and cave growths, many of
 * them in a paint chosen by the caller. Layers go from back to front. A part that needs its own
 * contour against what lies behind it is painted on a second Surface of the same size, outlined
 * there and blitted at 0, 0, so both share one coordinate system. Glows, flames and tufts usually
 * follow the last outline(). Irregularities come from remainders, sines or hashUnit with fixed
 * arguments, not from a random source, and no state is kept between calls.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { flame } from "./fires";
import { table } from "./furniture";
import { stall } from "./market";
import { box, drum } from "./shapes";
import { signpost } from "./village-things";
import { rubbleHeap } from "./wilds";

/** What people build from wreckage, and the wreckage itself. */

/** Where the paint has gone, on roof, doors and wings. */
const RUST_PATCHES = [
  "4,66 16,61 26,66 24,78 4,78",
  "66,62 82,58 95,66 92,78 70,78",
  "40,26 58,26 54,33 38,33",
  "104,56 122,57 125,70 112,74 106,66",
  "34,60 46,56 52,64 42,72",
];

/** One wheel is gone: the car has sunk down on its hub. */
function wheel(result: Surface, x: number, isWhole: boolean, isBurnt: boolean): void {
  // The wheel arch: returning null for b above 0.35 leaves the lower part of the ellipse
  // unpainted, so the dark area ends about four pixels below its centre at y 74.
  result.ball(x, 74, 15, 12, "night", (_, b) => (b > 0.35 ? null : 0));
  if (isWhole) {
    result.ball(x, 79, 12, 9, "night", (a, b) => (Math.hypot(a, b) > 0.7 ? (a + b < -0.6 ? 4 : 1) : 2));
  }
  // The hub is drawn with or without a tyre. Without one it is slightly taller, and a burnt car
  // gets a duller highlight, 3 instead of 5.
  result.ball(x, 79, 6, isWhole ? 5 : 6, "rust", (a, b) =>
    Math.hypot(a, b) < 0.35 ? 0 : a + b < 0 ? (isBurnt ? 3 : 5) : 2,
  );
}

/** A car that will not drive again. A burnt one has lost its glass, its tyres and its colour. */
export function carWreck(paint: Paint, isBurnt = false): Surface {
  const result = new Surface(128, 96);
  result.poly(
    corners("4,60 10,50 28,50 37,34 60,36 88,33 101,50 120,53 125,61 125,80 4,80"),
    paint,
    (x, y) => (y < 54 ? 4 : y > 75 ? 1 : x > 104 ? 2 : 3),
  );
  result.poly(corners("39,27 60,31 85,26 91,34 62,38 35,35"), paint, (x, y) =>
    x > 52 && x < 68 ? 3 : y < 29 ? 6 : 5,
  );
  result.poly(corners("8,50 30,48 28,55 5,57"), paint, 5);
  result.rect(96, 52, 25, 6, "night", (i, j) => (j === 0 ? 3 : (i + j) % 7 === 0 ? 4 : 0));
  for (const patch of RUST_PATCHES) {
    // Shifting both coordinates right by one makes 2 by 2 pixel blocks share a grain value: (40,
    // 26) and (41, 27) both read cell (20, 13). Blocks below 0.22 return null, so the body paint
    // shows through the rust.
    result.poly(corners(patch), isBurnt ? "ground #3a3432" : "rust", (x, y) => {
      const grain = hashUnit(x >> 1, y >> 1, 4);
      return grain < 0.22 ? null : y < 40 ? 4 : grain > 0.8 ? 4 : y > 75 ? 1 : 3;
    });
  }
  // Both panes are first filled dark. An intact car then gets steel glass over part of them, while
  // a burnt one keeps the empty holes.
  for (const pane of ["38,39 60,40 60,52 29,52", "65,41 88,38 98,52 65,52"])
    result.poly(corners(pane), "night", (_, y) => (y < 42 ? 0 : 1));
  if (!isBurnt)
    result
      .poly(corners("38,39 48,40 42,52 29,52"), "steel", (x, y) => ((x + y) % 13 < 3 ? 4 : 2))
      .poly(corners("88,38 98,52 86,52"), "steel", 3);
  result.rect(44, 46, 10, 8, "rust", (i, j) => (j === 0 ? 4 : i > 6 ? 1 : 2));
  result.line(62, 38, 63, 77, paint, 1).line(30, 55, 33, 77, paint, 1).line(97, 55, 95, 77, paint, 1);
  result.rect(54, 60, 6, 2, "steel", 4);
  // The wheel at x 29 keeps its tyre unless the car is burnt; the one at x 99 lacks it in either
  // case.
  wheel(result, 29, !isBurnt, isBurnt);
  wheel(result, 99, false, isBurnt);
  result.line(2, 74, 15, 79, "steel", 4, 3).rect(120, 63, 4, 5, "night", 1);
  result.outline();
  // The bonnet stands open.
  const bonnet = new Surface(128, 96);
  // The tone boundary slants with the panel: it lies at x 102 for y 54 and at x 108 for y 30. The
  // crease drawn next follows it, so move the two together.
  bonnet.poly(corners("98,52 106,24 127,29 121,54"), paint, (x, y) =>
    y < 28 ? 5 : x < 102 + (54 - y) / 4 ? 4 : 2,
  );
  bonnet.line(108, 30, 103, 50, paint, 1);
  // The bonnet is outlined on its own before the blit; otherwise its edge would merge with body
  // parts of the same paint.
  result.blit(bonnet.outline(), 0, 0);
  // A burnt car gets two tufts of straw, any other six of moss, the last two of them up on the
  // roof. They come after outline() and so have no contour.
  for (const [x, y] of isBurnt ? corners("20,82 58,83") : corners("8,82 50,83 70,82 110,84 44,24 74,24")) {
    result.stamp(x, y - 1, ["4..5..4.", ".44.44..", "21212121"], isBurnt ? "straw" : "moss");
  }
  return result.contact(66, 84, 60, 7);
}

/** Boards, tyres and sharpened rails across the way. */
export function scrapBarricade(paint: Paint): Surface {
  const result = new Surface(96, 64);
  for (const [x, lean] of [
    [10, 10],
    [34, -9],
    [58, 10],
    [84, -10],
  ] as const) {
    // A wide dark line with a narrow lighter one on top gives the rail shaded edges. With x 10 and
    // lean 10 it runs from (10, 57) to (20, 5), and the steel point is placed from the same sum.
    result.line(x, 57, x + lean, 5, "rust", 1, 6).line(x, 57, x + lean, 5, "rust", 4, 3);
    result.poly(
      [
        [x + lean - 1, 9],
        [x + lean + 3, 0],
        [x + lean + 7, 9],
      ],
      "steel",
      (px) => (px < x + lean + 3 ? 6 : 3),
    );
  }
  for (const [y, tilt, tone] of [
    [17, 4, 0],
    [31, -3, -1],
    [43, 2, 0],
  ] as const) {
    // The board is built from one-pixel columns so that it can tilt in whole-pixel steps. With
    // tilt 4 it starts at y 17, drops its first pixel at x 12 and ends at y 21.
    for (let x = 1; x < 95; x++) {
      // The nine tones match the height of 9. The remainder darkens two neighbouring columns in
      // every 31 as a split; on the board at y 17 these are x 14 and 15, then 45 and 46, then 76
      // and 77.
      result.rect(
        x,
        y + Math.round((x / 95) * tilt),
        1,
        9,
        paint,
        (_, j) => [6, 5, 4, 4, 3, 3, 3, 2, 1][j]! + tone - ((x + y) % 31 < 2 ? 1 : 0),
      );
    }
    // The nails repeat the rounding of the board, so they stay on its fifth row: at x 88 the first
    // board has sunk by 4 and the nail lands at y 25.
    for (const x of [8, 36, 62, 88]) result.put(x, y + 4 + Math.round((x / 95) * tilt), "steel", 6);
  }
  result.rect(40, 13, 24, 20, "steel", (i, j) => (j === 0 ? 5 : j === 19 ? 0 : [4, 3, 2, 3][i % 4]));
  result.rect(45, 19, 14, 3, "ruby", 3).outline();
  // The tyres follow outline() and cover the feet of the barricade without a contour of their own.
  for (const x of [17, 77]) {
    result.ball(x, 55, 11, 7, "night", (a, b) =>
      Math.hypot(a, b) < 0.45 ? 0 : a + b < -0.5 ? 5 : b > 0.4 ? 1 : 3,
    );
  }
  return result.floorShadow(6, 58, 86, 5);
}

/** A bent road sign whose arrow still points the way. */
export function roadMarker(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result.line(32, 58, 34, 10, "steel", 1, 4).line(32, 58, 34, 10, "steel", 4, 2);
  // The top edge falls one pixel in nine, and y - x / 9 follows that slope, so the bright band
  // keeps a thickness of about two pixels along the whole sign.
  result.poly(corners("10,8 55,13 53,37 8,32"), paint, (x, y) => (y - x / 9 < 9 ? 6 : x > 50 ? 2 : 4));
  box(result, 20, 51, 24, 3, 6, "slab");
  result.outline({ lit: 2 });
  // Arrow, bolts, rust and straw are added after outline(), which therefore traces only the post,
  // the plate and the block.
  result.poly(corners("15,21 33,23 33,18 44,26 32,32 32,28 14,26"), "night", 2);
  for (const [x, y] of corners("12,11 50,16 11,29 49,33")) result.put(x, y, "steel", 6);
  result.stamp(40, 30, ["33..", "322.", ".22."], "rust").stamp(18, 30, ["3.3", "22."], "rust");
  result.stamp(24, 56, ["4..5..4..5.", ".44.44.44..", "21212121212"], "straw");
  return result.contact(34, 59, 12, 3);
}

/** A tank on blocks that catches the rain, with a tap. */
export function waterButt(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [12, 40]) box(result, x, 51, 12, 3, 7, "slab");
  drum(result, 32, 15, 23, 32, 7, paint);
  for (const y of [24, 37]) {
    // The hoops bend like the front of the drum. For y 24 the hoop sits at 25 at the left end, x
    // 9, and at 30 in the middle.
    for (let x = 9; x < 55; x++) {
      // The half pixel measures from the centre of the column, which makes both sides symmetrical
      // about x 32. Within this loop the value stays inside -1 to 1; Math.max keeps the root valid
      // should the range be widened past the radius.
      const across = (x + 0.5 - 32) / 23;
      const hoop = y + Math.round(6.5 * Math.sqrt(Math.max(0, 1 - across * across)));
      result.put(x, hoop, "steel", across < -0.3 ? 5 : across < 0.3 ? 4 : 2);
      result.put(x, hoop + 1, "steel", 1);
    }
  }
  // The rim is a full ellipse, and the smaller water ellipse painted over it leaves only a ring of
  // it visible.
  result.ball(32, 15, 24, 8, paint, (a, b) => (a + b < 0 ? 6 : 5));
  result.ball(32, 15, 20, 5.6, "water", (a, b) => (b < -0.45 ? 1 : Math.hypot(a, b) > 0.85 ? 5 : 3));
  result.rect(24, 15, 9, 1, "water", 6).rect(36, 17, 6, 1, "water", 5);
  result
    .rect(30, 47, 4, 5, "gold", (i) => 5 - i)
    .rect(28, 46, 8, 2, "gold", 5)
    .rect(31, 52, 2, 3, "water", 5);
  return result.outline().contact(35, 58, 26, 4);
}

/** A pot over a ring of stones. */
export function cookFire(): Surface {
  const result = new Surface(64, 64);
  // Nine stones stand at equal angles on a flattened circle, 21 wide and 8 high from its centre.
  // The offset of 0.2 turns the ring, so stone 0 lies near (52.6, 49.6) and not exactly at the
  // side.
  for (let stone = 0; stone < 9; stone++) {
    const angle = (stone / 9) * 6.283 + 0.2;
    const [x, y] = [32 + Math.cos(angle) * 21, 48 + Math.sin(angle) * 8];
    result.ball(x, y, 5.5, 4.5, "stone", (a, b) => (a + b < -0.5 ? 5 : a + b > 0.5 ? 2 : 3));
  }
  result.ball(32, 47, 15, 5, "night", 1);
  result.line(20, 50, 42, 44, "rust", 3, 3).line(22, 44, 44, 50, "rust", 2, 3);
  result.outline();
  // The frames are constants, so the picture does not move; different values merely give the three
  // flames different shapes.
  flame(result, 20, 38, 0);
  flame(result, 34, 38, 2);
  flame(result, 27, 35, 1);
  // The pot and its poles hang in front of the flames. They are drawn apart because outlining them
  // on the main surface would also trace the fire.
  const pot = new Surface(64, 64);
  pot.line(9, 53, 31, 4, "wood", 2, 3).line(55, 53, 33, 4, "wood", 3, 3).rect(31, 5, 2, 14, "steel", 3);
  drum(pot, 32, 22, 12, 11, 4, "steel", 2, 2);
  pot
    .ball(32, 22, 13, 4, "steel", (a, b) => (a + b < 0 ? 5 : 3))
    .ball(32, 22, 10, 2.8, "rust", (a) => (a < 0 ? 5 : 4));
  return result.blit(pot.outline(), 0, 0).contact(34, 51, 27, 8);
}

/** A market stall under patched canvas: cans, roots and a radio. */
export function tradeStall(paint: Paint): Surface {
  // The goods are painted through the callback and placed relative to the y it receives, so they
  // follow the counter height that stall passes in.
  const result = stall(128, paint, (target, y) => {
    for (const [x, ramp] of [
      [12, "red"],
      [20, "teal"],
      [28, "gold"],
      [17, "blue"],
    ] as const) {
      // The can at x 17 sits seven pixels higher and comes last in the list, so it stands on top
      // of the cans at 12 and 20. The test on 17 must change along with its entry.
      target
        .rect(x, y - (x === 17 ? 11 : 4), 7, 9, ramp, (i) => [5, 4, 4, 3, 3, 2, 1][i])
        .rect(x, y - (x === 17 ? 12 : 5), 7, 2, "steel", 5);
    }
    for (const [x, dy] of corners("46,4 54,5 62,4 50,0 58,0")) {
      target.ball(x, y + dy, 4.4, 3.6, "rust", (a, b) => (a + b < -0.4 ? 5 : a + b > 0.6 ? 2 : 4));
    }
    target.rect(78, y - 8, 24, 14, "moss", (i, j) => (i === 0 || j === 0 ? 5 : i === 23 || j === 13 ? 1 : 3));
    target
      .ball(85, y - 1, 4, 4, "night", (a, b) => (a + b < 0 ? 3 : 1))
      .rect(92, y - 5, 8, 4, "gold", 5)
      .line(98, y - 9, 106, y - 17, "steel", 5);
  });
  for (const [x, y] of corners("30,14 88,19")) {
    // Odd and even border pixels alternate between two tones, which reads as stitching around the
    // patch.
    result.rect(x, y, 10, 8, "straw", (i, j) =>
      i === 0 || j === 0 || i === 9 || j === 7 ? ((i + j) % 2 ? 2 : 4) : 4,
    );
  }
  return result;
}

/**
 * Each bag is drawn and outlined on its own surface, so the seams between touching bags remain
 * visible. Rows go from the ground upward, and a higher bag overlaps the one beneath.
 */
export function sandbags(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const [row, xs] of [
    [0, [2, 22, 42]],
    [1, [11, 32]],
    [2, [3, 23, 43]],
    [3, [13, 34]],
  ] as const) {
    for (const x of xs) {
      const bag = new Surface(64, 64);
      // Rows are 9 pixels apart while a bag is about 13 high, so they overlap by some four pixels.
      // Row 0 starts at y 46 and row 3 at y 19.
      const y = 46 - row * 9;
      bag.ball(x + 10, y + 6, 11, 6.6, paint, (_a, b, _c, light) =>
        light > 0.78 ? 5 : light > 0.42 ? 4 : b > 0.35 ? 2 : 3,
      );
      bag.line(x + 2, y + 6, x + 7, y + 6, paint, 2).put(x + 19, y + 4, paint, 2);
      result.blit(bag.outline({ lit: 2 }), 0, 0);
    }
  }
  return result.contact(33, 57, 29, 4);
}

/** A platform on poles with a ladder and a roof of sheet metal. */
export function watchpost(paint: Paint): Surface {
  const result = new Surface(96, 128);
  for (const x of [12, 78]) {
    result.rect(x, 26, 6, 96, paint, (i) => [5, 5, 4, 3, 2, 1][i]);
  }
  result.line(16, 118, 78, 74, paint, 2, 4).line(78, 118, 16, 74, paint, 3, 4);
  result.rect(20, 34, 56, 24, "night", (_, j) => (j < 5 ? 0 : 2));
  // The hash takes only the x of the board, so a plank has one tone over its whole face and the
  // choice is the same on every call. Planks are 7 wide at a spacing of 8, which leaves a
  // one-pixel gap.
  for (let x = 8; x < 88; x += 8)
    result.rect(x, 52, 7, 18, paint, (i, j) => (j === 0 ? 6 : i === 6 ? 1 : hashUnit(x, 1, 3) < 0.3 ? 3 : 4));
  result.rect(34, 49, 26, 15, "steel", (i, j) => (j === 0 ? 6 : j === 14 ? 0 : [4, 3, 2, 3][i % 4]));
  result.rect(6, 69, 84, 6, paint, (_, j) => [6, 5, 4, 3, 1, 0][j]);
  // The ridges are a dark column at remainder 5 beside a light one at remainder 0. The bright top
  // rows are tested first, so no ridges show above y 12.
  result.poly(corners("10,10 84,6 94,26 2,28"), "rust", (x, y) =>
    y < 12 ? 5 : x % 6 === 5 ? 2 : x % 6 === 0 ? 5 : 4 - (x > 70 ? 1 : 0),
  );
  result.rect(2, 26, 92, 3, "rust", (_, j) => 2 - j);
  for (const x of [41, 53]) result.rect(x, 62, 3, 60, "wood", (i) => 6 - i * 2);
  // Rungs are 15 wide because the rails begin at x 41 and 53 and are 3 wide; a rung thus ends
  // flush with both.
  for (let y = 70; y < 120; y += 8) result.rect(41, y, 15, 3, "wood", (_, j) => [6, 4, 1][j]);
  result.outline();
  result.ball(25, 44, 3.5, 4.5, "gold", (a, b) => (a + b < 0 ? 6 : 4)).rect(24, 36, 2, 4, "steel", 3);
  return result.contact(50, 121, 42, 5);
}

/** Sheets of paper on a pallet. */
export function noticePallet(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const x of [9, 49]) result.rect(x, 8, 6, 51, paint, (i) => [5, 4, 4, 3, 2, 1][i]);
  // Adding y shifts the grain marks from slat to slat: columns 13 and 36 on the slat at y 10, but
  // 3, 26 and 49 on the one at y 20.
  for (const y of [10, 20, 30, 40])
    result.rect(3, y, 58, 8, paint, (i, j) => (j === 0 ? 6 : j === 7 ? 1 : (i + y) % 23 === 0 ? 2 : 4));
  result.outline();
  for (const [x, y, w, h, ink] of [
    [8, 12, 13, 16, 2],
    [24, 10, 16, 11, 3],
    [44, 14, 12, 17, 2],
    [25, 25, 14, 18, 2],
    [9, 32, 12, 11, 3],
  ] as const) {
    // The gold sheet is recognised by its x of 24, so moving it in the list also changes its
    // paint.
    result.rect(x, y, w, h, x === 24 ? "gold" : "bone", (i, j) => (j === h - 1 ? 2 : i === w - 1 ? 3 : 5));
    // Rows advance by 3, so line % 3 is constant within a sheet and the length differs only
    // between sheets. The sheet at y 12 has lines at 16, 19, 22 and 25, each 13 - 4 - 1 = 8 long.
    for (let line = y + 4; line < y + h - 2; line += 3)
      result.rect(x + 2, line, w - 4 - (line % 3), 1, "night", ink + 1);
    result.put(x + w / 2, y + 1, "ruby", 4);
  }
  return result.contact(34, 59, 28, 3);
}

/** A folding bed with a patched blanket. */
export function cot(paint: Paint, blanket: Paint): Surface {
  const result = new Surface(64, 96);
  // The legs come before the frame, which ends at y 81, so only the lower pair shows beneath it.
  for (const [x, y] of corners("9,28 50,28 9,80 50,80")) result.rect(x, y, 4, 12, "steel", (i) => 5 - i);
  result.rect(7, 20, 50, 62, paint, (i, j) => (i < 3 || j < 3 ? 5 : i > 46 || j > 58 ? 1 : 4));
  result.rect(13, 24, 38, 15, "bone", (i, j) => (j < 2 || i < 2 ? 6 : j > 12 || i > 34 ? 3 : 5));
  // After the bright turned-over edge, the remainder darkens rows 11, 23 and 35 as folds, at y 53,
  // 65 and 77.
  result.rect(9, 42, 46, 38, blanket, (i, j) => (j < 3 ? 5 : i > 41 ? 2 : j % 12 === 11 ? 2 : 4));
  for (const [x, y, ramp] of [
    [15, 52, "red"],
    [36, 62, "straw"],
    [20, 68, "blue"],
  ] as const) {
    result.rect(x, y, 10, 8, ramp, (i, j) =>
      i === 0 || j === 0 || i === 9 || j === 7 ? ((i + j) % 2 ? 2 : 4) : 3,
    );
  }
  return result.outline().floorShadow(11, 84, 46, 8);
}

/** An oil drum with a door cut into it; the pipe leads out through the roof. */
export function drumStove(paint: Paint): Surface {
  const result = new Surface(64, 96);
  // One tone per column of the 8 wide pipe; every fourteenth row is lowered by two as a joint. The
  // lid painted later covers the lower end.
  result.rect(28, 0, 8, 42, paint, (i, j) => [5, 5, 4, 4, 3, 2, 2, 1][i]! - (j % 14 === 13 ? 2 : 0));
  for (const x of [14, 44]) result.rect(x, 82, 6, 9, "steel", (i) => 4 - Math.floor(i / 2));
  drum(result, 32, 42, 20, 37, 6, paint);
  result.ball(32, 42, 20, 6, paint, (a, b) => (a + b < 0 ? 5 : 4));
  result.ball(32, 41, 7, 2.5, paint, 1);
  // The door is outlined together with the stove before any flame is drawn, so the fire inside
  // keeps soft edges.
  result.rect(21, 58, 22, 18, "night", (i, j) => (i === 0 || j === 0 ? 3 : 0)).outline();
  for (const [x, frame] of [
    [22, 0],
    [32, 1],
    [27, 3],
  ] as const)
    flame(result, x, 66, frame);
  // The sill has to follow the flames, since it closes the bottom of the door opening in front of
  // them.
  result.rect(20, 75, 24, 3, "steel", (_, j) => [5, 3, 1][j]);
  // The kettle overlaps the pipe and the lid, so it gets a contour of its own before it is laid
  // over them.
  const kettle = new Surface(64, 96);
  kettle
    .ball(42, 36, 7, 6, "blue", (_a, _b, _c, light) => (light > 0.7 ? 6 : light > 0.3 ? 4 : 2))
    .rect(39, 28, 6, 3, "blue", 5)
    .line(48, 34, 53, 30, "blue", 4, 2);
  return result.blit(kettle.outline(), 0, 0).contact(35, 90, 22, 4);
}

/** A table with tin plates and a lantern. */
export function messTable(paint: Paint): Surface {
  const result = new Surface(96, 64).blit(table(96, paint), 0, 8);
  for (const [x, y] of corners("16,28 68,29 82,26")) {
    result
      .ball(x, y, 7, 4, "steel", (a, b) => (Math.hypot(a, b) > 0.72 ? 5 : 3))
      .ball(x, y - 1, 3.4, 1.8, "rust", 4);
  }
  result.rect(28, 21, 7, 8, "red", (i) => [5, 4, 4, 3, 3, 2, 1][i]).rect(28, 20, 7, 2, "steel", 5);
  // The case returns null in the middle. That opening is columns 1 to 8 and rows 3 to 10, exactly
  // the 8 by 8 area the gold glass fills next.
  result.rect(44, 14, 10, 13, "steel", (i, j) => (j < 3 || j > 10 ? 3 : i === 0 || i === 9 ? 2 : null));
  result
    .rect(45, 17, 8, 8, "gold", (i, j) => (i > 2 && i < 6 && j > 2 ? 6 : 4))
    .rect(47, 10, 4, 4, "steel", 4);
  return result;
}

/** A column that has lost its upper half; iron shows in the break. */
export function brokenColumn(paint: Paint): Surface {
  const result = new Surface(32, 96);
  drum(result, 16, 40, 10, 42, 3, paint);
  for (const x of [10, 16, 22]) result.shade(x, 42, 1, 40, -1);
  // The drum is drawn whole and then cut back from the top, to a depth that depends on the column:
  // at x 6 the remainder is 9 and the cut ends above y 53, at x 7 it is 5 and ends above y 49.
  for (let x = 0; x < 32; x++) for (let y = 34; y < 44 + ((x * 7) % 11); y++) result.clear(x, y);
  // Uses the same remainder as the cut, so the three light pixels sit right on the broken edge.
  // Change both formulas together.
  for (let x = 6; x < 26; x++) result.rect(x, 44 + ((x * 7) % 11), 1, 3, paint, 5);
  drum(result, 16, 80, 14, 7, 4, paint);
  result.ball(16, 80, 14, 4, paint, (a, b) => (b > 0.1 ? 5 : a < 0 ? null : null));
  // The iron starts below the break and rises to y 32, inside the cleared area, so drawing it
  // before the cut would erase it.
  for (const [x, bend] of [
    [11, -3],
    [17, 2],
    [21, 4],
  ] as const)
    result.line(x, 50, x + bend, 32, "rust", 3, 2);
  result.outline();
  result.stamp(2, 86, ["4..5", ".44.", "2121"], "straw").stamp(24, 87, ["5.4", ".4.", "212"], "straw");
  return result.contact(18, 89, 14, 4);
}

/** A signpost of other times; one board hangs by its last nail. */
export function oldSignpost(paint: Paint): Surface {
  const result = signpost(paint);
  // The cracks and the rust use fixed coordinates and so depend on where signpost places its
  // boards.
  for (const [x, y] of corners("50,13 12,34 36,17")) result.stamp(x, y, ["..0", ".00", "00."], "night");
  return result.stamp(40, 30, ["33.", "332", ".22"], "rust");
}

/** A mound of stones and a cross of pipe, with the cap of whoever lies here. */
export function markedGrave(paint: Paint): Surface {
  const result = new Surface(32, 64);
  result
    .rect(14, 12, 5, 40, "rust", (i) => [5, 4, 3, 2, 1][i])
    .rect(6, 21, 21, 5, "rust", (_, j) => [5, 4, 3, 2, 1][j]);
  // The crown is cut off below b 0.3, and the brim drawn afterwards covers the cut.
  result
    .ball(16.5, 12, 7, 5, "moss", (a, b) => (b > 0.3 ? null : a + b < -0.4 ? 5 : 3))
    .rect(9, 12, 16, 3, "moss", (_, j) => 3 - j);
  result.outline();
  // Stones follow the cross and hide its foot. The front pair at y 56 is last in the list so that
  // it overlaps those behind.
  for (const [x, y, size] of [
    [8, 51, 5],
    [24, 51, 5],
    [16, 48, 5.5],
    [12, 56, 5],
    [20, 56, 5],
  ] as const) {
    const stone = new Surface(32, 64);
    stone.ball(x, y, size, size * 0.78, paint, (a, b) => (a + b < -0.5 ? 5 : a + b > 0.5 ? 2 : 4));
    result.blit(stone.outline(), 0, 0);
  }
  return result.contact(18, 58, 13, 4);
}

/** Iron rods that stick out of a broken floor. */
export function bentRods(paint: Paint): Surface {
  const result = new Surface(32, 32);
  result.poly(corners("4,22 12,17 22,18 29,24 24,30 9,30"), "slab", (x, y) => (y < 20 ? 5 : x > 21 ? 2 : 3));
  result.outline();
  // The rods are kept off the outlined slab and blitted without a contour, since one would make
  // such thin lines look heavy; the two-pixel dark line beneath already gives them an edge.
  const rods = new Surface(32, 32);
  for (const [x, y, tip, top] of [
    [9, 24, 5, 6],
    [15, 22, 16, 2],
    [20, 25, 25, 7],
    [13, 27, 9, 13],
    [24, 26, 29, 15],
  ] as const) {
    rods.line(x, y, tip, top, paint, 2, 2).line(x, y, tip, top, paint, 5);
  }
  return result.blit(rods, 0, 0).contact(17, 27, 13, 3);
}

/** Mushrooms that glow from within; the tall ones stand behind. */
export function glowCaps(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // The list is sorted by foot, from 44 to 59, which puts nearer mushrooms in front. Keep that
  // order when adding one.
  for (const [x, foot, height, cap] of [
    [20, 44, 26, 12],
    [44, 46, 22, 11],
    [32, 52, 17, 10],
    [11, 53, 12, 7],
    [53, 56, 11, 7],
    [24, 58, 8, 6],
    [42, 59, 7, 5],
  ] as const) {
    const mushroom = new Surface(64, 64);
    const top = foot - height;
    mushroom.rect(x - 2, top, 5, height, "bone", (i, j) => [5, 5, 4, 3, 2][i]! - (j < 4 ? 2 : 0));
    mushroom.ball(x, top, cap, cap * 0.66, paint, (_a, b, _c, light) =>
      b > 0.5 ? 1 : light > 0.72 ? 6 : light > 0.3 ? 4 : 3,
    );
    // The spot offsets are the same for all sizes, so a spot is skipped where its first pixel
    // misses the mushroom. On the cap of size 5, only 3.3 high, the spot at height 4 is dropped.
    for (const [dx, dy] of corners("-5,-2 2,-4 5,0 -1,1"))
      if (mushroom.solid(x + dx, top + dy)) mushroom.stamp(x + dx, top + dy, ["66", "66"], "bone");
    result.blit(mushroom.outline(), 0, 0);
  }
  for (const [x, y] of corners("6,24 33,14 58,28 50,16 14,10"))
    result.stamp(x, y, [".5.", "565", ".5."], paint);
  return result.contact(34, 58, 28, 5);
}

/** Bars on all sides; the door stands open by a hand. */
export function rustedCage(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // Null between the bars leaves the roof grid open; two columns in every eight are painted, along
  // with the top two rows.
  result
    .rect(7, 14, 50, 14, paint, (i, j) => (i % 8 < 2 || j < 2 ? 4 : null))
    .rect(8, 26, 48, 30, "night", 1);
  // The straw lies on the dark interior and must come before the bars, which cross in front of it.
  result.rect(12, 50, 40, 6, "straw", (i, j) => ((i * 3 + j) % 5 < 2 ? 4 : 2));
  for (let x = 7; x < 56; x += 8) result.rect(x, 26, 3, 32, paint, (i) => [5, 4, 1][i]);
  for (const y of [24, 40, 54]) result.rect(5, y, 54, 4, paint, (_, j) => [6, 4, 3, 1][j]);
  result.rect(44, 36, 7, 9, "steel", (i, j) => (i === 0 || j === 0 ? 6 : 3));
  return result.outline().contact(34, 57, 28, 4);
}

/** Dripstone: one tall tooth and two small ones. */
export function stalagmite(paint: Paint): Surface {
  const result = new Surface(64, 64);
  for (const [x, foot, half, height] of [
    [23, 58, 15, 55],
    [46, 59, 11, 31],
    [8, 60, 7, 19],
  ] as const) {
    const tooth = new Surface(64, 64);
    for (let row = 0; row < height; row++) {
      // Row 0 is the tip, where the power term is zero; Math.max keeps the width at 1 or more, so
      // the division below never meets zero. Halfway down the tall tooth, at row 27, the half
      // width is about 8.5. The sine adds a slight waviness.
      const width = Math.max(1, half * (row / height) ** 0.8 + Math.sin(row * 0.7) * 0.8);
      for (let i = -width; i < width; i++) {
        const across = i / width;
        tooth.put(
          x + i,
          foot - height + row,
          paint,
          (across < -0.5 ? 5 : across < 0.1 ? 4 : across < 0.6 ? 3 : 2) - (row % 9 === 8 ? 1 : 0),
        );
      }
    }
    result.blit(tooth.outline(), 0, 0);
  }
  return result.rect(26, 60, 14, 1, "water", 5).contact(32, 59, 29, 4);
}

/** A pipe as thick as a man, with a wheel, from which it drips. */
export function sumpPipe(paint: Paint): Surface {
  const result = new Surface(64, 96);
  result
    .ball(32, 83, 26, 9, "water", (a, b) => (Math.hypot(a, b) > 0.86 ? 4 : b < -0.3 ? 1 : 2))
    .rect(18, 86, 12, 1, "water", 5);
  drum(result, 32, 6, 13, 60, 4, paint);
  // The flanges have radius 17 against 13 for the pipe, so they stand out on both sides, and their
  // bolts sit five rows below the top.
  for (const y of [6, 34, 60]) {
    drum(result, 32, y, 17, 6, 4, paint, 0, 4);
    for (const x of [18, 26, 36, 44]) result.put(x, y + 5, "steel", 6);
  }
  // The dark mouth covers the lower end of the pipe, and the falling water is then painted over it
  // down to the pool.
  result.ball(32, 69, 12, 7, "night", (_, b) => (b < -0.3 ? 0 : 1));
  result
    .rect(30, 72, 4, 9, "water", (i) => [5, 6, 4, 3][i])
    .stamp(22, 80, ["..5555555..", "55.66666.55"], "water");
  result.stamp(14, 28, [".5.", "564", ".4."], "leaf");
  result.outline();
  const wheel = new Surface(64, 96);
  // Null inside 0.68 of the radius leaves a ring about three pixels thick, with the pipe visible
  // between the spokes.
  wheel.ball(32, 46, 9, 9, "ruby", (a, b) => (Math.hypot(a, b) < 0.68 ? null : a + b < 0 ? 5 : 3));
  wheel
    .line(25, 46, 39, 46, "ruby", 4, 2)
    .line(32, 39, 32, 53, "ruby", 3, 2)
    .ball(32.5, 46.5, 2.5, 2.5, "steel", 5);
  return result.blit(wheel.outline(), 0, 0);
}

/** A lantern on a hook. */
export function hungLantern(paint: Paint): Surface {
  const result = new Surface(32, 64);
  result
    .rect(7, 4, 4, 55, "rust", (i) => [5, 4, 2, 1][i])
    .rect(7, 4, 16, 3, "rust", (_, j) => [5, 3, 1][j])
    .rect(4, 57, 10, 4, "rust", (_, j) => 4 - j);
  result
    .rect(20, 7, 2, 5, "steel", 4)
    .rect(15, 12, 12, 3, "steel", (_, j) => 5 - j)
    .rect(15, 28, 12, 3, "steel", (_, j) => 4 - j);
  // Columns 3 to 6 below row 3 form the bright core, and the two outer columns stay dark as the
  // frame.
  result.rect(16, 15, 10, 13, paint, (i, j) => (i === 0 || i === 9 ? 2 : i > 2 && i < 7 && j > 3 ? 6 : 5));
  // The shadow is centred near the pole, which touches the ground, and not under the hanging
  // lantern.
  return result.outline().contact(11, 60, 9, 3);
}

/** Fallen concrete with its iron. */
export function brokenConcrete(paint: Paint): Surface {
  const result = rubbleHeap(paint, 5);
  // The iron is laid over the finished heap: a dark line two pixels wide, then a lighter thin one
  // along the same path.
  for (const [x, y, tip, top] of [
    [16, 40, 8, 18],
    [38, 32, 46, 12],
    [44, 44, 58, 30],
  ] as const)
    result.line(x, y, tip, top, "rust", 1, 2).line(x, y, tip, top, "rust", 4);
  return result;
}
