import type { EventChoice } from "@halvane/shared/model/commands";

/** A line of the field in which a prompt's choices are written. */
export interface ChoiceLine extends EventChoice {
  /** All that it has said, where that was more than one thing. */
  words?: readonly string[];
}

/**
 * The lines once their texts have changed. What follows a choice goes with it: where several have changed at once, it is
 * known by its words, else by its place.
 */
export function rewriteLines(
  lines: readonly ChoiceLine[],
  texts: readonly string[],
  newLine: (text: string) => ChoiceLine,
): ChoiceLine[] {
  const shorter = Math.min(lines.length, texts.length);
  const isSame = (index: number) => lines.at(index)?.text === texts.at(index);
  let start = 0;
  while (start < shorter && isSame(start)) start += 1;
  let end = 0;
  while (start + end < shorter && isSame(-1 - end)) end += 1;

  const earlier = lines.slice(start, lines.length - end);
  const changed = texts.slice(start, texts.length - end);
  const taken = new Set<ChoiceLine>();
  const known = changed.map((text) => {
    const line = earlier.find((one) => wordsOf(one).includes(text) && !taken.has(one));
    if (line) taken.add(line);
    return line;
  });
  const rewritten = changed.map((text, index) => {
    const line = known[index] ?? earlier[index];
    const isNew = !line || isBlank(line) || (!known[index] && taken.has(line));
    return isNew ? newLine(text) : { text, commands: line.commands, words: [...wordsOf(line), text] };
  });
  return lines.toSpliced(start, earlier.length, ...rewritten);
}

const isBlank = ({ text, commands }: ChoiceLine) => text === "" && commands.length === 0;
const wordsOf = ({ text, words = [text] }: ChoiceLine) => words;

/** Those of the earlier lines whose commands follow none of these. */
export const lostLines = (earlier: readonly ChoiceLine[], lines: readonly ChoiceLine[]) =>
  earlier.filter(
    ({ text, commands }) => text && !lines.some((line) => line.text && line.commands === commands),
  );

const firstWords = (line: ChoiceLine) => wordsOf(line)[0]!;

/**
 * For each line the choice as it was when its commands were written: the one that was called so, else the one that has
 * become this line. One that was taken out and put elsewhere is known by its words.
 */
export function sourcesOf(lines: readonly ChoiceLine[], lost: readonly ChoiceLine[]): EventChoice[] {
  const left = new Set([...lines, ...lost].filter(({ commands }) => commands.length > 0));
  const sources = new Map<ChoiceLine, ChoiceLine>();
  const match = (isMeant: (choice: ChoiceLine, line: ChoiceLine) => boolean) => {
    for (const line of lines) {
      const choice = sources.has(line) ? undefined : [...left].find((one) => isMeant(one, line));
      if (!choice) continue;
      sources.set(line, choice);
      left.delete(choice);
    }
  };
  match((choice, line) => choice === line && firstWords(choice) === line.text.trim());
  match((choice, line) => firstWords(choice) === line.text.trim());
  match((choice, line) => choice === line);
  match((choice, line) => lost.includes(choice) && [firstWords(line), line.text].includes(choice.text));
  return lines.map((line) => {
    const choice = sources.get(line);
    return choice
      ? { text: firstWords(choice), commands: choice.commands }
      : { text: line.text, commands: [] };
  });
}
