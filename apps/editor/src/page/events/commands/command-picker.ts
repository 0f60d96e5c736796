import type { EventCommandType } from "@halvane/shared/model/commands";
import { commandLabels } from "./command-labels";

export type PickerEntry = readonly [type: EventCommandType, label: string];

export interface PickerGroup {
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
