import { rename } from "node:fs/promises";
import { setTimeout as wait } from "node:timers/promises";

const PAUSES_MS = [10, 30, 100, 300, 600, 1000];
const HELD_BY_ANOTHER_PROGRAM = ["EPERM", "EACCES", "EBUSY"];

/** Windows refuses to move what a virus scanner or an indexer is reading, which takes them a moment. */
export async function renamePatiently(source: string, target: string): Promise<void> {
  const pauses = process.platform === "win32" ? [...PAUSES_MS] : [];
  for (;;) {
    try {
      return await rename(source, target);
    } catch (error) {
      const pause = pauses.shift();
      const mayPass = HELD_BY_ANOTHER_PROGRAM.includes((error as NodeJS.ErrnoException).code ?? "");
      if (pause === undefined || !mayPass) throw error;
      await wait(pause);
    }
  }
}
