import type { EventCommandType } from "@halvane/shared/model/commands";
import { NOT_FOUND, nearness } from "../../form/nearness";
import { commandLabels } from "./command-labels";
import { COMMAND_WORDS } from "./command-words";

type PickerEntry = readonly [type: EventCommandType, label: string];

interface PickerGroup {
  /** The commands' common category. */
  name: string;
  commands: PickerEntry[];
}

const ENTRIES = Object.entries(commandLabels).map(([type, [label]]) => [type, label] as PickerEntry);

export const COMMAND_COUNT = ENTRIES.length;

const nearnessOf = (search: string) => {
  const distance = nearness(search, COMMAND_WORDS);
  return ([type, label]: PickerEntry) => distance(label.split(" / ")[1]!, `${label} ${type}`, type);
};

/** Farther things are found by a part of a word, or by several of their words. */
const WITHIN_WORDS = 5;

/**
 * The commands that a search finds, the nearest first. Of several words, as many as possible count, the last one most:
 * "make rain" changes the weather.
 */
export function rankCommands(search: string): PickerEntry[] {
  const whole = nearnessOf(search);
  const words = search.trim().split(/\s+/).map(nearnessOf);
  if (words.length === 1)
    return sortedBy(
      whole,
      ENTRIES.filter((entry) => whole(entry) < NOT_FOUND),
    );
  const countOf = (entry: PickerEntry) => words.filter((word) => word(entry) < WITHIN_WORDS).length;
  const most = Math.max(1, ...ENTRIES.map(countOf));
  const found = ENTRIES.filter((entry) => whole(entry) < WITHIN_WORDS || countOf(entry) === most);
  return sortedBy((entry) => {
    if (whole(entry) < WITHIN_WORDS) return whole(entry);
    const distances = words.map((word) => Math.min(word(entry), WITHIN_WORDS));
    return WITHIN_WORDS + distances.reduce((sum, distance) => sum + distance, distances.at(-1)!);
  }, found);
}

const sortedBy = (distance: (entry: PickerEntry) => number, entries: readonly PickerEntry[]) =>
  entries.toSorted((a, b) => distance(a) - distance(b));

/** The commands that a search finds, in the order of the list. */
export function filterCommands(search: string): PickerEntry[] {
  const found = new Set(rankCommands(search));
  return ENTRIES.filter((entry) => found.has(entry));
}

/** The command that the author most likely means. */
export const bestMatch = (search: string): EventCommandType | undefined => rankCommands(search)[0]?.[0];

/** The entries by category, always with the current command, whatever was searched for. */
export function groupCommands(entries: readonly PickerEntry[], current: EventCommandType): PickerGroup[] {
  const listed = entries.some(([type]) => type === current)
    ? entries
    : [...entries, [current, commandLabels[current][0]] as const];
  const groups = new Map<string, PickerEntry[]>();
  for (const [type, label] of listed) {
    const [category, name] = label.split(" / ") as [string, string];
    groups.set(category, [...(groups.get(category) ?? []), [type, name]]);
  }
  return [...groups]
    .map(([name, commands]) => ({ name, commands }))
    .sort((a, b) => a.name.localeCompare(b.name));
}
