import { PNG } from "pngjs";

/**
 * A sheet of tiles or frames, each in a colour of its own: as a bought one, it belongs to nothing that the editor ships.
 * Some have a line between their frames, which counts as a part of these.
 */
export function drawNumberedSheet(columns: number, rows: number, size = 16, line = 0): Buffer {
  const png = new PNG({ width: columns * size - line, height: rows * size - line });
  for (let y = 0; y < png.height; y += 1) {
    for (let x = 0; x < png.width; x += 1) {
      const number = Math.floor(y / size) * columns + Math.floor(x / size);
      png.data.set([...colorOf(number), 255], (y * png.width + x) * 4);
    }
  }
  return PNG.sync.write(png);
}

/** Two neighbours differ by a step that can be seen. */
export const colorOf = (number: number): [number, number, number] => [
  (number % 10) * 25 + 10,
  (Math.floor(number / 10) % 10) * 25 + 10,
  Math.floor(number / 100) * 25 + 5,
];
