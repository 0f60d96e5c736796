import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { withOutline } from "../../drawing/outline";
import { RAMPS, type RampName } from "../../drawing/palette";
import { pastePicture, setPixel } from "../../drawing/picture";

/** A color of the palette: ramp and tone. */
export type Paint = readonly [ramp: RampName, tone: number];

/** Returns the color of a pixel. Coordinates are relative to the cell's center: x to the right, y down. */
export type CellPainter = (x: number, y: number) => Paint | undefined;

/** Draws one cell. Later painters cover earlier ones. */
export function paintCell(size: number, painters: readonly CellPainter[], height = size): ImageBuffer {
  const image = createImage(size, height);
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < size; column++) {
      const x = column + 0.5 - size / 2;
      const y = row + 0.5 - height / 2;
      const paint = painters.reduce<Paint | undefined>((under, painter) => painter(x, y) ?? under, undefined);
      if (paint) setPixel(image, column, row, RAMPS[paint[0]][paint[1]]!);
    }
  }
  return image;
}

function drawStrip(count: number, size: number, draw: (frame: number) => ImageBuffer): ImageBuffer {
  const strip = createImage(size * count, size);
  for (let frame = 0; frame < count; frame++) pastePicture(strip, draw(frame), frame * size, 0);
  return strip;
}

export const disc =
  (cx: number, cy: number, radius: number, paint: Paint): CellPainter =>
  (x, y) =>
    Math.hypot(x - cx, y - cy) < radius ? paint : undefined;

/** A ring. If `flat` is below 1, it seems to be on the ground. */
export const ring =
  (radius: number, width: number, paint: Paint, { flat = 1, cy = 0, gaps = 0, turn = 0 } = {}): CellPainter =>
  (x, y) => {
    const up = (y - cy) / flat;
    const isGap = gaps > 0 && Math.cos(Math.atan2(up, x) * gaps + turn) < -0.35;
    return Math.abs(Math.hypot(x, up) - radius) < width && !isGap ? paint : undefined;
  };

/** A four-pointed star. */
export const sparkle =
  (cx: number, cy: number, reach: number, paint: Paint): CellPainter =>
  (px, py) => {
    const x = Math.abs(px - cx);
    const y = Math.abs(py - cy);
    return reach > 0 && Math.sqrt(x) + Math.sqrt(y) < Math.sqrt(reach) ? paint : undefined;
  };

/** A blade of light: thick in the middle, pointed at both ends. Angles in degrees, clockwise from the right. */
export const crescent =
  (radius: number, width: number, from: number, to: number, paints: readonly Paint[]): CellPainter =>
  (x, y) => {
    const angle = (Math.atan2(y, x) * 180) / Math.PI;
    const place = ((((angle - from) % 360) + 360) % 360) / (to - from);
    if (place > 1) return undefined;
    const inward = radius - Math.hypot(x, y);
    const thickness = width * Math.sin(place ** 1.5 * Math.PI);
    if (inward < 0 || inward > thickness) return undefined;
    return paints[Math.min(paints.length - 1, Math.floor((inward / Math.max(thickness, 2)) * paints.length))];
  };

/** Rays that start outside the center and taper off. */
export const rays =
  (count: number, from: number, to: number, width: number, paint: Paint, turn = 0): CellPainter =>
  (x, y) => {
    const distance = Math.hypot(x, y);
    if (distance < from || distance > to) return undefined;
    const step = (Math.PI * 2) / count;
    const off = Math.abs(((((Math.atan2(y, x) - turn) % step) + step * 1.5) % step) - step / 2);
    return off * distance < width * (1 - (distance - from) / (to - from)) + 0.3 ? paint : undefined;
  };

/** Cell sizes of effects, in pixels. */
export const LARGE = 64;
export const SMALL = 32;

/** Creates an effect strip from the painters of each frame, with an optional outline. */
export const strip = (
  size: number,
  frames: readonly (readonly CellPainter[])[],
  rim?: Parameters<typeof withOutline>[1],
): ImageBuffer =>
  drawStrip(frames.length, size, (frame) => {
    const cell = paintCell(size, frames[frame]!);
    return rim ? withOutline(cell, rim) : cell;
  });
