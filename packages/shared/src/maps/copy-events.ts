import { isRecord } from "../model/is-record";
import type { MapEvent } from "../model/map-events";

/** Copies events with new ids. References between the events, and to themselves, point to the copies. */
export function copyEvents(events: readonly MapEvent[], newId: (event: MapEvent) => string): MapEvent[] {
  const copies = events.map((event) => ({ ...structuredClone(event), id: newId(event) }));
  const idMap = new Map(events.map(({ id }, index) => [id, copies[index]!.id]));
  for (const { pages } of copies) renameReferences(pages, idMap);
  return copies;
}

/** The fields in which commands and conditions reference what can have a different id where they are pasted. */
const RENAMED_FIELDS = ["eventId", "layerId", "commonEventId"];

/** Replaces the ids in all references, in place. Each reference is replaced only once. */
export function renameReferences(value: unknown, idMap: ReadonlyMap<string, string>): void {
  if (Array.isArray(value)) {
    for (const entry of value) renameReferences(entry, idMap);
    return;
  }
  if (!isRecord(value)) return;
  for (const [field, inner] of Object.entries(value)) {
    if (typeof inner !== "string") renameReferences(inner, idMap);
    else if (RENAMED_FIELDS.includes(field)) value[field] = idMap.get(inner) ?? inner;
  }
}
