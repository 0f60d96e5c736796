import type { EventCommand, EventCommandType } from "@halvane/shared/model/commands";
import type { CommandLists } from "../commands/command-records";
import type { CommandFormPlan, CommandFormPlans } from "./command-form-types";
import { defaultNumbers } from "./command-schema";
import { FLOW_FORMS } from "./flow-forms";
import type { CommandContext, CommandFormValues, FormField } from "./form-field";
import { PARTY_FORMS } from "./party-forms";
import { STAGE_FORMS } from "./stage-forms";

const FORMS: CommandFormPlans<EventCommandType> = { ...FLOW_FORMS, ...PARTY_FORMS, ...STAGE_FORMS };

/** The table pairs each type with its own plan, which an index by a union type can't express. */
function planOf(type: EventCommandType) {
  return FORMS[type] as unknown as CommandFormPlan<"comment">;
}

export function fieldsOf(type: EventCommandType): readonly FormField[] {
  return planOf(type).fields ?? [];
}

/** The values of an existing command, or those of a new message. */
export function initialValues(
  command: EventCommand | undefined,
  lists: CommandLists,
  context: CommandContext,
): CommandFormValues {
  return command ? { ...command } : newCommand("showText", lists, context);
}

/**
 * Returns the values of a new command of this type, complete where possible. If the edited command has this type,
 * returns its own values.
 */
export function newCommand(
  type: EventCommandType,
  lists: CommandLists,
  context: CommandContext,
  edited?: EventCommand,
): CommandFormValues {
  if (edited?.type === type) return { ...edited };
  const values: CommandFormValues = { type, ...defaultNumbers(type), ...planOf(type).blank };
  for (const field of fieldsOf(type)) Object.assign(values, field.begin?.(values, lists, context, edited));
  return values;
}

/** Builds the command from the form's values. Returns undefined if a value is missing or invalid. */
export function build(values: CommandFormValues, edited?: EventCommand): EventCommand | undefined {
  const { left: _, ...command }: Record<string, unknown> = values;
  for (const { finish } of fieldsOf(values.type)) {
    const finished = finish ? finish(values, edited) : {};
    if (!finished) return undefined;
    Object.assign(command, finished);
  }
  // Fields without a value are left out of the stored command.
  for (const key of Object.keys(command)) if (command[key] === undefined) delete command[key];
  return command as EventCommand;
}
