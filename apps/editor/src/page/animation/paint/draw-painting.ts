import type { Point } from "@halvane/shared/model/identifiers";
import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";

/** The cell of a neighboring frame, shown faintly (onion skin). */
export interface OnionSkinRegion extends PixelRegion {
  opacity: number;
}

const CHECKERS = ["#2a2f37", "#20242b"] as const;
const GRID = "#ffffff14";
const LEAST_GRID_ZOOM = 6;
/** The maximum size of the canvas. Some browsers leave larger ones blank. */
const MOST_PIXELS = 4096 * 4096;

interface DrawnPainting {
  sheet: HTMLCanvasElement;
  frame: PixelRegion;
  onionSkins: readonly OnionSkinRegion[];
  zoom: number;
  /** Screen pixels per CSS pixel. */
  density: number;
  /** A shape that is still being dragged, in pixels of the frame. */
  shape: { points: readonly Point[]; color: string } | undefined;
}

/** Draws the enlarged frame with sharp pixels. If the canvas would be too large, CSS scales up a smaller one. */
export function drawPainting(
  canvas: HTMLCanvasElement,
  { sheet, frame, onionSkins, zoom: wantedZoom, density, shape }: DrawnPainting,
): void {
  const context = canvas.getContext("2d");
  if (!context) return;
  const { width, height } = frame;
  // A whole number of screen pixels, so that all pixels have the same size.
  const shownZoom = Math.round(wantedZoom * density);
  const zoom = width * height * shownZoom ** 2 > MOST_PIXELS ? 1 : shownZoom;
  canvas.width = width * zoom;
  canvas.height = height * zoom;
  canvas.style.width = `${(width * shownZoom) / density}px`;
  canvas.style.height = `${(height * shownZoom) / density}px`;
  context.imageSmoothingEnabled = false;
  context.fillStyle = checkers(context, zoom);
  context.fillRect(0, 0, canvas.width, canvas.height);

  const drawCell = ({ x, y }: PixelRegion) =>
    context.drawImage(sheet, x, y, width, height, 0, 0, canvas.width, canvas.height);
  for (const skin of onionSkins) {
    context.globalAlpha = skin.opacity;
    drawCell(skin);
  }
  context.globalAlpha = 1;
  drawCell(frame);

  if (shape) context.fillStyle = shape.color;
  for (const { x, y } of shape?.points ?? []) context.fillRect(x * zoom, y * zoom, zoom, zoom);

  if (zoom < LEAST_GRID_ZOOM * density) return;
  const line = Math.round(density);
  context.fillStyle = GRID;
  for (let x = 0; x <= width; x += 1) context.fillRect(x * zoom, 0, line, canvas.height);
  for (let y = 0; y <= height; y += 1) context.fillRect(0, y * zoom, canvas.width, line);
}

function checkers(context: CanvasRenderingContext2D, zoom: number): CanvasPattern | string {
  const tile = new OffscreenCanvas(zoom * 2, zoom * 2);
  const drawing = tile.getContext("2d");
  if (!drawing) return CHECKERS[0];
  drawing.fillStyle = CHECKERS[0];
  drawing.fillRect(0, 0, zoom * 2, zoom * 2);
  drawing.fillStyle = CHECKERS[1];
  drawing.fillRect(zoom, 0, zoom, zoom);
  drawing.fillRect(0, zoom, zoom, zoom);
  return context.createPattern(tile, "repeat") ?? CHECKERS[0];
}
