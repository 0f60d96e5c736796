import { lstat, open, readdir } from "node:fs/promises";
import path from "node:path";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { fewAtATime } from "./few-at-a-time";

/**
 * Waits until a file's content is on the disk (fsync). Written data is only in memory at first, and a power cut can
 * lose it long after the write has succeeded.
 */
export async function flushFile(filePath: string): Promise<void> {
  // Windows only flushes files that are open for writing.
  const file = await retryWhileHeld(() => open(filePath, process.platform === "win32" ? "r+" : "r"));
  await file.sync().finally(() => file.close());
}

/** Waits until a folder's file names are on the disk: without its name, a new file is lost. */
export async function flushFolder(folderPath: string): Promise<void> {
  try {
    const folder = await open(folderPath, "r");
    await folder.sync().finally(() => folder.close());
  } catch {
    // Windows and some network drives can't flush folders.
  }
}

/**
 * Flushes new files, and folders with everything in them, in parallel. That takes little longer than flushing one
 * file, because the file system writes its journal once for many.
 */
export async function flushTogether(places: readonly string[]): Promise<void> {
  await fewAtATime((await Promise.all(places.map(flushesOf))).flat());
}

async function flushesOf(place: string): Promise<(() => Promise<void>)[]> {
  const entry = await lstat(place);
  if (entry.isFile()) return [() => flushFile(place)];
  if (!entry.isDirectory()) return [];
  const inside = (await retryWhileHeld(() => readdir(place))).map((name) =>
    flushesOf(path.join(place, name)),
  );
  return [...(await Promise.all(inside)).flat(), () => flushFolder(place)];
}
