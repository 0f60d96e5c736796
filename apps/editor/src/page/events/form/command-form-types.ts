import type { CommandOfType, EventCommandType } from "@halvane/shared/model/commands";
import type { FormField } from "./form-field";

/** Describes the form of one command type. */
export interface CommandFormPlan<Type extends EventCommandType> {
  /**
   * The values of a new command. Fields fill in empty ids, and missing numbers get the default of the command's
   * schema.
   */
  blank: Partial<Omit<CommandOfType<Type>, "type">>;
  fields?: readonly FormField[];
}

export type CommandFormPlans<Type extends EventCommandType> = { [Key in Type]: CommandFormPlan<Key> };

/** Defines the initial values of a new command and the fields of its form. */
export const form = <Blank extends object>(blank: Blank, ...fields: readonly FormField[]) => ({
  blank,
  fields,
});
