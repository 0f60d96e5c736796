import type { CellRect } from "@halvane/shared/maps/map-points";
import type { GameMap } from "@halvane/shared/model/maps";
import { drawEvent, type FigureOf, outlineEvent } from "../events/event-sprites";
import { eventsAround } from "../events/events-around";
import { isCovered } from "../tiles-above";
import { cellSizeAt } from "./cell-pictures";
import type { MapChunks } from "./map-chunks";
import type { PlaneName } from "./planes";

/** The part of the map on the canvas. */
export interface ViewPort {
  /** The canvas's top left corner on the map, in canvas pixels. */
  left: number;
  top: number;
  width: number;
  height: number;
  /** Canvas pixels per map pixel. */
  scale: number;
}

interface MapScene {
  map: GameMap;
  figureOf: FigureOf;
  showGrid: boolean;
  showCollision: boolean;
  showRegions: boolean;
}

const GRID_LINE = "#0c111b55";
/** Grid lines closer than this would only darken the map. */
const MIN_GRID_DISTANCE = 4;

/**
 * Draws the visible part of the map: tiles, events, roofs, events above characters, then marks. Returns false if some
 * chunks are still coarse or stale and another frame is needed.
 */
export function drawMap(
  context: CanvasRenderingContext2D,
  chunks: MapChunks,
  scene: MapScene,
  port: ViewPort,
): boolean {
  const visible = visibleCells(scene.map, port);
  chunks.beginFrame();
  context.setTransform(1, 0, 0, 1, 0, 0);
  context.fillStyle = scene.map.backgroundColor;
  context.fillRect(0, 0, port.width, port.height);
  drawPlane(context, chunks, "below", visible, port);
  drawEvents(context, scene, visible, port, false);
  drawPlane(context, chunks, "above", visible, port);
  drawEvents(context, scene, visible, port, true);
  if (scene.showCollision) drawPlane(context, chunks, "collision", visible, port);
  if (scene.showGrid) drawGrid(context, scene.map, visible, port);
  if (scene.showRegions) drawPlane(context, chunks, "regions", visible, port);
  return chunks.endFrame();
}

function visibleCells(map: GameMap, port: ViewPort): CellRect {
  const cellWidth = map.tileWidth * port.scale;
  const cellHeight = map.tileHeight * port.scale;
  const x = Math.max(0, Math.floor(port.left / cellWidth));
  const y = Math.max(0, Math.floor(port.top / cellHeight));
  return {
    x,
    y,
    width: Math.min(map.width, Math.ceil((port.left + port.width) / cellWidth)) - x,
    height: Math.min(map.height, Math.ceil((port.top + port.height) / cellHeight)) - y,
  };
}

/** The coarsest level of detail that still has a pixel for each canvas pixel. */
function detailLevel(scale: number): number {
  return Math.max(0, Math.floor(Math.log2(1 / scale) + 0.001));
}

function drawPlane(
  context: CanvasRenderingContext2D,
  chunks: MapChunks,
  plane: PlaneName,
  visible: CellRect,
  port: ViewPort,
): void {
  if (chunks.isEmpty(plane)) return;
  const level = detailLevel(port.scale);
  const cell = cellSizeAt(chunks.cell, level);
  const cellWidth = chunks.cell.width * port.scale;
  const cellHeight = chunks.cell.height * port.scale;
  // Only shrunken pictures are smoothed, because they would otherwise lose whole rows. Enlarged pixels stay sharp.
  context.imageSmoothingEnabled = cellWidth < cell.width;
  for (const { area, picture, source } of chunks.piecesIn(plane, visible, level)) {
    // Rounds both edges to whole pixels, so that no seam shows between chunks.
    const left = Math.round(area.x * cellWidth - port.left);
    const top = Math.round(area.y * cellHeight - port.top);
    const right = Math.round((area.x + area.width) * cellWidth - port.left);
    const bottom = Math.round((area.y + area.height) * cellHeight - port.top);
    const { x, y, width, height } = source ?? { x: 0, y: 0, width: picture.width, height: picture.height };
    context.drawImage(picture, x, y, width, height, left, top, right - left, bottom - top);
  }
}

function drawEvents(
  context: CanvasRenderingContext2D,
  scene: MapScene,
  visible: CellRect,
  port: ViewPort,
  above: boolean,
): void {
  const { map, figureOf } = scene;
  context.save();
  context.setTransform(port.scale, 0, 0, port.scale, -port.left, -port.top);
  context.imageSmoothingEnabled = port.scale < 1;
  for (const event of eventsAround(map.events, visible)) {
    const figure = figureOf(event);
    const isAbove = figure ? Boolean(figure.visual.above) : isCovered(map, event);
    if (isAbove === above) drawEvent(context, event, map, figure);
    // A character behind a treetop stays hidden, as in the game, but authors have to find it.
    else if (above && isCovered(map, event)) outlineEvent(context, event, map);
  }
  context.restore();
}

function drawGrid(context: CanvasRenderingContext2D, map: GameMap, visible: CellRect, port: ViewPort) {
  const cellWidth = map.tileWidth * port.scale;
  const cellHeight = map.tileHeight * port.scale;
  if (Math.min(cellWidth, cellHeight) < MIN_GRID_DISTANCE) return;
  context.beginPath();
  for (let x = visible.x; x <= visible.x + visible.width; x += 1) {
    const left = Math.round(x * cellWidth - port.left) + 0.5;
    context.moveTo(left, 0);
    context.lineTo(left, port.height);
  }
  for (let y = visible.y; y <= visible.y + visible.height; y += 1) {
    const top = Math.round(y * cellHeight - port.top) + 0.5;
    context.moveTo(0, top);
    context.lineTo(port.width, top);
  }
  context.strokeStyle = GRID_LINE;
  context.lineWidth = 1;
  context.stroke();
}
