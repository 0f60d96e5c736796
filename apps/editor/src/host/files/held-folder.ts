import { constants, existsSync } from "node:fs";
import { open } from "node:fs/promises";
import path from "node:path";

/** On Linux, an open folder can be reached here even if something else has taken its place. */
const OPEN_FILES = "/proc/self/fd";
export const CAN_HOLD_FOLDERS = process.platform === "linux" && existsSync(OPEN_FILES);

/**
 * Gives work a path to a folder that nobody can redirect: another user of a shared project could replace the folder by a
 * symlink to our files at any moment. Other systems have no such path, and the work gets the usual one.
 */
export async function inHeldFolder<Result>(
  folder: string,
  work: (held: string) => Promise<Result>,
): Promise<Result> {
  if (!CAN_HOLD_FOLDERS) return work(folder);
  const handle = await open(folder, constants.O_DIRECTORY | constants.O_NOFOLLOW);
  const held = path.join(OPEN_FILES, String(handle.fd));
  try {
    return await work(held);
  } catch (error) {
    throw withUsualPath(error as NodeJS.ErrnoException, held, folder);
  } finally {
    await handle.close();
  }
}

/** The author reads where it happened. */
function withUsualPath(error: NodeJS.ErrnoException, held: string, folder: string): Error {
  const named = error as unknown as Record<string, string | undefined>;
  for (const name of ["message", "path", "dest"])
    named[name] &&= named[name].replaceAll(held + path.sep, folder + path.sep);
  return error;
}
