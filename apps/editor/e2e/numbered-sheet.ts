import { PNG } from "pngjs";

const TILE = 16;

/** A sheet of tiles, each in a colour of its own: as a bought one, it belongs to nothing that the editor ships. */
export function drawNumberedSheet(columns: number, rows: number): Buffer {
  const png = new PNG({ width: columns * TILE, height: rows * TILE });
  for (let y = 0; y < png.height; y += 1) {
    for (let x = 0; x < png.width; x += 1) {
      const number = Math.floor(y / TILE) * columns + Math.floor(x / TILE);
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
