import { constants, existsSync } from "node:fs";
import { open, readlink, realpath } from "node:fs/promises";
import path from "node:path";
import { isInside, refusalOfLink } from "./contained-path";

/** On Linux, an open folder can be reached under this path even after something else has replaced it. */
const OPEN_FILES = "/proc/self/fd";
/** Opens a folder only as a path, which needs no permission to list it. Node has no name for this flag. */
const O_PATH = 0o10000000;
export const CAN_HOLD_FOLDERS = process.platform === "linux" && existsSync(OPEN_FILES);

/**
 * Runs work with a path to an open folder. This path leads to the same folder until the work ends, even if another
 * user of a shared project replaces the folder with a symlink to this user's files. Only Linux has such paths; on
 * other systems, the work gets the normal path.
 */
export async function inHeldFolder<Result>(
  folder: string,
  work: (held: string) => Promise<Result>,
  flags = constants.O_DIRECTORY | constants.O_NOFOLLOW,
): Promise<Result> {
  if (!CAN_HOLD_FOLDERS) return work(folder);
  const handle = await open(folder, flags & constants.O_DIRECTORY ? flags | O_PATH : flags);
  const held = path.join(OPEN_FILES, String(handle.fd));
  try {
    return await work(held);
  } catch (error) {
    throw withUsualPath(error as NodeJS.ErrnoException, held, folder);
  } finally {
    await handle.close();
  }
}

/** Returns the normal path of a held folder. */
export const usualPathOf = async (folder: string): Promise<string> =>
  folder.startsWith(OPEN_FILES) ? realpath(folder) : folder;

type Work<Result> = (held: string) => Promise<Result>;

/**
 * Works like `inHeldFolder` for a folder of a project, which may be a symlink within the project. Symlinks that lead
 * outside are rejected first, so that the error names them.
 */
export const inProjectFolder = <Result>(rootPath: string, folder: string, work: Work<Result>) =>
  inProject(rootPath, folder, work, constants.O_DIRECTORY);

/**
 * Works like `inHeldFolder` for a file that is copied: another user could replace the file with a symlink to a private
 * one.
 */
export const withProjectFile = <Result>(rootPath: string, file: string, work: Work<Result>) =>
  inProject(rootPath, file, work, constants.O_NONBLOCK);

async function inProject<Result>(rootPath: string, place: string, work: Work<Result>, flags: number) {
  if (!CAN_HOLD_FOLDERS) return work(place);
  const workInside = async (held: string) => {
    const [root, location] = await Promise.all([
      // The root is opened, too: on disks that ignore case, only then do both paths have the same spelling.
      // `realpath` would fail while a folder above is being renamed, and after the disk was unmounted.
      inHeldFolder(rootPath, (heldRoot) => readlink(heldRoot), constants.O_DIRECTORY),
      readlink(held),
    ]);
    if (!isInside(root, location)) throw refusalOfLink(rootPath, place);
    return work(held);
  };
  return inHeldFolder(place, workInside, flags);
}

/** Puts the normal path into an error, so that the author can read where it happened. */
function withUsualPath(error: NodeJS.ErrnoException, held: string, folder: string): Error {
  const named = error as unknown as Record<string, string | undefined>;
  const heldPath = new RegExp(`${held}(?!\\d)`, "g");
  for (const name of ["message", "path", "dest"]) named[name] &&= named[name].replace(heldPath, () => folder);
  if (error.cause instanceof Error) withUsualPath(error.cause, held, folder);
  return error;
}
