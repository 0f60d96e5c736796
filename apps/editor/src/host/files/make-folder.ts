import { mkdir } from "node:fs/promises";
import path from "node:path";
import { flushFolder } from "./flush";
import { pathExists } from "./path-exists";

/**
 * Makes a folder with its missing parents. Node's own way reports a full or write-protected disk as a missing
 * file, and leaves the new names to the next power cut.
 */
export async function makeFolder(folderPath: string): Promise<void> {
  if (await pathExists(folderPath)) return;
  const parent = path.dirname(folderPath);
  if (parent !== folderPath) await makeFolder(parent);
  await mkdir(folderPath).catch((error: NodeJS.ErrnoException) => {
    // Another request may have made it meanwhile.
    if (error.code !== "EEXIST") throw error;
  });
  await flushFolder(parent);
}
