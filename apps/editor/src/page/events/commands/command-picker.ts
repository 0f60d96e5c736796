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

/** The commands whose label or stored name has the text in it, and those that people mean by it. */
export function filterCommands(search: string): PickerEntry[] {
  const distance = nearnessOf(search);
  return ENTRIES.filter((entry) => distance(entry) < NOT_FOUND);
}

/** What the author most likely means. */
export function bestMatch(search: string): EventCommandType | undefined {
  const distance = nearnessOf(search);
  return filterCommands(search).sort((a, b) => distance(a) - distance(b))[0]?.[0];
}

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
