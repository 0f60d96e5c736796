import type { EventCommand } from "@halvane/shared/model/commands";

/** Maps an edited command to its first version. */
const firstForms = new WeakMap<EventCommand, EventCommand>();

/**
 * Returns the identity of a command: its first version, which stays the same when the command is moved, edited or
 * restored by undo. This works because commands are never modified in place, and each list entry is a separate
 * object.
 */
export function identityOf(command: EventCommand): EventCommand {
  return firstForms.get(command) ?? command;
}

/** Gives an edited command the identity of the previous version. */
export function continueIdentity(from: EventCommand, to: EventCommand): void {
  firstForms.set(to, identityOf(from));
}

/** Copies a command, with a new identity. */
export const copyOfCommand = (command: EventCommand): EventCommand => ({ ...command });
