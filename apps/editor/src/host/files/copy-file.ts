import { constants } from "node:fs";
import { chmod, copyFile, open, stat } from "node:fs/promises";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { replaceAtomically } from "./atomic-write";

export const OWNER_MAY_WRITE = 0o200;

/**
 * Copies a file, making its folder and replacing what is there. The old file is never written into: a crash
 * or a full disk would leave a part of it.
 */
export async function copyIntoPlace(sourcePath: string, targetPath: string): Promise<void> {
  await replaceAtomically(targetPath, (temporaryPath) => copyWritable(sourcePath, temporaryPath));
}

/**
 * Copies to a free path; whoever moves the copy into place flushes it first. What ships with the editor, or
 * comes from a disc, may be read-only; authors want to paint over it.
 */
export async function copyWritable(
  sourcePath: string,
  newPath: string,
  longestWaitMs?: number,
): Promise<void> {
  // The file system clones the content where it can.
  const copy = () => copyFile(sourcePath, newPath, constants.COPYFILE_FICLONE | constants.COPYFILE_EXCL);
  await retryWhileHeld(copy, longestWaitMs).catch(async (error) => {
    // The error names both files. If the source can't be read, this one names it alone.
    await (await open(sourcePath)).close();
    throw error;
  });
  await makeWritable(newPath);
}

export async function makeWritable(filePath: string): Promise<void> {
  const { mode } = await stat(filePath);
  if ((mode & OWNER_MAY_WRITE) === 0) await chmod(filePath, mode | OWNER_MAY_WRITE);
}
