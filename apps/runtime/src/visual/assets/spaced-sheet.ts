import { createDrawing } from "./drawn-texture";
import type { SheetFrames } from "./sheet-texture";

const MARGIN = 1;

/** The margin and spacing that Phaser cuts a spaced sheet with. */
export const SPACED = { margin: MARGIN, spacing: 2 * MARGIN } as const;

/**
 * Copies the sheet with space around each frame. Without the space, smoothing blends a frame's edge with its
 * neighbor, and the feet of one frame show above the head in the next. Returns undefined if the result is too large
 * for the graphics card, because a faint line is better than a black box.
 */
export function spacedSheet(
  image: HTMLImageElement,
  { frameWidth, frameHeight }: SheetFrames,
  longestSide: number,
): CanvasRenderingContext2D | undefined {
  const columns = Math.ceil(image.width / frameWidth);
  const rows = Math.ceil(image.height / frameHeight);
  const stepX = frameWidth + SPACED.spacing;
  const stepY = frameHeight + SPACED.spacing;
  const width = columns * stepX;
  const height = rows * stepY;
  if (Math.max(width, height) > longestSide) return undefined;
  return createDrawing(width, height, (context) => {
    for (let row = 0; row < rows; row += 1) {
      for (let column = 0; column < columns; column += 1) {
        context.drawImage(
          image,
          column * frameWidth,
          row * frameHeight,
          frameWidth,
          frameHeight,
          column * stepX + MARGIN,
          row * stepY + MARGIN,
          frameWidth,
          frameHeight,
        );
      }
    }
  });
}
