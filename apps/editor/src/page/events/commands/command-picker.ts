import type { EventCommandType } from "@halvane/shared/model/commands";
import { type Distance, matchRank, NOT_FOUND } from "../../form/match-rank";
import { commandLabels } from "./command-labels";
import { COMMAND_SYNONYMS } from "./command-synonyms";

type PickerEntry = readonly [type: EventCommandType, label: string];

interface PickerGroup {
  /** The category that the commands share. */
  name: string;
  commands: PickerEntry[];
}

const ENTRIES = Object.entries(commandLabels).map(([type, [label]]) => [type, label] as PickerEntry);

export const COMMAND_COUNT = ENTRIES.length;

const nearnessOf = (search: string) => {
  const distance = matchRank(search, COMMAND_SYNONYMS);
  return ([type, label]: PickerEntry) => distance(label.split(" / ")[1]!, `${label} ${type}`, type);
};

/** At this distance, the search text is only found inside a word, or its words are found in separate places. */
const WITHIN_WORDS = 5;

/**
 * The commands that match a search, best match first. Commands that match the whole text come first, then those that
 * match the most of its words. The last word counts twice: "make rain" finds the weather.
 */
export function rankCommands(search: string): PickerEntry[] {
  const whole = nearnessOf(search);
  const words = search.trim().split(/\s+/).map(nearnessOf);
  if (words.length === 1) return nearestFirst(ENTRIES.map(whole));
  const byWord = ENTRIES.map((entry) => words.map((word) => Math.min(word(entry), WITHIN_WORDS)));
  const counts = byWord.map((distances) => distances.filter((distance) => distance < WITHIN_WORDS).length);
  const most = Math.max(1, ...counts);
  return nearestFirst(
    ENTRIES.map((entry, index) => {
      const distance = whole(entry);
      if (distance < WITHIN_WORDS) return distance;
      if (counts[index]! < most) return NOT_FOUND;
      const distances = byWord[index]!;
      return WITHIN_WORDS + distances.reduce((sum, other) => sum + other, distances.at(-1)!);
    }),
  );
}

/** Returns the entries that were found, the closest first. The distances are in the order of `ENTRIES`. */
const nearestFirst = (distances: readonly Distance[]) =>
  ENTRIES.map((entry, index) => ({ entry, distance: distances[index]! }))
    .filter(({ distance }) => distance < NOT_FOUND)
    .toSorted((a, b) => a.distance - b.distance)
    .map(({ entry }) => entry);

/** The commands that match a search, in list order. */
export function filterCommands(search: string): PickerEntry[] {
  const found = new Set(rankCommands(search));
  return ENTRIES.filter((entry) => found.has(entry));
}

export const bestMatch = (search: string): EventCommandType | undefined => rankCommands(search)[0]?.[0];

/** Groups the entries by category. The current command is always included, even if it doesn't match the search. */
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
