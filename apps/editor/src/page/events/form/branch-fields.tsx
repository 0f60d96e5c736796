import { hasOwnCommands } from "@halvane/shared/events/placeholder-reply";
import type { CommandOfType, EventChoice, EventCommand } from "@halvane/shared/model/commands";
import type { EventCondition } from "@halvane/shared/model/conditions";
import { TextField } from "../../form/text-field";
import { tooLong } from "../../form/too-long";
import { answered, type ChoiceList, newList, renamed } from "./choice-list";
import { ChoiceRows } from "./choice-rows";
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

const MESSAGE_LENGTH = longestText("showText", "text");

const choicesOf = ({ choices }: CommandFormValues) => choices as readonly EventChoice[];

/** Blank rows are ignored, unless they have commands. */
const countedChoices = (values: CommandFormValues) =>
  choicesOf(values).filter((choice) => choice.text.trim() || hasOwnCommands(choice));

/**
 * In a new command, each choice gets a placeholder message. Choices added to an existing command get no commands yet.
 */
const newChoice =
  (edited: EventCommand | undefined) =>
  (text: string): EventChoice =>
    edited ? { text, commands: [] } : answered(text);

export const CHOICES_FIELD: FormField = {
  wide: true,
  View: ({ values, set, edited }) => (
    <ChoiceRows
      list={(values.left?.choices as ChoiceList | undefined) ?? newList(choicesOf(values))}
      maxLength={CHOICE_LENGTH}
      error={
        countedChoices(values).length > CHOICE_LIMIT
          ? `A prompt has at most ${CHOICE_LIMIT} choices.`
          : undefined
      }
      newChoice={newChoice(edited)}
      onChange={(list) => set({ choices: list.choices, left: { ...values.left, choices: list } })}
    />
  ),
  begin: (values, _lists, _context, edited) => ({
    choices: choicesOf(values).map(({ text }) => newChoice(edited)(text)),
  }),
  finish(values) {
    const choices = countedChoices(values).map((choice) => renamed(choice, choice.text.trim()));
    const isWhole = choices.every(({ text }) => text && !tooLong(text, CHOICE_LENGTH));
    return isWhole && choices.length > 0 && choices.length <= CHOICE_LIMIT ? { choices } : undefined;
  },
};

const conditionOf = ({ condition }: CommandFormValues) => condition as EventCondition;

/** Selects the first switch for a new condition. A condition without a switch can't be saved. */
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

/** The condition of a while loop has no controls. A new loop uses the first switch. */
export const KEPT_CONDITION_FIELD: FormField = SWITCH_CONDITION;

const CONDITION_MATCHED = "Condition matched.";

/** The message of a branch that contains nothing else. The branch's form edits it. */
export function onlyMessage({ thenCommands }: CommandFormValues): CommandOfType<"showText"> | undefined {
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
