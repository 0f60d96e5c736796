import type { EventCommand } from "@halvane/shared/model/commands";
import { useMemo, useState } from "react";
import { identityOf } from "./command-identity";

const NONE: ReadonlySet<EventCommand> = new Set();

/** The places of the ticked commands. Each list has its own ticks, which stay with their commands. */
export function useTickedCommands(listId: string, commands: readonly EventCommand[]) {
  /** By list, as identities. */
  const [ticks, setTicks] = useState<Readonly<Record<string, ReadonlySet<EventCommand>>>>({});
  const own = ticks[listId] ?? NONE;
  const ticked = useMemo(
    () => commands.flatMap((command, index) => (own.has(identityOf(command)) ? [index] : [])),
    [commands, own],
  );

  function tick(index: number, on: boolean) {
    const command = identityOf(commands[index]!);
    setTicks((before) => {
      const changed = new Set(before[listId]);
      if (on) changed.add(command);
      else changed.delete(command);
      return { ...before, [listId]: changed };
    });
  }

  return {
    ticked,
    tick,
    tickAll: () => setTicks((before) => ({ ...before, [listId]: new Set(commands.map(identityOf)) })),
    untick: () => setTicks((before) => ({ ...before, [listId]: NONE })),
  };
}
