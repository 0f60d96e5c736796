import { constants } from "node:fs";
import { copyFile, link, mkdir, readdir, realpath, stat, symlink } from "node:fs/promises";
import path from "node:path";
import { isTemporaryName } from "./atomic-write";

/**
 * Copies a folder of the project with everything in it, independent of the original.
 *
 * Files that `isAboutToBeReplaced` names are shared instead of copied. That is safe only when the caller
 * puts other files in their place, or deletes the copy: nobody may write into a shared file.
 */
export async function copyFolder(
  source: string,
  target: string,
  isAboutToBeReplaced: (filePath: string) => boolean,
): Promise<void> {
  await mkdir(target, { recursive: true });
  const entries = await readdir(source, { withFileTypes: true });
  await Promise.all(
    entries.map(async (entry) => {
      const from = path.join(source, entry.name);
      const to = path.join(target, entry.name);
      if (isTemporaryName(entry.name)) return;
      if (entry.isDirectory()) await copyFolder(from, to, isAboutToBeReplaced);
      else if (entry.isSymbolicLink()) await copyLinked(from, to);
      else if (entry.isFile()) await copyOrShare(from, to, isAboutToBeReplaced(from));
    }),
  );
}

async function copyOrShare(source: string, target: string, share: boolean): Promise<void> {
  // Some file systems have no hard links.
  const isShared =
    share &&
    (await link(source, target).then(
      () => true,
      () => false,
    ));
  if (!isShared) await ignoreVanished(copyFile(source, target, constants.COPYFILE_FICLONE));
}

/** A linked file is copied like any other. A linked folder may lead anywhere and hold anything, so it stays a link. */
async function copyLinked(source: string, target: string): Promise<void> {
  const found = await stat(source).catch(() => undefined);
  if (found?.isFile()) await copyOrShare(source, target, false);
  // Only junctions need no special right on Windows; other systems ignore the kind.
  else if (found?.isDirectory()) await symlink(await realpath(source), target, "junction");
}

/** Other programs keep short-lived files beside the ones that they edit. */
async function ignoreVanished(copying: Promise<void>): Promise<void> {
  await copying.catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "ENOENT") throw error;
  });
}
