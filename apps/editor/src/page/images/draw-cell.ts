import { cellPosition, type SpriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Point } from "@halvane/shared/model/identifiers";

interface Sheet {
  image: CanvasImageSource;
  grid: Omit<SpriteSheetGrid, "rows">;
  /** The feet in a cell. */
  origin: Point;
}

interface Stand {
  /** Where the feet go. */
  feet: Point;
  scale: number;
  mirrored: boolean;
}

/** Draws a cell of a sheet as crisp pixels, standing on its feet. */
export function drawCell(
  context: CanvasRenderingContext2D,
  { image, grid, origin }: Sheet,
  cell: number,
  { feet, scale, mirrored }: Stand,
): void {
  const { frameWidth: width, frameHeight: height } = grid;
  const { x, y } = cellPosition(grid, cell);
  context.save();
  context.imageSmoothingEnabled = false;
  context.translate(feet.x, feet.y);
  context.scale(mirrored ? -scale : scale, scale);
  context.drawImage(image, x, y, width, height, -origin.x, -origin.y, width, height);
  context.restore();
}
