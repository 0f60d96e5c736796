import type { CellRect } from "../maps/map-points";
import type { Point } from "../model/identifiers";
import type { Rgba } from "./colors";
import type { ImageBuffer } from "./image-buffer";

/** Red, green, blue and alpha. Two transparent colors can differ in the other channels. */
export type RgbaColor = Rgba;
/** A region of an image. Pixels outside the image are ignored. */
export type PixelRegion = CellRect;

const NOTHING: RgbaColor = [0, 0, 0, 0];

/** The image's pixels as one number each, which is faster to compare and copy. Writing to them changes the image. */
export function packedPixels({ data }: ImageBuffer): Uint32Array<ArrayBuffer> {
  return new Uint32Array(data.buffer, data.byteOffset, data.length / 4);
}

const onePixel = new Uint8ClampedArray(4);
const onePacked = new Uint32Array(onePixel.buffer);

export function packColor(color: RgbaColor): number {
  onePixel.set(color);
  return onePacked[0]!;
}

export function unpackColor(packed: number): RgbaColor {
  onePacked[0] = packed;
  return [onePixel[0]!, onePixel[1]!, onePixel[2]!, onePixel[3]!];
}

export function cloneImage({ width, height, data }: ImageBuffer): ImageBuffer {
  return { width, height, data: data.slice() };
}

export function inside({ width, height }: ImageBuffer, x: number, y: number): boolean {
  return x >= 0 && y >= 0 && x < width && y < height;
}

export const isInRegion = (region: PixelRegion, x: number, y: number) =>
  x >= region.x && y >= region.y && x < region.x + region.width && y < region.y + region.height;

export function getPixel(image: ImageBuffer, x: number, y: number): RgbaColor {
  if (!inside(image, x, y)) return NOTHING;
  const offset = (y * image.width + x) * 4;
  const { data } = image;
  return [data[offset]!, data[offset + 1]!, data[offset + 2]!, data[offset + 3]!];
}

export function setPixel(image: ImageBuffer, x: number, y: number, color: RgbaColor): void {
  if (inside(image, x, y)) image.data.set(color, (y * image.width + x) * 4);
}

/** The points of a region, row by row. */
export function regionPoints({ x, y, width, height }: PixelRegion): Point[] {
  const points: Point[] = [];
  for (let row = 0; row < height; row += 1) {
    for (let column = 0; column < width; column += 1) points.push({ x: x + column, y: y + row });
  }
  return points;
}

export function readRegion(image: ImageBuffer, region: PixelRegion): RgbaColor[] {
  return regionPoints(region).map(({ x, y }) => getPixel(image, x, y));
}

/** Writes colors into a region, row by row. If the list is too short, the remaining pixels stay unchanged. */
export function writeRegion(image: ImageBuffer, region: PixelRegion, colors: readonly RgbaColor[]): void {
  regionPoints(region).forEach(({ x, y }, index) => {
    const color = colors[index];
    if (color) setPixel(image, x, y, color);
  });
}
