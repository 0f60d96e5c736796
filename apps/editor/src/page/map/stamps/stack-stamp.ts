import { type Cell, EMPTY_TILE, mapIndex } from "@halvane/shared/maps/cells";
import { firstLayer } from "@halvane/shared/maps/layers";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import { LAYER_ROLES, type LayerRole } from "@halvane/shared/model/tilesets";
import type { PlacedStamp } from "./placed-stamps";
import { addLayerFor } from "./stamp-layers";
import { findTilesInFront, layersAt, type TileTest } from "./tiles-in-front";

/** A tile of the stamp and its cell on the map. */
interface StampTile extends Cell {
  index: number;
  tileId: number;
  role: LayerRole;
}

/**
 * Places a tree, house or piece of furniture in front of what its cells contain, except for the tiles that
 * `findTilesInFront` names. Also returns the number of tiles that were placed.
 */
export function stackStamp(
  map: GameMap,
  stamp: MapStamp,
  corner: Cell,
  others: readonly PlacedStamp[],
): { map: GameMap; placed: number } {
  const isInFront = findTilesInFront(map, { stamp, corner }, others);
  const tiles = stamp.cells.flatMap(({ layer, tileId, ...cell }): StampTile[] => {
    const [x, y] = [corner.x + cell.x, corner.y + cell.y];
    const index = mapIndex(map, x, y);
    return index < 0 ? [] : [{ x, y, index, tileId, role: roleBetween(map, index, layer, isInFront) }];
  });
  return LAYER_ROLES.reduce(
    (result, role) => {
      const own = tiles.filter((tile) => tile.role === role);
      const stacked = stackTiles(result.map, role, own, isInFront);
      return stacked ? { map: stacked, placed: result.placed + own.length } : result;
    },
    { map, placed: 0 },
  );
}

/**
 * The role of the layer for a tile. Usually it's the tile's own. But a wall in front of a treetop has to be on a
 * foreground layer, and a treetop behind a wall on a details layer, unless the tile's own layer is locked or hidden.
 */
function roleBetween(map: GameMap, index: number, own: LayerRole, isInFront: TileTest): LayerRole {
  if (!isWritable(map, own)) return own;
  const stack = layersAt(map, index);
  const first = stack.findIndex((layer) => isInFront(layer, index));
  const [behind, front] = first < 0 ? [stack.at(-1)] : [stack[first - 1], stack[first]];
  if (front?.role === "details" && isWritable(map, "details")) return "details";
  return behind?.role === "foreground" && isWritable(map, "foreground") ? "foreground" : own;
}

const isWritable = (map: GameMap, role: LayerRole) => layersFor(map, role)[0]?.visible ?? false;

/** The layers for a stamp's tiles: the first one with the role, and those like it. None if the first one is locked. */
export function layersFor({ layers }: GameMap, role: LayerRole): TileLayer[] {
  const first = firstLayer({ layers }, role);
  if (!first || first.locked) return [];
  const { visible, opacity } = first;
  return layers.filter(
    (layer) => layer.role === role && !layer.locked && layer.visible === visible && layer.opacity === opacity,
  );
}

/**
 * Writes each tile above those of its cell that aren't in front of it: all tiles to one layer, or else each one to the
 * next empty place. Undefined if the layers are locked.
 */
function stackTiles(
  map: GameMap,
  role: LayerRole,
  tiles: readonly StampTile[],
  isInFront: TileTest,
): GameMap | undefined {
  const layers = layersFor(map, role);
  if (layers.length === 0) return undefined;
  const places = tiles.map((tile) => {
    const stack = layers.map(({ data }) => data[tile.index] ?? EMPTY_TILE);
    const front = layers.findIndex((layer, depth) => stack[depth]! >= 0 && isInFront(layer, tile.index));
    const end = front < 0 ? stack.length : front;
    return { tile, stack, start: stack.slice(0, end).findLastIndex((tileId) => tileId >= 0) + 1, end };
  });
  if (places.some(({ stack }) => !stack.includes(EMPTY_TILE))) {
    return stackTiles(addLayerFor(map, role), role, tiles, isInFront);
  }
  const stroke = new MapStroke(map);
  const free = layers.findIndex((_, depth) =>
    places.every(({ start, end }) => depth >= start && depth < end),
  );
  if (free >= 0) stroke.paintTiles(layers[free]!.id, tiles);
  else {
    for (const { tile, stack, start } of places) {
      for (const [depth, tileId] of insertTile(stack, tile.tileId, start).entries()) {
        if (tileId !== stack[depth]) stroke.paintTiles(layers[depth]!.id, [{ ...tile, tileId }]);
      }
    }
  }
  return stroke.map;
}

/** Inserts a tile. Those above it move to the next empty place, or else those below it. */
export function insertTile(stack: readonly number[], tileId: number, place: number): number[] {
  const above = stack.indexOf(EMPTY_TILE, place);
  if (above >= 0) return stack.toSpliced(above, 1).toSpliced(place, 0, tileId);
  return stack.toSpliced(stack.lastIndexOf(EMPTY_TILE), 1).toSpliced(place - 1, 0, tileId);
}
