import type { EventChoice, EventCommand } from "../model/commands";

/** The placeholder message after a new choice, so that the choice can be tried out immediately. */
export const placeholderReply = (text: string) => `Selected: ${text}`;

export const isPlaceholderReply = (text: string, command: EventCommand) =>
  command.type === "showText" && command.text === placeholderReply(text);

/** Whether the choice has more commands than the placeholder. */
export const hasOwnCommands = ({ text, commands }: EventChoice): boolean =>
  commands.length > 1 || commands.some((command) => !isPlaceholderReply(text, command));
