import { inFrontOfBody } from "@halvane/shared/animation/overlay-layer";
import { cellPosition, overlaySheet, type SheetCells } from "@halvane/shared/animation/sheet-grid";
import type { Overlay } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";

interface Stand {
  /** Where the feet go. */
  feet: Point;
  scale: number;
  mirrored: boolean;
}

export interface OverlayLayer {
  overlay: Overlay;
  asset: Asset;
  image: HTMLImageElement;
}

interface Figure {
  /** Nothing while the picture is read. */
  image: CanvasImageSource | undefined;
  sheet: SheetCells;
  facing: VisualDirection;
  /** Weapons and effects. Their sheets have the same cells as the body's. */
  layers: readonly OverlayLayer[];
}

/** Draws a figure's cell with what it carries behind and before itself. */
export function drawFigure(
  context: CanvasRenderingContext2D,
  { image, sheet, facing, layers }: Figure,
  cell: number,
  stand: Stand,
): void {
  const drawLayers = (inFront: boolean) => {
    for (const { overlay, asset, image } of layers) {
      if (inFrontOfBody(overlay.layer, facing) !== inFront) continue;
      drawCell(context, image, overlaySheet(overlay, asset, image), cell, stand);
    }
  };
  drawLayers(false);
  if (image) drawCell(context, image, sheet, cell, stand);
  drawLayers(true);
}

/** Draws a cell of a sheet as crisp pixels, standing on its feet. */
export function drawCell(
  context: CanvasRenderingContext2D,
  image: CanvasImageSource,
  { grid, origin }: SheetCells,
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
