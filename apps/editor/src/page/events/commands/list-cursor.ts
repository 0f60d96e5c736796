import type { EventCommand } from "@halvane/shared/model/commands";
import { identityOf } from "./command-identity";
import type { DisplayRow } from "./command-rows";

/** Where the author is in a command list: at a command, or some rows further among those nested in it. */
interface ListCursor {
  index: number;
  offset: number;
}

/** A cursor that stays with its command, wherever that moves. */
export interface CommandCursor extends ListCursor {
  /** The identity of its command; none in an empty list. */
  command: EventCommand | undefined;
  /** The list in which the command was last, or into which it came. */
  commands: readonly EventCommand[];
}

export const LIST_START: CommandCursor = { index: 0, offset: 0, command: undefined, commands: [] };

/** The cursor in the list as it is now. A command that is gone leaves its place to the one behind it. */
export function followCommand(cursor: CommandCursor, commands: readonly EventCommand[]): CommandCursor {
  const places = new Map(commands.map((command, index) => [identityOf(command), index]));
  const index = cursor.command && places.get(cursor.command);
  if (index !== undefined) return { ...cursor, index, commands };
  const earlier = cursor.commands
    .slice(0, cursor.index)
    .findLast((command) => places.has(identityOf(command)));
  return { ...cursor, index: earlier ? places.get(identityOf(earlier))! + 1 : 0, offset: 0 };
}

/** The rows at which the commands of the list itself begin. */
export function commandStarts(rows: readonly DisplayRow[]): number[] {
  return rows.flatMap((row, position) => (row.kind === "command" && row.depth === 0 ? [position] : []));
}

/** The cursor's row. The list may have become shorter since. */
export function cursorRow(
  { index, offset }: ListCursor,
  starts: readonly number[],
  rowCount: number,
): number {
  const start = starts[index];
  if (start === undefined) return starts.at(-1) ?? 0;
  return Math.min(start + offset, (starts[index + 1] ?? rowCount) - 1);
}

export function cursorAt(row: number, starts: readonly number[]): ListCursor {
  const index = Math.max(
    0,
    starts.findLastIndex((start) => start <= row),
  );
  return { index, offset: row - (starts[index] ?? 0) };
}

/** The command row that lies the given number of command rows further; markers are passed over. */
export function stepFrom(row: number, steps: number, rows: readonly DisplayRow[]): number {
  const direction = Math.sign(steps);
  let reached = row;
  let left = Math.abs(steps);
  for (let next = row + direction; left > 0 && rows[next]; next += direction) {
    if (rows[next]!.kind === "marker") continue;
    reached = next;
    left -= 1;
  }
  return reached;
}
