import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { keysInOrder, mergeWork } from "./merge-work";
import { areSameRecords } from "./same-records";

/**
 * Merges the events of a map. If both sides have changed the same part of one, the author's event stays whole, except
 * for its place, and `onReplaced` gets the other event.
 */
export function mergeEvents(
  before: readonly MapEvent[],
  own: readonly MapEvent[],
  others: readonly MapEvent[],
  onReplaced: (replaced?: unknown) => void,
): MapEvent[] {
  const [was, mine, theirs] = [before, own, others].map(
    (events) => new Map(events.map((event) => [event.id, event])),
  );
  return keysInOrder(was!.keys(), mine!.keys(), theirs!.keys()).flatMap(
    (id) => mergeEvent(was!.get(id), mine!.get(id), theirs!.get(id), onReplaced) ?? [],
  );
}

function mergeEvent(
  was: MapEvent | undefined,
  mine: MapEvent | undefined,
  theirs: MapEvent | undefined,
  onReplaced: (replaced?: unknown) => void,
): MapEvent | undefined {
  // One side has added or deleted the event.
  if (!mine || !theirs) return mergeWork(was, mine, theirs, onReplaced);
  const placeOf = ({ x, y }: MapEvent) => [x, y];
  const [x, y] = mergeWork(was && placeOf(was), placeOf(mine), placeOf(theirs), () => onReplaced())!;
  const [partsBefore, own, others] = [was, mine, theirs].map((event) => event && partsOfEvent(event, was));
  let isReplaced = false;
  const parts = mergeWork(partsBefore, own, others, () => {
    isReplaced = true;
  })!;
  if (isReplaced) onReplaced(theirs);
  // The author's commands might not suit the others' pages.
  return { ...(isReplaced ? mine : joinEvent(parts)), x: x!, y: y! };
}

type EventParts = ReturnType<typeof partsOfEvent>;

/**
 * One side can place an event and change its graphic while the other names it, writes its commands and adds pages. The
 * trigger and the conditions stay with the commands that they were chosen for.
 */
const partsOfEvent = (event: MapEvent, was: MapEvent | undefined) => ({
  name: event.name,
  commands: {
    id: event.id,
    pages: event.pages.map(({ id, name, trigger, conditions, commands }) => ({
      id,
      name,
      trigger,
      conditions,
      commands,
    })),
  },
  looks: event.pages.map((page, index) => {
    const look = lookOf(page);
    // If a new page has the graphic of the first one, it also gets the graphic that the other side has chosen there.
    const isNew = index > 0 && !was?.pages.some(({ id }) => id === page.id);
    const followsFirst = isNew && areSameRecords(look, lookOf(event.pages[0]!));
    return { id: page.id, look: followsFirst ? undefined : look };
  }),
  // The fields of the other parts get the same values in all versions.
  content: { ...event, name: "", x: 0, y: 0, pages: [] },
});

const lookOf = (page: EventPage) => ({
  ...page,
  id: "",
  name: "",
  trigger: "signal" as const,
  conditions: [],
  commands: [],
});

function joinEvent({ name, commands, looks, content }: EventParts): MapEvent {
  const first = looks[0]!.look!;
  const pages = commands.pages.map((page, index) => ({ ...(looks[index]!.look ?? first), ...page }));
  return { ...content, name, pages };
}
