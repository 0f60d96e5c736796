import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { EventCommand } from "@halvane/shared/model/commands";
import { memoize } from "@halvane/shared/model/memoize";
import { collectFromCommands, type GameTextEntry } from "@halvane/shared/text/game-text";
import { wordBeginning } from "../../form/match-rank";
import { foldForSearch } from "../../form/text-search";

export interface FoundText {
  command: EventCommand;
  /** The whole texts. */
  sources: readonly string[];
  /** Returns the matching text, from shortly before the match. A function, because only the first results are shown. */
  excerpt: () => string;
  /** True if the words aren't next to each other in the text. */
  isLoose?: boolean;
}

interface Passage {
  command: EventCommand;
  sources: string[];
  words: string;
}

/** About as many characters before a match are shown with it. */
const BEFORE_MATCH = 24;

/** Normalizes text for searching across line breaks. */
export const foldWords = (text: string) => foldForSearch(text.trim()).replace(/\s+/g, " ");

/**
 * Finds the commands whose own texts contain the words, including nested commands. If there are none, finds those that
 * contain all of them in any order, because authors rarely remember the exact sentence.
 */
export function findCommandsByText(commands: readonly EventCommand[], words: string): FoundText[] {
  const passages = passagesOf(commands);
  const literal = passages.filter((passage) => passage.words.includes(words));
  const single = words.split(" ");
  if (literal.length > 0 || single.length === 1)
    return literal.map(({ command, sources }) => ({
      command,
      sources,
      excerpt: () => excerptOf(sources, words),
    }));
  const loose = passages.filter(
    (passage) =>
      // Rejects nearly all texts, much faster than the second condition.
      single.every((word) => passage.words.includes(word)) &&
      single.every((word) => wordBeginning(word).test(passage.words)),
  );
  return loose.map(({ command, sources }) => ({
    command,
    sources,
    excerpt: () => excerptOf(sources, single[0]!),
    isLoose: true,
  }));
}

interface DescribedRecord {
  id: string;
  description?: string;
  objectives?: readonly { description: string }[];
}

/** Finds the words in a record's description or a quest's objectives, and returns the text from shortly before them. */
export function findRecordText(record: DescribedRecord, words: string): string | undefined {
  const { sources, folded } = recordTexts(record);
  return folded.some((text) => text.includes(words)) ? excerptOf(sources, words) : undefined;
}

const recordTexts = memoize(({ description = "", objectives = [] }: DescribedRecord) => {
  const sources = [description, ...objectives.map((objective) => objective.description)];
  return { sources, folded: sources.map(foldWords) };
});

/** The text that contains the words, from shortly before them. */
function excerptOf(sources: readonly string[], words: string): string {
  const source = sources.find((text) => foldWords(text).includes(words)) ?? sources.join(" ");
  const shown = source.trim().split(/\s+/);
  // Measured in folded text, which is longer than the original in Korean.
  let before = foldWords(source).indexOf(words) - BEFORE_MATCH;
  const start = shown.findIndex((word) => {
    before -= foldForSearch(word).length + 1;
    return before < 0;
  });
  return start > 0 ? `…${shown.slice(start).join(" ")}` : shown.join(" ");
}

const passagesOf = memoize((commands: readonly EventCommand[]) => {
  const passages: Passage[] = [];
  visitCommands(commands, (command) => {
    const sources = ownTexts(command);
    if (sources.length > 0) passages.push({ command, sources, words: foldWords(sources.join(" ")) });
  });
  return passages;
});

/** The command's texts for players, or the author's comment. */
function ownTexts(command: EventCommand): string[] {
  if (command.type === "comment") return [command.text];
  // With the speaker, so that messages found by their speaker can be told apart.
  if (command.type === "showText") return [[command.speaker, command.text].filter(Boolean).join(": ")];
  const texts: GameTextEntry[] = [];
  collectFromCommands(withoutNested(command), "", texts, new Set());
  return texts.map(({ source }) => source);
}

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
