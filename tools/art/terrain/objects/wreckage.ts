/*
 * Each function draws one wreck, barrier or damaged sign and returns its surface. Parts that must
 * stand out from what is behind them, such as an open hood, grave stones or pieces of concrete,
 * are drawn and outlined on a surface of their own and then blitted. Weeds, rust spots and arrows
 * come after the outline. Damage follows fixed lists or simple remainders, so a wreck looks the
 * same each time. Two objects start from finished ones, a signpost and a rubble heap, and add to
 * them.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { hashUnit } from "../scatter";
import { Surface } from "../surface";
import { box, drum } from "./shapes";
import { signpost } from "./village-things";
import { rubbleHeap } from "./wilds";

/** Wreckage on the streets, and signs. */

/** Rusty areas on the roof, doors and sides. */
const RUST_PATCHES = [
  "4,66 16,61 26,66 24,78 4,78",
  "66,62 82,58 95,66 92,78 70,78",
  "40,26 58,26 54,33 38,33",
  "104,56 122,57 125,70 112,74 106,66",
  "34,60 46,56 52,64 42,72",
];

/** Draws a wheel, or only its hub if the wheel is missing. */
function wheel(result: Surface, x: number, isWhole: boolean, isBurnt: boolean): void {
  // The dark arch of the wheel. Cutting it at 0.35 of its half height ends it near row 78, so that
  // it does not reach below the body as a full ellipse would.
  result.ball(x, 74, 15, 12, "night", (_, b) => (b > 0.35 ? null : 0));
  if (isWhole) {
    result.ball(x, 79, 12, 9, "night", (a, b) => (Math.hypot(a, b) > 0.7 ? (a + b < -0.6 ? 4 : 1) : 2));
  }
  // Without a tire, the hub is one pixel taller in each direction. The hole in its middle is drawn
  // in both cases.
  result.ball(x, 79, 6, isWhole ? 5 : 6, "rust", (a, b) =>
    Math.hypot(a, b) < 0.35 ? 0 : a + b < 0 ? (isBurnt ? 3 : 5) : 2,
  );
}

/** A wrecked car. If burnt, it has no glass or tires, and no paint. */
export function carWreck(paint: Paint, isBurnt = false): Surface {
  const result = new Surface(128, 96);
  // The body takes `paint` even if burnt, so the caller selects the color of a burnt car.
  // `isBurnt` changes the rust, glass, wheels and weeds.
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
    // Halving the coordinates gives each block of 2 by 2 pixels the same grain: 66,62 and 67,63
    // both use 33,31. Grains below 0.22 leave the paint visible, so the rust looks patchy.
    result.poly(corners(patch), isBurnt ? "ground #3a3432" : "rust", (x, y) => {
      const grain = hashUnit(x >> 1, y >> 1, 4);
      return grain < 0.22 ? null : y < 40 ? 4 : grain > 0.8 ? 4 : y > 75 ? 1 : 3;
    });
  }
  // The openings are drawn after the rust, which would otherwise cover them. The remaining glass
  // then goes on top.
  for (const pane of ["38,39 60,40 60,52 29,52", "65,41 88,38 98,52 65,52"])
    result.poly(corners(pane), "night", (_, y) => (y < 42 ? 0 : 1));
  if (!isBurnt)
    result
      .poly(corners("38,39 48,40 42,52 29,52"), "steel", (x, y) => ((x + y) % 13 < 3 ? 4 : 2))
      .poly(corners("88,38 98,52 86,52"), "steel", 3);
  result.rect(44, 46, 10, 8, "rust", (i, j) => (j === 0 ? 4 : i > 6 ? 1 : 2));
  result.line(62, 38, 63, 77, paint, 1).line(30, 55, 33, 77, paint, 1).line(97, 55, 95, 77, paint, 1);
  result.rect(54, 60, 6, 2, "steel", 4);
  // The left wheel keeps its tire unless the car is burnt. The right one is always a bare hub.
  wheel(result, 29, !isBurnt, isBurnt);
  wheel(result, 99, false, isBurnt);
  result.line(2, 74, 15, 79, "steel", 4, 3).rect(120, 63, 4, 5, "night", 1);
  result.outline();
  const hood = new Surface(128, 96);
  // The limit between light and dark runs parallel to the slanted left edge: it is at x 102 in row
  // 54 and at x 108 in row 30.
  hood.poly(corners("98,52 106,24 127,29 121,54"), paint, (x, y) =>
    y < 28 ? 5 : x < 102 + (54 - y) / 4 ? 4 : 2,
  );
  hood.line(108, 30, 103, 50, paint, 1);
  result.blit(hood.outline(), 0, 0);
  // A burnt car has two tufts at its wheels. Otherwise there are six, the last two of them on the
  // roof.
  for (const [x, y] of isBurnt ? corners("20,82 58,83") : corners("8,82 50,83 70,82 110,84 44,24 74,24")) {
    result.stamp(x, y - 1, ["4..5..4.", ".44.44..", "21212121"], isBurnt ? "straw" : "moss");
  }
  return result.contact(66, 84, 60, 7);
}

export function scrapBarricade(paint: Paint): Surface {
  const result = new Surface(96, 64);
  for (const [x, lean] of [
    [10, 10],
    [34, -9],
    [58, 10],
    [84, -10],
  ] as const) {
    // The wide dark line under a narrow light one gives the post its shaded edges. The post stands
    // at `x` and its top is moved by `lean`, which the spike has to follow.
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
    // A board is drawn column by column, so that it can slope. The one at 31 with tilt -3 ends in
    // row 28. Its joints depend on `y` too, so they are not above each other: the first is at x 14
    // on the upper board and at x 19 on the lowest.
    for (let x = 1; x < 95; x++) {
      result.rect(
        x,
        y + Math.round((x / 95) * tilt),
        1,
        9,
        paint,
        (_, j) => [6, 5, 4, 4, 3, 3, 3, 2, 1][j]! + tone - ((x + y) % 31 < 2 ? 1 : 0),
      );
    }
    // Uses the same rounding as the boards, so that the nails stay on them: at x 88, the upper
    // board has sunk by 4 and its nail is in row 25.
    for (const x of [8, 36, 62, 88]) result.put(x, y + 4 + Math.round((x / 95) * tilt), "steel", 6);
  }
  result.rect(40, 13, 24, 20, "steel", (i, j) => (j === 0 ? 5 : j === 19 ? 0 : [4, 3, 2, 3][i % 4]));
  result.rect(45, 19, 14, 3, "ruby", 3).outline();
  // The tires come after the outline and lie in front of the posts and boards.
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
  // The upper edge falls by 5 pixels over 45, which is 1 in 9. Subtracting x / 9 therefore keeps
  // the light strip about two pixels thick along the whole edge.
  result.poly(corners("10,8 55,13 53,37 8,32"), paint, (x, y) => (y - x / 9 < 9 ? 6 : x > 50 ? 2 : 4));
  box(result, 20, 51, 24, 3, 6, "slab");
  result.outline({ lit: 2 });
  result.poly(corners("15,21 33,23 33,18 44,26 32,32 32,28 14,26"), "night", 2);
  for (const [x, y] of corners("12,11 50,16 11,29 49,33")) result.put(x, y, "steel", 6);
  result.stamp(40, 30, ["33..", "322.", ".22."], "rust").stamp(18, 30, ["3.3", "22."], "rust");
  result.stamp(24, 56, ["4..5..4..5.", ".44.44.44..", "21212121212"], "straw");
  return result.contact(34, 59, 12, 3);
}

export function brokenColumn(paint: Paint): Surface {
  const result = new Surface(32, 96);
  drum(result, 16, 40, 10, 42, 3, paint);
  for (const x of [10, 16, 22]) result.shade(x, 42, 1, 40, -1);
  // Breaks off the top along a jagged line. Column 6 is cleared down to row 52, column 7 to row 48
  // and column 8 to row 44.
  for (let x = 0; x < 32; x++) for (let y = 34; y < 44 + ((x * 7) % 11); y++) result.clear(x, y);
  // The light edge of the break starts where the clearing stopped, so both lines need the same
  // formula.
  for (let x = 6; x < 26; x++) result.rect(x, 44 + ((x * 7) % 11), 1, 3, paint, 5);
  drum(result, 16, 80, 14, 7, 4, paint);
  result.ball(16, 80, 14, 4, paint, (a, b) => (b > 0.1 ? 5 : a < 0 ? null : null));
  // The rods start inside the shaft and end at row 32, above the break. Drawn before the clearing,
  // they would lose most of their length.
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

/** An old signpost. One of its boards hangs from a single nail. */
export function oldSignpost(paint: Paint): Surface {
  const result = signpost(paint);
  // These positions are fixed and do not follow the signpost: if its boards are moved, the marks
  // have to be moved as well.
  for (const [x, y] of corners("50,13 12,34 36,17")) result.stamp(x, y, ["..0", ".00", "00."], "night");
  return result.stamp(40, 30, ["33.", "332", ".22"], "rust");
}

/** A pile of stones with a cross made of pipe and a cap. */
export function markedGrave(paint: Paint): Surface {
  const result = new Surface(32, 64);
  result
    .rect(14, 12, 5, 40, "rust", (i) => [5, 4, 3, 2, 1][i])
    .rect(6, 21, 21, 5, "rust", (_, j) => [5, 4, 3, 2, 1][j]);
  // Only the upper part of the ellipse is kept, for the crown of the cap. The strip below it is
  // the peak, which gets darker downwards.
  result
    .ball(16.5, 12, 7, 5, "moss", (a, b) => (b > 0.3 ? null : a + b < -0.4 ? 5 : 3))
    .rect(9, 12, 16, 3, "moss", (_, j) => 3 - j);
  result.outline();
  // The two stones at row 56 come last, in front of the others. Together the stones hide the foot
  // of the cross, so they have to be drawn after it.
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
  const rods = new Surface(32, 32);
  // Each entry holds the lower end, inside the slab, and then x and y of the upper end. The rods
  // get no outline, and their wide dark line serves as an edge.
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

/** Broken concrete with steel rods. The upper cells can also be placed without the heap below. */
export function brokenConcrete(paint: Paint): Surface {
  // A low heap whose stones start around row 33, which leaves the rows above for the loose slabs.
  const result = rubbleHeap(paint, 5, { top: 33, height: 14 });
  // The first three rods rise out of the heap. The last two meet at 38,15 and form one bent rod
  // between the slabs.
  for (const [x, y, tip, top] of [
    [16, 46, 10, 33],
    [40, 44, 48, 33],
    [46, 50, 59, 40],
    [22, 9, 38, 15],
    [38, 15, 44, 13],
  ] as const)
    result.line(x, y, tip, top, "rust", 1, 2).line(x, y, tip, top, "rust", 4);
  for (const slab of ["6,10 15,6 21,11 12,17", "42,19 52,16 57,22 47,27", "20,22 26,20 30,24 24,28"]) {
    const piece = new Surface(64, 64);
    // The same shape, two pixels lower and dark, is the thickness of the slab. The top is drawn
    // over it before the outline, which then surrounds both.
    piece.poly(
      corners(slab).map(([x, y]) => [x, y + 2] as const),
      paint,
      1,
    );
    result.blit(piece.poly(corners(slab), paint, (x, y) => ((x * 3 + y) % 17 === 0 ? 2 : 4)).outline(), 0, 0);
  }
  return result;
}
