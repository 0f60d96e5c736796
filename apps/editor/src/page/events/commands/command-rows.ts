import type { EventCommand } from "@halvane/shared/model/commands";
import { inOwnDirection } from "@halvane/shared/text/own-direction";
import { type CommandCategory, commandLabels } from "./command-labels";
import type { NameOf } from "./command-records";
import { describeCommand } from "./describe-command";

/** Indices, and the names of the lists inside a command. */
type RowPath = readonly (number | string)[];

/** One line of a command list: a command, or a marker that divides or closes the lists inside one. */
export type DisplayRow = {
  /** 0 for the commands of the list itself. */
  depth: number;
  path: RowPath;
  label: string;
  category: CommandCategory;
} & ({ kind: "command"; command: EventCommand } | { kind: "marker" });

export type CommandRow = Extract<DisplayRow, { kind: "command" }>;

/** The list with everything nested in it, line by line. */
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

/** Adds to one list: gathering the rows level by level would copy deep ones again and again. */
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
          addMarker(`When “${inOwnDirection(choice.text)}”`);
          addNested(choice.commands, "choice", position);
        });
        addMarker("End choices");
        break;
    }
  });
}

/** The place of a row's command in the edited list itself; a marker has that of its owner. */
export function topLevelIndex({ depth, path }: DisplayRow): number | undefined {
  return depth === 0 ? (path[0] as number) : undefined;
}
