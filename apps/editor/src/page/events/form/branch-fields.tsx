import type { CommandOfType, EventChoice, EventCommand } from "@halvane/shared/model/commands";
import type { EventCondition } from "@halvane/shared/model/conditions";
import { TextField } from "../../form/text-field";
import { tooLong } from "../../form/too-long";
import { type ChoiceLine, lostLines, rewriteLines, sourcesOf } from "./choice-lines";
import { longestText } from "./command-schema";
import {
  type CommandFormValues,
  CommandRecordField,
  type FormField,
  firstId,
  OnOffField,
} from "./form-field";

const CHOICE_LIMIT = 12;
const CHOICE_LENGTH = 200;
/** Of a choice that is too long, so that its author finds it. */
const SHOWN_LETTERS = 24;

const MESSAGE_LENGTH = longestText("showText", "text");

const message = (text: string): EventCommand => ({ type: "showText", speaker: "", text });

/** The texts of a prompt's choices, one a line; the commands behind them stay with them. */
export const CHOICES_FIELD: FormField = {
  wide: true,
  View: ({ values, set, edited }) => (
    <TextField
      label="Choices"
      rows={5}
      help={
        edited
          ? "One choice per line. Renamed choices keep the commands already attached to them."
          : "One choice per line."
      }
      error={faultOfChoices(choiceTexts(values))}
      value={linesOf(values)
        .map(({ text }) => text)
        .join("\n")}
      onChange={(text) => {
        const choices = rewriteLines(linesOf(values), text.split("\n"), newChoice(edited));
        const lost = lostLines([...lostChoices(values), ...linesOf(values)], choices);
        set({ choices, left: { ...values.left, choices: lost } });
      }}
    />
  ),
  begin: (values, _lists, _context, edited) => ({
    choices: linesOf(values).map(({ text }) => newChoice(edited)(text)),
  }),
  finish(values) {
    const texts = choiceTexts(values);
    if (texts.length < 1 || faultOfChoices(texts)) return undefined;
    const lines = linesOf(values).filter(({ text }) => text.trim() !== "");
    const sources = sourcesOf(lines, lostChoices(values));
    return { choices: sources.map((source, index) => renamed(source, texts[index]!)) };
  },
};

const linesOf = ({ choices }: CommandFormValues) => choices as readonly ChoiceLine[];
const lostChoices = ({ left }: CommandFormValues) => (left?.choices ?? []) as readonly ChoiceLine[];

function choiceTexts(values: CommandFormValues): string[] {
  return linesOf(values)
    .map(({ text }) => text.trim())
    .filter((text) => text !== "");
}

function faultOfChoices(texts: readonly string[]): string | undefined {
  if (texts.length > CHOICE_LIMIT) return `A prompt has at most ${CHOICE_LIMIT} choices.`;
  const longest = texts.find((text) => text.length > CHOICE_LENGTH);
  return longest && `"${longest.slice(0, SHOWN_LETTERS)}…": ${tooLong(longest, CHOICE_LENGTH)}`;
}

const answerTo = (text: string) => `Selected: ${text}`;

/** In a new command a choice is answered; one that joins others does nothing yet. */
const newChoice =
  (edited: EventCommand | undefined) =>
  (text: string): EventChoice => ({ text, commands: edited ? [] : [message(answerTo(text))] });

/** An answer that repeats the choice goes on doing so. */
function renamed(choice: EventChoice, text: string): EventChoice {
  const before = answerTo(choice.text);
  const commands = choice.commands.map((command) =>
    command.type === "showText" && command.text === before ? { ...command, text: answerTo(text) } : command,
  );
  return { text, commands };
}

const conditionOf = ({ condition }: CommandFormValues) => condition as EventCondition;

/** The switch that a new condition asks for. */
const SWITCH_CONDITION: Pick<FormField, "begin" | "finish"> = {
  begin: (values, { switches }) => ({
    condition: { ...conditionOf(values), switchId: firstId(switches) },
  }),
  finish(values) {
    const condition = conditionOf(values);
    return condition.type === "switch" && !condition.switchId ? undefined : {};
  },
};

export const CONDITION_FIELDS: readonly FormField[] = [
  {
    ...SWITCH_CONDITION,
    View({ values, set, lists }) {
      const condition = conditionOf(values);
      if (condition.type !== "switch") return null;
      return (
        <CommandRecordField
          label="Switch"
          value={condition.switchId}
          records={lists.switches}
          none="Choose…"
          onChoose={(switchId) => set({ condition: { ...condition, switchId } })}
        />
      );
    },
  },
  {
    View({ values, set }) {
      const condition = conditionOf(values);
      if (condition.type !== "switch") {
        return (
          <p className="panel-note">
            This branch uses a {condition.type} condition, which this dialog cannot edit — it will be kept
            unchanged.
          </p>
        );
      }
      return (
        <OnOffField
          label="Required value"
          value={condition.value}
          onChange={(value) => set({ condition: { ...condition, value } })}
        />
      );
    },
  },
];

/** A while loop's condition has no controls: a new one asks for the first switch. */
export const KEPT_CONDITION_FIELD: FormField = SWITCH_CONDITION;

const CONDITION_MATCHED = "Condition matched.";

/** The message that is all a branch does when its condition holds. */
function onlyMessage({ thenCommands }: CommandFormValues): CommandOfType<"showText"> | undefined {
  const [first, ...others] = thenCommands as EventCommand[];
  return first?.type === "showText" && others.length === 0 ? first : undefined;
}

export const THEN_FIELD: FormField = {
  wide: true,
  View({ values, set, edited }) {
    const then = onlyMessage(values);
    if (!then) return <p className="panel-note">The existing then/else branches are kept unchanged.</p>;
    const hasLines = edited?.type === "conditional" && onlyMessage(edited)?.text.includes("\n");
    return (
      <TextField
        label="Then show text"
        placeholder={CONDITION_MATCHED}
        rows={hasLines ? 5 : undefined}
        maxLength={MESSAGE_LENGTH}
        value={then.text}
        onChange={(text) => set({ thenCommands: [{ ...then, text }] })}
      />
    );
  },
  finish(values) {
    const then = onlyMessage(values);
    if (!then) return {};
    if (tooLong(then.text, MESSAGE_LENGTH)) return undefined;
    return { thenCommands: [{ ...then, text: then.text || CONDITION_MATCHED }] };
  },
};
