import { randomUUID } from "node:crypto";
import { constants } from "node:fs";
import { copyFile, link, lstat, mkdir, open, readdir, rm, stat } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { z } from "zod";
import { atomicWriteJson, isTemporaryName, writeDurably } from "./atomic-write";
import { ensureInside, liesInside } from "./contained-path";
import { jsonText } from "./json-text";
import { pathExists } from "./path-exists";
import { readJson } from "./read-json";
import { renamePatiently } from "./rename-patiently";

/**
 * Replaces many files as one step, and adds whole folders in the same step: after a crash, a full disk or a
 * locked file the project holds either everything old or everything new.
 *
 * A journal names the entries. Its extension tells how far the work had come, so that a change of state is
 * one rename, which also works on a full disk:
 * - "writing": the new contents are being written beside their targets, which are still untouched;
 * - "replacing": everything new is safely on the disk and moves into place;
 * - "restoring": an entry could not be replaced, and the old contents move back.
 */
type JournalState = "writing" | "replacing" | "restoring";

const JOURNAL_FOLDER = ".halvane/saves";
const JOURNAL_NAME = /^([0-9a-f-]{36})\.(writing|replacing|restoring)$/;
const ABANDONED_AFTER_MS = 10 * 60 * 1000;

const PlannedEntrySchema = z.object({ path: z.string().min(1), replaces: z.boolean() });
type PlannedEntry = z.infer<typeof PlannedEntrySchema>;
const JournalSchema = z.object({
  computer: z.string(),
  processId: z.number().int(),
  entries: z.array(PlannedEntrySchema),
});
type Journal = z.infer<typeof JournalSchema>;

export interface NewEntry {
  /** Relative to the project folder. */
  path: string;
  /** Makes the file or folder at a temporary place. */
  write(temporaryPath: string): Promise<void>;
}

interface Replacement {
  rootPath: string;
  id: string;
  entries: PlannedEntry[];
}

export function newJsonFile(relativePath: string, value: unknown): NewEntry {
  return {
    path: relativePath,
    write: (temporaryPath) => writeDurably(temporaryPath, jsonText(value)),
  };
}

/** The last entry is moved into place last. */
export async function replaceFilesTogether(rootPath: string, newEntries: readonly NewEntry[]): Promise<void> {
  const entries = await Promise.all(newEntries.map((entry) => planEntry(rootPath, entry.path)));
  const work: Replacement = { rootPath, id: randomUUID(), entries };
  const journal: Journal = { computer: hostname(), processId: process.pid, entries };
  await atomicWriteJson(journalPath(work, "writing"), journal);
  try {
    await settleAll(newEntries.map((entry) => entry.write(newPath(work, entry.path))));
    await settleAll(entries.filter((entry) => entry.replaces).map((entry) => keepOldContent(work, entry)));
    await syncFolders(work);
    await renamePatiently(journalPath(work, "writing"), journalPath(work, "replacing"));
  } catch (error) {
    await removeLeftovers(work, "writing").catch(reportLeftovers);
    throw error;
  }
  await moveIntoPlace(work);
}

/** Brings replacements to an end that a crash interrupted. */
export async function finishInterruptedReplacements(rootPath: string): Promise<void> {
  const folder = path.join(rootPath, JOURNAL_FOLDER);
  const names = (await pathExists(folder)) ? await readdir(folder) : [];
  for (const name of names) {
    const [, id, state] = JOURNAL_NAME.exec(name) ?? [];
    if (id === undefined) {
      await removeUnfinishedJournal(path.join(folder, name)).catch(reportLeftovers);
      continue;
    }
    if (state === "writing") {
      await removeIfAbandoned(rootPath, id).catch(reportLeftovers);
      continue;
    }
    const { entries } = await readJournal(path.join(folder, name));
    const work = { rootPath, id, entries };
    if (state === "replacing") await moveIntoPlace(work);
    else await restoreOldContents(work);
  }
}

async function removeUnfinishedJournal(filePath: string): Promise<void> {
  if (isTemporaryName(filePath) && (await isOld(filePath))) await rm(filePath, { force: true });
}

/** Another running editor may still be writing. */
async function removeIfAbandoned(rootPath: string, id: string): Promise<void> {
  const journalFile = path.join(rootPath, JOURNAL_FOLDER, `${id}.writing`);
  const { computer, processId, entries } = await readJournal(journalFile);
  const hasEnded = computer === hostname() && !isRunning(processId);
  if (hasEnded || (await isOld(journalFile))) await removeLeftovers({ rootPath, id, entries }, "writing");
}

async function isOld(filePath: string): Promise<boolean> {
  return Date.now() - (await stat(filePath)).mtimeMs > ABANDONED_AFTER_MS;
}

function isRunning(processId: number): boolean {
  try {
    // Signal 0 only asks whether the process is there.
    return process.kill(processId, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}

async function readJournal(filePath: string): Promise<Journal> {
  return JournalSchema.parse(await readJson(filePath));
}

async function planEntry(rootPath: string, relativePath: string): Promise<PlannedEntry> {
  const target = ensureInside(rootPath, path.join(rootPath, relativePath));
  await mkdir(path.dirname(target), { recursive: true });
  const existing = await lstat(target).catch(() => undefined);
  if (existing?.isDirectory()) {
    throw new HalvError(
      "INVALID_PROJECT",
      `Could not write ${relativePath}: a folder of that name is in the way.`,
      "Move that folder out of the project and save again.",
    );
  }
  return { path: relativePath, replaces: existing !== undefined };
}

async function moveIntoPlace(work: Replacement): Promise<void> {
  const move = (entry: PlannedEntry) =>
    moveUnlessMoved(newPath(work, entry.path), targetPath(work, entry.path));
  try {
    await settleAll(work.entries.slice(0, -1).map(move));
    await settleAll(work.entries.slice(-1).map(move));
    await syncFolders(work);
  } catch (error) {
    await renamePatiently(journalPath(work, "replacing"), journalPath(work, "restoring"));
    await restoreOldContents(work);
    throw error;
  }
  // Everything new is in place. Leftovers that are held by another program go with the next save.
  await removeLeftovers(work, "replacing").catch(reportLeftovers);
}

async function restoreOldContents(work: Replacement): Promise<void> {
  await settleAll(
    work.entries.map(async (entry) => {
      // What still waits beside its target has not replaced anything, and the target may be locked.
      if (await pathExists(newPath(work, entry.path))) return;
      const target = targetPath(work, entry.path);
      if (entry.replaces) await moveUnlessMoved(oldPath(work, entry.path), target);
      // Links may lead out of the project, and a journal that came with a foreign project could name anything.
      else if (await liesInside(work.rootPath, path.dirname(target))) {
        await rm(target, { recursive: true, force: true });
      }
    }),
  );
  await syncFolders(work);
  await removeLeftovers(work, "restoring");
}

async function removeLeftovers(work: Replacement, state: JournalState): Promise<void> {
  const remove = (leftover: string) => rm(leftover, { recursive: true, force: true });
  // The old contents first: a restoration that is interrupted here takes what lacks a new one for replaced.
  await settleAll(work.entries.map((entry) => remove(oldPath(work, entry.path))));
  await settleAll(work.entries.map((entry) => remove(newPath(work, entry.path))));
  await remove(journalPath(work, state));
}

function reportLeftovers(error: unknown): void {
  console.warn("Temporary files of a save could not be removed yet.", error);
}

async function keepOldContent(work: Replacement, entry: PlannedEntry): Promise<void> {
  const target = targetPath(work, entry.path);
  const kept = oldPath(work, entry.path);
  // Some file systems have no hard links.
  await link(target, kept).catch(() => copyFile(target, kept, constants.COPYFILE_FICLONE));
}

/** After a power cut, renames that were not flushed may be undone one by one. */
async function syncFolders(work: Replacement): Promise<void> {
  const targets = work.entries.map((entry) => targetPath(work, entry.path));
  const folders = new Set([...targets, journalPath(work, "replacing")].map((file) => path.dirname(file)));
  await Promise.all([...folders].map(syncFolder));
}

async function syncFolder(folderPath: string): Promise<void> {
  try {
    const folder = await open(folderPath, "r");
    await folder.sync().finally(() => folder.close());
  } catch {
    // Windows and some network disks have no way to flush a folder.
  }
}

/** Waits for every step, also when one fails, so that nothing is still moving when the caller reacts. */
async function settleAll(steps: Promise<unknown>[]): Promise<void> {
  const results = await Promise.allSettled(steps);
  const failed = results.find((result) => result.status === "rejected");
  if (failed) throw failed.reason;
}

/** A missing source was moved before an interruption. */
async function moveUnlessMoved(source: string, target: string): Promise<void> {
  try {
    await renamePatiently(source, target);
  } catch (error) {
    // The folder of the target may be what is missing.
    if ((error as NodeJS.ErrnoException).code !== "ENOENT" || (await pathExists(source))) throw error;
  }
}

function journalPath(work: Replacement, state: JournalState): string {
  return path.join(work.rootPath, JOURNAL_FOLDER, `${work.id}.${state}`);
}

function targetPath(work: Replacement, relativePath: string): string {
  return ensureInside(work.rootPath, path.join(work.rootPath, relativePath));
}

function newPath(work: Replacement, relativePath: string): string {
  return `${targetPath(work, relativePath)}.${work.id}.tmp`;
}

function oldPath(work: Replacement, relativePath: string): string {
  return `${targetPath(work, relativePath)}.${work.id}.old`;
}
