import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { NameOf } from "../commands/command-records";
import { type CommandRow, flattenCommands } from "../commands/command-rows";

/** A command list that the debugger can step through. */
interface DebugEntry {
  key: string;
  label: string;
  commands: readonly EventCommand[];
}

export function debugEntries({
  maps,
  commonEvents,
}: Pick<ProjectBundle, "maps" | "commonEvents">): DebugEntry[] {
  return [
    ...maps.flatMap((map) =>
      map.events.flatMap((event) =>
        event.pages.map(({ commands }, index) => ({
          key: `${map.id}:${event.id}:${index}`,
          label: `${map.name} · ${event.name} · page ${index + 1}`,
          commands,
        })),
      ),
    ),
    ...commonEvents.map(({ id, name, commands }) => ({
      key: `common:${id}`,
      label: `Common · ${name}`,
      commands,
    })),
  ];
}

/** Every command in reading order, in all branches. Nothing is executed. */
export function debugSteps(commands: readonly EventCommand[], nameOf?: NameOf): CommandRow[] {
  return flattenCommands(commands, 0, [], nameOf).filter((row) => row.kind === "command");
}

/** The switches and variables that these steps set, in the order of their first use. */
export function touchedBy(steps: readonly CommandRow[]) {
  const switches = new Set<string>();
  const variables = new Set<string>();
  for (const { command } of steps) {
    if (command.type === "setSwitch") switches.add(command.switchId);
    if (command.type === "setVariable" || command.type === "numberInput") variables.add(command.variableId);
  }
  return { switches: [...switches], variables: [...variables] };
}
