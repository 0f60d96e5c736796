import type { EventCommand } from "@halvane/shared/model/commands";
import { isolateBidi } from "@halvane/shared/text/isolate-bidi";
import { type CommandCategory, commandLabels } from "./command-labels";
import type { NameOf } from "./command-records";
import { describeCommand } from "./describe-command";

/** The path to a row: indices, and the field names of nested lists. */
type RowPath = readonly (number | string)[];

/** One line of a command list: a command, or a marker such as "Else" that separates or ends nested lists. */
export type DisplayRow = {
  /** 0 for commands at the top level. */
  depth: number;
  path: RowPath;
  label: string;
  category: CommandCategory;
} & ({ kind: "command"; command: EventCommand } | { kind: "marker" });

export type CommandRow = Extract<DisplayRow, { kind: "command" }>;

/** Returns the list and everything nested in it as one flat list of rows. */
export function flattenCommands(
  commands: readonly EventCommand[],
  depth = 0,
  path: RowPath = [],
  nameOf?: NameOf,
): DisplayRow[] {
  const rows: DisplayRow[] = [];
  addRows(rows, commands, depth, path, nameOf);
  return rows;
}

/** Appends to a shared array: returning an array from each level would copy deep rows again and again. */
function addRows(
  rows: DisplayRow[],
  commands: readonly EventCommand[],
  depth: number,
  path: RowPath,
  nameOf?: NameOf,
): void {
  commands.forEach((command, index) => {
    const owner = [...path, index];
    const addMarker = (label: string) =>
      rows.push({ kind: "marker", depth, path: [...owner, label], label, category: "flow" });
    const addNested = (nested: readonly EventCommand[], ...place: RowPath) =>
      addRows(rows, nested, depth + 1, [...owner, ...place], nameOf);

    const label = describeCommand(command, nameOf);
    rows.push({
      kind: "command",
      depth,
      path: owner,
      command,
      label,
      category: commandLabels[command.type][1],
    });
    switch (command.type) {
      case "conditional":
        addNested(command.thenCommands, "then");
        if (command.elseCommands.length > 0) {
          addMarker("Else");
          addNested(command.elseCommands, "else");
        }
        addMarker("End");
        break;
      case "loop":
      case "whileLoop":
        addNested(command.commands, "body");
        addMarker("End loop");
        break;
      case "showChoices":
        command.choices.forEach((choice, position) => {
          addMarker(`When “${isolateBidi(choice.text)}”`);
          addNested(choice.commands, "choice", position);
        });
        addMarker("End choices");
        break;
    }
  });
}

/**
 * The index of a top-level row's command in the edited list, or undefined for nested rows. Markers have the index of
 * their command.
 */
export function topLevelIndex({ depth, path }: DisplayRow): number | undefined {
  return depth === 0 ? (path[0] as number) : undefined;
}

/** Says why a nested command has no form of its own. */
export function whyFixed({ path }: DisplayRow): string {
  return path.includes("choice")
    ? "A choice's commands can't be edited yet"
    : "Part of the enclosing command";
}
