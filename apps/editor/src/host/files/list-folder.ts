import { lstat, readdir } from "node:fs/promises";
import path from "node:path";

export interface FolderEntry {
  name: string;
  kind: "file" | "folder" | "link" | "other";
}

/**
 * What lies in a folder. On Windows all that OneDrive keeps in step looks like a link at first, and Documents and Desktop
 * lie there on most computers: only a closer look tells what it is.
 */
export async function listFolder(folderPath: string): Promise<FolderEntry[]> {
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

type Kinds = Record<"isFile" | "isDirectory" | "isSymbolicLink", () => boolean>;

function kindOf(entry: Kinds): FolderEntry["kind"] {
  if (entry.isFile()) return "file";
  if (entry.isDirectory()) return "folder";
  return entry.isSymbolicLink() ? "link" : "other";
}
