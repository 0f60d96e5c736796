import { ChoiceField } from "../../form/choice-field";
import { NumberField } from "../../form/number-field";
import { TextField } from "../../form/text-field";
import { type FormField, OnOffField } from "./form-field";

const VALUE_KINDS = [
  ["number", "Number"],
  ["string", "Text"],
  ["boolean", "On/off"],
] as const;

const FIRST_VALUES = { number: 0, string: "", boolean: true };

/** A variable's value, which is a number, a text or a flag. */
export const VARIABLE_VALUE_FIELDS: readonly FormField[] = [
  {
    View: ({ values, set }) => (
      <ChoiceField
        label="Value kind"
        value={typeof values.value as keyof typeof FIRST_VALUES}
        choices={VALUE_KINDS}
        onChoose={(kind) => set({ value: FIRST_VALUES[kind] })}
      />
    ),
  },
  {
    View({ values: { value }, set }) {
      const store = (changed: unknown) => set({ value: changed });
      if (typeof value === "boolean") return <OnOffField label="Value" value={value} onChange={store} />;
      if (typeof value === "string") return <TextField label="Value" value={value} onChange={store} />;
      return <NumberField label="Value" value={value as number} onChange={store} />;
    },
    finish: ({ value }) => (typeof value === "number" && !Number.isFinite(value) ? undefined : {}),
  },
];

const LINE_LIMIT = 200;
const LINE_LENGTH = 200;

/** Text that scrolls by, line by line; blank lines count only between others. */
export const LINES_FIELD: FormField = {
  wide: true,
  View: ({ values, set }) => (
    <TextField
      label="Lines"
      rows={6}
      help="One line per row. Blank rows stay blank."
      value={(values.lines as string[]).join("\n")}
      onChange={(lines) => set({ lines: lines.split("\n") })}
    />
  ),
  finish(values) {
    const lines = (values.lines as string[]).map((line) => line.trimEnd().slice(0, LINE_LENGTH));
    const end = lines.findLastIndex((line) => line !== "") + 1;
    return end > 0 ? { lines: lines.slice(0, Math.min(end, LINE_LIMIT)) } : undefined;
  },
};

/** Whether a changed tile opens or blocks the way; absent, it leaves that alone. */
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
