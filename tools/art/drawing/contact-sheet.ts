/*
 * Crops the given files, arranges them in rows on a sheet of fixed width and passes the enlarged
 * sheet to `writePreview`. All places are computed before anything is pasted, because the height
 * of the sheet is known only after the last row.
 */
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, enlargePicture, filledPicture, pastePicture } from "./picture";
import { readPng } from "./read-png";
import { writePreview } from "./shipped-picture";

const WIDTH = 1024;
/** Larger sheets are cropped to this size. */
const LARGEST = { width: 512, height: 256 };
export const GRASS = [111, 154, 98, 255] as const;

function readShipped(file: string): ImageBuffer {
  const image = readPng(file);
  return cropPicture(
    image,
    0,
    0,
    Math.min(image.width, LARGEST.width),
    Math.min(image.height, LARGEST.height),
  );
}

/** Creates a preview of shipped pictures on grass, at double size. */
export function writeContactSheet(name: string, files: readonly string[]): string {
  // Sorting by height puts pictures of similar height in the same row, which leaves less empty
  // grass.
  const pictures = files.map(readShipped).sort((a, b) => b.height - a.height);
  const places: { picture: ImageBuffer; x: number; y: number }[] = [];
  let x = 0;
  let y = 0;
  let rowHeight = 0;
  for (const picture of pictures) {
    // The crop to 512 guarantees that a picture fits into an empty row. Two such pictures fill
    // 1024, so a third starts a new row.
    if (x + picture.width > WIDTH) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    places.push({ picture, x, y });
    x += picture.width;
    rowHeight = Math.max(rowHeight, picture.height);
  }
  const sheet = filledPicture(WIDTH, y + rowHeight, GRASS);
  for (const { picture, ...place } of places) pastePicture(sheet, picture, place.x, place.y);
  return writePreview(`contact-${name}`, enlargePicture(sheet, 2));
}
