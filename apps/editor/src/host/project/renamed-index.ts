import { rename } from "node:fs/promises";
import path from "node:path";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { flushFolder } from "../files/flush";
import { listFolder } from "../files/list-folder";
import { pathExists } from "../files/path-exists";
import { finishInterruptedReplacements } from "../files/replace-files-together";
import { INDEX_EXTENSION, PROJECT_FILENAME, readStoredState } from "./project-index";

/**
 * Gives a project's index its usual name back, in case the author has renamed it. Saves, backups and other editors know
 * it by that name alone, and two indexes beside each other would soon tell of different states. Answers where it lies,
 * which on a write-protected disk is where it was.
 *
 * Whoever calls must be alone in the project.
 */
export async function restoreIndexName(rootPath: string, projectId?: string): Promise<string> {
  const usualPath = path.join(rootPath, PROJECT_FILENAME);
  if (await pathExists(usualPath)) return usualPath;
  // An interrupted save may be what took it away.
  await finishInterruptedReplacements(rootPath);
  const foundPath = await findIndex(rootPath, projectId);
  if (foundPath === usualPath) return usualPath;
  try {
    await retryWhileHeld(() => rename(foundPath, usualPath));
    await flushFolder(rootPath);
    return usualPath;
  } catch (error) {
    console.warn("The project's index could not get its usual name.", error);
    return foundPath;
  }
}

/** The index to open when the author has chosen one, which may meanwhile have another name or an older state. */
export async function indexToOpen(chosenPath: string): Promise<string> {
  const rootPath = path.dirname(chosenPath);
  const chosen = await readStoredState(chosenPath);
  const isDamaged = !chosen && (await pathExists(chosenPath));
  // The author is told what is wrong with it.
  if (isDamaged && !(await pathExists(path.join(rootPath, PROJECT_FILENAME)))) return chosenPath;
  return restoreIndexName(rootPath, chosen?.id);
}

/** The index with the usual name, else the one saved last, of the project if that is known. */
export async function findIndex(rootPath: string, projectId?: string): Promise<string> {
  const usualPath = path.join(rootPath, PROJECT_FILENAME);
  if (await pathExists(usualPath)) return usualPath;
  const entries = await listFolder(rootPath).catch(() => []);
  const indexes = entries
    .filter(({ name, kind }) => kind === "file" && path.extname(name).toLowerCase() === INDEX_EXTENSION)
    .map(async ({ name }) => {
      const indexPath = path.join(rootPath, name);
      return { indexPath, state: await readStoredState(indexPath) };
    });
  const [newest] = (await Promise.all(indexes))
    .filter(({ state }) => state && (projectId === undefined || state.id === projectId))
    .sort((one, other) => (one.state!.modifiedAt < other.state!.modifiedAt ? 1 : -1));
  return newest?.indexPath ?? usualPath;
}
