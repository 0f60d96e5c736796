import type { CellRect } from "@halvane/shared/maps/map-points";
import type { CellPicture, CellSize } from "./cell-pictures";
import { over, type Pixel, type PixelImage } from "./pixels";

/** One of the sheets that lie over each other: tiles of a layer, or marks on cells. */
export interface PictureLayer {
  /** From 0 to 255. */
  opacity: number;
  pictureAt(cellIndex: number): CellPicture | undefined;
}

/**
 * Draws an area of the map, bottom layer first, with its top-left cell at the image's top-left pixel.
 * Answers false when all of it stays clear.
 */
export function composeCells(
  target: PixelImage,
  area: CellRect,
  mapWidth: number,
  cell: CellSize,
  background: Pixel,
  layers: readonly PictureLayer[],
): boolean {
  target.pixels.fill(background);
  let visible = background !== 0;
  for (const layer of layers) {
    for (let row = 0; row < area.height; row += 1) {
      const firstIndex = (area.y + row) * mapWidth + area.x;
      const firstPixel = row * cell.height * target.width;
      for (let column = 0; column < area.width; column += 1) {
        const picture = layer.pictureAt(firstIndex + column);
        if (!picture) continue;
        drawPicture(target, firstPixel + column * cell.width, picture, cell, layer.opacity);
        visible = true;
      }
    }
  }
  return visible;
}

function drawPicture(
  target: PixelImage,
  start: number,
  picture: CellPicture,
  cell: CellSize,
  opacity: number,
): void {
  const { pixels, width } = target;
  const source = picture.pixels;
  const covers = picture.opaque && opacity === 255;
  let from = 0;
  for (let y = 0; y < cell.height; y += 1) {
    let to = start + y * width;
    for (let x = 0; x < cell.width; x += 1) {
      const above = source[from]!;
      if (covers) pixels[to] = above;
      else if (above !== 0) pixels[to] = over(pixels[to]!, above, opacity);
      from += 1;
      to += 1;
    }
  }
}
