import type { EventChoice, EventCommand } from "../model/commands";

/** The placeholder message after a new choice, so that the choice can be tried out immediately. */
export const answerTo = (text: string) => `Selected: ${text}`;

export const isAnswerTo = (text: string, command: EventCommand) =>
  command.type === "showText" && command.text === answerTo(text);

/** Whether the choice has more commands than the placeholder. */
export const leadsOn = ({ text, commands }: EventChoice): boolean =>
  commands.length > 1 || commands.some((command) => !isAnswerTo(text, command));
