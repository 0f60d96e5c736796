import type { Paint } from "../drawing/paints";
import type { ContourPixel, ContourStyle } from "./contour";
import { hashUnit } from "./scatter";
import type { Surface } from "./surface";

/** Edges of flat materials on a ground: dust, boards, cloth, plates, puddles. */

const copyTo =
  (target: Surface, x: number, y: number, { patternX, patternY }: ContourPixel) =>
  (source: Surface, change = 0) =>
    target.putFrom(x, y, source, patternX, patternY, change);

const distanceToEdge = (pixel: ContourPixel, max: number) =>
  Math.min(pixel.run(0, 1, max), pixel.run(0, -1, max), pixel.run(1, 0, max), pixel.run(-1, 0, max));

/** Whether a pixel outside the material is in its thin shadow. The light comes from the upper left. */
const isShaded = (pixel: ContourPixel) => pixel.insideAt(0, -1) || pixel.insideAt(-1, 0);

/**
 * Dust, ash or tilled earth whose edge breaks up into small islands. With `border`, a strip of that material
 * runs along the edge.
 */
export function drift(ground: Surface, dust: Surface, border?: Paint): ContourStyle {
  return {
    wobble: 5,
    seed: 61,
    paint(target, x, y, pixel) {
      const copy = copyTo(target, x, y, pixel);
      const { patternX, patternY, distance } = pixel;
      const grain = hashUnit((patternX >> 1) & 31, patternY & 63, 7);
      const isDust =
        distance < 0 ? grain > (distance + 3) / 6 : distance < 3 && grain < 0.4 - distance * 0.13;
      if (!isDust) copy(ground);
      else if (border && distance > -8) target.put(x, y, border, 2);
      else copy(dust);
    },
  };
}

/** Boards on the ground, with lit ends and a thin shadow. */
export function boardwalk(ground: Surface, boards: Surface, paint: Paint): ContourStyle {
  return {
    wobble: 0,
    seed: 0,
    paint(target, x, y, pixel) {
      const copy = copyTo(target, x, y, pixel);
      if (!pixel.inside) return copy(ground, isShaded(pixel) || pixel.insideAt(0, -2) ? -2 : 0);
      const below = pixel.run(0, 1, 4);
      if (below <= 4) return target.put(x, y, paint, [0, 1, 1, 5][below - 1]!);
      if (pixel.run(1, 0, 1) === 1) return target.put(x, y, paint, 0);
      if (pixel.run(0, -1, 1) === 1 || pixel.run(-1, 0, 1) === 1) return target.put(x, y, paint, 5);
      copy(boards);
    },
  };
}

/** Cloth with a stitched hem. The hem has the color `trim`. */
export function hemmed(ground: Surface, cloth: Surface, paint: Paint, trim: Paint = paint): ContourStyle {
  return {
    wobble: 0,
    seed: 0,
    paint(target, x, y, pixel) {
      const copy = copyTo(target, x, y, pixel);
      if (!pixel.inside) return copy(ground, isShaded(pixel) ? -2 : 0);
      const depth = Math.floor(-pixel.distance);
      if (depth <= 0) target.put(x, y, paint, 1);
      else if (depth <= 3)
        target.put(x, y, trim, depth === 2 && (pixel.patternX + pixel.patternY) % 4 < 2 ? 5 : 4);
      else if (depth === 4) target.put(x, y, paint, 1);
      else copy(cloth);
    },
  };
}

/** Whether a lamp is at this position. Lamps are 5 pixels wide and repeat every 16 pixels. */
const isLamp = ({ patternX, patternY }: ContourPixel) => (patternX + patternY + 2) % 16 < 5;

/** Plates or slabs level with the ground, in a light frame. With `lamps`, the frame contains small lights. */
export function inlaid(ground: Surface, plates: Surface, paint: Paint, lamps?: Paint): ContourStyle {
  return {
    wobble: 0,
    seed: 0,
    paint(target, x, y, pixel) {
      const copy = copyTo(target, x, y, pixel);
      if (!pixel.inside) return copy(ground, isShaded(pixel) ? -1 : 0);
      const depth = distanceToEdge(pixel, 4);
      if (depth === 1) target.put(x, y, paint, 1);
      else if (lamps && depth <= 3 && isLamp(pixel)) target.put(x, y, lamps, depth === 2 ? 4 : 3);
      else if (depth <= 3) target.put(x, y, paint, depth === 2 ? 5 : 4);
      else if (depth === 4) target.put(x, y, paint, 2);
      else copy(plates);
    },
  };
}

/** Shallow water on a floor, with a wet edge and a highlight at the far side. */
export function puddle(ground: Surface, water: Surface, paint: Paint): ContourStyle {
  return {
    wobble: 3.4,
    seed: 67,
    paint(target, x, y, pixel) {
      const copy = copyTo(target, x, y, pixel);
      if (!pixel.inside) return copy(ground, distanceToEdge(pixel, 2) <= 2 ? -1 : 0);
      if (pixel.run(0, -1, 1) === 1) target.put(x, y, paint, 1);
      else if (pixel.run(0, -1, 2) === 2) target.put(x, y, paint, 2);
      else if (pixel.run(0, 1, 1) === 1) target.put(x, y, paint, 5);
      else copy(water);
    },
  };
}
