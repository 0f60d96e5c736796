import type { EventCommand } from "@halvane/shared/model/commands";
import { useMemo } from "react";
import { type Ticks, useTicks } from "../../view-state/ticked-commands";
import { identityOf } from "./command-identity";

const NONE: Ticks = new Set();

/** Ticks whose commands have been copied or moved. */
const usedTicks = new WeakSet<Ticks>();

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

  /** Ticks all commands from one index to the other, in either direction. */
  function tickRange(from: number, to: number) {
    const range = commands.slice(Math.min(from, to), Math.max(from, to) + 1);
    setOwn(new Set([...own, ...range.map(identityOf)]));
  }

  /**
   * Clears the ticks after a copy or move if the newly selected command isn't ticked. Delete, for example, then applies
   * to that command.
   */
  function untickUsed(selected: EventCommand | undefined) {
    const ticks = useTicks.getState()[listId] ?? NONE;
    if (usedTicks.has(ticks) && !(selected && ticks.has(identityOf(selected)))) setOwn(NONE);
  }

  return {
    ticked,
    tick,
    tickRange,
    tickAll: () => setOwn(new Set(commands.map(identityOf))),
    untick: () => setOwn(NONE),
    markUsed: () => usedTicks.add(own),
    untickUsed,
  };
}
