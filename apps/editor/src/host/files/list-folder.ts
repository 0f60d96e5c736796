import type { Dirent, Stats } from "node:fs";
import { lstat, readdir } from "node:fs/promises";
import path from "node:path";

/**
 * What lies in a folder. On Windows all that OneDrive keeps in step looks like a link at first, and Documents and Desktop
 * lie there on most computers: only a closer look tells what it is.
 */
export async function listFolder(folderPath: string) {
  const entries = await readdir(folderPath, { withFileTypes: true });
  return Promise.all(
    entries.map(async (entry) => {
      const { name } = entry;
      const found = entry.isSymbolicLink()
        ? await lstat(path.join(folderPath, name)).catch(() => entry)
        : entry;
      return { name, kind: kindOf(found) };
    }),
  );
}

function kindOf(entry: Dirent | Stats) {
  if (entry.isFile()) return "file";
  if (entry.isDirectory()) return "folder";
  return entry.isSymbolicLink() ? "link" : "other";
}
