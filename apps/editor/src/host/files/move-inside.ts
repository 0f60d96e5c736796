import { rename } from "node:fs/promises";
import path from "node:path";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { inProjectFolder } from "./held-folder";

/**
 * Moves a file or folder within the project. Symlinks that replace a parent folder during the move aren't followed.
 */
export function moveInside(rootPath: string, from: string, to: string): Promise<void> {
  return inProjectFolder(rootPath, path.dirname(from), (source) =>
    inProjectFolder(rootPath, path.dirname(to), (target) =>
      retryWhileHeld(() =>
        rename(path.join(source, path.basename(from)), path.join(target, path.basename(to))),
      ),
    ),
  );
}
