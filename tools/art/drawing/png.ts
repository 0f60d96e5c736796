/*
 * Encodes an image as PNG chunks, choosing between palette indexes and plain RGBA rows by the
 * number of distinct colors. The sorted color list defines the palette, the transparency table and
 * the indexes in the rows, so all three must use the same order.
 */
import { crc32, deflateSync } from "node:zlib";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";

const SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);
const TRUECOLOR_WITH_ALPHA = 6;
const INDEXED = 3;

/**
 * The length field counts only the data, while the checksum covers the type as well. The 8
 * additional bytes hold these two numbers.
 */
function chunk(type: string, data: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type, "latin1"), data]);
  const result = Buffer.alloc(body.length + 8);
  result.writeUInt32BE(data.length, 0);
  body.copy(result, 4);
  result.writeUInt32BE(crc32(body), body.length + 4);
  return result;
}

function header(width: number, height: number, bitDepth: number, colorType: number): Buffer {
  // Bytes 10 to 12 stay 0, which means deflate, the standard filter method and no interlacing.
  const data = Buffer.alloc(13);
  data.writeUInt32BE(width, 0);
  data.writeUInt32BE(height, 4);
  data[8] = bitDepth;
  data[9] = colorType;
  return chunk("IHDR", data);
}

/** Returns the distinct colors, most transparent first. The transparency table can then leave out the opaque ones. */
function colorsOf({ data }: ImageBuffer): number[] {
  const colors = new Set(new Uint32Array(data.buffer));
  // On little-endian machines, the top byte is alpha. A signed shift would turn 255 into -1 and
  // put opaque colors first.
  return [...colors].sort((a, b) => (a >>> 24) - (b >>> 24) || a - b);
}

function indexedRows({ width, height, data }: ImageBuffer, colors: readonly number[], bits: number): Buffer {
  const indexOf = new Map(colors.map((color, index) => [color, index]));
  const pixels = new Uint32Array(data.buffer);
  // Each row starts with a filter byte, left at 0 for no filter. Ten pixels of 2 bits take 3
  // bytes, so the stride is 4.
  const stride = Math.ceil((width * bits) / 8) + 1;
  const rows = Buffer.alloc(stride * height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const bit = x * bits;
      // The leftmost pixel belongs in the highest bits. At 2 bits, x = 5 starts at bit 10, which
      // gives byte 1 and a shift of 4.
      const shift = 8 - bits - (bit % 8);
      rows[y * stride + 1 + (bit >> 3)]! |= indexOf.get(pixels[y * width + x]!)! << shift;
    }
  }
  return rows;
}

function indexedChunks(image: ImageBuffer, colors: readonly number[]): Buffer[] {
  const bits = [1, 2, 4, 8].find((depth) => colors.length <= 2 ** depth)!;
  const palette = Buffer.from(
    colors.flatMap((color) => [color & 255, (color >> 8) & 255, (color >> 16) & 255]),
  );
  const alphas = colors.map((color) => color >>> 24).filter((alpha) => alpha < 255);
  return [
    header(image.width, image.height, bits, INDEXED),
    chunk("PLTE", palette),
    ...(alphas.length > 0 ? [chunk("tRNS", Buffer.from(alphas))] : []),
    chunk("IDAT", deflateSync(indexedRows(image, colors, bits), { level: 9, memLevel: 9 })),
  ];
}

function truecolorChunks({ width, height, data }: ImageBuffer): Buffer[] {
  const stride = width * 4 + 1;
  const rows = Buffer.alloc(stride * height);
  for (let y = 0; y < height; y++)
    rows.set(data.subarray(y * width * 4, (y + 1) * width * 4), y * stride + 1);
  return [header(width, height, 8, TRUECOLOR_WITH_ALPHA), chunk("IDAT", deflateSync(rows, { level: 9 }))];
}

/** Encodes a PNG. Pictures with up to 256 colors are stored with a palette, which makes them much smaller. */
export function encodePng(image: ImageBuffer): Buffer {
  const colors = colorsOf(image);
  const chunks = colors.length <= 256 ? indexedChunks(image, colors) : truecolorChunks(image);
  return Buffer.concat([SIGNATURE, ...chunks, chunk("IEND", new Uint8Array())]);
}
