import { visitCommands } from "../../events/visit-commands";
import type { CommonEvent } from "../../model/common-events";
import type { CheckedProject } from "../checked-project";
import { type Issues, warning } from "../issue";
import { checkCondition } from "./condition-checks";
import { readCommands } from "./read-commands";

export function* checkCommonEventConditions(project: CheckedProject): Issues {
  for (const event of project.commonEvents) {
    const { commands } = project.memory.getOrCompute(readCommands, event.commands);
    for (const [commandIndex, command] of commands.entries()) {
      if (command.type !== "conditional" && command.type !== "whileLoop") continue;
      const at = [`Common event: ${event.name}`, `common:${event.id}`] as const;
      for (const issue of checkCondition(command.condition, project, ...at)) yield { ...issue, commandIndex };
    }
  }
}

/** Reports common events that call each other in a cycle, because the game stops such calls with an error. */
export function* checkCommonEventCycles({ commonEvents }: CheckedProject): Issues {
  const reported = new Set<string>();
  for (const cycle of findCycles(new Map(commonEvents.map((event) => [event.id, callsOf(event)])))) {
    const smallest = cycle.toSorted()[0]!;
    const start = cycle.indexOf(smallest);
    const rotated = [...cycle.slice(start), ...cycle.slice(0, start)];
    const key = rotated.join("->");
    if (reported.has(key)) continue;
    reported.add(key);
    yield warning(
      `common-event-cycle:${key}`,
      `Common events / ${commonEvents.find((event) => event.id === cycle[0])?.name}`,
      `Common events call each other in a cycle: ${[...rotated, smallest].join(" -> ")}.`,
      "Break the cycle by removing or guarding one of the calls.",
    );
  }
}

function callsOf(event: CommonEvent): string[] {
  const called: string[] = [];
  visitCommands(event.commands, (command) => {
    if (command.type === "callCommonEvent") called.push(command.commonEventId);
  });
  return called;
}

/**
 * Finds cycles with a depth-first search that follows every call once. Each cycle begins with the event that is
 * called again. Uses an array instead of recursion, because a long chain of calls could overflow the stack.
 */
function* findCycles(calls: ReadonlyMap<string, readonly string[]>): Iterable<string[]> {
  const visited = new Set<string>();
  for (const root of calls.keys()) {
    if (visited.has(root)) continue;
    visited.add(root);
    const path = [{ id: root, next: 0 }];
    for (let step = path.at(-1); step; step = path.at(-1)) {
      const called = calls.get(step.id)?.[step.next];
      step.next += 1;
      if (called === undefined) {
        path.pop();
      } else if (!visited.has(called)) {
        if (!calls.has(called)) continue;
        visited.add(called);
        path.push({ id: called, next: 0 });
      } else {
        const closing = path.findIndex((earlier) => earlier.id === called);
        if (closing >= 0) yield path.slice(closing).map((earlier) => earlier.id);
      }
    }
  }
}
