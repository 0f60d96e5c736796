import { isRecord } from "../model/is-record";
import type { MapEvent } from "../model/map-events";

/** Copies with ids of their own. What they say of each other, and of themselves, means the copies. */
export function copyEvents(events: readonly MapEvent[], newId: (event: MapEvent) => string): MapEvent[] {
  const copies = events.map((event) => ({ ...structuredClone(event), id: newId(event) }));
  const idMap = new Map(events.map(({ id }, index) => [id, copies[index]!.id]));
  for (const { pages } of copies) renameReferences(pages, idMap);
  return copies;
}

/** The fields by which commands and conditions name what is on their map. */
const OWN_TO_MAP = ["eventId", "layerId"];

/** Points every reference at the new id, in place. Each one is rewritten once. */
export function renameReferences(value: unknown, idMap: ReadonlyMap<string, string>): void {
  if (Array.isArray(value)) {
    for (const entry of value) renameReferences(entry, idMap);
    return;
  }
  if (!isRecord(value)) return;
  for (const [field, inner] of Object.entries(value)) {
    if (typeof inner !== "string") renameReferences(inner, idMap);
    else if (OWN_TO_MAP.includes(field)) value[field] = idMap.get(inner) ?? inner;
  }
}
