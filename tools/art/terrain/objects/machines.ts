/*
 * Draws machines and wreckage as single pictures, each function building its own surface from
 * boxes, drums, balls and polygons. Parts are painted from back to front or from the base upwards,
 * because later ones cover earlier ones. Parts that need an edge against their neighbours are
 * painted and outlined on a separate surface and then copied in. Steam, sparks and rays follow the
 * outline so that they stay without one. Where a ground shadow is added it is the last step, and
 * its centre lies a little to the right of the object.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { cargoCrate } from "./drums";
import { box, drum } from "./shapes";

/** Machines of a space station, working and broken. */

/** A girder with a foot and a head of bolted plates. */
export function strut(paint: Paint): Surface {
  const result = new Surface(32, 96);
  // One level for each of the 16 columns: light flanges at the sides and a dark web between them.
  // Width and list must keep the same length.
  result.rect(8, 8, 16, 78, paint, (i) => [5, 5, 4, 1, 1, 1, 2, 2, 2, 2, 1, 1, 4, 3, 2, 1][i]);
  // Five crosses start at rows 12, 26, 40, 54 and 68. The last one ends at row 80, where the foot
  // plate begins.
  for (let y = 12; y < 80; y += 14) {
    result.line(11, y, 20, y + 12, paint, 4, 2).line(20, y, 11, y + 12, paint, 3, 2);
  }
  for (const y of [2, 80]) {
    box(result, 3, y, 26, 4, 7, paint);
    for (const x of [6, 24]) result.put(x, y + 7, "steel", 6);
  }
  // Diagonal stripes four pixels wide; null leaves the girder visible between them.
  result.rect(8, 42, 16, 6, "gold", (i, j) => ((i + j) % 8 < 4 ? 4 : null));
  return result.outline().contact(18, 90, 14, 3);
}

/** Steam from a floor grate with a glowing heater below. */
export function steamVent(paint: Paint): Surface {
  const result = new Surface(32, 32);
  result.rect(3, 13, 26, 17, "steel", (i, j) => (i === 0 || j === 0 ? 4 : i === 25 || j === 16 ? 1 : 2));
  // The heater is brightest in an ellipse around its middle. The bars of the grate are painted
  // over it next, so the glow shows only between them.
  result.rect(6, 16, 20, 11, paint, (i, j) => (Math.hypot((i - 10) / 10, (j - 5) / 5) < 0.7 ? 5 : 3));
  for (let x = 8; x < 26; x += 4) result.rect(x, 16, 2, 11, "steel", (i) => 2 - i * 2);
  result
    .rect(3, 13, 26, 2, "gold", (i) => (i % 8 < 4 ? 3 : null))
    .rect(3, 28, 26, 2, "gold", (i) => (i % 8 < 4 ? 2 : null));
  result.outline();
  for (const [x, y, height] of [
    [9, 19, 15],
    [16, 21, 20],
    [22, 18, 12],
  ] as const) {
    // Each plume rises row by row in a sine curve, with its column as the phase so that the three
    // do not sway alike. Every fifth row is left out, and the last three rows are only one pixel
    // wide.
    for (let rise = 0; rise < height; rise++) {
      const width = rise > height - 4 ? 1 : 2;
      if (rise % 5 !== 4)
        result.rect(x + Math.sin(rise * 0.5 + x) * 2.2, y - rise, width, 1, "pave", rise < 5 ? 5 : 6);
    }
  }
  return result;
}

/** A tank with a sleeping creature in its liquid. */
export function tank(paint: Paint): Surface {
  const result = new Surface(64, 96);
  drum(result, 32, 74, 24, 10, 7, "steel");
  result.ball(32, 74, 24, 7, "steel", (a, b) => (a + b < 0 ? 5 : 4));
  drum(result, 32, 20, 19, 54, 5, paint);
  const sleeper = "32,32 38,35 38,42 41,48 39,61 36,70 28,70 25,61 23,48 26,42 26,35";
  result.poly(corners(sleeper), paint, (x) => (x < 30 ? 2 : 1));
  // The bubbles come after the sleeper so that some of them float in front of it.
  for (const [x, y] of corners("20,62 42,54 22,40 44,36 40,26 24,28 18,50"))
    result.stamp(x, y, [".6", "5."], paint);
  result.rect(18, 24, 3, 48, paint, 6).rect(23, 26, 1, 40, paint, 5);
  drum(result, 32, 12, 23, 8, 6, "steel");
  result.ball(32, 12, 23, 6, "steel", (a, b) => (a + b < 0 ? 6 : 5)).ball(32, 12, 12, 3, "steel", 2);
  for (const x of [16, 30, 44]) result.rect(x, 83, 5, 3, x === 30 ? "gold" : "cyan", 5);
  return result.outline().contact(35, 88, 26, 5);
}

/** A column of light between rings of metal. */
export function reactor(paint: Paint): Surface {
  const result = new Surface(64, 96);
  drum(result, 32, 70, 27, 14, 8, "steel");
  result.ball(32, 70, 27, 8, "steel", (a, b) => (Math.hypot(a, b) < 0.62 ? 1 : a + b < 0 ? 6 : 4));
  // The 24 levels match the 24 columns and rise towards the middle, which makes the column seem to
  // glow from within.
  result.rect(
    20,
    14,
    24,
    58,
    paint,
    (i) => [2, 3, 3, 4, 4, 5, 5, 5, 6, 6, 6, 6, 6, 6, 6, 5, 5, 5, 4, 4, 4, 3, 3, 2][i],
  );
  for (const [x, y] of corners("28,60 36,48 30,34 37,24 33,54 27,42")) result.rect(x, y, 2, 6, "steel", 6);
  for (const y of [22, 38, 54]) {
    drum(result, 32, y, 18, 5, 5, "steel");
    for (const x of [17, 30, 44]) result.put(x, y + 5, paint, 5);
  }
  for (const x of [8, 50]) result.rect(x, 14, 6, 58, "steel", (i) => [6, 5, 4, 3, 2, 1][i]);
  drum(result, 32, 8, 26, 8, 6, "steel");
  result.ball(32, 8, 26, 6, "steel", (a, b) => (a + b < 0 ? 6 : 5));
  result.outline();
  // The lamps follow the round front of the base. Those at columns 28 and 37 sit three rows lower
  // than those at 10, 19 and 46.
  for (let x = 10; x < 54; x += 9) result.rect(x, 81 + (x > 20 && x < 44 ? 3 : 0), 5, 2, "gold", 5);
  return result.contact(35, 88, 28, 5);
}

export function loadedPallet(paint: Paint): Surface {
  const result = new Surface(64, 64);
  result.rect(3, 54, 58, 4, "wood", (_, j) => [6, 4, 2, 1][j]);
  for (const x of [4, 27, 50]) result.rect(x, 57, 10, 4, "wood", (i) => (i > 6 ? 1 : 3));
  // The numbers after the paint surface are column, row, width, depth of the top and height of the
  // front. Both lower boxes end on the pallet: 28 + 8 + 18 = 54 and 26 + 9 + 19 = 54. The upper
  // one ends at row 30, on their top faces.
  box(result, 5, 28, 27, 8, 18, paint);
  box(result, 32, 26, 27, 9, 19, "steel");
  box(result, 14, 8, 32, 9, 13, "moss");
  for (const x of [17, 44]) result.rect(x, 28, 2, 26, "gold", (i) => 5 - i * 2);
  result
    .rect(28, 9, 3, 21, "gold", (i) => [5, 4, 2][i])
    .rect(37, 39, 10, 8, "bone", 5)
    .rect(39, 41, 6, 1, "night", 2)
    .rect(39, 44, 4, 1, "night", 2);
  return result.outline().contact(34, 60, 29, 3);
}

/** An arm that lifts containers: base, two joints and a claw. */
export function loaderArm(paint: Paint): Surface {
  const result = new Surface(96, 96);
  box(result, 8, 74, 42, 8, 10, paint);
  drum(result, 29, 62, 15, 10, 5, "gold");
  result.ball(29, 62, 15, 5, "gold", (a, b) => (a + b < 0 ? 5 : 4)).outline();
  // Paints a bar twelve pixels wide between two points, outlined by itself so that the limbs stay
  // distinct where they meet. The points must differ, because the offset to the sides is divided
  // by their distance.
  const limb = (from: readonly [number, number], to: readonly [number, number], ramp: Paint) => {
    const part = new Surface(96, 96);
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    const length = Math.hypot(dx, dy);
    const [nx, ny] = [(-dy / length) * 6, (dx / length) * 6];
    part.poly(
      [
        [from[0] - nx, from[1] - ny],
        [to[0] - nx, to[1] - ny],
        [to[0] + nx, to[1] + ny],
        [from[0] + nx, from[1] + ny],
      ],
      ramp,
      (x, y) => {
        // The offset vector is six long, so dividing by 36 gives -1 at one edge and 1 at the
        // other. Which edge faces up depends on the direction: for the limb from (29, 60) to (38,
        // 22) ny is about 1.4, so the light falls on the negative side.
        const across = ((x - from[0]) * nx + (y - from[1]) * ny) / 36;
        const isUpper = ny > 0 ? across < -0.3 : across > 0.3;
        return isUpper ? 5 : Math.abs(across) < 0.35 ? 4 : 2;
      },
    );
    result.blit(part.outline(), 0, 0);
  };
  limb([29, 60], [38, 22], "gold");
  limb([38, 20], [76, 34], "gold");
  // The joints cover the ends of the limbs, so they have to come after both.
  for (const [x, y] of corners("29,60 38,21 75,34")) {
    const joint = new Surface(96, 96);
    joint.ball(x, y, 9, 9, "steel", (a, b) =>
      Math.hypot(a, b) < 0.4 ? 1 : a + b < -0.3 ? 6 : a + b > 0.5 ? 2 : 4,
    );
    result.blit(joint.outline(), 0, 0);
  }
  const claw = new Surface(96, 96);
  claw
    .rect(72, 42, 7, 12, "steel", (i) => [6, 5, 4, 4, 3, 2, 1][i])
    .poly(corners("66,53 86,53 90,70 84,70 81,59 70,59 67,70 61,70"), "steel", (x) => (x < 74 ? 5 : 3));
  const load = new Surface(96, 96);
  box(load, 58, 66, 34, 8, 18, "moss", { across: 6 });
  load.rect(70, 77, 11, 8, "bone", (i, j) => (i === 10 || j === 7 ? 3 : 5));
  // The load goes in before the claw, so that the jaws lie over the container.
  result.blit(load.outline(), 0, 0).blit(claw.outline(), 0, 0);
  return result.contact(32, 89, 25, 4).contact(77, 91, 18, 3);
}

/** Plates, pipes and cables that fell from the ceiling. The upper cells can also be placed without the heap below. */
export function debris(paint: Paint): Surface {
  const result = new Surface(64, 64);
  // The cables come first and disappear below the plates. Each is painted twice, the dark line one
  // row lower, as its shaded underside.
  for (const [x, y, tip, top, ramp] of [
    [10, 48, 3, 36, "ruby"],
    [50, 40, 61, 34, "cyan"],
    [37, 5, 46, 12, "ruby"],
    [46, 12, 43, 20, "ruby"],
    [43, 20, 56, 25, "ruby"],
    [22, 26, 33, 21, "cyan"],
    [33, 21, 38, 27, "cyan"],
  ] as const)
    result.line(x, y + 1, tip, top + 1, ramp, 1, 2).line(x, y, tip, top, ramp, 4);
  const pieces: readonly (readonly [string, Paint])[] = [
    ["7,9 21,4 28,10 14,17", paint],
    ["49,6 56,4 59,8 52,11", "steel"],
    ["8,22 14,20 17,24 11,27", "steel"],
    ["22,38 36,33 40,40 28,47", paint],
    ["6,48 29,39 41,44 18,54", paint],
    ["30,38 50,34 58,42 38,49", "steel"],
    ["34,48 56,45 60,53 40,58", paint],
    ["12,54 30,49 36,56 18,60", "steel"],
  ];
  for (const [outline, ramp] of pieces) {
    const piece = new Surface(64, 64);
    const plate = corners(outline);
    // The same shape two rows lower in a dark level shows below the plate as its thickness.
    piece.poly(
      plate.map(([x, y]) => [x, y + 2] as const),
      ramp,
      1,
    );
    piece.poly(plate, ramp, (x, y) => ((x + y * 2) % 19 === 0 ? 2 : x + y < 66 ? 5 : 4));
    result.blit(piece.outline(), 0, 0);
  }
  // Crumbs are dropped only where nothing solid lies yet, so this has to follow the plates.
  for (const { x, y } of scatter(58, 56, 15, 5, { wrap: false }))
    if (!result.solid(x + 2, y + 4)) result.stamp(x + 2, y + 4, ["54", "21"], "steel");
  return result.contact(33, 54, 29, 8);
}

export function fallenStrut(paint: Paint): Surface {
  const result = new Surface(96, 64);
  // Upper edge of the girder, with a kink at column 56. It climbs from row 44 at column 4 to row
  // 22 at the kink, then sinks slowly to row 25 at column 91.
  const bend = (x: number) => Math.round(46 - x * 0.42 + Math.max(0, x - 56) * 0.5);
  for (let x = 4; x < 92; x++) {
    const y = bend(x);
    const isRung = x % 13 < 3;
    // Painted in single columns so that the profile follows the bend. Between the flanges, rungs
    // and slanted braces repeat every 13 columns, and the rest is dark.
    result.rect(x, y, 1, 19, paint, (_, j) =>
      j < 2 ? 6 : j < 4 ? 4 : j > 16 ? 1 : j > 14 ? 3 : isRung || (x + j) % 13 < 2 ? 3 : 0,
    );
  }
  box(result, 1, 42, 12, 5, 15, paint);
  result.rect(60, bend(60) - 1, 9, 4, "rust", (_, j) => 4 - j).outline();
  result.stamp(44, 14, [".6.", "656", ".5."], "gold").stamp(50, 8, ["5.", ".6"], "gold");
  return result.contact(50, 55, 42, 6);
}

export function emergencyLight(paint: Paint): Surface {
  const result = new Surface(32, 64);
  result
    .rect(13, 30, 6, 27, "steel", (i) => [5, 5, 4, 3, 2, 1][i])
    .rect(7, 55, 18, 5, "steel", (_, j) => [6, 4, 3, 2, 1][j]);
  result.rect(13, 40, 6, 4, "gold", (i, j) => ((i + j) % 4 < 2 ? 4 : 1));
  result.rect(8, 27, 16, 4, "steel", (_, j) => [5, 4, 3, 1][j]);
  // Null for the lower half leaves a dome that stands flat on the collar at row 27.
  result
    .ball(16, 27, 8, 11, paint, (a, b) => (b > 0 ? null : a < -0.5 ? 4 : a < 0.15 ? 6 : a < 0.6 ? 5 : 3))
    .outline();
  for (const [x, y, tip, top] of [
    [6, 18, 2, 14],
    [26, 18, 30, 14],
    [16, 12, 16, 6],
  ] as const)
    result.line(x, y, tip, top, paint, 5, 2);
  return result.contact(18, 59, 11, 3);
}

export function splitCrate(paint: Paint): Surface {
  const result = cargoCrate(paint, "rust", "bone");
  // The dark hole is painted onto the finished crate. The contents follow and end at row 60, below
  // the hole's lowest point at row 56, so they seem to spill out.
  result.poly(corners("12,34 20,30 26,38 34,31 44,38 42,50 34,56 16,55 9,46"), "night", 0);
  for (const [x, y, ramp] of [
    [14, 48, "steel"],
    [23, 50, "cyan"],
    [32, 49, "steel"],
  ] as const) {
    result.rect(x, y, 8, 11, ramp, (i, j) => (i === 0 || j === 0 ? 6 : i > 5 ? 2 : 4));
  }
  return result;
}
