import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { EMPTY_TILE, mapIndex, NO_REGION } from "./cells";
import { layersFromBelow } from "./layers";
import { joinAtBorders } from "./terrain/border-walls";
import { materialTile } from "./terrain/materials";
import { findOpenGround, isClosed, solidLayers } from "./tile-solidity";

export const MIN_MAP_SIZE = 4;
export const MAX_MAP_SIZE = 2048;

/** The corner, edge or center that stays in place when a map is resized. */
export const RESIZE_ANCHORS = [
  "top-left",
  "top",
  "top-right",
  "left",
  "center",
  "right",
  "bottom-left",
  "bottom",
  "bottom-right",
] as const;

export type ResizeAnchor = (typeof RESIZE_ANCHORS)[number];

interface Placement {
  width: number;
  height: number;
  offsetX: number;
  offsetY: number;
}

/** How far the existing contents move along one axis. */
export function anchorOffset(
  anchor: ResizeAnchor,
  oldSize: number,
  newSize: number,
  axis: "x" | "y",
): number {
  const difference = newSize - oldSize;
  const keepsStart = axis === "x" ? anchor.includes("left") : anchor.startsWith("top");
  const keepsEnd = axis === "x" ? anchor.includes("right") : anchor.startsWith("bottom");
  if (keepsStart) return 0;
  return keepsEnd ? difference : Math.round(difference / 2);
}

export function resizeMapAnchored(
  map: GameMap,
  width: number,
  height: number,
  anchor: ResizeAnchor = "top-left",
  fillTileId = EMPTY_TILE,
): GameMap {
  const newWidth = clampMapSize(width);
  const newHeight = clampMapSize(height);
  const placement = {
    width: newWidth,
    height: newHeight,
    offsetX: anchorOffset(anchor, map.width, newWidth, "x"),
    offsetY: anchorOffset(anchor, map.height, newHeight, "y"),
  };
  return { ...placeContents(map, placement, fillTileId), width: newWidth, height: newHeight };
}

/**
 * Like `resizeMapAnchored`, but extends the ground: new cells on the lowest layer get the given tile, or the variants
 * of a material. New cells are only blocked by solid tiles, and the old edge next to them opens, except for its walls.
 * Walls and ground are joined again at both borders.
 */
export function resizeMapOnGround(
  map: GameMap,
  width: number,
  height: number,
  anchor: ResizeAnchor,
  tileset: Tileset | undefined,
  groundTileIds: readonly number[] = [],
): GameMap {
  const resized = resizeMapAnchored(map, width, height, anchor);
  if (!tileset) return resized;
  const { collision } = resized;
  const ground = groundTileIds.length > 0 ? layersFromBelow(resized)[0]?.data : undefined;
  const standing = solidLayers(resized, tileset);
  const left = anchorOffset(anchor, map.width, resized.width, "x");
  const top = anchorOffset(anchor, map.height, resized.height, "y");
  const isNew = (x: number, y: number) =>
    mapIndex(resized, x, y) >= 0 && mapIndex(map, x - left, y - top) < 0;
  const isOpenGround = findOpenGround(resized, tileset);
  const isBesideNew = (x: number, y: number) =>
    isNew(x - 1, y) || isNew(x + 1, y) || isNew(x, y - 1) || isNew(x, y + 1);
  for (const index of collision.keys()) {
    const x = index % resized.width;
    const y = Math.floor(index / resized.width);
    if (!isNew(x, y) && !(collision[index] && isBesideNew(x, y) && isOpenGround(index))) continue;
    if (ground && isNew(x, y)) ground[index] = materialTile(groundTileIds, x - left, y - top);
    collision[index] = isClosed(standing, index);
  }
  joinAtBorders(resized, { x: left, y: top, width: map.width, height: map.height }, tileset);
  return resized;
}

/** Resizes the map at its right and bottom edges. */
export function resizeMap(map: GameMap, width: number, height: number, fillTileId = EMPTY_TILE): GameMap {
  return resizeMapAnchored(map, width, height, "top-left", fillTileId);
}

/** Shifts everything on the map. Contents pushed over an edge are lost. */
export function shiftMapContents(
  map: GameMap,
  deltaX: number,
  deltaY: number,
  fillTileId = EMPTY_TILE,
): GameMap {
  const offsetX = Math.trunc(deltaX);
  const offsetY = Math.trunc(deltaY);
  if (offsetX === 0 && offsetY === 0) return map;
  return placeContents(map, { width: map.width, height: map.height, offsetX, offsetY }, fillTileId);
}

/** Adds and removes cells at each edge, so that the map has the given size and offset. Its contents stay in place. */
export function fitMapTo(
  map: GameMap,
  { width, height, moved }: Pick<GameMap, "width" | "height" | "moved">,
): GameMap {
  const offsetX = (moved?.x ?? 0) - (map.moved?.x ?? 0);
  const offsetY = (moved?.y ?? 0) - (map.moved?.y ?? 0);
  if (offsetX === 0 && offsetY === 0 && map.width === width && map.height === height) return map;
  return { ...placeContents(map, { width, height, offsetX, offsetY }, EMPTY_TILE), width, height };
}

export function clampMapSize(size: number): number {
  return Math.min(MAX_MAP_SIZE, Math.max(MIN_MAP_SIZE, Math.trunc(size)));
}

/** Locked layers are resized and shifted as well, because all layers must match the map. */
function placeContents(map: GameMap, placement: Placement, fillTileId: number): GameMap {
  const { width, height, offsetX, offsetY } = placement;
  const { moved = { x: 0, y: 0 }, ...contents } = map;
  const x = moved.x + offsetX;
  const y = moved.y + offsetY;
  return {
    ...contents,
    ...((x !== 0 || y !== 0) && { moved: { x, y } }),
    layers: map.layers.map((layer) => ({
      ...layer,
      data: placeCells(layer.data, map, placement, fillTileId),
    })),
    collision: placeCells(map.collision, map, placement, false),
    regions: placeCells(map.regions, map, placement, NO_REGION),
    events: map.events
      .map((event) =>
        offsetX === 0 && offsetY === 0 ? event : { ...event, x: event.x + offsetX, y: event.y + offsetY },
      )
      .filter((event) => event.x >= 0 && event.y >= 0 && event.x < width && event.y < height),
  };
}

function placeCells<T>(cells: readonly T[], old: GameMap, placement: Placement, fill: T): T[] {
  const { width, height, offsetX, offsetY } = placement;
  const placed = new (cells.constructor as ArrayConstructor)(width * height).fill(fill) as T[];
  const firstColumn = Math.max(0, -offsetX);
  const endColumn = Math.min(old.width, width - offsetX);
  const endRow = Math.min(old.height, height - offsetY);
  for (let row = Math.max(0, -offsetY); row < endRow; row += 1) {
    const target = (row + offsetY) * width + offsetX;
    for (let column = firstColumn; column < endColumn; column += 1) {
      placed[target + column] = cells[row * old.width + column] ?? fill;
    }
  }
  return placed;
}
