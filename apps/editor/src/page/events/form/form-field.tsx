import type { EventCommand, EventCommandType } from "@halvane/shared/model/commands";
import type { ProjectSettings } from "@halvane/shared/model/manifest";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { ReactNode } from "react";
import { ChoiceField, type Choices } from "../../form/choice-field";
import { Checkbox, ColorInput } from "../../form/controls";
import { Field } from "../../form/field";
import { numberFrom } from "../../form/field-values";
import { NumberField } from "../../form/number-field";
import { RecordField } from "../../form/record-field";
import { SliderField } from "../../form/slider-field";
import { TextField } from "../../form/text-field";
import { tooLong } from "../../form/too-long";
import type { CommandLists, NameOf, RecordListName } from "../commands/command-records";
import { commandNumberBounds, longestText } from "./command-schema";

/** The command's values while it is edited. Ids may still be empty, and fields without a control are kept. */
export type CommandFormValues = {
  type: EventCommandType;
  /** The previous values of fields, by the option that they belong to. They aren't stored in the command. */
  left?: Readonly<Record<string, unknown>>;
} & Record<string, unknown>;

/** The context for a new command's suggestions, besides the project's records. */
export interface CommandContext {
  settings: ProjectSettings;
  /** The page that contains the command. Common events have none. */
  home?: { map: GameMap; event: MapEvent; page: EventPage } | undefined;
}

interface FieldViewProps {
  values: CommandFormValues;
  set: (change: Record<string, unknown>) => void;
  lists: CommandLists;
  context: CommandContext;
  nameOf: NameOf;
  /** The stored command that the form was opened for. */
  edited: EventCommand | undefined;
  /** Replaces this form with that of a nested command. */
  openNested: (nested: NestedCommand) => void;
}

/** A command inside a loop, or the index of a new one. */
export interface NestedCommand {
  index: number;
  command?: EventCommand;
}

export interface FormField {
  /** Uses the full width of the form. */
  wide?: boolean;
  /** Gets the focus when the form opens, instead of the first control. */
  focused?: boolean;
  View?: (props: FieldViewProps) => ReactNode;
  /** Initial values of a new command that depend on the project. */
  begin?: (
    values: CommandFormValues,
    lists: CommandLists,
    context: CommandContext,
    edited?: EventCommand,
  ) => Record<string, unknown>;
  /** The values to store, or undefined if one is missing or invalid. */
  finish?: (
    values: CommandFormValues,
    edited: EventCommand | undefined,
  ) => Record<string, unknown> | undefined;
}

/**
 * Returns a field's new values after the author has switched an option that changes the field's meaning. The field gets
 * its last value for the new option, or else `first`. So moving through the options with the arrow keys doesn't lose
 * typed text.
 */
export function switchValue(
  values: CommandFormValues,
  key: string,
  from: string,
  to: string,
  first: unknown,
) {
  const left = { ...values.left, [from]: values[key] };
  return { [key]: to in left ? left[to] : first, left };
}

interface TextOptions {
  help?: string;
  rows?: number;
  /** The text is trimmed and must not be empty. */
  required?: boolean;
  /** Replaces an empty text. */
  otherwise?: string;
}

export function text(key: string, label: string, options: TextOptions = {}): FormField {
  const { rows, help, required, otherwise = "" } = options;
  return {
    wide: rows !== undefined,
    View: ({ values, set }) => (
      <TextField
        label={label}
        help={help}
        rows={rows}
        maxLength={longestText(values.type, key)}
        value={values[key] as string}
        onChange={(value) => set({ [key]: value })}
      />
    ),
    finish(values) {
      const typed = values[key] as string;
      const kept = (required ? typed.trim() : typed) || otherwise;
      const isMissing = required && !kept;
      return isMissing || tooLong(kept, longestText(values.type, key)) ? undefined : { [key]: kept };
    },
  };
}

interface NumberOptions {
  help?: string;
  /** Truncates decimals instead of rounding. */
  isCut?: boolean;
  step?: number;
  /** The maximum, if the project allows less than the schema. */
  most?: (lists: CommandLists) => number;
}

export function number(key: string, label: string, { isCut, most, ...guide }: NumberOptions = {}): FormField {
  const boundsOf = ({ type }: CommandFormValues) => ({
    ...commandNumberBounds(type, key),
    ...(isCut && { whole: "cut" as const }),
  });
  return {
    View: ({ values, set, lists }) => (
      <NumberField
        {...guide}
        {...boundsOf(values)}
        {...(most && { max: most(lists) })}
        label={label}
        value={values[key] as number}
        onChange={(value) => set({ [key]: value })}
      />
    ),
    ...(most && {
      begin: (values, lists) => ({ [key]: Math.min(values[key] as number, most(lists)) }),
    }),
    finish: (values) => ({ [key]: numberFrom(String(values[key]), boundsOf(values)) }),
  };
}

export function slider(key: string, label: string, step: number): FormField {
  return {
    View({ values, set }) {
      const { min, max } = commandNumberBounds(values.type, key);
      return (
        <SliderField
          label={label}
          min={min}
          max={max}
          step={step}
          value={values[key] as number}
          onChange={(value) => set({ [key]: value })}
        />
      );
    },
  };
}

export function duration(key: string, label = "Duration (ms)", help?: string): FormField {
  return number(key, label, { step: 50, help });
}

export function flag(key: string, label: string): FormField {
  return {
    View: ({ values, set }) => (
      <Checkbox
        label={label}
        checked={values[key] === true}
        onChange={(isChecked) => set({ [key]: isChecked })}
      />
    ),
  };
}

export function onOff(key: string, label: string): FormField {
  return {
    View: ({ values, set }) => (
      <OnOffField label={label} value={values[key] as boolean} onChange={(value) => set({ [key]: value })} />
    ),
  };
}

interface OnOffFieldProps {
  label: string;
  value: boolean;
  onChange: (value: boolean) => void;
}

export function OnOffField({ label, value, onChange }: OnOffFieldProps) {
  return (
    <ChoiceField
      label={label}
      value={String(value)}
      choices={[
        ["true", "On"],
        ["false", "Off"],
      ]}
      onChoose={(choice) => onChange(choice === "true")}
    />
  );
}

const TO_CHOOSE = "Choose…";

/** A drop-down list. The empty option leaves the field out of the command. */
export function choice(key: string, label: string, choices: Choices, help?: string): FormField {
  return {
    View: ({ values, set }) => (
      <ChoiceField
        label={label}
        help={help}
        value={(values[key] as string | undefined) ?? ""}
        choices={choices}
        onChoose={(value) => set({ [key]: value })}
      />
    ),
    finish: (values) => ({ [key]: values[key] || undefined }),
  };
}

export function color(key: string, label: string): FormField {
  return {
    View: ({ values, set }) => (
      <Field label={label}>
        <ColorInput value={values[key] as string} onPick={(value) => set({ [key]: value })} />
      </Field>
    ),
  };
}

export function note(content: string | ((props: FieldViewProps) => string | undefined)): FormField {
  return {
    wide: true,
    View: (props) => {
      const shown = typeof content === "string" ? content : content(props);
      return shown && <p className="panel-note">{shown}</p>;
    },
  };
}

interface RecordOptions {
  help?: string;
  /** Replaces `help` once a record is chosen. */
  chosenHelp?: string;
  /** The text of the option for no record. Omit it if the command needs a record. */
  none?: string;
}

/** A field for one of the project's records. */
export function record(
  key: string,
  label: string,
  list: RecordListName,
  { none, help, chosenHelp = help }: RecordOptions = {},
): FormField {
  return {
    View: ({ values, set, lists }) => (
      <CommandRecordField
        label={label}
        help={values[key] ? chosenHelp : help}
        value={values[key] as string | undefined}
        records={lists[list]}
        none={none ?? TO_CHOOSE}
        onChoose={(id) => set({ [key]: id })}
      />
    ),
    finish: (values) => (values[key] || none !== undefined ? { [key]: values[key] || undefined } : undefined),
  };
}

/** The event that a command applies to. Without a choice, it is the event that runs the command. */
export const THIS_OR_OTHER_EVENT: FormField = {
  ...record("eventId", "Event", "events", { none: "This event", chosenHelp: "Must be on the same map." }),
  wide: true,
};

/** The field for a command's main record. A new command starts with the first record of the list. */
export function mainRecord(
  key: string,
  label: string,
  list: RecordListName,
  options?: RecordOptions,
): FormField {
  return {
    ...record(key, label, list, options),
    wide: true,
    begin: (_, lists) => ({ [key]: firstId(lists[list]) }),
  };
}

export function firstId(records: readonly { id: string }[]): string {
  return records[0]?.id ?? "";
}

interface CommandRecordFieldProps {
  label: string;
  help?: string | undefined;
  value: string | undefined;
  records: readonly { id: string; name: string }[];
  none?: string;
  onChoose: (id: string) => void;
}

/** Shows a note instead of an empty list, unless the empty option has a meaning of its own. */
export function CommandRecordField({ records, value, ...field }: CommandRecordFieldProps) {
  const isMeant = field.none !== undefined && field.none !== TO_CHOOSE;
  if (records.length === 0 && !value && !isMeant) {
    return <p className="panel-note">{field.label}: the project has none yet.</p>;
  }
  return <RecordField {...field} records={records} value={value} />;
}
