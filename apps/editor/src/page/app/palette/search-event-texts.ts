import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import { memoize } from "@halvane/shared/model/memoize";
import { collectFromCommands, type GameTextEntry } from "@halvane/shared/text/game-text";
import { foldForSearch } from "../../form/text-search";

interface Passage {
  command: EventCommand;
  words: string;
}

/** Normalizes text for searching across line breaks. */
export const foldWords = (text: string) => foldForSearch(text.trim()).replace(/\s+/g, " ");

/** Finds the first command whose own texts contain the words, including nested commands. */
export function findCommandByText(
  commands: readonly EventCommand[],
  words: string,
): EventCommand | undefined {
  return passagesOf(commands).find((passage) => passage.words.includes(words))?.command;
}

const passagesOf = memoize((commands: readonly EventCommand[]) => {
  const passages: Passage[] = [];
  visitCommands(commands, (command) => {
    const texts: GameTextEntry[] = [];
    collectFromCommands(withoutNested(command), "", texts, new Set());
    if (texts.length > 0) {
      passages.push({ command, words: foldWords(texts.map(({ source }) => source).join(" ")) });
    }
  });
  return passages;
});

function withoutNested(command: EventCommand): EventCommand[] {
  switch (command.type) {
    case "conditional":
    case "loop":
    case "whileLoop":
      return [];
    case "showChoices":
      return [{ ...command, choices: command.choices.map((choice) => ({ ...choice, commands: [] })) }];
    default:
      return [command];
  }
}
