import path from "node:path";
import { flushFolder } from "../files/flush";
import { listFolder } from "../files/list-folder";
import { moveInside } from "../files/move-inside";
import { pathExists } from "../files/path-exists";
import { finishInterruptedReplacements } from "../files/replace-files-together";
import { INDEX_EXTENSION, PROJECT_FILENAME, readStoredState } from "./project-index";

/**
 * Renames a project's index back to its default name if the author has renamed it. Otherwise the next save would
 * create a second index, because saves, backups and other editors only use the default name. Returns the index's
 * path, which is unchanged if the disk is write-protected.
 *
 * Callers must have the project lock.
 */
export async function restoreIndexName(rootPath: string, projectId?: string): Promise<string> {
  const usualPath = path.join(rootPath, PROJECT_FILENAME);
  if (await pathExists(usualPath)) return usualPath;
  // If an interrupted save removed the index, this restores it.
  await finishInterruptedReplacements(rootPath);
  const foundPath = await findIndex(rootPath, projectId);
  if (foundPath === usualPath) return usualPath;
  try {
    await moveInside(rootPath, foundPath, usualPath);
    await flushFolder(rootPath);
    return usualPath;
  } catch (error) {
    console.warn("The project's index could not be renamed to its default name.", error);
    return foundPath;
  }
}

/** Returns the index to open. The chosen file may be a renamed index or an outdated copy. */
export async function indexToOpen(chosenPath: string): Promise<string> {
  const rootPath = path.dirname(chosenPath);
  const chosen = await readStoredState(chosenPath);
  const isDamaged = !chosen && (await pathExists(chosenPath));
  // The damaged index is opened anyway, so that the error names it.
  if (isDamaged && !(await pathExists(path.join(rootPath, PROJECT_FILENAME)))) return chosenPath;
  return restoreIndexName(rootPath, chosen?.id);
}

/**
 * Returns the index with the default name. If there is none, returns the one that was saved last; with `projectId`,
 * only that project's indexes count.
 */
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
