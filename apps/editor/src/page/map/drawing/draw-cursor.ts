import type { Cell } from "@halvane/shared/maps/cells";
import { type CellRect, linePoints, regionFromCorners } from "@halvane/shared/maps/map-points";
import type { GameMap } from "@halvane/shared/model/maps";
import type { ViewPort } from "./draw-view";

/** What lies over the map while the author points at it. */
export interface CursorScene {
  map: Pick<GameMap, "width" | "height" | "tileWidth" | "tileHeight">;
  /** The cells that the tool would change, outlined. */
  target: CellRect | undefined;
  /** What the tool would put there, drawn faintly; repeated over the target. */
  ghost: CanvasImageSource | undefined;
  /** The ghost's size in cells. */
  ghostSize: { width: number; height: number };
  /** Where the area that is being drawn begins; `target` is its other end. */
  spanStart: Cell | undefined;
  spanIsLine: boolean;
}

const SPAN_FILL = "#ffffff28";
const OUTLINE = "#ffffff";
const OUTLINE_SHADOW = "#0009";
const GHOST_OPACITY = 0.7;

/** The cells that `drawCursor` draws on. */
export function cursorArea({ target, spanStart }: CursorScene): CellRect | undefined {
  return target && spanStart ? regionFromCorners(spanStart.x, spanStart.y, target.x, target.y) : target;
}

export function drawCursor(context: CanvasRenderingContext2D, scene: CursorScene, port: ViewPort): void {
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.clearRect(0, 0, port.width, port.height);
  const placeOf = (rect: CellRect) => placeOnCanvas(rect, scene.map, port);
  const { target, spanStart } = scene;
  if (!target) return;
  if (spanStart) {
    context.fillStyle = SPAN_FILL;
    const span = regionFromCorners(spanStart.x, spanStart.y, target.x, target.y);
    const areas = scene.spanIsLine
      ? linePoints(spanStart.x, spanStart.y, target.x, target.y).map((cell) => ({
          ...cell,
          width: 1,
          height: 1,
        }))
      : [span];
    for (const area of areas) context.fillRect(...placeOf(area));
    if (!scene.spanIsLine) outline(context, placeOf(span));
  } else if (scene.ghost) {
    drawGhost(context, scene.ghost, scene, target, placeOf);
  }
  if (!spanStart || scene.spanIsLine) outline(context, placeOf(target));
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

function drawGhost(
  context: CanvasRenderingContext2D,
  ghost: CanvasImageSource,
  { ghostSize }: CursorScene,
  target: CellRect,
  placeOf: (rect: CellRect) => Place,
): void {
  context.globalAlpha = GHOST_OPACITY;
  context.imageSmoothingEnabled = false;
  context.save();
  context.beginPath();
  context.rect(...placeOf(target));
  context.clip();
  for (let y = target.y; y < target.y + target.height; y += ghostSize.height) {
    for (let x = target.x; x < target.x + target.width; x += ghostSize.width) {
      context.drawImage(ghost, ...placeOf({ x, y, ...ghostSize }));
    }
  }
  context.restore();
  context.globalAlpha = 1;
}

/** White on black, so that it shows on light and dark ground alike. */
function outline(context: CanvasRenderingContext2D, [left, top, width, height]: Place): void {
  context.lineWidth = 3;
  context.strokeStyle = OUTLINE_SHADOW;
  context.strokeRect(left + 0.5, top + 0.5, width - 1, height - 1);
  context.lineWidth = 1;
  context.strokeStyle = OUTLINE;
  context.strokeRect(left + 0.5, top + 0.5, width - 1, height - 1);
}
