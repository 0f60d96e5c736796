import { lstat, readdir, rm, rmdir, unlink } from "node:fs/promises";
import path from "node:path";
import { findEscapingSymlink } from "./contained-path";
import { CAN_HOLD_FOLDERS, inHeldFolder, inProjectFolder } from "./held-folder";

/**
 * Deletes a file or folder of a project, but never the target of a symlink, because anyone may have created the
 * symlink.
 */
export async function removeInside(rootPath: string, place: string): Promise<void> {
  const folder = path.dirname(place);
  if (await findEscapingSymlink(rootPath, folder)) return;
  await inProjectFolder(rootPath, folder, (held) => removeTree(path.join(held, path.basename(place)))).catch(
    unlessGone,
  );
}

/**
 * Deletes a file, or a folder with everything in it. Node's recursive `rm` would follow symlinks that another user
 * creates during the deletion.
 */
export async function removeTree(place: string): Promise<void> {
  if (!CAN_HOLD_FOLDERS) return rm(place, { recursive: true, force: true, maxRetries: 5 });
  const found = await lstat(place).catch(unlessGone);
  if (!found?.isDirectory()) return unlink(place).catch(unlessGone);
  await inHeldFolder(place, async (held) => {
    for (const name of await readdir(held)) await removeTree(path.join(held, name));
  });
  await rmdir(place);
}

function unlessGone(error: NodeJS.ErrnoException): undefined {
  if (error.code !== "ENOENT") throw error;
}
