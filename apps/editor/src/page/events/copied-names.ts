import { isDefaultName, type MapNames, mapNames, matchByName } from "@halvane/shared/maps/match-by-name";
import { areRecordsEqual } from "@halvane/shared/maps/records-equal";
import { type CommonEvent, NUMBERED_COMMON_EVENT_ID } from "@halvane/shared/model/common-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../store/editor-store";

/** The names of what copied commands can reference, to find it again where they are pasted. */
export interface CopiedNames extends MapNames {
  /** The folder of the project that the commands were copied from. */
  rootPath: string | undefined;
  commonEvents: readonly CommonEvent[];
}

/** An id that no common event has, so that Validation reports it. It contains the id and name of the event to add. */
const missingId = ({ id, name }: CommonEvent) => `${id}.${name.replace(/[^a-z0-9]+/gi, "-")}`.slice(0, 80);

/** Whether the event hasn't changed since it was copied, except for its id. */
const isUnchanged = (here: CommonEvent, copied: CommonEvent) =>
  areRecordsEqual({ ...here, id: copied.id }, copied);

/** Two unrelated common events can have the same default name, so they must also be equal, as in a copied project. */
const isNamesake = (here: CommonEvent, copied: CommonEvent) =>
  here.name === copied.name && (!isDefaultName(here.name) || isUnchanged(here, copied));

const openedProject = () => useEditorStore.getState().openedProject;

/** `map` is undefined for the commands of a common event. */
export function copiedNames(map: GameMap | undefined): CopiedNames {
  const project = openedProject();
  const commonEvents = project?.bundle.commonEvents ?? [];
  return { ...mapNames(map ?? { events: [], layers: [] }), rootPath: project?.rootPath, commonEvents };
}

/** Returns the new ids by their old ids for commands that are pasted on this map, or into a common event. */
export function matchCopiedNames(map: GameMap | undefined, names: CopiedNames): Map<string, string> {
  const ids = matchByName(map ?? names, names);
  const project = openedProject();
  if (!project) return ids;
  const isSameProject = project.rootPath === names.rootPath;
  const copiedIds = new Set(names.commonEvents.map(({ id }) => id));
  // If another author has added an event with the same number, this author's has a new id after reopening the project.
  const hasNewId = ({ id }: CommonEvent) => !NUMBERED_COMMON_EVENT_ID.test(id) && !copiedIds.has(id);
  for (const copied of names.commonEvents.filter(({ id }) => NUMBERED_COMMON_EVENT_ID.test(id))) {
    const mayMatch = (here: CommonEvent) => !isSameProject || here.id === copied.id || hasNewId(here);
    const likeness = (here: CommonEvent) =>
      2 * Number(isUnchanged(here, copied)) + Number(here.id === copied.id);
    const [match] = project.bundle.commonEvents
      .filter((here) => isNamesake(here, copied) && mayMatch(here))
      .sort((one, other) => likeness(other) - likeness(one));
    if (match || !isSameProject) ids.set(copied.id, match?.id ?? missingId(copied));
  }
  return ids;
}
