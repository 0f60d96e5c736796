import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import type { EventChoice } from "@halvane/shared/model/commands";
import { expect, it } from "vitest";
import { CHOICES_FIELD } from "./branch-fields";
import {
  addChoice,
  type ChoiceList,
  moveChoice,
  newList,
  redoStep,
  removeChoice,
  undoStep,
  writeChoice,
} from "./choice-list";

const ROUNDS = 300;
const STEPS = 40;

const plain = (text: string): EventChoice => ({ text, commands: [] });
const followed = (text: string): EventChoice => ({ text, commands: [{ type: "comment", text }] });

/** The text of each row, and the comment among its commands. */
type Rows = readonly (readonly [text: string, follower: string])[];

const rowsOf = ({ choices }: ChoiceList): Rows =>
  choices.map(({ text, commands: [first] }) => [text, first?.type === "comment" ? first.text : ""]);

/** Makes a random edit, and returns the new list with the rows that the author should see. */
function doAnything(list: ChoiceList, below: (limit: number) => number, word: string): [ChoiceList, Rows] {
  const rows = rowsOf(list);
  const row = below(rows.length);
  const [text, follower] = rows[row]!;
  const written = (inserted: string, start: number, end: number) =>
    writeChoice(list, row, text.slice(0, start) + inserted + text.slice(end), plain);
  const replaced = (...others: Rows) => rows.toSpliced(row, 1, ...others);
  const caret = below(text.length + 1);
  switch (below(9)) {
    case 0: // replaced
      return [written(word, 0, text.length), replaced([word, follower])];
    case 1: // cleared
      return [written("", 0, text.length), replaced(["", follower])];
    case 2: // one letter typed
      return [
        written("x", caret, caret),
        replaced([`${text.slice(0, caret)}x${text.slice(caret)}`, follower]),
      ];
    case 3: // Enter at the end
      return [written("\n", text.length, text.length), replaced([text, follower], ["", ""])];
    case 4: {
      // Enter, or two lines pasted, at the start
      const lines = below(2) ? "\n" : `${word}\n`;
      const above: Rows[number] = [lines.trim(), ""];
      return [
        written(lines, 0, 0),
        text ? replaced(above, [text, follower]) : replaced([above[0], follower], ["", ""]),
      ];
    }
    case 5: // three lines pasted over the text
      return [
        written(`${word}\n2${word}\n3${word}`, 0, text.length),
        replaced([word, follower], [`2${word}`, ""], [`3${word}`, ""]),
      ];
    case 6: {
      const to = below(rows.length);
      return [moveChoice(list, row, to), rows.toSpliced(row, 1).toSpliced(to, 0, rows[row]!)];
    }
    case 7:
      return [addChoice(list, plain("")), [...rows, ["", ""]]];
    default:
      return rows.length > 1 ? [removeChoice(list, row, 0), rows.toSpliced(row, 1)] : [list, rows];
  }
}

it("keeps the commands of each choice through all edits, undo and redo", () => {
  for (let seed = 1; seed <= ROUNDS; seed += 1) {
    const below = seededRandom(seed);
    let list = newList(["Yes", "No", "Perhaps"].map(followed));
    const seen = [rowsOf(list)];
    for (let step = 0; step < STEPS; step += 1) {
      const place = `seed ${seed}, step ${step}`;
      const back = below(4) ? 0 : below(seen.length);
      for (let count = 0; count < back; count += 1) list = undoStep(list);
      expect(rowsOf(list), `${place}, undone`).toEqual(seen.at(-1 - back));
      const again = below(back + 1);
      for (let count = 0; count < again; count += 1) list = redoStep(list);
      seen.length -= back - again;
      expect(rowsOf(list), `${place}, done again`).toEqual(seen.at(-1));
      const [next, expected] = doAnything(list, below, `word ${step}`);
      expect(rowsOf(next), place).toEqual(expected);
      if (next !== list) seen.push(expected);
      list = next;
      // Saving drops empty rows and keeps all others. It is refused if a choice with commands has no text, or if
      // there are no choices or more than 12.
      const kept = expected.filter((row) => row.some((text) => text));
      const canBeSaved = kept.length > 0 && kept.length <= 12 && kept.every(([text]) => text);
      const saved = CHOICES_FIELD.finish!({ type: "showChoices", choices: list.choices }, undefined);
      const rows = saved && rowsOf(newList(saved.choices as EventChoice[]));
      expect(rows, `${place}, saved`).toEqual(canBeSaved ? kept : undefined);
    }
  }
});
