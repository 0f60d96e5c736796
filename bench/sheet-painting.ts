/*
 * Benchmarks edits of a large sheet. Each round undoes its own edit, so the next one can repeat it
 * on the same sheet.
 */
import { floodFill } from "@halvane/shared/pixels/flood-fill";
import { createImage } from "@halvane/shared/pixels/image-buffer";
import { packedPixels } from "@halvane/shared/pixels/pixel-buffer";
import { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import type { Bench } from "./bench";

const SIDE = 2048;
const COLORS = 48;
const WHITE = [255, 255, 255, 255] as const;

/** Creates a sheet with a transparent and a speckled stripe in every 64 columns of pixels. */
function largeSheet(): SheetPainting {
  const image = createImage(SIDE, SIDE);
  const pixels = packedPixels(image);
  for (let index = 0; index < pixels.length; index += 1) {
    // Skips columns 0 to 12 of every 64 and colors the other 51. The side is a multiple of 64, so
    // the stripes line up in all rows. Index 13 gets color 13 × 7919 % 48 = 35, and its right
    // neighbor 34.
    if (index % 64 > 12) pixels[index] = 0xff000000 + ((index * 7919) % COLORS);
  }
  return new SheetPainting(image);
}

export const benches: Bench[] = [
  {
    name: "sheet of 2,048 × 2,048 pixels: a stroke, its palette and its undo",
    limitMs: 16,
    prepare() {
      const sheet = largeSheet();
      // The x runs from 700 to 759 and starts again, while y grows by one after four points, up to
      // 749.
      const stroke = Array.from({ length: 200 }, (_, index) => ({
        x: 700 + (index % 60),
        y: 700 + (index >> 2),
      }));
      return {
        run() {
          sheet.paint(stroke, WHITE);
          sheet.commit();
          sheet.palette(64);
          sheet.undo();
        },
      };
    },
  },
  {
    name: "sheet of 2,048 × 2,048 pixels: fill a transparent stripe, and undo it",
    limitMs: 100,
    prepare() {
      const sheet = largeSheet();
      return {
        run() {
          sheet.replace(floodFill(sheet.image, 0, 0, WHITE));
          sheet.undo();
        },
      };
    },
  },
];
