import { PNG } from "pngjs";

interface SheetOptions {
  size?: number;
  /** The width of the dividing lines, which belong to the frames before them. The last column and row have none. */
  line?: number;
  /** A row in which nothing is drawn. */
  emptyRow?: number;
}

/**
 * Draws a sheet of tiles or frames, each in its own color. Tests use it as a sheet from another artist, because it
 * resembles none of the editor's own.
 */
export function drawNumberedSheet(
  columns: number,
  rows: number,
  { size = 16, line = 0, emptyRow }: SheetOptions = {},
): Buffer {
  const png = new PNG({ width: columns * size - line, height: rows * size - line });
  for (let y = 0; y < png.height; y += 1) {
    if (Math.floor(y / size) === emptyRow) continue;
    for (let x = 0; x < png.width; x += 1) {
      const number = Math.floor(y / size) * columns + Math.floor(x / size);
      png.data.set([...colorOf(number), 255], (y * png.width + x) * 4);
    }
  }
  return PNG.sync.write(png);
}

/** Neighboring frames have visibly different colors. */
export const colorOf = (number: number): [number, number, number] => [
  (number % 10) * 25 + 10,
  (Math.floor(number / 10) % 10) * 25 + 10,
  Math.floor(number / 100) * 25 + 5,
];
