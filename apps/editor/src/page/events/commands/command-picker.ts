import type { EventCommandType } from "@halvane/shared/model/commands";
import { commandLabels } from "./command-labels";

type PickerEntry = readonly [type: EventCommandType, label: string];

interface PickerGroup {
  /** The commands' common category. */
  name: string;
  commands: PickerEntry[];
}

const ENTRIES = Object.entries(commandLabels) as PickerEntry[];

export const COMMAND_COUNT = ENTRIES.length;

/** The commands whose label or stored name has the text in it; authors remember either. */
export function filterCommands(search: string): PickerEntry[] {
  const wanted = search.trim().toLowerCase();
  return ENTRIES.filter(([type, label]) => `${label}\n${type}`.toLowerCase().includes(wanted));
}

/** What the author most likely means: names count before categories, and stored names last. */
export function bestMatch(search: string): EventCommandType | undefined {
  const wanted = search.trim().toLowerCase();
  const distance = ([, label]: PickerEntry) => {
    const name = label.toLowerCase().split(" / ")[1]!;
    if (name.startsWith(wanted)) return name.length - wanted.length;
    if (name.includes(wanted)) return 100;
    return label.toLowerCase().includes(wanted) ? 200 : 300;
  };
  return filterCommands(search).sort((a, b) => distance(a) - distance(b))[0]?.[0];
}

/** The entries by category, always with the current command, whatever was searched for. */
export function groupCommands(entries: readonly PickerEntry[], current: EventCommandType): PickerGroup[] {
  const listed = entries.some(([type]) => type === current)
    ? entries
    : [...entries, [current, commandLabels[current]] as const];
  const groups = new Map<string, PickerEntry[]>();
  for (const [type, label] of listed) {
    const [category, name] = label.split(" / ") as [string, string];
    groups.set(category, [...(groups.get(category) ?? []), [type, name]]);
  }
  return [...groups]
    .map(([name, commands]) => ({ name, commands }))
    .sort((a, b) => a.name.localeCompare(b.name));
}
