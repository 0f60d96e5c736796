import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { layersFromBelow } from "@halvane/shared/maps/layers";
import { markOf } from "@halvane/shared/maps/tile-marks";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import { groupBy } from "@halvane/shared/model/group-by";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import type { PlacedStamp, PlacedTile } from "./placed-stamps";

/** The tiles of placed stamps, by the index of their cell. */
export type StampedCells = ReadonlyMap<number, readonly PlacedTile[]>;

export const tilesByCell = (placed: readonly PlacedStamp[]): StampedCells =>
  groupBy(
    placed.flatMap(({ tiles }) => tiles),
    ({ index }) => index,
  );

/** Whether the tile opens its cell, for example over water. */
export function isBridge(tileId: number, tileset: Tileset): boolean {
  const tile = tilesetLookup(tileset).tiles[tileId];
  return tile !== undefined && markOf(tile) === "opens";
}

/**
 * Whether the stamps on a cell block it, or else its topmost wall, roof or bridge. The stamps' own tiles don't decide:
 * in some tilesets, the shadow of a tree is marked like its trunk.
 */
export function isBlocked(
  map: GameMap,
  index: number,
  stamped: readonly PlacedTile[] = [],
  tileset: Tileset,
): boolean {
  if (stamped.some(({ blocks }) => blocks)) return true;
  const { tiles } = tilesetLookup(tileset);
  for (const { id, data } of layersFromBelow(map).reverse()) {
    const tile = tiles[data[index] ?? EMPTY_TILE];
    if (!tile) continue;
    if (markOf(tile) === "opens") return false;
    // A room's doorway is open: its event is the door.
    const isDoorway = tile.collisionKind === "door" && hasEvent(map, index);
    if (markOf(tile) === "blocks" && !isDoorway && !stamped.some(({ layerId }) => layerId === id))
      return true;
  }
  return false;
}

const hasEvent = ({ events, width }: GameMap, index: number) =>
  events.some(({ x, y }) => y * width + x === index);
