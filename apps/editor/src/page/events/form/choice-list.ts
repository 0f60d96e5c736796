import { isPlaceholderReply, placeholderReply } from "@halvane/shared/events/placeholder-reply";
import type { EventChoice, EventCommand } from "@halvane/shared/model/commands";

/** The choices at one moment, and the row that was being edited. */
interface Moment {
  choices: readonly EventChoice[];
  row: number;
}

/** The choices of a prompt while they are edited. Each choice keeps its commands until it is removed. */
export interface ChoiceList extends Moment {
  /** The undo and redo steps, the next one last. */
  past: readonly Moment[];
  future: readonly Moment[];
}

export const newList = (choices: readonly EventChoice[]): ChoiceList => ({
  choices,
  row: 0,
  past: [],
  future: [],
});

/** Adds an undo step for an edit of this row. `next` contains the row to continue in. */
const edit = ({ choices, past }: ChoiceList, row: number, next: Moment): ChoiceList => ({
  ...next,
  past: [...past, { choices, row }],
  future: [],
});

/**
 * Replaces the text of a row. Several lines become several choices. If lines were inserted above the original text,
 * the row's commands stay with that text. Otherwise, they stay with the first line.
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

/** Removes a row. `next` is the row to continue in. */
export const removeChoice = (list: ChoiceList, row: number, next: number): ChoiceList =>
  edit(list, row, { choices: list.choices.toSpliced(row, 1), row: next });

/** Merges the last two undo steps, so that letters typed in a row are undone together. */
export const mergeLastSteps = (list: ChoiceList): ChoiceList => ({ ...list, past: list.past.slice(0, -1) });

/** Returns the same list if there is nothing to undo. */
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

export const answered = (text: string): EventChoice => ({
  text,
  commands: [{ type: "showText", speaker: "", text: placeholderReply(text) }],
});

/** Changes the text of a choice, and of a placeholder answer that repeats it. */
export function renamed({ text: before, commands }: EventChoice, text: string): EventChoice {
  const renew = (command: EventCommand) =>
    isPlaceholderReply(before, command) ? { ...command, text: placeholderReply(text) } : command;
  return { text, commands: commands.map(renew) };
}
