import type { EventCommand } from "@halvane/shared/model/commands";

/** One labelled edit of a stored command list, which the change writes to. */
export type EditCommands = (label: string, change: (commands: EventCommand[]) => void) => void;

/** The edits of a list. The history calls its commands by the noun. */
export function commandEdits(noun: string, edit: EditCommands) {
  return {
    add: (index: number, command: EventCommand) =>
      edit(`Add ${noun}`, (commands) => commands.splice(index, 0, command)),
    replace: (index: number, command: EventCommand) =>
      edit(`Edit ${noun}`, (commands) => commands.splice(index, 1, command)),
    duplicate: (index: number, command: EventCommand) =>
      edit(`Duplicate ${noun}`, (commands) => commands.splice(index + 1, 0, command)),
    paste: (index: number, pasted: readonly EventCommand[]) =>
      edit(`Paste ${noun}s`, (commands) => commands.splice(index, 0, ...pasted)),
    remove: (indices: readonly number[]) =>
      edit(`Delete ${noun}`, (commands) => removeAll(commands, indices)),
    cut: (indices: readonly number[]) => edit(`Cut ${noun}s`, (commands) => removeAll(commands, indices)),
    move: (from: number, to: number) =>
      edit(`Move ${noun}`, (commands) => commands.splice(to, 0, ...commands.splice(from, 1))),
  };
}

/** From the end, so that those still to be removed keep their places. */
function removeAll(commands: EventCommand[], indices: readonly number[]): void {
  for (const index of indices.toSorted((a, b) => b - a)) commands.splice(index, 1);
}
