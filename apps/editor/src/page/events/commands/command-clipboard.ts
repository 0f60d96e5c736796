import type { EventCommand } from "@halvane/shared/model/commands";
import { create } from "zustand";

/**
 * Lasts while the editor is open, so that commands reach the events of other maps and of other projects. The check names
 * what they miss there.
 */
export const useCommandClipboard = create<{ commands: readonly EventCommand[] }>()(() => ({ commands: [] }));

/** The commands at the places given, in the order of the list. They are never changed in place, so none is copied. */
export function pickCommands(commands: readonly EventCommand[], indices: readonly number[]): EventCommand[] {
  return indices.toSorted((a, b) => a - b).flatMap((index) => commands[index] ?? []);
}
