import { type Cell, EMPTY_TILE, mapIndex } from "@halvane/shared/maps/cells";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import { isRoom, layersAboveGround, type PlacedStamp, placedStamps, tilesArea } from "./placed-stamps";

export type TileTest = (layer: TileLayer, index: number) => boolean;

type StampPlace = Pick<PlacedStamp, "stamp" | "corner">;

/** Stands for all roofs that were painted tile by tile and reach further down than the new stamp. */
const ROOF = "roof";
type Thing = PlacedStamp | typeof ROOF;

/** The visible layers with a tile in the cell, without the ground, lowest first. */
export const layersAt = (map: GameMap, index: number): TileLayer[] =>
  layersAboveGround(map).filter(({ visible, data }) => visible && (data[index] ?? EMPTY_TILE) >= 0);

/** A tile on the map that stays in front of a stamp, in one of the stamp's cells. */
export interface CoveringTile extends Cell {
  tileId: number;
}

/** What would cover parts of the stamp if it were placed here. */
export function coveringTiles(
  map: GameMap,
  stamp: MapStamp,
  corner: Cell,
  stamps: readonly MapStamp[],
): CoveringTile[] {
  if (isRoom(stamp)) return [];
  const others = placedStamps(map, { ...corner, width: stamp.width, height: stamp.height }, stamps);
  const isInFront = findTilesInFront(map, { stamp, corner }, others);
  return stamp.cells.flatMap(({ x, y }) => {
    const index = mapIndex(map, corner.x + x, corner.y + y);
    const covers = index < 0 ? [] : layersAt(map, index).filter((layer) => isInFront(layer, index));
    return covers.map(({ data }) => ({ x, y, tileId: data[index]! }));
  });
}

/**
 * Finds the tiles that stay in front of a new stamp. Usually there are none. But if the top of another tree hides the
 * trunk of a new one, the new tree is behind it, and flowers are below all treetops. A stamp that would be completely
 * hidden is in front after all.
 */
export function findTilesInFront(map: GameMap, place: StampPlace, others: readonly PlacedStamp[]): TileTest {
  const { stamp, corner } = place;
  const cells = stamp.cells
    .map(({ x, y, layer }) => ({ index: mapIndex(map, corner.x + x, corner.y + y), layer }))
    .filter(({ index }) => index >= 0);
  const isFlat = stamp.collisionCells.length === 0 && cells.every(({ layer }) => layer !== "foreground");
  const foot = isFlat ? 0 : footOf(place);
  const thingAt = thingFinder(map, others, foot);

  const inFront = new Set<Thing | undefined>();
  for (const { index } of cells.filter(({ layer }) => layer !== "foreground")) {
    for (const layer of layersAt(map, index).filter(({ role }) => role === "foreground")) {
      const thing = thingAt(layer, index);
      if (thing === ROOF || (thing && footOf(thing) > foot)) inFront.add(thing);
    }
  }
  addCovering(
    inFront,
    cells.map(({ index }) => layersAt(map, index).flatMap((layer) => thingAt(layer, index) ?? [])),
  );
  const isInFront: TileTest = (layer, index) => inFront.has(thingAt(layer, index));
  const isHidden = cells.every(({ index }) => layersAt(map, index).some((layer) => isInFront(layer, index)));
  return isHidden ? () => false : isInFront;
}

/** The row below the stamp. Of two trees, the one with the lower foot is in front. */
export function footOf(place: StampPlace): number {
  const { y, height } = tilesArea(place);
  return y + height;
}

/** Returns a function that finds the thing that a tile belongs to. */
function thingFinder(map: GameMap, placed: readonly PlacedStamp[], foot: number) {
  const owners = new Map(
    placed.flatMap((thing) => thing.tiles.map(({ layerId, index }) => [`${layerId} ${index}`, thing])),
  );
  return (layer: TileLayer, index: number): Thing | undefined => {
    const owner = owners.get(`${layer.id} ${index}`);
    if (owner) return owner;
    return layer.role === "foreground" && reachesRow(map, index, foot) ? ROOF : undefined;
  };
}

/** Whether the tiles overhead continue down to the row above this one. */
function reachesRow(map: GameMap, index: number, row: number): boolean {
  for (let below = index; below < row * map.width; below += map.width) {
    if (!layersAt(map, below).some(({ role }) => role === "foreground")) return false;
  }
  return true;
}

/** Adds everything that covers one of the things in a cell. `stacks` has the things of each cell, lowest first. */
function addCovering(inFront: Set<Thing | undefined>, stacks: readonly (readonly Thing[])[]): void {
  const covering = stacks
    .flatMap((things) => {
      const first = things.findIndex((thing) => inFront.has(thing));
      return first < 0 ? [] : things.slice(first);
    })
    .filter((thing) => !inFront.has(thing));
  if (covering.length === 0) return;
  for (const thing of covering) inFront.add(thing);
  addCovering(inFront, stacks);
}
