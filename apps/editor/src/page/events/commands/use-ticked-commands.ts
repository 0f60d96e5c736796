import type { EventCommand } from "@halvane/shared/model/commands";
import { useMemo } from "react";
import { type Ticks, useTicks } from "../../view-state/ticked-commands";
import { identityOf } from "./command-identity";

const NONE: Ticks = new Set();

/** Ticks whose commands have been copied or moved → the command under the cursor at that time. */
const usedAt = new WeakMap<Ticks, EventCommand>();

/** The indices of the ticked commands. Each list has its own ticks, and they follow their commands. */
export function useTickedCommands(listId: string, commands: readonly EventCommand[]) {
  const own = useTicks((ticks) => ticks[listId]) ?? NONE;
  const setOwn = (ticks: Ticks) => useTicks.setState({ [listId]: ticks });
  const ticked = useMemo(
    () => commands.flatMap((command, index) => (own.has(identityOf(command)) ? [index] : [])),
    [commands, own],
  );

  function tick(index: number, on: boolean) {
    const command = identityOf(commands[index]!);
    const changed = new Set(useTicks.getState()[listId]);
    if (on) changed.add(command);
    else changed.delete(command);
    setOwn(changed);
  }

  function markUsed(cursor: EventCommand | undefined) {
    if (cursor && ticked.length > 0) usedAt.set(own, identityOf(cursor));
  }

  /**
   * Whether the author has copied or moved the ticked commands and selected another one since. Delete, for example,
   * then applies to that one.
   */
  function areDone(cursor: EventCommand | undefined): boolean {
    const before = usedAt.get(own);
    if (!before || !cursor) return false;
    const now = identityOf(cursor);
    return now !== before && !own.has(now);
  }

  return {
    ticked,
    tick,
    tickAll: () => setOwn(new Set(commands.map(identityOf))),
    untick: () => setOwn(NONE),
    markUsed,
    areDone,
  };
}
