import type { EventCommand } from "../model/commands";
import type { CommonEvent } from "../model/common-events";

/** The lists of commands nested directly in a command. */
export function listsIn(command: EventCommand): readonly (readonly EventCommand[])[] {
  switch (command.type) {
    case "conditional":
      return [command.thenCommands, command.elseCommands];
    case "loop":
    case "whileLoop":
      return [command.commands];
    case "showChoices":
      return command.choices.map(({ commands }) => commands);
    default:
      return [];
  }
}

/** Visits every command at any depth, in reading order: parents before their nested commands. */
export function visitCommands(
  commands: readonly EventCommand[],
  visit: (command: EventCommand) => void,
): void {
  for (const command of commands) {
    visit(command);
    for (const list of listsIn(command)) visitCommands(list, visit);
  }
}

/** Returns the list that contains a command: one of the given lists, or one nested in them. */
export function parentList(
  command: EventCommand | undefined,
  ...lists: readonly (readonly EventCommand[])[]
): readonly EventCommand[] {
  const all = [...lists];
  for (const list of all) {
    if (command && list.includes(command)) return list;
    for (const other of list) all.push(...listsIn(other));
  }
  return [];
}

/**
 * Visits the same commands as `visitCommands`, and those of called common events. Each common event is visited once.
 */
export function visitCalledCommands(
  commands: readonly EventCommand[],
  commonEvents: readonly CommonEvent[],
  visit: (command: EventCommand) => void,
): void {
  const called = new Set<string>();
  const follow = (command: EventCommand) => {
    visit(command);
    if (command.type !== "callCommonEvent" || called.has(command.commonEventId)) return;
    called.add(command.commonEventId);
    const common = commonEvents.find(({ id }) => id === command.commonEventId);
    visitCommands(common?.commands ?? [], follow);
  };
  visitCommands(commands, follow);
}

/** Whether any command matches, at any depth. With `commonEvents`, called common events are searched as well. */
export function someCommand(
  commands: readonly EventCommand[],
  isMeant: (command: EventCommand) => boolean,
  commonEvents: readonly CommonEvent[] = [],
): boolean {
  let found = false;
  visitCalledCommands(commands, commonEvents, (command) => {
    found ||= isMeant(command);
  });
  return found;
}

/** Whether no command follows this one, neither in its own list nor in those around it. */
export function isLastCommand(command: EventCommand, commands: readonly EventCommand[]): boolean {
  const last = commands.at(-1);
  if (!last || last === command) return last !== undefined;
  const isLastIn = (nested: readonly EventCommand[]) => isLastCommand(command, nested);
  if (last.type === "conditional") return isLastIn(last.thenCommands) || isLastIn(last.elseCommands);
  return last.type === "showChoices" && last.choices.some((choice) => isLastIn(choice.commands));
}
