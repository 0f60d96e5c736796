import { renameSpeaker } from "@halvane/shared/events/rename-speaker";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { keysInOrder, mergeWork } from "./merge-work";
import { areSameRecords } from "./same-records";

/**
 * Merges the events of a map. If both sides have changed the same part of one, the author's version wins, and
 * `onReplaced` gets the other event. If it is the commands or looks of a page, all pages stay the author's.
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
  const [settingsBefore, ownSettings, othersSettings] = [was, mine, theirs].map(
    (event) => event && settingsOf(event),
  );
  const { place, ...settings } = mergeWork(settingsBefore, ownSettings, othersSettings, () =>
    onReplaced(theirs),
  )!;
  const versions = [was, mine, theirs].map((event) => event && withName(event, settings.name));
  const [commandsBefore, ownCommands, othersCommands] = versions.map((event) => event && commandsOf(event));
  // The others' commands may already include the author's.
  const bothWrote =
    !areSameRecords(commandsBefore, othersCommands) &&
    !areSameRecords(mergeWork(commandsBefore, ownCommands, othersCommands), othersCommands);
  const [partsBefore, own, others] = versions.map((event) => event && partsOfEvent(event, was, bothWrote));
  let isReplaced = false;
  const parts = mergeWork(partsBefore, own, others, () => {
    isReplaced = true;
  })!;
  if (isReplaced) onReplaced(theirs);
  // The author's commands might not suit the others' pages.
  return { ...(isReplaced ? versions[1]! : joinEvent(parts)), ...settings, x: place[0], y: place[1] };
}

/** One side can move or turn an event while the other names it or changes its movement. */
const settingsOf = ({ name, x, y, facing, movement, interactionRange }: MapEvent) => ({
  name,
  place: [x, y] as const,
  facing,
  movement,
  interactionRange,
});

/**
 * Renames an event and the speaker of its messages, as the editor does. If only one side has renamed it, its messages
 * then don't differ between the versions.
 */
function withName(event: MapEvent, name: string): MapEvent {
  if (event.name === name) return event;
  const pages = event.pages.map((page) => ({
    ...page,
    commands: [...renameSpeaker(page.commands, event.name, name)],
  }));
  return { ...event, name, pages };
}

const commandsOf = ({ pages }: MapEvent) => pages.map(({ id, commands }) => ({ id, commands }));

type EventParts = ReturnType<typeof partsOfEvent>;

/**
 * One side can change an event's graphic while the other writes its commands and adds pages. The trigger and the
 * conditions stay with the commands that they were chosen for. If both sides have written commands, the pages are
 * merged as a whole.
 */
const partsOfEvent = (event: MapEvent, was: MapEvent | undefined, bothWrote: boolean) => ({
  commands: {
    // `mergeWork` merges a record with an id as a whole.
    id: bothWrote ? event.id : undefined,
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
    // Before a graphic is chosen, only the first page has the graphic "None".
    const isNew = index > 0 && !was?.pages.some(({ id }) => id === page.id);
    const { showsNothing: _none, ...first } = lookOf(event.pages[0]!);
    const followsFirst = isNew && areSameRecords(look, first);
    return { id: page.id, look: followsFirst ? undefined : look };
  }),
  content: contentOf(event),
});

/** Keeps the fields of settings and pages, so that the merged event has its fields in the same order as before. */
const contentOf = (event: MapEvent): MapEvent => ({
  ...event,
  name: "",
  x: 0,
  y: 0,
  facing: "down",
  movement: "stationary",
  interactionRange: 0,
  pages: [],
});

const lookOf = (page: EventPage) => ({
  ...page,
  id: "",
  name: "",
  trigger: "signal" as const,
  conditions: [],
  commands: [],
});

function joinEvent({ commands, looks, content }: EventParts) {
  const { showsNothing: _none, ...first } = looks[0]!.look!;
  const pages = commands.pages.map((page, index) => ({ ...(looks[index]!.look ?? first), ...page }));
  return { ...content, pages };
}
