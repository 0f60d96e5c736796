import { stat } from "node:fs/promises";

/** Returns a regular file's size. Throws for pipes, devices and the like, because reading them may never end. */
export async function regularFileSize(filePath: string): Promise<number> {
  const entry = await stat(filePath);
  if (!entry.isFile()) throw new Error(`${filePath} is not a file that can be read.`);
  return entry.size;
}
