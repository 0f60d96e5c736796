/** An image as rows of pixels with four bytes each: red, green, blue, alpha. */
export interface ImageBuffer {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8ClampedArray<ArrayBuffer>;
}

export function createImage(width: number, height: number): ImageBuffer {
  const bytes = width * height * 4;
  if (!Number.isInteger(bytes) || bytes < 0) {
    throw new RangeError(`An image can't have a size of ${width} × ${height} pixels.`);
  }
  return { width, height, data: new Uint8ClampedArray(bytes) };
}
