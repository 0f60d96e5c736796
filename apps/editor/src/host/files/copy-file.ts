import { constants } from "node:fs";
import { copyFile, mkdir } from "node:fs/promises";
import path from "node:path";

/** Copies a file, making its folder; the file system clones the content where it can. */
export async function copyIntoPlace(sourcePath: string, targetPath: string): Promise<void> {
  await mkdir(path.dirname(targetPath), { recursive: true });
  await copyFile(sourcePath, targetPath, constants.COPYFILE_FICLONE);
}

/** Like `copyIntoPlace`, but fails when the target exists. */
export async function copyAsNewFile(sourcePath: string, targetPath: string): Promise<void> {
  await mkdir(path.dirname(targetPath), { recursive: true });
  await copyFile(sourcePath, targetPath, constants.COPYFILE_FICLONE | constants.COPYFILE_EXCL);
}
