import type { EventCommand } from "@halvane/shared/model/commands";
import { identityOf } from "./command-identity";
import type { DisplayRow } from "./command-rows";

/**
 * A position in a command list: the index of a top-level command, and the offset in rows to a command nested in it.
 */
interface ListCursor {
  index: number;
  offset: number;
}

/** A cursor that follows its command when the command moves. */
export interface CommandCursor extends ListCursor {
  /** The identity of the command; undefined in an empty list. */
  command: EventCommand | undefined;
  /** The last list that contained the command. */
  commands: readonly EventCommand[];
}

export const LIST_START: CommandCursor = { index: 0, offset: 0, command: undefined, commands: [] };

/**
 * Updates the cursor for a changed list. If the cursor's command was deleted, the cursor moves to the next command.
 */
export function followCommand(cursor: CommandCursor, commands: readonly EventCommand[]): CommandCursor {
  const places = new Map(commands.map((command, index) => [identityOf(command), index]));
  const index = cursor.command && places.get(cursor.command);
  if (index !== undefined) return { ...cursor, index, commands };
  const earlier = cursor.commands
    .slice(0, cursor.index)
    .findLast((command) => places.has(identityOf(command)));
  return { ...cursor, index: earlier ? places.get(identityOf(earlier))! + 1 : 0, offset: 0 };
}

/** The indices of the rows where top-level commands start. */
export function commandStarts(rows: readonly DisplayRow[]): number[] {
  return rows.flatMap((row, position) => (row.kind === "command" && row.depth === 0 ? [position] : []));
}

/** The cursor's row. The offset is limited, because the command may have fewer rows now. */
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

/** The command row this many steps away. Markers are skipped. */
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
