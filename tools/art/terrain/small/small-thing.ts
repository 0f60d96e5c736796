import type { Paint } from "../../drawing/paints";
import { shrink } from "../shrink";
import { Surface } from "../surface";
import { TILE } from "../tile-size";

export type Draw = () => Surface;
/** Draw functions by the name of their tile. */
export type SmallThings = Readonly<Record<string, Draw>>;

/** An empty drawing that fills one map cell. */
export const cell = () => new Surface(TILE, TILE);

function trimmed(source: Surface): Surface {
  let [left, top, right, bottom] = [source.w, source.h, 0, 0];
  for (let y = 0; y < source.h; y++) {
    for (let x = 0; x < source.w; x++) {
      if (!source.solid(x, y)) continue;
      left = Math.min(left, x);
      top = Math.min(top, y);
      right = Math.max(right, x + 1);
      bottom = Math.max(bottom, y + 1);
    }
  }
  return source.crop(left, top, Math.max(1, right - left), Math.max(1, bottom - top));
}

/** Places a drawing in one cell, scaled down if it is too large. */
export function inOneCell(drawing: Surface): Surface {
  const picture = trimmed(drawing);
  const factor = Math.ceil(Math.max(picture.w / TILE, picture.h / TILE) - 0.07);
  const small = factor > 1 ? shrink(picture, factor) : picture;
  const left = Math.round((TILE - small.w) / 2);
  const result = cell().blit(small, left, Math.min(TILE - small.h, 30 - small.h));
  return small.w < 30 ? result.contact(18, 28, small.w / 2 + 1, 3) : result;
}

export const small =
  (draw: Draw): Draw =>
  () =>
    inOneCell(draw());

/** A flat face: light from the upper left, dark below and on the right. */
export function face(
  thing: Surface,
  x: number,
  y: number,
  width: number,
  height: number,
  ramp: Paint,
  base = 3,
): Surface {
  return thing.rect(x, y, width, height, ramp, (i, j) => {
    if (j === height - 1 || i === width - 1) return base - 2;
    return j === 0 || i === 0 ? base + 2 : base;
  });
}

/** An upright piece of wood, iron or stone. */
export const post = (thing: Surface, x: number, y: number, height: number, width = 4, ramp: Paint = "wood") =>
  thing.rect(x, y, width, height, ramp, (i, j) => (j === 0 ? 5 : 5 - Math.round((i * 4) / (width - 1 || 1))));

/** A horizontal piece of wood, iron or stone. */
export const rail = (thing: Surface, x: number, y: number, width: number, height = 3, ramp: Paint = "wood") =>
  thing.rect(x, y, width, height, ramp, (_, j) => 5 - Math.round((j * 4) / (height - 1 || 1)));
