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
  flags = constants.O_DIRECTORY | constants.O_NOFOLLOW,
): Promise<Result> {
  if (!CAN_HOLD_FOLDERS) return work(folder);
  const handle = await open(folder, flags);
  const held = path.join(OPEN_FILES, String(handle.fd));
  try {
    return await work(held);
  } catch (error) {
    throw withUsualPath(error as NodeJS.ErrnoException, held, folder);
  } finally {
    await handle.close();
  }
}

type Work<Result> = (held: string) => Promise<Result>;

/**
 * The same for a folder of a project, which may be a symlink within the project. Symlinks that lead out are refused before, so
 * that the author reads which one it is.
 */
export const inProjectFolder = <Result>(rootPath: string, folder: string, work: Work<Result>) =>
  inProject(rootPath, folder, work, constants.O_DIRECTORY);

/** The same for a file that is copied: a symlink in its place could lead to a private one. */
export const withProjectFile = <Result>(rootPath: string, file: string, work: Work<Result>) =>
  inProject(rootPath, file, work, constants.O_NONBLOCK);

async function inProject<Result>(rootPath: string, place: string, work: Work<Result>, flags: number) {
  if (!CAN_HOLD_FOLDERS) return work(place);
  const workInside = async (held: string) => {
    const [root, location] = await Promise.all([
      // Held, too: on disks that ignore capitals, only then are both paths spelled alike.
      inHeldFolder(rootPath, (heldRoot) => realpath(heldRoot), constants.O_DIRECTORY),
      // Something new may have taken its place, and what is deleted has no path.
      realpath(held).catch(() => realpath(place)),
    ]);
    if (!isInside(root, location)) throw refusalOfLink(rootPath, place);
    return work(held);
  };
  return inHeldFolder(place, workInside, flags);
}

/** The author reads where it happened. */
function withUsualPath(error: NodeJS.ErrnoException, held: string, folder: string): Error {
  const named = error as unknown as Record<string, string | undefined>;
  const heldPath = new RegExp(`${held}(?!\\d)`, "g");
  for (const name of ["message", "path", "dest"]) named[name] &&= named[name].replace(heldPath, () => folder);
  return error;
}
