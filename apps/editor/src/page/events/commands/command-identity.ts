import type { EventCommand } from "@halvane/shared/model/commands";

/** The form in which the author found a command that he has edited since. */
const firstForms = new WeakMap<EventCommand, EventCommand>();

/**
 * What stays the same about a command wherever it moves, and however often it is edited and its edits are undone.
 * Commands are never changed in place; each place in a list has an object of its own.
 */
export function identityOf(command: EventCommand): EventCommand {
  return firstForms.get(command) ?? command;
}

/** Tells that the author has written the command anew. */
export function continueIdentity(from: EventCommand, to: EventCommand): void {
  firstForms.set(to, identityOf(from));
}

/** The same command once more, as one of its own. */
export const copyOfCommand = (command: EventCommand): EventCommand => ({ ...command });
