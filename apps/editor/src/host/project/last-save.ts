import { stat } from "node:fs/promises";
import path from "node:path";
import { z } from "zod";
import { readJson } from "../files/read-json";
import { PROJECT_FILENAME, type StoredState } from "./project-index";

/**
 * What a save leaves in the project's folder, and not in its index: people who share a project would get another index
 * with each save, and have to join them all.
 */
export const LAST_SAVE_FILE = ".halvane/last-save.json";

const LastSaveSchema = z.object({
  /** Of the project. */
  id: z.string(),
  savedAt: z.string(),
  /** The time in the index then; with another one, somebody else's index has come since. */
  indexTime: z.string(),
  /** Files of maps that are no longer in the project. */
  deletedMaps: z.array(z.string()),
  /** Those that nobody else has changed, each as it was then: one that could not be removed goes with the next save. */
  removedMaps: z.record(z.string(), z.string()).default({}),
});
export type LastSave = z.infer<typeof LastSaveSchema>;

export async function readLastSave(rootPath: string): Promise<LastSave | undefined> {
  const stored = await readJson(path.join(rootPath, LAST_SAVE_FILE)).catch(() => undefined);
  return LastSaveSchema.safeParse(stored).data;
}

/** The state of a project as its index tells it, with the time of the last save in this folder. */
export function withSaveTime<State extends StoredState>(state: State, lastSave: LastSave | undefined): State {
  const isOfIndex = lastSave?.id === state.id && lastSave.indexTime === state.modifiedAt;
  return isOfIndex ? { ...state, modifiedAt: lastSave.savedAt } : state;
}

export async function lastSavedAtMs(rootPath: string): Promise<number> {
  const times = [PROJECT_FILENAME, LAST_SAVE_FILE].map(async (file) => {
    const found = await stat(path.join(rootPath, file)).catch(() => undefined);
    return found?.mtimeMs ?? 0;
  });
  return Math.max(...(await Promise.all(times)));
}
