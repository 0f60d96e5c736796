import type { Dirent, Stats } from "node:fs";
import { lstat, readdir } from "node:fs/promises";
import path from "node:path";

/**
 * Lists a folder's entries. On Windows, Node first reports files and folders as symlinks if OneDrive syncs them, so
 * symlinks are checked again. OneDrive syncs Documents and Desktop on most computers.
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
