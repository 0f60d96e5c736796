import { isRecord } from "../model/is-record";
import type { MapEvent } from "../model/map-events";

/** Copies with ids of their own. What they say of each other, and of themselves, means the copies. */
export function copyEvents(events: readonly MapEvent[], newId: (event: MapEvent) => string): MapEvent[] {
  const copies = events.map((event) => ({ ...structuredClone(event), id: newId(event) }));
  const idMap = new Map(events.map(({ id }, index) => [id, copies[index]!.id]));
  for (const { pages } of copies) rewriteEventReferences(pages, idMap);
  return copies;
}

export function isEventReference(value: unknown): value is { kind: "event"; eventId: string } {
  return isRecord(value) && value.kind === "event" && typeof value.eventId === "string";
}

/** Points every reference to a renamed event at its new id, in place. Each one is rewritten once. */
export function rewriteEventReferences(value: unknown, idMap: ReadonlyMap<string, string>): void {
  if (Array.isArray(value)) {
    for (const entry of value) rewriteEventReferences(entry, idMap);
    return;
  }
  if (!isRecord(value)) return;
  if (typeof value.eventId === "string") value.eventId = idMap.get(value.eventId) ?? value.eventId;
  for (const field of Object.values(value)) {
    if (isEventReference(field)) field.eventId = idMap.get(field.eventId) ?? field.eventId;
    else rewriteEventReferences(field, idMap);
  }
}
