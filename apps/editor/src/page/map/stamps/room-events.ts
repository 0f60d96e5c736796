import { mapIndex } from "@halvane/shared/maps/cells";
import { renameReferences } from "@halvane/shared/maps/copy-events";
import { copyMapRegion, pasteMapRegion } from "@halvane/shared/maps/regions";
import { groupBy } from "@halvane/shared/model/group-by";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";

const cellOf = ({ x, y }: MapEvent) => `${x} ${y}`;

/**
 * Removes placed events that are identical to an event on the same cell. Authors wouldn't see the second event, and
 * players would have to open two doors.
 */
export function withoutDuplicateEvents(before: readonly MapEvent[], placed: GameMap): GameMap {
  const old = new Set(before);
  const added = placed.events.filter((event) => !old.has(event));
  const cells = new Set(added.map(cellOf));
  const standing = before.filter((event) => cells.has(cellOf(event)));
  const known = new Map(standing.map((event) => [likeness(event), event.id]));
  const idMap = new Map<string, string>();
  for (const event of added) {
    const id = known.get(likeness(event));
    if (id !== undefined) idMap.set(event.id, id);
  }
  if (idMap.size === 0) return placed;
  for (const { pages } of added) renameReferences(pages, idMap);
  return { ...placed, events: placed.events.filter(({ id }) => !idMap.has(id)) };
}

/** Everything except ids, which differ in each copy of a map or stamp. */
function likeness(event: MapEvent): string {
  return JSON.stringify({ ...event, id: "", pages: event.pages.map((page) => ({ ...page, id: "" })) });
}

/**
 * Removes lamps and other decor of a room from the cells that another room uses, such as its doors. Rooms can share a
 * wall, and a torch in a doorway blocks the player's way.
 */
export function withoutDecorInDoors(
  before: readonly MapEvent[],
  placed: GameMap,
  stamps: readonly MapStamp[],
): GameMap {
  const old = new Set(before);
  const isUsedBy = (other: MapEvent, event: MapEvent) => !isDecor(other) && old.has(other) !== old.has(event);
  const inDoors = [...groupBy(placed.events, cellOf).values()].flatMap((events) =>
    events.filter((event) => isDecor(event) && events.some((other) => isUsedBy(other, event))),
  );
  if (inDoors.length === 0) return placed;
  const decor = new Set(stamps.flatMap(({ events }) => events.filter(isDecor).map(looksOf)));
  const removed = new Set(inDoors.filter((event) => decor.has(looksOf(event))));
  return { ...placed, events: placed.events.filter((event) => !removed.has(event)) };
}

const isDecor = ({ pages }: MapEvent) => pages.length === 1 && pages[0]!.commands.length === 0;

const looksOf = (event: MapEvent) => likeness({ ...event, x: 0, y: 0 });

/** Keeps the doorways of the rooms that are already there. The new room's wall would close them. */
export function withDoorways(before: GameMap, placed: GameMap): GameMap {
  const closed = before.events.filter((event) => {
    const index = mapIndex(before, event.x, event.y);
    return !before.collision[index] && placed.collision[index] && isDoor(event);
  });
  return closed.reduce((map, { x, y }) => {
    const doorway = copyMapRegion(before, { x, y, width: 1, height: 1 });
    return doorway ? pasteMapRegion(map, doorway, x, y) : map;
  }, placed);
}

/** Whether the event blocks the way on one page and opens it on another. */
const isDoor = ({ pages }: MapEvent) =>
  pages.some(({ collision }) => collision) && pages.some(({ collision }) => !collision);
