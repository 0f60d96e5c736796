import type { EventCommand } from "@halvane/shared/model/commands";
import { create } from "zustand";

interface CommandClipboard {
  /** The folder of the project that they were copied in: what they name exists only there. */
  project: string | undefined;
  commands: readonly EventCommand[];
}

/** Lasts while the project is open, so that commands reach the events of other maps too. */
export const useCommandClipboard = create<CommandClipboard>()(() => ({ project: undefined, commands: [] }));

const NOTHING: readonly EventCommand[] = [];

export function useHeldCommands(project: string): readonly EventCommand[] {
  return useCommandClipboard((held) => (held.project === project ? held.commands : NOTHING));
}

/** The commands at the places given, in the order of the list. They are never changed in place, so none is copied. */
export function pickCommands(commands: readonly EventCommand[], indices: readonly number[]): EventCommand[] {
  return indices.toSorted((a, b) => a - b).flatMap((index) => commands[index] ?? []);
}
