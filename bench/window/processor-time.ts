import { readdirSync, readFileSync } from "node:fs";

const TICK_MS = 10;

/** Returns the processor time used so far by a process and its child processes. Linux only. */
export function processorMs(processId: number): number {
  const processes = readdirSync("/proc")
    .filter((name) => /^\d+$/.test(name))
    .flatMap(readTimes);
  const sum = (id: number): number =>
    processes
      .filter((process) => process.parentId === id)
      .reduce((ms, child) => ms + child.ms + sum(child.id), 0);
  return sum(processId) + (processes.find(({ id }) => id === processId)?.ms ?? 0);
}

function readTimes(name: string) {
  try {
    const status = readFileSync(`/proc/${name}/stat`, "utf8");
    // The second field is the program's name in parentheses, which can contain spaces.
    const fields = status.slice(status.lastIndexOf(")") + 2).split(" ");
    const ms = (Number(fields[11]) + Number(fields[12])) * TICK_MS;
    return [{ id: Number(name), parentId: Number(fields[1]), ms }];
  } catch {
    // The process has just ended.
    return [];
  }
}
