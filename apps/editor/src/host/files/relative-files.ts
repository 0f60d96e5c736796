import path from "node:path";
import { listFolder } from "./list-folder";

/** Returns the relative paths of all regular files in a folder and its subfolders, without symlinks. */
export async function listRelativeFiles(rootPath: string, relativeFolder = ""): Promise<string[]> {
  const entries = await listFolder(path.join(rootPath, relativeFolder));
  const found = await Promise.all(
    entries.map(async ({ name, kind }) => {
      const relativePath = path.join(relativeFolder, name);
      if (kind === "folder") return listRelativeFiles(rootPath, relativePath);
      return kind === "file" ? [relativePath] : [];
    }),
  );
  return found.flat();
}

/** Paths stored in a project use "/" on every platform. */
export function withForwardSlashes(filePath: string): string {
  return filePath.replaceAll("\\", "/");
}
