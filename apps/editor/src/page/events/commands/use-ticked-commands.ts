import type { EventCommand } from "@halvane/shared/model/commands";
import { useMemo } from "react";
import { createViewState } from "../../view-state/create-view-state";
import { identityOf } from "./command-identity";

type Ticks = ReadonlySet<EventCommand>;

const NONE: Ticks = new Set();
/** By list, as identities. */
const useTicks = createViewState<Readonly<Record<string, Ticks>>>({});

/** The places of the ticked commands. Each list has its own ticks, which stay with their commands. */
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

  return {
    ticked,
    tick,
    tickAll: () => setOwn(new Set(commands.map(identityOf))),
    untick: () => setOwn(NONE),
  };
}
