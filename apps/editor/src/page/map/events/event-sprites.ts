import type { SheetCells } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { drawCell } from "../../images/draw-figure";
import type { EventVisual } from "./event-visuals";

/** A decoded sprite sheet and how it is cut. */
export interface EventSpritePreview extends SheetCells {
  image: HTMLImageElement;
}

const MARKER_FILL = "#ffd166dd";
const EVENT_OUTLINE = "#fff3bf";

/** The sheets that the map's events show. */
export function eventSpriteAssets(
  visuals: ReadonlyMap<string, EventVisual>,
  assets: ProjectBundle["assets"],
): Asset[] {
  const wanted = new Set([...visuals.values()].map((visual) => visual.assetId));
  return assets.filter((asset) => asset.type === "image" && wanted.has(asset.id));
}

/** Draws an event in map pixels: its sprite with the feet on the cell, or a marker. */
export function drawEvent(
  context: CanvasRenderingContext2D,
  event: MapEvent,
  map: Pick<GameMap, "tileWidth" | "tileHeight">,
  visual: EventVisual | undefined,
  preview: EventSpritePreview | undefined,
): void {
  const { tileWidth, tileHeight } = map;
  const left = event.x * tileWidth;
  const top = event.y * tileHeight;
  if (visual && preview) {
    drawSprite(context, preview, visual, event.spriteScale ?? 1, left + tileWidth / 2, top + tileHeight);
  } else {
    context.fillStyle = MARKER_FILL;
    context.fillRect(left + 3, top + 3, tileWidth - 6, tileHeight - 6);
  }
  context.strokeStyle = EVENT_OUTLINE;
  context.lineWidth = 1;
  context.strokeRect(left + 2.5, top + 2.5, tileWidth - 5, tileHeight - 5);
}

/** Draws one cell of the figure's sheet, its feet at the point given. */
export function drawSprite(
  context: CanvasRenderingContext2D,
  preview: EventSpritePreview,
  visual: EventVisual,
  scale: number,
  feetX: number,
  feetY: number,
): void {
  const { image, grid } = preview;
  const { frameWidth, frameHeight } = grid;
  const frameCount =
    Math.max(1, Math.floor(image.naturalWidth / frameWidth)) *
    Math.max(1, Math.floor(image.naturalHeight / frameHeight));
  const frame = Math.min(frameCount - 1, Math.max(0, visual.frame));
  const stand = { feet: { x: feetX, y: feetY }, scale, mirrored: visual.mirrored ?? false };
  drawCell(context, image, preview, frame, stand);
}
