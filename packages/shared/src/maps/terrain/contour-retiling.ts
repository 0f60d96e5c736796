import type { GameMap } from "../../model/maps";
import type { Tileset } from "../../model/tilesets";
import { EMPTY_TILE } from "../cells";
import { differingRange, recordWrite } from "../copied-cells";
import { AUTOTILE_MASK_BITS } from "./autotile-masks";
import { type ContourPartner, type ContourTables, contourTables, type TileContour } from "./contour-tables";

/** The changed cells. Width and height are 1 by default. */
export interface DirtyRectangle {
  x: number;
  y: number;
  width?: number;
  height?: number;
}

type MapSize = Pick<GameMap, "width" | "height">;

interface Bounds {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const NO_TERRAIN = -1;

const ALL_CONNECTED = 255;
const NEIGHBOR_COUNT = AUTOTILE_MASK_BITS.length;

/** The weight of each neighbor in the order of the mask. Sides count more than corners. */
const NEIGHBOR_WEIGHTS = AUTOTILE_MASK_BITS.map(({ row, column }) => (row === 1 || column === 1 ? 2 : 1));

/** Returns the list to write to: a copy, or the list itself if nothing else uses it. */
type TakeCells = (cells: number[]) => number[];

const copyOf: TakeCells = (cells) => cells.slice();

/**
 * Updates the textures and edges of a layer's contour terrain. If `around` is given, only the changed cells and their
 * neighbors are updated.
 */
export function retileContourTerrain(
  map: GameMap,
  layerId: string,
  tileset: Tileset,
  around?: DirtyRectangle,
  take = copyOf,
): GameMap {
  const layer = map.layers.find((candidate) => candidate.id === layerId);
  if (!layer || layer.locked) return map;
  const data = take(layer.data);
  const bounds = boundsAround(map, around);
  retileCells(data, map, contourTables(tileset), bounds);
  const { left, top, right, bottom } = bounds;
  recordWrite(data, { start: top * map.width + left, end: bottom * map.width + right + 1 });
  return {
    ...map,
    layers: map.layers.map((candidate) => (candidate === layer ? { ...layer, data } : candidate)),
  };
}

/** Updates the terrain that differs between two versions of a map, on every unlocked layer. */
export function retileContourChanges(
  before: GameMap,
  after: GameMap,
  tileset: Tileset,
  take = copyOf,
): GameMap {
  if (before === after || !contourTables(tileset).retiles) return after;
  const sameSize = before.width === after.width && before.height === after.height;
  let result = after;
  for (const layer of after.layers) {
    if (layer.locked) continue;
    const previous = before.layers.find((candidate) => candidate.id === layer.id);
    if (!sameSize) {
      result = retileContourTerrain(result, layer.id, tileset, undefined, take);
      continue;
    }
    const changed = changedRectangle(previous?.data ?? [], layer.data, after.width);
    if (changed) result = retileContourTerrain(result, layer.id, tileset, changed, take);
  }
  return result;
}

/** Like `retileContourTerrain`, but changes the given cells of one layer in place. */
export function retileCellsInPlace(
  cells: number[],
  map: MapSize,
  tileset: Tileset,
  around: DirtyRectangle,
): void {
  const tables = contourTables(tileset);
  if (tables.retiles) retileCells(cells, map, tables, boundsAround(map, around));
}

function boundsAround(map: MapSize, around: DirtyRectangle | undefined): Bounds {
  if (!around) return { left: 0, top: 0, right: map.width - 1, bottom: map.height - 1 };
  return {
    left: Math.max(0, around.x - 1),
    top: Math.max(0, around.y - 1),
    right: Math.min(map.width - 1, around.x + (around.width ?? 1)),
    bottom: Math.min(map.height - 1, around.y + (around.height ?? 1)),
  };
}

/** Each cell depends on the original cells around it, so each row's terrains are read before the row is written. */
function retileCells(cells: number[], map: MapSize, tables: ContourTables, bounds: Bounds): void {
  const neighbors = new Int32Array(NEIGHBOR_COUNT);
  // Each cell's terrain is looked up once and then used for all its neighbors.
  let above = terrainsOfRow(cells, map, tables, bounds, bounds.top - 1);
  let row = terrainsOfRow(cells, map, tables, bounds, bounds.top);
  for (let y = bounds.top; y <= bounds.bottom; y += 1) {
    const below = terrainsOfRow(cells, map, tables, bounds, y + 1);
    for (let x = bounds.left; x <= bounds.right; x += 1) {
      const index = y * map.width + x;
      const tileId = cells[index] ?? -1;
      const tile = tileId < 0 ? undefined : tables.tiles[tileId];
      if (!tile) continue;
      const phase = (y % 2) * 2 + (x % 2);
      let retiled = tile.phases?.[phase];
      if (tile.partners.length > 0) {
        const left = x - bounds.left;
        neighbors[0] = above[left]!;
        neighbors[1] = above[left + 1]!;
        neighbors[2] = above[left + 2]!;
        neighbors[3] = row[left]!;
        neighbors[4] = row[left + 2]!;
        neighbors[5] = below[left]!;
        neighbors[6] = below[left + 1]!;
        neighbors[7] = below[left + 2]!;
        retiled = contourTile(tile, neighbors, phase);
      }
      if (retiled !== undefined && retiled !== tileId) cells[index] = retiled;
    }
    above = row;
    row = below;
  }
}

/** The terrains of a row, including one more cell on either side. */
function terrainsOfRow(
  cells: readonly number[],
  map: MapSize,
  tables: ContourTables,
  { left, right }: Bounds,
  y: number,
): Int32Array {
  const terrains = new Int32Array(right - left + 3).fill(NO_TERRAIN);
  if (y < 0 || y >= map.height) return terrains;
  const end = Math.min(map.width - 1, right + 1);
  for (let x = Math.max(0, left - 1); x <= end; x += 1) {
    const tileId = cells[y * map.width + x] ?? -1;
    const tile = tileId < 0 ? undefined : tables.tiles[tileId];
    if (tile) terrains[x - left + 1] = tile.terrain;
  }
  return terrains;
}

/**
 * Returns the edge tile toward the partner material that surrounds the cell most. All other neighbors count as
 * connected.
 */
function contourTile(tile: TileContour, terrains: Int32Array, phase: number): number | undefined {
  let chosen = tile.partners[0]!;
  if (isSurrounded(tile.terrain, terrains)) return variantOf(chosen, ALL_CONNECTED, phase);
  let chosenStrength = 0;
  for (const partner of tile.partners) {
    let strength = 0;
    for (let position = 0; position < NEIGHBOR_COUNT; position += 1) {
      if (terrains[position] === partner.terrain) strength += NEIGHBOR_WEIGHTS[position]!;
    }
    if (strength > chosenStrength) {
      chosen = partner;
      chosenStrength = strength;
    }
  }
  let mask = 0;
  for (let position = 0; position < NEIGHBOR_COUNT; position += 1) {
    if (terrains[position] !== chosen.terrain) mask |= 1 << position;
  }
  return variantOf(chosen, mask, phase);
}

/** A shortcut for by far the most common case. */
function isSurrounded(terrain: number, neighbors: Int32Array): boolean {
  for (let position = 0; position < NEIGHBOR_COUNT; position += 1) {
    if (neighbors[position] !== terrain) return false;
  }
  return true;
}

function variantOf(partner: ContourPartner, mask: number, phase: number): number | undefined {
  const variant = partner.variants?.[mask * 4 + phase] ?? -1;
  return variant < 0 ? undefined : variant;
}

/** The smallest rectangle around all cells in which two versions of a layer differ. */
function changedRectangle(
  before: readonly number[],
  after: readonly number[],
  width: number,
): DirtyRectangle | undefined {
  if (before === after) return undefined;
  const { start, end } = differingRange(before, after);
  const isSame = (index: number) => (before[index] ?? EMPTY_TILE) === (after[index] ?? EMPTY_TILE);
  let first = start;
  while (first < end && isSame(first)) first += 1;
  if (first >= end) return undefined;
  let last = end - 1;
  while (isSame(last)) last -= 1;

  const top = Math.floor(first / width);
  const bottom = Math.floor(last / width);
  let left = width - 1;
  let right = 0;
  for (let start = top * width; start <= bottom * width; start += width) {
    let column = 0;
    while (column < left && isSame(start + column)) column += 1;
    left = column;
    column = width - 1;
    while (column > right && isSame(start + column)) column -= 1;
    right = column;
  }
  return { x: left, y: top, width: right - left + 1, height: bottom - top + 1 };
}
