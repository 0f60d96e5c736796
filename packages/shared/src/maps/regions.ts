import type { GameMap, TileLayer } from "../model/maps";
import { copyCells, EMPTY_TILE, mapIndex, NO_REGION } from "./cells";
import { recordCopy } from "./copied-cells";
import { layersFromBelow } from "./layers";
import type { CellRect } from "./map-points";

/** A copied area of a map. When it's pasted, layers are matched by id. */
export interface MapClip {
  width: number;
  height: number;
  layers: Record<string, number[]>;
  collision: boolean[];
  regions: number[];
}

/** The part of the rectangle inside the map. */
export function clampRegion(map: Pick<GameMap, "width" | "height">, rect: CellRect): CellRect | undefined {
  const x = Math.max(0, Math.trunc(rect.x));
  const y = Math.max(0, Math.trunc(rect.y));
  const right = Math.min(map.width, Math.trunc(rect.x + rect.width));
  const bottom = Math.min(map.height, Math.trunc(rect.y + rect.height));
  return right <= x || bottom <= y ? undefined : { x, y, width: right - x, height: bottom - y };
}

export function copyMapRegion(map: GameMap, rect: CellRect): MapClip | undefined {
  const area = clampRegion(map, rect);
  if (!area) return undefined;
  const cut = <T>(cells: readonly T[], empty: T): T[] => {
    const copied: T[] = [];
    forEachRow(map, area, (start, end) => {
      for (let index = start; index < end; index += 1) copied.push(cells[index] ?? empty);
    });
    return copied;
  };
  return {
    width: area.width,
    height: area.height,
    // `fromEntries` also accepts a layer id such as "__proto__" as a plain key.
    layers: Object.fromEntries(map.layers.map((layer) => [layer.id, cut(layer.data, EMPTY_TILE)])),
    collision: cut(map.collision, false),
    regions: cut(map.regions, NO_REGION),
  };
}

/**
 * Clears the area's regions, and its tiles on unlocked layers, except those that `isKept` names. The lowest layer is
 * only cleared if there is nothing above it, because an author who deletes a house wants to keep the grass.
 * `updateCollisionForTiles` then opens the cells.
 */
export function clearMapRegion(
  map: GameMap,
  rect: CellRect,
  isKept: (layer: TileLayer, index: number) => boolean = () => false,
): GameMap {
  const area = clampRegion(map, rect);
  if (!area) return map;
  const [lowest, ...above] = layersFromBelow(map);
  const keepsGround = above.some((layer) => !layer.locked && hasTiles(layer, map, area));
  return {
    ...map,
    layers: map.layers.map((layer) => {
      if (layer.locked || (layer === lowest && keepsGround)) return layer;
      const data = writeArea(map, area, layer.data, EMPTY_TILE, (index) =>
        isKept(layer, index) ? layer.data[index]! : EMPTY_TILE,
      );
      return data === layer.data ? layer : { ...layer, data };
    }),
    regions: writeArea(map, area, map.regions, NO_REGION, () => NO_REGION),
  };
}

function hasTiles({ data }: TileLayer, map: GameMap, area: CellRect): boolean {
  let isFound = false;
  forEachRow(map, area, (start, end) => {
    for (let index = start; index < end; index += 1) isFound ||= (data[index] ?? EMPTY_TILE) >= 0;
  });
  return isFound;
}

/**
 * Pastes a copied area with its top-left corner at (x, y). Parts outside the map are cut off, and locked layers don't
 * change. `isKept` names tiles of the map that stay, by their cell in the copied area.
 */
export function pasteMapRegion(
  map: GameMap,
  clip: MapClip,
  x: number,
  y: number,
  isKept: (layer: TileLayer, cell: number) => boolean = () => false,
): GameMap {
  const originX = Math.trunc(x);
  const originY = Math.trunc(y);
  const area = clampRegion(map, { x: originX, y: originY, width: clip.width, height: clip.height });
  if (!area) return map;
  const paste = <T>(cells: T[], source: readonly T[], empty: T, layer?: TileLayer): T[] =>
    writeArea(map, area, cells, empty, (index, row) => {
      const column = index - row * map.width;
      const cell = (row - originY) * clip.width + column - originX;
      return (layer && isKept(layer, cell) ? cells[index] : source[cell]) ?? empty;
    });
  return {
    ...map,
    layers: map.layers.map((layer) =>
      layer.locked || !Object.hasOwn(clip.layers, layer.id)
        ? layer
        : { ...layer, data: paste(layer.data, clip.layers[layer.id]!, EMPTY_TILE, layer) },
    ),
    collision: paste(map.collision, clip.collision, false),
    regions: paste(map.regions, clip.regions, NO_REGION),
  };
}

/** Writes all cells of an area. Only copies the list if a cell changes, because a large map has millions of them. */
function writeArea<T>(
  map: GameMap,
  area: CellRect,
  cells: T[],
  empty: T,
  valueAt: (index: number, row: number) => T,
): T[] {
  let written = cells;
  forEachRow(map, area, (start, end, row) => {
    for (let index = start; index < end; index += 1) {
      const value = valueAt(index, row);
      if ((cells[index] ?? empty) === value) continue;
      if (written === cells) {
        written = copyCells(cells, map.width * map.height, empty);
        const last = mapIndex(map, area.x + area.width - 1, area.y + area.height - 1);
        recordCopy(written, cells, { start: mapIndex(map, area.x, area.y), end: last + 1 });
      }
      written[index] = value;
    }
  });
  return written;
}

function forEachRow(
  map: GameMap,
  area: CellRect,
  visit: (start: number, end: number, row: number) => void,
): void {
  for (let row = area.y; row < area.y + area.height; row += 1) {
    const start = row * map.width + area.x;
    visit(start, start + area.width, row);
  }
}
