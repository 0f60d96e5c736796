import type { Paint } from "../drawing/paints";
import type { ContourPixel, ContourStyle } from "./contour";
import type { Surface } from "./surface";

/** Lengths of the grass blades over an edge, one for each column of the pattern. */
const BLADES = [..."0121002310120011321001201230012100013210120023100121003210012310"].map(Number);
const bladeAt = (column: number) => BLADES[((column % 64) + 64) % 64]!;

/**
 * The edge between grass and a lower path. At the far side of the path, grass hangs over the edge; at the near side,
 * it stands up.
 */
export function grassOverPath(grass: Surface, path: Surface, rim: Paint): ContourStyle {
  const isPath = (pixel: ContourPixel, dx: number, dy: number): boolean => {
    if (!pixel.insideAt(dx, dy)) return false;
    const hanging = bladeAt(pixel.patternX + dx);
    for (let step = 1; step <= hanging; step++) if (!pixel.insideAt(dx, dy - step)) return false;
    return bladeAt(pixel.patternX + dx + 29) < 2 || pixel.insideAt(dx, dy + 1);
  };
  return {
    wobble: 3,
    seed: 11,
    paint(target, x, y, pixel) {
      const path_ = (dx: number, dy: number) => isPath(pixel, dx, dy);
      const copy = (source: Surface, change = 0) =>
        target.putFrom(x, y, source, pixel.patternX, pixel.patternY, change);
      if (path_(0, 0)) {
        if (!path_(0, -1) || !path_(-1, 0)) copy(path, -2);
        else copy(path, path_(0, -2) ? 0 : -1);
      } else if (path_(0, 1)) target.put(x, y, rim, 1);
      else if (path_(1, 0) || path_(-1, 0)) target.put(x, y, rim, 2);
      else if (path_(0, -1)) target.put(x, y, rim, 5);
      else if (path_(0, 2)) target.put(x, y, rim, 2);
      else if (path_(0, 3) || path_(0, 4)) target.put(x, y, rim, 4);
      else copy(grass);
    },
  };
}

/**
 * The edge of water, which is lower than the ground. At the far side, its bank and a reflection are visible; at the
 * near side, grass is in front. Without a grass texture, the surroundings are transparent, for ponds on any ground.
 * Such ponds get darker toward the center.
 */
export function pond(
  grass: Surface | null,
  water: Surface,
  rim: Paint,
  paint: Paint = "water",
): ContourStyle {
  const farSide = (up: number, long: boolean): readonly [Paint, number] | null => {
    if (up <= (long ? 2 : 1)) return [rim, up === 1 ? (long ? 3 : 1) : 1];
    if (up <= 5) return ["dirt", up <= 2 || up === 5 ? 1 : 2];
    if (up === 6) return [paint, 5];
    return up <= 9 ? [paint, up === 9 ? 2 : 1] : null;
  };
  return {
    wobble: 2.4,
    seed: 17,
    paint(target, x, y, pixel) {
      const copy = (source: Surface, change = 0) =>
        target.putFrom(x, y, source, pixel.patternX, pixel.patternY, change);
      if (!pixel.inside) {
        if (pixel.insideAt(0, 1) || pixel.insideAt(0, -1)) target.put(x, y, rim, 5);
        else if (pixel.run(0, 1, 2) === 2 || pixel.run(0, -1, 2) === 2) target.put(x, y, rim, 4);
        else if (pixel.insideAt(1, 0) || pixel.insideAt(-1, 0)) target.put(x, y, rim, 4);
        else if (grass) copy(grass);
        return;
      }
      const bankPixel = farSide(pixel.run(0, -1, 9), bladeAt(pixel.patternX) > 1);
      const shore = Math.min(pixel.run(-1, 0, 3), pixel.run(1, 0, 3), pixel.run(0, 1, 3));
      if (bankPixel) target.put(x, y, ...bankPixel);
      else if (shore <= 3) target.put(x, y, paint, [1, 5, 4][shore - 1]!);
      else copy(water, !grass && pixel.distance < -13 ? -1 : 0);
    },
  };
}

/** Paving with a light curb that casts a thin shadow to the lower right. */
export function paving(ground: Surface, stones: Surface, kerb: Paint): ContourStyle {
  return {
    wobble: 0,
    seed: 0,
    paint(target, x, y, pixel) {
      const depth = -pixel.distance;
      if (!pixel.inside) {
        const shaded = pixel.insideAt(0, -1) || pixel.insideAt(-1, 0) || pixel.insideAt(0, -2);
        target.putFrom(x, y, ground, pixel.patternX, pixel.patternY, shaded ? -2 : 0);
      } else if (depth <= 1)
        target.put(x, y, kerb, pixel.run(0, 1, 1) === 1 || pixel.run(1, 0, 1) === 1 ? 0 : 1);
      else if (depth <= 4.5) {
        const level = pixel.run(0, -1, 5) <= 5 || pixel.run(0, 1, 5) <= 5;
        const joint = (level ? pixel.patternX : pixel.patternY) % 11;
        target.put(x, y, kerb, joint === 0 ? 2 : depth <= 2 ? 5 : 4);
      } else if (depth <= 5.5) target.put(x, y, kerb, 1);
      else target.putFrom(x, y, stones, pixel.patternX, pixel.patternY);
    },
  };
}

/**
 * A hole in a floor, such as missing slabs or a basin. At the far side, the thickness of the floor and its shadow are
 * visible; at the near side, only the lit edge.
 */
export function sunken(
  floor: Surface,
  below: Surface,
  rim: Paint,
  { wobble = 0, deep = 5 } = {},
): ContourStyle {
  return {
    wobble,
    seed: 23,
    paint(target, x, y, pixel) {
      const copy = (source: Surface, change = 0) =>
        target.putFrom(x, y, source, pixel.patternX, pixel.patternY, change);
      if (!pixel.inside) {
        const edge = Math.min(
          pixel.run(0, 1, 2),
          pixel.run(0, -1, 2),
          pixel.run(1, 0, 2),
          pixel.run(-1, 0, 2),
        );
        if (edge <= 2) target.put(x, y, rim, edge === 1 ? 5 : 4);
        else copy(floor);
        return;
      }
      const up = pixel.run(0, -1, deep + 3);
      if (up <= deep) target.put(x, y, rim, up === deep ? 0 : up === 1 ? 2 : 1);
      else if (pixel.run(-1, 0, 1) === 1 || pixel.run(1, 0, 1) === 1 || pixel.run(0, 1, 1) === 1)
        target.put(x, y, rim, 0);
      else copy(below, up <= deep + 2 || pixel.run(-1, 0, 3) <= 3 ? -1 : 0);
    },
  };
}

/** Moss on a floor, with a loose border and a thin shadow at the near side. */
export function overgrowth(ground: Surface, moss: Surface, ramp: Paint): ContourStyle {
  return {
    wobble: 4,
    seed: 29,
    paint(target, x, y, pixel) {
      const copy = (source: Surface, change = 0) =>
        target.putFrom(x, y, source, pixel.patternX, pixel.patternY, change);
      if (!pixel.inside) return copy(ground, pixel.insideAt(0, -1) || pixel.insideAt(-1, 0) ? -2 : 0);
      if (!pixel.insideAt(0, 1) || !pixel.insideAt(1, 0)) target.put(x, y, ramp, 1);
      else if (!pixel.insideAt(0, -1) || !pixel.insideAt(-1, 0)) target.put(x, y, ramp, 5);
      else if (pixel.run(0, 1, 2) === 2) target.put(x, y, ramp, 2);
      else copy(moss);
    },
  };
}

/** A flat carpet with a woven border. */
export function rug(ground: Surface, cloth: Surface, ramp: Paint): ContourStyle {
  return {
    wobble: 0,
    seed: 0,
    paint(target, x, y, pixel) {
      const depth = Math.floor(-pixel.distance);
      if (!pixel.inside) {
        const shaded = pixel.insideAt(0, -1) || pixel.insideAt(-1, 0);
        target.putFrom(x, y, ground, pixel.patternX, pixel.patternY, shaded ? -2 : 0);
      } else if (depth <= 0) target.put(x, y, ramp, 0);
      else if (depth <= 2) target.put(x, y, "gold", depth === 1 ? 3 : 2);
      else if (depth <= 3) target.put(x, y, ramp, 0);
      else if (depth <= 5) target.put(x, y, ramp, 3);
      else target.putFrom(x, y, cloth, pixel.patternX, pixel.patternY);
    },
  };
}
