import { readdir } from "node:fs/promises";
import path from "node:path";

/** The root-relative paths of every regular file below a folder; links are left out. */
export async function listRelativeFiles(rootPath: string, relativeFolder = ""): Promise<string[]> {
  const entries = await readdir(path.join(rootPath, relativeFolder), { withFileTypes: true });
  const found = await Promise.all(
    entries.map(async (entry) => {
      const relativePath = path.join(relativeFolder, entry.name);
      if (entry.isDirectory()) return listRelativeFiles(rootPath, relativePath);
      return entry.isFile() ? [relativePath] : [];
    }),
  );
  return found.flat();
}

/** Paths stored in a project use "/" on every platform. */
export function withForwardSlashes(filePath: string): string {
  return filePath.replaceAll("\\", "/");
}
