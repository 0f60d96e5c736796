import { characterCells, type SheetSize } from "@halvane/shared/animation/sheet-grid";
import type { AnimationBox, AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { Point } from "@halvane/shared/model/identifiers";
import { drawFigure, type OverlayLayer } from "../../images/draw-figure";
import type { OverlaySwitches } from "../studio-state";

/** The colors of the boxes in the preview. Lists of boxes use them too. */
export const BOX_COLORS: Readonly<Record<AnimationBox["kind"], string>> = {
  body: "#38bdf8",
  hurt: "#4ade80",
  attack: "#fb5b6f",
  interaction: "#fbbf24",
  detection: "#c084fc",
};
const ATTACK_DASH = [6, 4];
const CHECKERS = ["#202832", "#182029"] as const;
const GROUND = "#18202a";
const FEET_LINE = "#536170";
const SHADOW = "#05070a77";
const PIXEL_GRID = "#e4f7ff25";
const POINT = "#ffd166";
const POINT_NAME = "#fff4c7";
const POINT_NAME_EDGE = "#10151ae0";
const POINT_NAME_HEIGHT = 12;
const ORIGIN = "#ffffff";
const INVULNERABLE = "#8969ffdd";

const CHECKER_SIZE = 16;
/** The vertical position of the feet, as a fraction of the stage's height. */
export const GROUND_HEIGHT = 0.76;
const LEAST_GRID_ZOOM = 3;

interface PreviewedFrame {
  /** The sheet's picture, or the canvas of its painting. */
  image: CanvasImageSource & SheetSize;
  sheet: Asset;
  clip: AnimationClip;
  frame: AnimationFrame;
  zoom: number;
  /** The position of the feet. If undefined, they are on the stage's ground. */
  feetY?: number;
  switches: OverlaySwitches;
  layers: readonly OverlayLayer[];
}

/** Draws a frame of a clip as the game shows it, with the marks that are switched on. */
export function drawFrame(
  context: CanvasRenderingContext2D,
  stage: SheetSize,
  { image, sheet, clip, frame, zoom, feetY, switches, layers }: PreviewedFrame,
): void {
  const feet = { x: Math.round(stage.width / 2), y: feetY ?? Math.round(stage.height * GROUND_HEIGHT) };
  const cells = characterCells(sheet, image);
  const { grid, origin } = cells;
  const mirrored = clip.mirrored ?? false;
  drawCheckerboard(context, stage);
  drawGround(context, stage, feet);
  if (switches.shadow) drawShadow(context, feet, grid.frameWidth * zoom, grid.frameHeight * zoom, zoom);
  const figure = { image, sheet: cells, facing: clip.direction, layers: switches.layers ? layers : [] };
  drawFigure(context, figure, frame.frame, { feet, scale: zoom, mirrored });
  if (switches.pixelGrid && zoom >= LEAST_GRID_ZOOM) {
    const left = mirrored ? grid.frameWidth - origin.x : origin.x;
    const corner = { x: feet.x - left * zoom, y: feet.y - origin.y * zoom };
    drawPixelGrid(context, corner, grid.frameWidth, grid.frameHeight, zoom);
  }
  for (const box of frame.boxes) if (switches[box.kind]) drawBox(context, box, feet, zoom);
  if (switches.attachments) drawPoints(context, frame, feet, zoom);
  if (switches.origin) drawOrigin(context, feet);
  if (frame.events.some((event) => event.type === "invulnerability" && event.enabled))
    drawInvulnerable(context);
}

function drawCheckerboard(context: CanvasRenderingContext2D, { width, height }: SheetSize): void {
  context.fillStyle = CHECKERS[0];
  context.fillRect(0, 0, width, height);
  context.fillStyle = CHECKERS[1];
  for (let row = 0; row * CHECKER_SIZE < height; row += 1) {
    for (let column = (row + 1) % 2; column * CHECKER_SIZE < width; column += 2) {
      context.fillRect(column * CHECKER_SIZE, row * CHECKER_SIZE, CHECKER_SIZE, CHECKER_SIZE);
    }
  }
}

function drawGround(context: CanvasRenderingContext2D, { width, height }: SheetSize, feet: Point): void {
  context.fillStyle = GROUND;
  context.fillRect(0, feet.y + 1, width, height - feet.y - 1);
  context.fillStyle = FEET_LINE;
  context.fillRect(0, feet.y, width, 1);
}

function drawShadow(
  context: CanvasRenderingContext2D,
  feet: Point,
  width: number,
  height: number,
  zoom: number,
): void {
  context.fillStyle = SHADOW;
  context.beginPath();
  context.ellipse(
    feet.x,
    feet.y - 3 * zoom,
    Math.max(12, width * 0.28),
    Math.max(4, height * 0.055),
    0,
    0,
    Math.PI * 2,
  );
  context.fill();
}

function drawPixelGrid(
  context: CanvasRenderingContext2D,
  corner: Point,
  columns: number,
  rows: number,
  zoom: number,
): void {
  context.fillStyle = PIXEL_GRID;
  for (let x = 0; x <= columns; x += 1) context.fillRect(corner.x + x * zoom, corner.y, 1, rows * zoom);
  for (let y = 0; y <= rows; y += 1) context.fillRect(corner.x, corner.y + y * zoom, columns * zoom, 1);
}

function drawBox(
  context: CanvasRenderingContext2D,
  { kind, shape }: AnimationBox,
  feet: Point,
  scale: number,
): void {
  const x = feet.x + shape.x * scale;
  const y = feet.y + shape.y * scale;
  context.beginPath();
  if (shape.shape === "circle") context.arc(x, y, shape.radius * scale, 0, Math.PI * 2);
  else {
    const [width, height] = [shape.width * scale, shape.height * scale];
    context.rect(x - width / 2, y - height / 2, width, height);
  }
  context.fillStyle = `${BOX_COLORS[kind]}28`;
  context.strokeStyle = BOX_COLORS[kind];
  context.lineWidth = 2;
  context.fill();
  // Draws attack boxes with dashes, for authors who can't tell red from green.
  if (kind === "attack") context.setLineDash(ATTACK_DASH);
  context.stroke();
  context.setLineDash([]);
}

function drawPoints(
  context: CanvasRenderingContext2D,
  { attachments }: AnimationFrame,
  feet: Point,
  scale: number,
): void {
  context.font = `10px ${getComputedStyle(context.canvas).fontFamily}`;
  context.lineWidth = 3;
  context.lineJoin = "round";
  context.strokeStyle = POINT_NAME_EDGE;
  context.fillStyle = POINT;
  for (const { x, y } of attachments) context.fillRect(feet.x + x * scale - 2, feet.y + y * scale - 2, 5, 5);
  context.fillStyle = POINT_NAME;
  // Moves a point's name down if it would cover the name above it.
  let free = Number.NEGATIVE_INFINITY;
  for (const { id, x, y } of attachments.toSorted((a, b) => a.y - b.y)) {
    const baseline = Math.max(feet.y + y * scale + 4, free);
    context.strokeText(id, feet.x + x * scale + 7, baseline);
    context.fillText(id, feet.x + x * scale + 7, baseline);
    free = baseline + POINT_NAME_HEIGHT;
  }
}

function drawOrigin(context: CanvasRenderingContext2D, { x, y }: Point): void {
  context.strokeStyle = ORIGIN;
  context.lineWidth = 1.5;
  context.beginPath();
  context.moveTo(x - 10, y);
  context.lineTo(x + 10, y);
  context.moveTo(x, y - 10);
  context.lineTo(x, y + 10);
  context.stroke();
}

function drawInvulnerable(context: CanvasRenderingContext2D): void {
  context.fillStyle = INVULNERABLE;
  context.fillRect(12, 12, 112, 24);
  context.fillStyle = "#ffffff";
  context.font = `bold 11px ${getComputedStyle(context.canvas).fontFamily}`;
  context.fillText("INVULNERABLE", 22, 28);
}
