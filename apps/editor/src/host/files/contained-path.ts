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
