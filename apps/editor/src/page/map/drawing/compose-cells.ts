import type { CellRect } from "@halvane/shared/maps/map-points";
import type { CellPicture, CellSize } from "./cell-pictures";
import { over, type Pixel, type PixelImage } from "./pixels";

/** One of several stacked layers: tiles, or marks such as collision. */
export interface PictureLayer<Value = unknown> {
  cells: readonly Value[];
  /** From 0 to 255. */
  opacity: number;
  pictureOf(value: Value | undefined): CellPicture | undefined;
}

/**
 * Draws an area of the map from the bottom layer up, with its top left cell at the image's top left pixel. Returns
 * false if nothing was drawn.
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
    if (drawLayer(target, area, mapWidth, cell, layer)) visible = true;
  }
  return visible;
}

/** Returns false if the layer is empty here. */
function drawLayer(
  { pixels, width }: PixelImage,
  area: CellRect,
  mapWidth: number,
  cell: CellSize,
  { cells, opacity, pictureOf }: PictureLayer,
): boolean {
  const { width: cellWidth, height: cellHeight } = cell;
  let visible = false;
  let value = cells[area.y * mapWidth + area.x];
  let picture = pictureOf(value);
  for (let row = 0; row < area.height; row += 1) {
    let index = (area.y + row) * mapWidth + area.x;
    let place = row * cellHeight * width;
    for (const rowEnd = index + area.width; index < rowEnd; index += 1) {
      // A zoomed-out view has a million cells, and most have the same value as the previous one.
      if (cells[index] !== value) {
        value = cells[index];
        picture = pictureOf(value);
      }
      if (picture) {
        visible = true;
        if (picture.opaque && opacity === 255) copyPicture(pixels, place, width, picture.pixels, cellWidth);
        else blendPicture(pixels, place, width, picture.pixels, cellWidth, opacity);
      }
      place += cellWidth;
    }
  }
  return visible;
}

function copyPicture(
  pixels: Uint32Array,
  start: number,
  width: number,
  source: Uint32Array,
  sourceWidth: number,
): void {
  let from = 0;
  for (let row = start; from < source.length; row += width) {
    for (let to = row; to < row + sourceWidth; to += 1) pixels[to] = source[from++]!;
  }
}

function blendPicture(
  pixels: Uint32Array,
  start: number,
  width: number,
  source: Uint32Array,
  sourceWidth: number,
  opacity: number,
): void {
  let from = 0;
  for (let row = start; from < source.length; row += width) {
    for (let to = row; to < row + sourceWidth; to += 1) {
      const above = source[from++]!;
      if (above !== 0) pixels[to] = over(pixels[to]!, above, opacity);
    }
  }
}
