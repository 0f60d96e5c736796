import type { VariableDefinition } from "@halvane/shared/model/variables";
import { humanize } from "@halvane/shared/text/humanize";
import { ChoiceField } from "../../form/choice-field";
import { NumberField } from "../../form/number-field";
import { TextField } from "../../form/text-field";
import { type CommandFormValues, type FormField, mainRecord, OnOffField, switchValue } from "./form-field";

const OPERATIONS = [
  ["set", "Set"],
  ["add", "Add"],
  ["subtract", "Subtract"],
  ["multiply", "Multiply"],
  ["divide", "Divide"],
] as const;

const VALUE_KINDS = [
  ["number", "Number"],
  ["string", "Text"],
  ["boolean", "On/off"],
] as const;

const FIRST_VALUES = { number: 0, string: "", boolean: true };

/** Whether the command calculates with something other than a number, which would stop the event. */
const calculatesWithoutNumber = ({ operation, value }: CommandFormValues) =>
  operation !== "set" && typeof value !== "number";
const dividesByZero = ({ operation, value }: CommandFormValues) => operation === "divide" && value === 0;

const kindOf = ({ value }: CommandFormValues) => typeof value as keyof typeof FIRST_VALUES;

const isKind = (kind: string): kind is keyof typeof FIRST_VALUES => kind in FIRST_VALUES;

const VARIABLE = mainRecord("variableId", "Variable", "variables");

/** Returns a new value of the variable's type if the current value has a different type. */
function choose(variable: VariableDefinition | undefined, values: CommandFormValues) {
  const kind = typeof variable?.defaultValue;
  const isOther = isKind(kind) && kind !== kindOf(values) && values.operation === "set";
  return isOther ? switchValue(values, "value", kindOf(values), kind, FIRST_VALUES[kind]) : {};
}

/** The fields of a variable change. "Set" accepts values of any type; the other operations need numbers. */
export const VARIABLE_CHANGE_FIELDS: readonly FormField[] = [
  {
    ...VARIABLE,
    begin: (values, lists, context) => ({
      ...VARIABLE.begin!(values, lists, context),
      ...choose(lists.variables[0], values),
    }),
    View: ({ set, ...props }) =>
      VARIABLE.View!({
        ...props,
        set(change) {
          const variable = props.lists.variables.find(({ id }) => id === change.variableId);
          set({ ...change, ...choose(variable, props.values) });
        },
      }),
  },
  {
    View({ values: { variableId, operation }, set, lists }) {
      const variable = lists.variables.find(({ id }) => id === variableId);
      const holdsNumber = !variable || variable.type === "number";
      return (
        <ChoiceField
          label="Operation"
          value={operation as (typeof OPERATIONS)[number][0]}
          choices={OPERATIONS.filter(
            ([offered]) => holdsNumber || offered === "set" || offered === operation,
          )}
          error={
            !holdsNumber && operation !== "set" && `"${variable.name}" isn't a number: only "Set" works.`
          }
          onChoose={(chosen) => set({ operation: chosen })}
        />
      );
    },
  },
  {
    View({ values, set }) {
      const { operation } = values;
      const kind = kindOf(values);
      return (
        <ChoiceField
          label="Value kind"
          value={kind}
          choices={VALUE_KINDS.filter(
            ([offered]) => operation === "set" || offered === "number" || offered === kind,
          )}
          error={calculatesWithoutNumber(values) && `"${humanize(operation as string)}" needs a number.`}
          onChoose={(chosen) => set(switchValue(values, "value", kind, chosen, FIRST_VALUES[chosen]))}
        />
      );
    },
  },
  {
    View({ values, set }) {
      const { value } = values;
      const store = (changed: unknown) => set({ value: changed });
      if (typeof value === "boolean") return <OnOffField label="Value" value={value} onChange={store} />;
      if (typeof value === "string") return <TextField label="Value" value={value} onChange={store} />;
      const error = dividesByZero(values) && "Can't divide by 0.";
      return <NumberField label="Value" value={value as number} error={error} onChange={store} />;
    },
    finish(values) {
      const isNoNumber = typeof values.value === "number" && !Number.isFinite(values.value);
      return isNoNumber || calculatesWithoutNumber(values) || dividesByZero(values) ? undefined : {};
    },
  },
];

const LINE_LIMIT = 200;
const LINE_LENGTH = 200;
/** The number of characters that fit on a line in the game, so that the game doesn't break these lines again. */
const SHOWN_LENGTH = { usual: 64, chinese: 35 } as const;
const CHINESE = /\p{Script=Han}/u;
/** Characters that can't start a line: the second half of a surrogate pair, and closing punctuation. */
const NO_BEGINNING =
  /[\uDC00-\uDFFF\u3001\u3002\uFF0C\uFF0E\uFF01\uFF1F\uFF1A\uFF1B\u300D\u300F\uFF09\u300B…\u30FC]/;

/** Splits a paragraph into lines that fit the command, at spaces where possible. */
function linesOf(paragraph: string): string[] {
  const lines: string[] = [];
  let rest = paragraph.trimEnd();
  if (rest.length <= LINE_LENGTH) return [rest];
  const longest = SHOWN_LENGTH[CHINESE.test(rest) ? "chinese" : "usual"];
  while (rest.length > longest) {
    const blank = rest.lastIndexOf(" ", longest);
    let end = blank > 0 ? blank : longest;
    while (end > 1 && NO_BEGINNING.test(rest[end]!)) end -= 1;
    lines.push(rest.slice(0, end).trimEnd());
    rest = rest.slice(end).trimStart();
  }
  return [...lines, rest];
}

/** The lines to store. Long ones are split, and blank lines at the end are removed. */
function scrollingLines({ lines }: CommandFormValues): string[] {
  const broken = (lines as string[]).flatMap(linesOf);
  return broken.slice(0, broken.findLastIndex((line) => line !== "") + 1);
}

const tooManyLines = ({ length }: readonly string[]) =>
  length > LINE_LIMIT &&
  `At most ${LINE_LIMIT} lines fit, and this text has ${length}. Move the rest to a second command.`;

export const LINES_FIELD: FormField = {
  wide: true,
  View: ({ values, set }) => (
    <TextField
      label="Lines"
      rows={6}
      help="One line per row. Blank rows stay blank."
      error={tooManyLines(scrollingLines(values))}
      value={(values.lines as string[]).join("\n")}
      onChange={(lines) => set({ lines: lines.split("\n") })}
    />
  ),
  finish(values) {
    const lines = scrollingLines(values);
    return lines.length > 0 && !tooManyLines(lines) ? { lines } : undefined;
  },
};

/** Whether the changed tile becomes open or blocked. Without a value, the collision stays the same. */
export const COLLISION_FIELD: FormField = {
  View: ({ values, set }) => (
    <ChoiceField
      label="Collision"
      help="Leave unchanged unless this tile opens or blocks the way."
      value={values.collides === undefined ? "" : String(values.collides)}
      choices={[
        ["", "Unchanged"],
        ["true", "Blocked"],
        ["false", "Walkable"],
      ]}
      onChoose={(choice) => set({ collides: choice === "" ? undefined : choice === "true" })}
    />
  ),
};
