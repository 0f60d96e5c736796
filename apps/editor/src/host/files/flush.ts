import { lstat, open, readdir } from "node:fs/promises";
import path from "node:path";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { fewAtATime } from "./few-at-a-time";

/**
 * Waits until the file's content is on the disk. What was written lies only in memory at first; a power cut takes it away,
 * long after the program was told that it is written.
 */
export async function flushFile(filePath: string): Promise<void> {
  // Windows flushes only what is open for writing.
  const file = await retryWhileHeld(() => open(filePath, process.platform === "win32" ? "r+" : "r"));
  await file.sync().finally(() => file.close());
}

/** Waits until the names in the folder are on the disk: new files are lost without theirs. */
export async function flushFolder(folderPath: string): Promise<void> {
  try {
    const folder = await open(folderPath, "r");
    await folder.sync().finally(() => folder.close());
  } catch {
    // Windows and some network disks have no way to flush a folder.
  }
}

/**
 * Flushes new files, and folders with everything in them. Together they take little longer than one: the file
 * system writes its journal once for many.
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
