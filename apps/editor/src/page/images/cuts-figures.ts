import type { PixelImage } from "../map/drawing/pixels";

/** Tells whether cells of this size would part what is drawn, rather than lie around it. */
export function cutsFigures(
  { width, height, pixels }: PixelImage,
  cell: { frameWidth: number; frameHeight: number },
): boolean {
  let drawn = 0;
  let parted = 0;
  function lookBetween(one: number, other: number) {
    const visible = [one, other].filter((place) => pixels[place]! >>> 24 > 0).length;
    if (visible > 0) drawn += 1;
    if (visible === 2) parted += 1;
  }
  for (let x = cell.frameWidth; x < width; x += cell.frameWidth) {
    for (let y = 0; y < height; y += 1) lookBetween(y * width + x - 1, y * width + x);
  }
  for (let y = cell.frameHeight; y < height; y += cell.frameHeight) {
    for (let x = 0; x < width; x += 1) lookBetween((y - 1) * width + x, y * width + x);
  }
  return parted > drawn / 2;
}
