import { inFrontOfBody } from "@halvane/shared/animation/overlay-layer";
import { cellPosition, overlaySheet, type SheetCells } from "@halvane/shared/animation/sheet-grid";
import type { Overlay } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";

interface Stand {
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
  /** Undefined while the picture is loading. */
  image: CanvasImageSource | undefined;
  sheet: SheetCells;
  facing: VisualDirection;
  /** The layers for weapons and effects. Their sheets have the same frames as the body's sheet. */
  layers: readonly OverlayLayer[];
}

/** Draws one frame of a character, with the layers behind and in front of it. */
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

/** Draws one frame of a sheet with sharp pixels. Its feet are at the given position. */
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
