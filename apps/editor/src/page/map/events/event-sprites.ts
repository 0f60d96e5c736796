import type { SheetCells } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { drawCell } from "../../images/draw-figure";
import type { EventVisual } from "./event-visuals";

/** A decoded sprite sheet and its frame size. */
export interface EventSpritePreview extends SheetCells {
  image: HTMLImageElement;
}

const MARKER_FILL = "#ffd166dd";
/** The opacity of events that are absent when a game starts. */
const ABSENT_OPACITY = 0.45;
const EVENT_OUTLINE = "#fff3bf";

export function eventSpriteAssets(
  visuals: ReadonlyMap<string, EventVisual>,
  assets: ProjectBundle["assets"],
): Asset[] {
  const wanted = new Set([...visuals.values()].map((visual) => visual.assetId));
  return assets.filter((asset) => asset.type === "image" && wanted.has(asset.id));
}

/** Returns an event's picture on the map, or undefined if it has none or its sheet is still loading. */
export type FigureOf = (event: MapEvent) => { visual: EventVisual; preview: EventSpritePreview } | undefined;

type CellSides = Pick<GameMap, "tileWidth" | "tileHeight">;

/** Draws an event in map pixels: its sprite, standing on the cell, or a marker. */
export function drawEvent(
  context: CanvasRenderingContext2D,
  event: MapEvent,
  map: CellSides,
  figure: ReturnType<FigureOf>,
): void {
  const { tileWidth, tileHeight } = map;
  const left = event.x * tileWidth;
  const top = event.y * tileHeight;
  if (figure) {
    context.globalAlpha = figure.visual.absent ? ABSENT_OPACITY : 1;
    drawOnFeet(context, event, map, figure);
    context.globalAlpha = 1;
  } else {
    context.fillStyle = MARKER_FILL;
    context.fillRect(left + 3, top + 3, tileWidth - 6, tileHeight - 6);
  }
  outlineEvent(context, event, map);
}

export function outlineEvent(
  context: CanvasRenderingContext2D,
  { x, y }: MapEvent,
  { tileWidth, tileHeight }: CellSides,
): void {
  context.strokeStyle = EVENT_OUTLINE;
  context.lineWidth = 1;
  context.strokeRect(x * tileWidth + 2.5, y * tileHeight + 2.5, tileWidth - 5, tileHeight - 5);
}

function drawOnFeet(
  context: CanvasRenderingContext2D,
  { x, y, spriteScale = 1 }: MapEvent,
  { tileWidth, tileHeight }: CellSides,
  { visual, preview }: NonNullable<ReturnType<FigureOf>>,
): void {
  drawSprite(context, preview, visual, spriteScale, (x + 0.5) * tileWidth, (y + 1) * tileHeight);
}

let pixel: CanvasRenderingContext2D | undefined;

/** Whether an event's sprite is visible at a point in map pixels. Draws a single pixel to find out. */
export function isSeenAt(
  event: MapEvent,
  map: CellSides,
  figure: ReturnType<FigureOf>,
  point: Point,
): boolean {
  if (!figure) return false;
  if (!pixel) {
    const canvas = document.createElement("canvas");
    canvas.width = 1;
    canvas.height = 1;
    pixel = canvas.getContext("2d", { willReadFrequently: true })!;
  }
  pixel.setTransform(1, 0, 0, 1, 0, 0);
  pixel.clearRect(0, 0, 1, 1);
  pixel.translate(-Math.floor(point.x), -Math.floor(point.y));
  drawOnFeet(pixel, event, map, figure);
  return pixel.getImageData(0, 0, 1, 1).data[3]! > 0;
}

/** Draws one frame of a sheet, with the feet at the given point. */
export function drawSprite(
  context: CanvasRenderingContext2D,
  preview: EventSpritePreview,
  visual: EventVisual,
  scale: number,
  feetX: number,
  feetY: number,
): void {
  const stand = { feet: { x: feetX, y: feetY }, scale, mirrored: visual.mirrored ?? false };
  drawCell(context, preview.image, preview, visual.frame, stand);
}
