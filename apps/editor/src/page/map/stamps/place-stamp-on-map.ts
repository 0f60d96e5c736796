import { type Cell, isSameCell, mapIndex } from "@halvane/shared/maps/cells";
import { MapStroke } from "@halvane/shared/maps/map-stroke";
import { placeMapStamp, type StampPlacement } from "@halvane/shared/maps/stamp-placement";
import { continuedWall } from "@halvane/shared/maps/terrain/border-walls";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { withoutStamps } from "./delete-area";
import { isRoom, isSameArea, type PlacedStamp, placedStamps, tilesArea } from "./placed-stamps";
import { withDoorways, withoutDecorInDoors, withoutDuplicateEvents } from "./room-events";
import { stackStamp } from "./stack-stamp";
import { isBlocked, isBridge, tilesByCell } from "./stamp-collision";
import { withLayersFor, writableRoles } from "./stamp-layers";

/** Places a stamp with its top left corner on the cell. */
export function placeStampOnMap(
  map: GameMap,
  stamp: MapStamp,
  corner: Cell,
  stamps: readonly MapStamp[],
  tileset: Tileset,
): StampPlacement {
  const placement = isRoom(stamp)
    ? placeRoom(map, stamp, corner, stamps, tileset)
    : placeThing(map, stamp, corner, stamps, tileset);
  return { ...placement, map: withoutDuplicateEvents(map.events, placement.map) };
}

/**
 * Events get their ids from the stamp's id. If two authors place the same house on one map, each house needs a door with
 * a different id: otherwise, only one door stays when their changes are merged.
 */
const withOwnId = (stamp: MapStamp): MapStamp => ({ ...stamp, id: createId(stamp.id) });

/** Places a room, which replaces what its cells contain. The doorways of its neighbors stay open. */
function placeRoom(
  map: GameMap,
  stamp: MapStamp,
  corner: Cell,
  stamps: readonly MapStamp[],
  tileset: Tileset,
): StampPlacement {
  const layered = withLayersFor(stamp, map, corner);
  const cells = stamp.cells.map((cell) => {
    const place = { x: corner.x + cell.x, y: corner.y + cell.y };
    return { ...cell, tileId: continuedWall(cell.tileId, place, map, tileset) };
  });
  const placement = placeMapStamp(layered, { ...withOwnId(stamp), cells }, corner.x, corner.y);
  const furnished = withoutDecorInDoors(map.events, placement.map, stamps);
  return { ...placement, map: withDoorways(layered, furnished) };
}

/**
 * Places a tree, house or piece of furniture on what is there. Blocked cells stay blocked, except below a bridge. If the
 * same stamp is already in this place, it is replaced, and so is another tree, whose leaves would show around the new one.
 */
function placeThing(
  map: GameMap,
  stamp: MapStamp,
  corner: Cell,
  stamps: readonly MapStamp[],
  tileset: Tileset,
): StampPlacement {
  const area = { ...corner, width: stamp.width, height: stamp.height };
  const others = placedStamps(map, area, stamps);
  const replaced = others.find(
    (other) =>
      (other.stamp.id === stamp.id || standAlike(other.stamp, stamp)) &&
      isSameArea(tilesArea(other), tilesArea({ stamp, corner })),
  );
  const cleared = replaced ? withoutStamps(map, [replaced], others, tileset) : map;
  const roles = writableRoles(map);
  const accepted = stamp.cells.filter(({ layer }) => roles.includes(layer));
  const collisionCells = stamp.collisionCells.filter((cell) =>
    accepted.some((tile) => isSameCell(tile, cell)),
  );
  const things = { ...withOwnId(stamp), cells: [], collisionCells };
  const placement = placeMapStamp(cleared, things, corner.x, corner.y);
  if (placement.refused) return placement;
  const kept = others.filter((other) => other !== replaced);
  const stacked = stackStamp(withLayersFor(stamp, placement.map, corner), stamp, corner, kept);
  return {
    ...placement,
    map: withOpenBridges(stacked.map, stamp, corner, kept, tileset),
    cells: stacked.placed,
    clipped: placement.clipped || stacked.placed < stamp.cells.length,
  };
}

/**
 * Whether both block the same cells and are as tall as a tree or a house. Lower things can be on each other, such as a
 * price sign on a market stand.
 */
function standAlike(one: MapStamp, { height, collisionCells }: MapStamp): boolean {
  if (height < 3 || collisionCells.length === 0 || collisionCells.length !== one.collisionCells.length)
    return false;
  return collisionCells.every((cell) => one.collisionCells.some((other) => isSameCell(other, cell)));
}

/** Opens the cells of bridges, except where something else that was placed blocks them. */
function withOpenBridges(
  map: GameMap,
  stamp: MapStamp,
  corner: Cell,
  others: readonly PlacedStamp[],
  tileset: Tileset,
): GameMap {
  const stamped = tilesByCell(others);
  const stroke = new MapStroke(map);
  for (const cell of stamp.cells.filter(({ tileId }) => isBridge(tileId, tileset))) {
    const [x, y] = [corner.x + cell.x, corner.y + cell.y];
    const index = mapIndex(map, x, y);
    if (!map.collision[index] || isBlocked(map, index, stamped.get(index), tileset)) continue;
    stroke.paintCollision([{ x, y, blocked: false }]);
  }
  return stroke.map;
}
