import { constants, existsSync } from "node:fs";
import { open, realpath } from "node:fs/promises";
import path from "node:path";
import { isInside, refusalOfLink } from "./contained-path";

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
  flags = constants.O_NOFOLLOW,
): Promise<Result> {
  if (!CAN_HOLD_FOLDERS) return work(folder);
  const handle = await open(folder, constants.O_DIRECTORY | flags);
  const held = path.join(OPEN_FILES, String(handle.fd));
  try {
    return await work(held);
  } catch (error) {
    throw withUsualPath(error as NodeJS.ErrnoException, held, folder);
  } finally {
    await handle.close();
  }
}

/**
 * The same for a folder of a project, which may be a symlink within the project. Symlinks that lead out are refused before, so
 * that the author reads which one it is.
 */
export async function inProjectFolder<Result>(
  rootPath: string,
  folder: string,
  work: (held: string) => Promise<Result>,
): Promise<Result> {
  const workInside = async (held: string) => {
    const [root, place] = await Promise.all([realpath(rootPath), realpath(held)]);
    if (!isInside(root, place)) throw refusalOfLink(rootPath, folder);
    return work(held);
  };
  return inHeldFolder(folder, CAN_HOLD_FOLDERS ? workInside : work, 0);
}

/** The author reads where it happened. */
function withUsualPath(error: NodeJS.ErrnoException, held: string, folder: string): Error {
  const named = error as unknown as Record<string, string | undefined>;
  for (const name of ["message", "path", "dest"])
    named[name] &&= named[name].replaceAll(held + path.sep, folder + path.sep);
  return error;
}
