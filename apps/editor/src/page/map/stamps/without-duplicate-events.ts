import { renameReferences } from "@halvane/shared/maps/copy-events";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";

/**
 * Removes placed events that are identical to an event on the same cell. Authors wouldn't see the second event, and
 * players would have to open two doors.
 */
export function withoutDuplicateEvents(before: readonly MapEvent[], placed: GameMap): GameMap {
  const standing = new Map(before.map((event) => [likeness(event), event.id]));
  const idMap = new Map<string, string>();
  for (const event of placed.events.slice(before.length)) {
    const id = standing.get(likeness(event));
    if (id !== undefined) idMap.set(event.id, id);
  }
  if (idMap.size === 0) return placed;
  const events = placed.events.filter(({ id }) => !idMap.has(id));
  for (const event of events.slice(before.length)) renameReferences(event.pages, idMap);
  return { ...placed, events };
}

/** Everything except ids, which differ in each copy of a map or stamp. */
function likeness(event: MapEvent): string {
  return JSON.stringify({ ...event, id: "", pages: event.pages.map((page) => ({ ...page, id: "" })) });
}
