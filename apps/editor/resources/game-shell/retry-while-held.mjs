// @ts-check
import { setTimeout as wait } from "node:timers/promises";

const HELD_BY_ANOTHER_PROGRAM = ["EPERM", "EACCES", "EBUSY"];
const FIRST_PAUSE_MS = 10;
const LONGEST_PAUSE_MS = 500;
/**
 * Virus scanners and OneDrive lock a new folder for up to five seconds. If a file stays locked, the author still gets
 * an error soon enough.
 */
const LONGEST_WAIT_MS = 10_000;

/**
 * Retries while another program has locked a file: on Windows, a file that a virus scanner or an indexer is reading
 * can't be moved, copied or opened for writing. Use this for all renaming, copying, flushing and opening of files, in
 * the editor and in desktop games.
 * @template Result
 * @param {() => Promise<Result>} work
 * @param {number} [longestWaitMs]
 * @returns {Promise<Result>}
 */
export async function retryWhileHeld(work, longestWaitMs = LONGEST_WAIT_MS) {
  const giveUpAt = performance.now() + longestWaitMs;
  for (let pause = FIRST_PAUSE_MS; ; pause = Math.min(2 * pause, LONGEST_PAUSE_MS)) {
    try {
      return await work();
    } catch (error) {
      const { code = "" } = /** @type {NodeJS.ErrnoException} */ (error);
      const isHeld = HELD_BY_ANOTHER_PROGRAM.includes(code);
      if (process.platform !== "win32" || !isHeld || performance.now() > giveUpAt) throw error;
      await wait(pause);
    }
  }
}
