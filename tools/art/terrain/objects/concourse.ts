/*
 * Draws decorated furniture by layering. Several functions take a finished drawing, keep its lower
 * part with `crop` and put something new into the space above, such as an awning, a string of
 * lights or herbs. Layers that need an outline of their own are painted on a separate surface,
 * outlined there and then placed on the result, since one outline at the end would follow the
 * common silhouette. The order of the layers decides what covers what.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { Surface } from "../surface";
import { foliage } from "./foliage";
import { box } from "./shapes";

/**
 * Decorated versions of the station's furniture, for its meeting place. The upper cells of a piece can also be used
 * separately: awnings above any table, lights between girders, cushions, herbs, floor signs.
 */

/** Cloth over two posts, with a lamp at each end. */
function awning(thing: Surface, cloth: Paint, second: Paint): void {
  for (const x of [6, 86]) thing.rect(x, 16, 4, 44, "steel", (i) => 5 - i);
  for (let y = 0; y < 19; y++) {
    // The base cloth gets wider toward its lower edge: row 0 is inset by 6 pixels on both sides,
    // row 18 by none.
    const slant = Math.round((19 - y) * 0.3);
    thing.rect(slant, y, 96 - slant * 2, 1, cloth, (i) => (y < 2 ? 6 : y > 16 ? 3 : i > 78 ? 4 : 5));
    for (let x = 12; x < 92; x += 24) thing.rect(x, y, 12, 1, second, y < 2 ? 6 : y > 16 ? 3 : 4);
  }
  for (let x = 0; x < 96; x += 12) {
    // Multiples of 24 take the first cloth, so the fringe continues the stripes above. Its last
    // two rows lose 2 pixels at each side, which makes the scallops.
    const paint = x % 24 ? second : cloth;
    thing.rect(x, 19, 12, 5, paint, (i, j) => (j > 2 && (i < 2 || i > 9) ? null : j === 4 ? 1 : 3));
  }
  thing.outline();
  for (const x of [14, 78])
    thing.rect(x, 23, 5, 6, "gold", (i, j) => (j === 0 ? 2 : i === 0 || i === 4 ? 4 : 6));
}

/** A workbench under an awning, for repairs. */
export function mendingStand(paint: Paint): Surface {
  const result = new Surface(96, 64);
  box(result, 4, 36, 88, 9, 14, paint);
  result.outline();
  const tools = new Surface(96, 64);
  tools
    .rect(16, 32, 14, 8, "steel", (i, j) => (j === 0 || i === 0 ? 6 : 3))
    .ball(44, 37, 5, 4, "cyan", (a, b) => (a + b < -0.3 ? 6 : 4))
    .rect(58, 34, 16, 6, "rust", (i, j) => (j === 0 ? 5 : i % 5 === 4 ? 2 : 4));
  result.blit(tools.outline(), 0, 0);
  const cover = new Surface(96, 64);
  awning(cover, "teal", "bone");
  return result.blit(cover, 0, 0).floorShadow(8, 58, 84, 5);
}

export function coveredDesk(desk: Surface): Surface {
  const cover = new Surface(96, 64);
  awning(cover, "ember", "cream");
  // Rows 26 to 63 of the desk keep their place, under the awning that is drawn last.
  return new Surface(96, 64).blit(desk.crop(0, 26, 96, 38), 0, 26).blit(cover, 0, 0);
}

/** A string of lights from edge to edge, so that several make a longer one. */
function lightString(thing: Surface, foot: number): void {
  // A parabola that hangs lowest in the middle. With a foot of 18 the cord is at row 8 at both
  // edges and at row 17 in the middle, so neighboring strings meet.
  const sag = (x: number) => Math.round(foot - 10 + 9 * (1 - ((x - 47.5) / 48) ** 2));
  for (let x = 0; x < 96; x++) thing.put(x, sag(x), "night", x % 4 ? 3 : 5);
  for (const [at, paint] of (["gold", "cyan", "gold", "pink", "gold", "cyan", "gold"] as const).entries()) {
    const x = 8 + at * 13;
    // An outline on the shared surface would also surround the cord, so the bulb gets its own.
    const bulb = new Surface(96, 64);
    bulb.ball(x + 0.5, sag(x) + 4, 3.4, 3.8, paint, (a, b) => (Math.hypot(a, b) < 0.6 ? 6 : 5));
    thing.blit(bulb.outline({ lit: 4, dark: 3 }), 0, 0);
  }
}

export function decoratedGirder(girder: Surface): Surface {
  const result = new Surface(96, 64).blit(girder.crop(0, 32, 96, 32), 0, 32);
  lightString(result, 18);
  return result;
}

/** Cushions on a mat in front of a low berth. */
export function restingPlace(
  frame: Paint,
  cloth: Paint,
  cushions: readonly (readonly [x: number, y: number, paint: Paint])[],
): Surface {
  const result = new Surface(64, 96);
  result.rect(3, 5, 58, 54, cloth, (i, j) => {
    // Distance to the nearest edge of the 58 by 54 mat: 0 is the dark rim, 1 and 2 a light border,
    // 3 a thin line, and from 4 on comes the diamond pattern.
    const toRim = Math.min(i, 57 - i, j, 53 - j);
    return toRim === 0
      ? 1
      : toRim < 3
        ? 4
        : toRim === 3
          ? 2
          : (i + j) % 12 === 0 || (i - j) % 12 === 0
            ? 2
            : 3;
  });
  // These threads cover the thin dark line in rows 3 and 50 of the mat.
  result.rect(6, 8, 52, 1, "gold", 4).rect(6, 55, 52, 1, "gold", 3);
  for (const [x, y, paint] of cushions) {
    const cushion = new Surface(64, 96);
    // The same shape 2 pixels lower serves as the cushion's underside.
    cushion
      .ball(x, y + 2, 10, 7.5, paint, 2)
      .ball(x, y, 10, 7.5, paint, (a, b) => (a + b < -0.7 ? 6 : a + b > 0.6 ? 3 : 4))
      .put(x, y, paint, 2);
    result.blit(cushion.outline(), 0, 0);
  }
  const berth = new Surface(64, 96);
  box(berth, 4, 66, 56, 12, 12, frame);
  berth
    .rect(8, 68, 34, 9, "navy", (_, j) => (j < 2 ? 5 : 3))
    .rect(43, 68, 13, 8, "bone", (_, j) => (j < 2 ? 6 : 5));
  return result.blit(berth.outline(), 0, 0).floorShadow(8, 90, 50, 3);
}

/** Herbs behind a planter. They are so low that characters can walk over them. */
export function herbGarden(trough: Surface, paint: Paint): Surface {
  const herbs = new Surface(64, 64);
  const tufts = corners("8,20 20,15 33,19 46,14 57,20 14,25 27,26 41,25 52,26");
  foliage(
    herbs,
    tufts.map(([x, y], at) => [x, y, at % 2 ? 6 : 5] as const),
    paint,
    9,
    { bias: 1.1 },
  );
  herbs.outline();
  // The flowers follow the outline, so they stay without one.
  for (const [x, y, flower] of [
    [10, 15, "pink"],
    [22, 11, "gold"],
    [35, 15, "bone"],
    [47, 10, "pink"],
    [55, 18, "gold"],
    [28, 22, "pink"],
    [42, 21, "bone"],
  ] as const)
    herbs.stamp(x, y, [".5.", "565", ".4."], flower);
  return herbs.contact(32, 26, 28, 3).blit(trough.crop(0, 32, 64, 32), 0, 32);
}

/** Floor paint with a hatch symbol and an arrow, in front of a striped rail. */
export function paintedMarker(paint: Paint): Surface {
  const result = new Surface(64, 64);
  const isWorn = (x: number, y: number) => (x * 7 + y * 3) % 23 === 0;
  result.ball(18, 16, 11, 10, paint, (a, b) => (Math.hypot(a, b) > 0.78 ? 4 : null));
  result.stamp(14, 12, [".44444.", ".4...4.", ".4...4.", ".4..44.", ".4...4.", ".4...4.", "4444444"], paint);
  for (const y of [6, 13, 20])
    for (let x = 38; x < 58; x++) {
      // The stripes bend to a point that faces down: `drop` is 0 at x 38 and 6 at x 47.
      const drop = 6 - Math.round(Math.abs(x + 0.5 - 48) / 1.7);
      result.rect(x, y + drop - 3, 1, 4, paint, (_, j) => (isWorn(x, y + j) ? null : j ? 4 : 5));
    }
  box(result, 5, 38, 54, 6, 14, "steel");
  result.rect(7, 46, 50, 8, paint, (i, j) => ((i + j) % 12 < 6 ? 4 : null));
  return result.contact(32, 58, 28, 3);
}

/** A low stage with a ramp on each side. */
export function lowStage(paint: Paint, light: Paint): Surface {
  const result = new Surface(96, 96);
  // Gives the eight corners of a square with its corners cut off, raised by `lift`. For (10, 19,
  // 3) the first corner is (29, 10), moved up to (29, 7).
  const ring = (inset: number, cut: number, lift: number) =>
    corners(
      `${inset + cut},${inset} ${96 - inset - cut},${inset} ${96 - inset},${inset + cut} ${96 - inset},${96 - inset - cut} ` +
        `${96 - inset - cut},${96 - inset} ${inset + cut},${96 - inset} ${inset},${96 - inset - cut} ${inset},${inset + cut}`,
    ).map(([x, y]) => [x, y - lift] as const);
  // The rings are drawn from the outermost inwards. The copy lifted by 2 leaves a dark edge of 2
  // pixels below it.
  result.poly(ring(2, 22, 0), paint, 2).poly(ring(2, 22, 2), paint, (x, y) => (x + y < 70 ? 5 : 4));
  result.poly(ring(7, 20, 1), light, (x, y) => ((x + y) % 14 < 9 ? 4 : 2)).poly(ring(9, 19, 1), paint, 2);
  result.poly(ring(10, 19, 3), paint, (x, y) => (y < 10 ? 5 : (x + 2 * y) % 31 === 0 ? 3 : 4));
  result.ball(48, 45, 25, 22, "navy", (a, b) => {
    const reach = Math.hypot(a, b);
    if (reach > 0.93) return 5;
    // Two thin circles at 72 and 42 percent of the radius. The dots below sit close to them.
    const isOrbit = Math.abs(reach - 0.72) < 0.03 || Math.abs(reach - 0.42) < 0.035;
    return isOrbit ? 4 : 1;
  });
  result.ball(48, 45, 4.5, 4, "gold", (a, b) => (a + b < 0 ? 6 : 5));
  // Inside this loop, `paint` is the color of the dot and hides the parameter of the same name.
  for (const [x, y, paint] of [
    [38, 40, "cyan"],
    [62, 34, "ember"],
    [35, 58, "bone"],
    [57, 51, "leaf"],
  ] as const)
    result.ball(x + 0.5, y + 0.5, 2.5, 2.3, paint, (a, b) => (a + b < 0 ? 6 : 4));
  return result.outline({ lit: 3, dark: 1 });
}
