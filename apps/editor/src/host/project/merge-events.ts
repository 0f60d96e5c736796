import type { MapEvent } from "@halvane/shared/model/map-events";
import { mergeWork } from "./merge-work";

/**
 * Merges the events of a map. If both sides have changed the same part of one, the author's event stays whole, except
 * for its place, and `onReplaced` gets the other event.
 */
export function mergeEvents(
  before: readonly MapEvent[],
  own: readonly MapEvent[],
  others: readonly MapEvent[],
  onReplaced: (replaced: unknown) => void,
): MapEvent[] {
  const [was, mine, theirs] = [before, own, others].map((events) =>
    Object.fromEntries(events.map((event) => [event.id, partsOfEvent(event)])),
  );
  const conflicts = new Set<unknown>();
  const merged = mergeWork(was!, mine!, theirs!, (part) => {
    // If one side has deleted the event, the part is the whole event of the other side.
    const { id } = Object(Object(part).content ?? part);
    const event = [...others, ...own].find((event) => event.id === id);
    conflicts.add(event?.id);
    onReplaced(event ?? part);
  });
  return Object.entries(merged).map(([id, event]) =>
    // The author's commands might not suit the others' pages.
    joinEvent(conflicts.has(id) ? { ...mine![id]!, place: event.place } : event),
  );
}

type EventParts = ReturnType<typeof partsOfEvent>;

/**
 * One side can move an event or change its graphic while the other writes its commands. The trigger and the conditions
 * stay with the commands that they were chosen for.
 */
const partsOfEvent = (event: MapEvent) => ({
  place: [event.x, event.y] as const,
  commands: {
    id: event.id,
    pages: event.pages.map(({ id, trigger, conditions, commands }) => ({
      id,
      trigger,
      conditions,
      commands,
    })),
  },
  // The fields of the other parts get the same values in all versions.
  content: {
    ...event,
    x: 0,
    y: 0,
    pages: event.pages.map((page) => ({ ...page, trigger: "signal" as const, conditions: [], commands: [] })),
  },
});

function joinEvent({ place: [x, y], commands, content }: EventParts): MapEvent {
  const pages = content.pages.map((page, index) => ({ ...page, ...commands.pages[index] }));
  return { ...content, x, y, pages };
}
