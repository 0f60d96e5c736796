import { realpath } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";

/** Answers the candidate as an absolute path, or refuses one that leaves the root folder. */
export function ensureInside(rootPath: string, candidatePath: string): string {
  const root = path.resolve(rootPath);
  const candidate = path.resolve(candidatePath);
  const relative = path.relative(root, candidate);
  const leaves = relative.startsWith("..") || path.join(root, relative) !== candidate;
  if (leaves) {
    throw new HalvError(
      "PERMISSION_DENIED",
      "The requested file is outside the open project.",
      "Choose a file inside the project folder.",
    );
  }
  return candidate;
}

/** Follows links, which `ensureInside` does not; a folder lies inside itself. */
export async function liesInside(folderPath: string, candidatePath: string): Promise<boolean> {
  const [folder, candidate] = await Promise.all([realLocation(folderPath), realLocation(candidatePath)]);
  const relative = path.relative(folder, candidate);
  return relative.split(path.sep)[0] !== ".." && !path.isAbsolute(relative);
}

function realLocation(filePath: string): Promise<string> {
  return realpath(filePath).catch(() => path.resolve(filePath));
}
