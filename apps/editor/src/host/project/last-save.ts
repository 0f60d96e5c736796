import { stat } from "node:fs/promises";
import path from "node:path";
import { z } from "zod";
import { readJson } from "../files/read-json";
import { PROJECT_FILENAME, readStoredState, type StoredState } from "./project-index";

/**
 * Notes about the last save in this folder. They aren't in `project.halv`, because people who share the project would
 * then have to merge it after every save.
 */
export const LAST_SAVE_FILE = ".halvane/last-save.json";

const LastSaveSchema = z.object({
  id: z.string(),
  savedAt: z.string(),
  /**
   * The time in the index after this save. If the index has a different time now, someone else has saved the project.
   */
  indexTime: z.string(),
  /** Files of maps that are no longer in the project. */
  deletedMaps: z.array(z.string()),
  /**
   * The files of deleted maps that nobody else has changed, with their file identities. If a file could not be
   * removed, the next save removes it.
   */
  removedMaps: z.record(z.string(), z.string()).default({}),
  /**
   * The hashes of recovery copies whose changes are in this save, so that they aren't offered again. If the author
   * restores them on another computer and copies the project back over its old folder, the old copies are still there.
   */
  restoredCopies: z.array(z.string()).default([]),
});
export type LastSave = z.infer<typeof LastSaveSchema>;

export async function readLastSave(rootPath: string): Promise<LastSave | undefined> {
  const stored = await readJson(path.join(rootPath, LAST_SAVE_FILE)).catch(() => undefined);
  return LastSaveSchema.safeParse(stored).data;
}

/** Whether the notes belong to this state of the index. After `git checkout`, they can belong to a later one. */
const isOf = (state: StoredState | undefined, lastSave: LastSave | undefined): lastSave is LastSave =>
  lastSave !== undefined && lastSave.id === state?.id && lastSave.indexTime === state.modifiedAt;

/** Returns a project's state from its index, with the time of the last save in this folder. */
export function withSaveTime<State extends StoredState>(state: State, lastSave: LastSave | undefined): State {
  return isOf(state, lastSave) ? { ...state, modifiedAt: lastSave.savedAt } : state;
}

/** Returns the hashes of the recovery copies whose changes are in this state of the project. */
export function restoredCopiesIn(
  state: StoredState | undefined,
  lastSave: LastSave | undefined,
): readonly string[] {
  return isOf(state, lastSave) ? lastSave.restoredCopies : [];
}

export async function readRestoredCopies(rootPath: string): Promise<readonly string[]> {
  return restoredCopiesIn(
    await readStoredState(path.join(rootPath, PROJECT_FILENAME)),
    await readLastSave(rootPath),
  );
}

export async function lastSavedAtMs(rootPath: string): Promise<number> {
  const times = [PROJECT_FILENAME, LAST_SAVE_FILE].map(async (file) => {
    const found = await stat(path.join(rootPath, file)).catch(() => undefined);
    return found?.mtimeMs ?? 0;
  });
  return Math.max(...(await Promise.all(times)));
}
