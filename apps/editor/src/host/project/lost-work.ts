import { isRecord } from "@halvane/shared/model/is-record";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { isIndex, isMap } from "./merge-files";
import { idOf } from "./merge-work";
import type { ProjectFileIndex } from "./project-index";
import { areSameRecords } from "./same-records";

/** Returns a map's events; none for other files. Others' maps aren't validated. */
export function eventsIn(map: unknown): Record<string, unknown>[] {
  const { events } = Object(map);
  return Array.isArray(events) ? events.filter(isRecord) : [];
}

/** Returns the ids of the records or events that differ. For their order and the rest of a map, the id is undefined. */
export function findDifferences(one: unknown, other: unknown): unknown[] {
  if (areSameRecords(one, other)) return [];
  const [parts, others] = [one, other].map((records) => {
    const rest = { ...Object(records), id: undefined, events: [] };
    const list = Array.isArray(records) ? records : [rest, ...eventsIn(records)];
    return new Map(list.map((part) => [idOf(part), part]));
  });
  const ids = new Set([...parts!.keys(), ...others!.keys()]);
  const changed = [...ids].filter((id) => !areSameRecords(parts!.get(id), others!.get(id)));
  return changed.length > 0 ? changed : [undefined];
}

function commandsIn(event: unknown, pageId: string): unknown[] | undefined {
  const { pages } = Object(event);
  const { commands } = Object(Array.isArray(pages) && pages.find((page) => Object(page).id === pageId));
  return Array.isArray(commands) ? commands : undefined;
}

/**
 * Returns the author's map with the original commands on pages where others have only added commands to the author's.
 * Such a page then counts as changed by others alone.
 */
export function withoutContinuedDialogue(before: unknown, own: unknown, others: unknown): unknown {
  if (own === before || !isMap(own)) return own;
  const [originals, latestOnes] = [before, others].map(
    (map) => new Map(eventsIn(map).map((event) => [event.id, event])),
  );
  const withoutContinued = (event: MapEvent) => (page: EventPage) => {
    const original = commandsIn(originals!.get(event.id), page.id);
    if (areSameRecords(original, page.commands)) return page;
    const latest = commandsIn(latestOnes!.get(event.id), page.id);
    const isContinued = hasInOrder(latest, page.commands) && hasInOrder(page.commands, original ?? []);
    return isContinued ? { ...page, commands: original ?? latest } : page;
  };
  try {
    const { events } = own as GameMap;
    const pagesOf = (event: MapEvent) => event.pages.map(withoutContinued(event));
    return { ...Object(own), events: events.map((event) => ({ ...event, pages: pagesOf(event) })) };
  } catch {
    // A restored recovery copy can have damaged events.
    return own;
  }
}

function hasInOrder(list: readonly unknown[] | undefined, commands: readonly unknown[]): boolean {
  let found = 0;
  for (const command of list ?? []) if (areSameRecords(command, commands[found])) found += 1;
  return list !== undefined && found === commands.length;
}

/** Returns an index's project settings as a list. A conflict loses no maps, because they are found without the index. */
export function withSettingsListed(records: unknown): unknown {
  if (!isIndex(records)) return records;
  const { settings, ...others } = (records as ProjectFileIndex).manifest;
  const listed = Object.entries({ ...others, ...settings }).map(([id, value]) => ({ id, value }));
  return listed.sort((one, other) => (one.id < other.id ? -1 : 1));
}
