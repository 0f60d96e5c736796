import type { EventChoice, EventCommand } from "@halvane/shared/model/commands";

/** The choices at a moment, and the row in which their author was. */
interface Moment {
  choices: readonly EventChoice[];
  row: number;
}

/** A prompt's choices while they are written. Each keeps what follows it until it is taken out. */
export interface ChoiceList extends Moment {
  /** What led here, and what was taken back since; the nearest last. */
  past: readonly Moment[];
  future: readonly Moment[];
}

export const newList = (choices: readonly EventChoice[]): ChoiceList => ({
  choices,
  row: 0,
  past: [],
  future: [],
});

/** A step that began in one row and leads to another. */
const edit = ({ choices, past }: ChoiceList, row: number, next: Moment): ChoiceList => ({
  ...next,
  past: [...past, { choices, row }],
  future: [],
});

/**
 * The row as its author has written it: several lines are several choices. What follows it stays with the words that
 * stood there, where new lines have pushed these down, else with the first line.
 */
export function writeChoice(
  list: ChoiceList,
  row: number,
  text: string,
  newChoice: (text: string) => EventChoice,
): ChoiceList {
  const choice = list.choices[row]!;
  const lines = text.split("\n");
  const { text: before } = choice;
  const isPushedDown = before !== "" && !lines[0]!.startsWith(before) && lines.at(-1)!.endsWith(before);
  const kept = isPushedDown ? lines.length - 1 : 0;
  const written = lines.map((line, index) => (index === kept ? renamed(choice, line) : newChoice(line)));
  const choices = list.choices.toSpliced(row, 1, ...written);
  return edit(list, row, { choices, row: row + lines.length - 1 });
}

export const addChoice = (list: ChoiceList, choice: EventChoice): ChoiceList =>
  edit(list, list.row, { choices: [...list.choices, choice], row: list.choices.length });

export const moveChoice = (list: ChoiceList, from: number, to: number): ChoiceList =>
  edit(list, from, {
    choices: list.choices.toSpliced(from, 1).toSpliced(to, 0, list.choices[from]!),
    row: to,
  });

/** Its author goes on in the row `next`. */
export const removeChoice = (list: ChoiceList, row: number, next: number): ChoiceList =>
  edit(list, row, { choices: list.choices.toSpliced(row, 1), row: next });

/** Letters that are typed one after another are one step. */
export const joinLastSteps = (list: ChoiceList): ChoiceList => ({ ...list, past: list.past.slice(0, -1) });

/** The same list when there is no step to take back. */
export function undoStep(list: ChoiceList): ChoiceList {
  const { choices, row, past, future } = list;
  const [before] = past.slice(-1);
  if (!before) return list;
  return { ...before, past: past.slice(0, -1), future: [...future, { choices, row }] };
}

export function redoStep(list: ChoiceList): ChoiceList {
  const { choices, row, past, future } = list;
  const [next] = future.slice(-1);
  if (!next) return list;
  return { ...next, past: [...past, { choices, row }], future: future.slice(0, -1) };
}

const answerTo = (text: string) => `Selected: ${text}`;

export const answered = (text: string): EventChoice => ({
  text,
  commands: [{ type: "showText", speaker: "", text: answerTo(text) }],
});

const isAnswerTo = (text: string, command: EventCommand) =>
  command.type === "showText" && command.text === answerTo(text);

/** An answer that repeats the choice goes on doing so. */
export function renamed({ text: before, commands }: EventChoice, text: string): EventChoice {
  const renew = (command: EventCommand) =>
    isAnswerTo(before, command) ? { ...command, text: answerTo(text) } : command;
  return { text, commands: commands.map(renew) };
}

/** Whether more follows it than an answer that repeats it. */
export const leadsOn = ({ text, commands }: EventChoice): boolean =>
  commands.length > 1 || commands.some((command) => !isAnswerTo(text, command));
