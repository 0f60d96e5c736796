import type { EventCommand, EventCommandType } from "@halvane/shared/model/commands";
import { useMemo, useState } from "react";
import { bestMatch } from "../commands/command-picker";
import type { CommandLists } from "../commands/command-records";
import { initialValues, newCommand } from "./command-forms";
import type { CommandContext, CommandFormValues } from "./form-field";

/**
 * The state of a command while it is edited, and the values that the form shows during a search for a different type.
 */
export function useCommandDraft(
  command: EventCommand | undefined,
  firstSearch: string | undefined,
  lists: CommandLists,
  context: CommandContext,
) {
  /** The command that the form was opened for. A new command stays new, even if saving has stored it. */
  const [edited] = useState(command);
  const [chosen, setChosen] = useState(() => initialValues(command, lists, context));
  /** The edited values of each type, restored when the author switches back to it. */
  const [typed, setTyped] = useState<Partial<Record<EventCommandType, CommandFormValues>>>({});
  const written = typed[chosen.type] ?? chosen;
  const [search, setSearch] = useState(firstSearch ?? "");
  const [isFinding, setIsFinding] = useState(true);

  // During a search, the form previews the best match. The previous input is kept until the author accepts the match.
  const found = isFinding && search.trim() ? bestMatch(search) : undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: `valuesOf` is a new function on every render, and its values must stay the same while they are edited.
  const values = useMemo(
    () => (found && found !== written.type ? valuesOf(found) : written),
    [found, written],
  );

  function valuesOf(type: EventCommandType): CommandFormValues {
    return typed[type] ?? newCommand(type, lists, context, edited);
  }

  function find(text: string) {
    setSearch(text);
    setIsFinding(true);
  }

  function take(taken: CommandFormValues) {
    setChosen(taken);
    setIsFinding(false);
  }

  function set(change: Record<string, unknown>) {
    const { type } = values;
    setTyped((before) => ({ ...before, [type]: { ...(before[type] ?? values), ...change } }));
    take(values);
  }

  function write(whole: CommandFormValues) {
    setTyped((before) => ({ ...before, [whole.type]: whole }));
    take(whole);
  }

  return { edited, search, written, values, valuesOf, find, take, set, write };
}
