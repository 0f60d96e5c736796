import { type Cell, EMPTY_TILE, isSameCell, mapIndex } from "@halvane/shared/maps/cells";
import { firstLayer, roleOf } from "@halvane/shared/maps/layers";
import { type CellRect, contains } from "@halvane/shared/maps/map-points";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import { copyMapRegion, type MapClip } from "@halvane/shared/maps/regions";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import type { LayerRole, Tileset } from "@halvane/shared/model/tilesets";
import { withoutStamps } from "./stamps/delete-area";
import {
  isInside,
  layersAboveGround,
  type PlacedStamp,
  type PlacedTile,
  placedStamps,
  tilesArea,
  withoutRows,
} from "./stamps/placed-stamps";
import { insertTile, layersFor } from "./stamps/stack-stamp";
import { tilesByCell } from "./stamps/stamp-collision";
import { addLayerFor } from "./stamps/stamp-layers";
import { footOf } from "./stamps/tiles-in-front";

export interface CopiedCells {
  cells: MapClip;
  /** The tiles around the area that complete its trees and furniture. */
  overhang?: readonly OverhangingTile[];
}

/** A tile whose place is relative to the corner of the area. */
type OverhangingTile = Omit<PlacedTile, "index">;

/** Trees, houses and shelves. Ponds, rugs and flowers can be cut anywhere. */
const tallThings = (placed: readonly PlacedStamp[]): PlacedStamp[] =>
  placed.filter(({ stamp }) => stamp.cells.some(({ layer }) => layer === "foreground"));

/**
 * Copies the area without half trees. Those that are mostly in the area are completed, unless "Cut" leaves them standing.
 * Returns undefined if there are none. If parts of a shelf or a house fill most of the area, the author wants these parts.
 */
export function copyWholeTrees(
  map: GameMap,
  area: CellRect,
  placed: readonly PlacedStamp[],
  tileset: Tileset,
  isCut: boolean,
): CopiedCells | undefined {
  const things = isCut ? withoutRows(placed) : tallThings(placed);
  const halves = things.filter((stamp) => !isInside(area, stamp));
  const copyWithout = (left: readonly PlacedStamp[]) =>
    copyMapRegion(withoutStamps(map, left, placed, tileset), area)!;
  const isPart = !isCut && halves.length === things.length && fillMost(map, area, halves);
  const withoutHalves = isCut || halves.length === 1 ? copyWithout(halves) : undefined;
  if (isPart || (withoutHalves && !hasThings(map, withoutHalves))) return undefined;
  const left = halves.filter((stamp) => isCut || !isMostlyInside(area, stamp));
  const overhang = things
    .filter((stamp) => !left.includes(stamp))
    .flatMap((stamp) => overhangOf(map, area, stamp));
  if (left.length + overhang.length === 0) return undefined;
  const cells = left.length === halves.length ? withoutHalves : undefined;
  return { cells: cells ?? copyWithout(left), overhang };
}

/** If exactly half of a tree is in the area, its trunk decides. */
function isMostlyInside(area: CellRect, { tiles }: PlacedStamp): boolean {
  const outside = tiles.filter((tile) => !contains(area, tile));
  const hasTrunk = outside.every(({ y }) => y < area.y + area.height);
  return outside.length < tiles.length / 2 || (outside.length === tiles.length / 2 && hasTrunk);
}

/** Whether the stamps fill most of the area. A table under a bottle doesn't count. */
function fillMost(map: GameMap, area: CellRect, placed: readonly PlacedStamp[]): boolean {
  const layers = layersAboveGround(map);
  const seen = [...tilesByCell(placed)].filter(([index, [tile]]) => {
    const top = layers.findLast(({ data }) => data[index]! >= 0);
    return contains(area, tile!) && top!.id === tile!.layerId;
  });
  return seen.length >= (area.width * area.height * 2) / 3;
}

/** The stamp's tiles outside the area, including those that the map's edge cuts off. */
function overhangOf(map: GameMap, area: CellRect, { stamp, corner, tiles }: PlacedStamp): OverhangingTile[] {
  const cutOff = stamp.cells.flatMap(({ layer, tileId, ...cell }) => {
    const [x, y] = [corner.x + cell.x, corner.y + cell.y];
    const layerId = firstLayer(map, layer)?.id;
    // At the map's edge, a stamp made of equal tiles is also recognized one cell further out.
    const isUnsure = tiles.some((tile) => tile.tileId === tileId);
    if (!layerId || isUnsure || mapIndex(map, x, y) >= 0) return [];
    const blocks = stamp.collisionCells.some((blocked) => isSameCell(blocked, cell));
    return { x, y, layerId, tileId, blocks };
  });
  return [...tiles.filter((tile) => !contains(area, tile)), ...cutOff].map(
    ({ layerId, tileId, blocks, x, y }) => ({ layerId, tileId, blocks, x: x - area.x, y: y - area.y }),
  );
}

const hasThings = ({ layers }: GameMap, cells: MapClip) =>
  layers.some((layer) => roleOf(layer) !== "ground" && cells.layers[layer.id]!.some((tileId) => tileId >= 0));

/**
 * Completes the trees and furniture at the edges of a pasted piece, and those behind it that reach into the area from
 * outside. A piece that is pasted into a house changes this house.
 */
export function completeEdges(
  before: GameMap,
  pasted: GameMap,
  { cells: { width, height }, overhang = [] }: CopiedCells,
  corner: Cell,
  stamps: readonly MapStamp[],
): GameMap {
  const area = { ...corner, width, height };
  const end = { x: corner.x + width - 1, y: corner.y + height - 1 };
  const neighbors = tallThings(placedStamps(before, area, stamps)).filter((stamp) => {
    const own = tilesArea(stamp);
    return !isInside(area, stamp) && !(contains(own, corner) && contains(own, end));
  });
  const things = tallThings(placedStamps(pasted, area, stamps));
  const inFront = treesInFront(pasted, area, neighbors, things);
  const tilesBehind = neighbors.filter((other) => !inFront.has(other)).flatMap(({ tiles }) => tiles);
  const stroke = new MapStroke(pasted);
  const raised = takeCoveredWalls(stroke, area, tilesBehind, things);
  const behind = addTiles(stroke, [...raised, ...tilesBehind], true);
  const own = overhang.map((tile) => ({ ...tile, x: corner.x + tile.x, y: corner.y + tile.y }));
  const tilesInFront = [...inFront].flatMap(({ tiles }) => tiles);
  return addTiles(behind, [...tilesInFront.toReversed(), ...own.toReversed()], false).map;
}

const isOn = (layers: readonly TileLayer[], { layerId }: PlacedTile) =>
  layers.some(({ id }) => id === layerId);

/**
 * The trees that stand in front of all pasted things that they overlap. A house whose walls are below a pasted treetop
 * is behind it, with its roof.
 */
function treesInFront(
  map: GameMap,
  area: CellRect,
  trees: readonly PlacedStamp[],
  pasted: readonly PlacedStamp[],
): Set<PlacedStamp> {
  const tops = layersFor(map, "foreground");
  const isBelowTop = (tile: PlacedTile) =>
    contains(area, tile) && !isOn(tops, tile) && tops.some(({ data }) => data[tile.index]! >= 0);
  const feet = new Map<number, number>();
  for (const thing of pasted) {
    const foot = footOf(thing);
    for (const { index } of thing.tiles) feet.set(index, Math.max(foot, feet.get(index) ?? foot));
  }
  const isInFront = (tree: PlacedStamp) => {
    const overlapped = tree.tiles.flatMap(({ index }) => feet.get(index) ?? []);
    return overlapped.length > 0 && Math.max(...overlapped) < footOf(tree) && !tree.tiles.some(isBelowTop);
  };
  return new Set(trees.filter(isInFront));
}

/**
 * Treetops are drawn above walls. Where a tree is behind a pasted house, the house's walls therefore move to a foreground
 * layer, with the doors and banners on them. Erases these tiles and returns them with their new layer.
 */
function takeCoveredWalls(
  stroke: MapStroke,
  area: CellRect,
  trees: readonly PlacedTile[],
  houses: readonly PlacedStamp[],
): OverhangingTile[] {
  const { map } = stroke;
  const visible = (role: LayerRole) => layersFor(map, role).filter((layer) => layer.visible);
  const [tops, walls] = [visible("foreground"), visible("details")];
  // A treetop that was copied with the house stays in front of it.
  const isCopied = ({ index, tileId }: PlacedTile) => map.layers.some(({ data }) => data[index] === tileId);
  const treetops = new Set(
    trees.filter((tile) => isOn(tops, tile) && !isCopied(tile)).map(({ index }) => index),
  );
  const covered = houses
    .flatMap(({ tiles }) => tiles)
    .filter((tile) => contains(area, tile) && isOn(walls, tile) && treetops.has(tile.index));
  const raised = walls
    .toReversed()
    .flatMap(({ id, data }) =>
      covered.map((tile) => ({ ...tile, layerId: id, tileId: data[tile.index] ?? EMPTY_TILE })),
    )
    .filter(({ tileId }) => tileId >= 0);
  for (const tile of raised) stroke.paintTiles(tile.layerId, [{ ...tile, tileId: EMPTY_TILE }]);
  return raised.map((tile) => ({ ...tile, layerId: tops[0]!.id, blocks: false }));
}

/** Adds tiles one by one behind or in front of all others of their cells. */
function addTiles(stroke: MapStroke, tiles: readonly OverhangingTile[], isBehind: boolean): MapStroke {
  for (const [position, { layerId, blocks, ...tile }] of tiles.entries()) {
    const index = mapIndex(stroke.map, tile.x, tile.y);
    const own = stroke.map.layers.find(({ id, locked }) => id === layerId && !locked);
    if (!own || index < 0) continue;
    const layers = layersFor(stroke.map, roleOf(own));
    const stack = layers.map(({ data }) => data[index] ?? EMPTY_TILE);
    if ([own.data[index], ...stack].includes(tile.tileId)) continue;
    const top = stack.findLastIndex((tileId) => tileId >= 0);
    if (top < 0 || !layers.includes(own)) {
      if (own.data[index]! >= 0) continue;
      stroke.paintTiles(own.id, [tile]);
    } else {
      if (!stack.includes(EMPTY_TILE)) {
        const extended = new MapStroke(addLayerFor(stroke.map, roleOf(own)));
        return addTiles(extended, tiles.slice(position), isBehind);
      }
      for (const [depth, tileId] of insertTile(stack, tile.tileId, isBehind ? 0 : top + 1).entries()) {
        if (tileId !== stack[depth]) stroke.paintTiles(layers[depth]!.id, [{ ...tile, tileId }]);
      }
    }
    if (blocks) stroke.paintCollision([{ ...tile, blocked: true }]);
  }
  return stroke;
}
