import { constants } from "node:fs";
import { chmod, copyFile, open, stat } from "node:fs/promises";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { replaceAtomically } from "./atomic-write";

export const OWNER_MAY_WRITE = 0o200;

/**
 * Copies a file, and creates the target folder if it is missing. An existing file is replaced atomically: overwriting
 * it in place would leave half a file after a crash or on a full disk.
 */
export async function copyIntoPlace(sourcePath: string, targetPath: string): Promise<void> {
  await replaceAtomically(targetPath, (temporaryPath) => copyWritable(sourcePath, temporaryPath));
}

/**
 * Copies a file to a free path and makes the copy writable, because originals from the editor or from a disc may be
 * read-only. Flush the copy before you move it into place.
 */
export async function copyWritable(
  sourcePath: string,
  newPath: string,
  longestWaitMs?: number,
): Promise<void> {
  // Clones the content if the file system can (copy-on-write).
  const copy = () => copyFile(sourcePath, newPath, constants.COPYFILE_FICLONE | constants.COPYFILE_EXCL);
  await retryWhileHeld(copy, longestWaitMs).catch(async (error) => {
    // The copy's error names both files. If the source can't be read, opening it throws an error that only names the
    // source.
    await (await open(sourcePath)).close();
    throw error;
  });
  await makeWritable(newPath);
}

export async function makeWritable(filePath: string): Promise<void> {
  const { mode } = await stat(filePath);
  if ((mode & OWNER_MAY_WRITE) === 0) await chmod(filePath, mode | OWNER_MAY_WRITE);
}
