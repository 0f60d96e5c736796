import type { EventCommand } from "../model/commands";

/** Visits every command at any depth, in reading order: a command comes before those nested in it. */
export function visitCommands(
  commands: readonly EventCommand[],
  visit: (command: EventCommand) => void,
): void {
  for (const command of commands) {
    visit(command);
    switch (command.type) {
      case "conditional":
        visitCommands(command.thenCommands, visit);
        visitCommands(command.elseCommands, visit);
        break;
      case "loop":
      case "whileLoop":
        visitCommands(command.commands, visit);
        break;
      case "showChoices":
        for (const choice of command.choices) visitCommands(choice.commands, visit);
        break;
    }
  }
}
