import type { CommandOfType, EventCommandType } from "@halvane/shared/model/commands";
import type { FormField } from "./form-field";

/** How one kind of command is written. */
export interface CommandFormPlan<Type extends EventCommandType> {
  /** A new command; empty ids are chosen by the fields, and numbers left out are the record's own defaults. */
  blank: Partial<Omit<CommandOfType<Type>, "type">>;
  /** In the order of the form. */
  fields?: readonly FormField[];
}

export type CommandFormPlans<Type extends EventCommandType> = { [Key in Type]: CommandFormPlan<Key> };

/** What a new command begins with, and the fields of its form. */
export const form = <Blank extends object>(blank: Blank, ...fields: readonly FormField[]) => ({
  blank,
  fields,
});
