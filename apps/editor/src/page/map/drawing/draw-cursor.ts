import { type CellRect, enclosing } from "@halvane/shared/maps/map-points";
import type { GameMap } from "@halvane/shared/model/maps";
import type { ViewPort } from "./draw-view";
import type { Ghost } from "./ghosts";

/** The marks and previews that are drawn over the map under the pointer. */
export interface CursorScene {
  map: Pick<GameMap, "width" | "height" | "tileWidth" | "tileHeight">;
  /** The cells that a click would change. */
  target: CellRect | undefined;
  /** The parts of the rectangle, line or selection that is being drawn. They replace the target. */
  span: readonly CellRect[] | undefined;
  ghost: Ghost | undefined;
}

const SPAN_FILL = "#ffffff28";
const OUTLINE = "#ffffff";
const OUTLINE_SHADOW = "#0009";
const GHOST_OPACITY = 0.7;

/** The cells that `drawCursor` draws on. */
export const cursorArea = ({ target, span }: CursorScene): CellRect | undefined =>
  span ? enclosing(span) : target;

export function drawCursor(context: CanvasRenderingContext2D, scene: CursorScene, port: ViewPort): void {
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.clearRect(0, 0, port.width, port.height);
  const { target, span, ghost, map } = scene;
  const areas = span ?? (target ? [target] : []);
  const places = areas.map((area) => placeOnCanvas(area, map, port));
  if (ghost && areas[0] && places[0]) {
    context.globalAlpha = GHOST_OPACITY;
    context.fillStyle = ghostPattern(context, ghost, areas[0], places[0], map);
    for (const place of places) context.fillRect(...place);
    context.globalAlpha = 1;
  }
  if (span) {
    context.fillStyle = SPAN_FILL;
    for (const place of places) context.fillRect(...place);
  }
  outline(context, places);
}

export type Place = [left: number, top: number, width: number, height: number];

export function placeOnCanvas(rect: CellRect, map: CursorScene["map"], port: ViewPort): Place {
  const cellWidth = map.tileWidth * port.scale;
  const cellHeight = map.tileHeight * port.scale;
  const left = Math.round(rect.x * cellWidth - port.left);
  const top = Math.round(rect.y * cellHeight - port.top);
  return [
    left,
    top,
    Math.round((rect.x + rect.width) * cellWidth - port.left) - left,
    Math.round((rect.y + rect.height) * cellHeight - port.top) - top,
  ];
}

/** Returns a pattern that repeats the preview, starting at the given area. */
function ghostPattern(
  context: CanvasRenderingContext2D,
  { picture }: Ghost,
  area: CellRect,
  [left, top, width, height]: Place,
  { tileWidth, tileHeight }: CursorScene["map"],
): CanvasPattern {
  const scaleX = width / (area.width * tileWidth);
  const scaleY = height / (area.height * tileHeight);
  context.imageSmoothingEnabled = scaleX < 1;
  const pattern = context.createPattern(picture, "repeat")!;
  pattern.setTransform(new DOMMatrix([scaleX, 0, 0, scaleY, left, top]));
  return pattern;
}

/** Draws a white line on a black one, which is visible on light and dark ground. */
function outline(context: CanvasRenderingContext2D, places: readonly Place[]): void {
  for (const [width, color] of [
    [3, OUTLINE_SHADOW],
    [1, OUTLINE],
  ] as const) {
    context.lineWidth = width;
    context.strokeStyle = color;
    for (const [left, top, placeWidth, placeHeight] of places) {
      context.strokeRect(left + 0.5, top + 0.5, placeWidth - 1, placeHeight - 1);
    }
  }
}
