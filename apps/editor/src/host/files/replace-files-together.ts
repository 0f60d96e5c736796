import { randomUUID } from "node:crypto";
import { constants } from "node:fs";
import { copyFile, link, lstat, mkdir, readdir, rename, rm, stat } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { z } from "zod";
import { atomicWriteJson, writeDurably } from "./atomic-write";
import { ensureInside } from "./contained-path";
import { jsonText } from "./json-text";
import { pathExists } from "./path-exists";
import { readJson } from "./read-json";

/**
 * Replaces many files as one step: after a crash, a full disk or a locked file the folder holds either all
 * the old contents or all the new ones.
 *
 * A journal names the files. Its extension tells how far the work had come, so that a change of state is one
 * rename, which also works on a full disk:
 * - "writing": the new contents are being written beside their targets, which are still untouched;
 * - "replacing": everything new is safely on the disk and moves into place;
 * - "restoring": a file could not be replaced, and the old contents move back.
 */
type JournalState = "writing" | "replacing" | "restoring";

const JOURNAL_FOLDER = ".halvane/saves";
const JOURNAL_NAME = /^([0-9a-f-]{36})\.(writing|replacing|restoring)$/;
/** Younger ones may belong to another running editor. */
const ABANDONED_AFTER_MS = 10 * 60 * 1000;

const PlannedFilesSchema = z.array(z.object({ path: z.string().min(1), replaces: z.boolean() }));
type PlannedFile = z.infer<typeof PlannedFilesSchema>[number];

export interface NewFile {
  /** Relative to the root folder. */
  path: string;
  content: unknown;
}

interface Replacement {
  rootPath: string;
  id: string;
  files: PlannedFile[];
}

/** The last file is moved into place last. */
export async function replaceFilesTogether(rootPath: string, newFiles: readonly NewFile[]): Promise<void> {
  const files = await Promise.all(newFiles.map((file) => planFile(rootPath, file.path)));
  const work: Replacement = { rootPath, id: randomUUID(), files };
  await atomicWriteJson(journalPath(work, "writing"), files);
  try {
    await settleAll(newFiles.map((file) => writeDurably(newPath(work, file.path), jsonText(file.content))));
    await settleAll(files.filter((file) => file.replaces).map((file) => keepOldContent(work, file)));
    await rename(journalPath(work, "writing"), journalPath(work, "replacing"));
  } catch (error) {
    await removeLeftovers(work, "writing");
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
    if (id === undefined) continue;
    const journal = path.join(folder, name);
    if (state === "writing" && Date.now() - (await stat(journal)).mtimeMs < ABANDONED_AFTER_MS) continue;
    const work = { rootPath, id, files: PlannedFilesSchema.parse(await readJson(journal)) };
    if (state === "replacing") await moveIntoPlace(work);
    else if (state === "restoring") await restoreOldContents(work);
    else await removeLeftovers(work, "writing");
  }
}

async function planFile(rootPath: string, relativePath: string): Promise<PlannedFile> {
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
  const move = (file: PlannedFile) =>
    // A missing source was moved before the interruption.
    ignoreMissing(rename(newPath(work, file.path), targetPath(work, file.path)));
  try {
    await settleAll(work.files.slice(0, -1).map(move));
    await settleAll(work.files.slice(-1).map(move));
  } catch (error) {
    await rename(journalPath(work, "replacing"), journalPath(work, "restoring"));
    await restoreOldContents(work);
    throw error;
  }
  await removeLeftovers(work, "replacing");
}

async function restoreOldContents(work: Replacement): Promise<void> {
  await settleAll(
    work.files.map(async (file) => {
      const target = targetPath(work, file.path);
      if (!file.replaces) await rm(target, { force: true });
      else if (!(await isSameFile(oldPath(work, file.path), target))) {
        await ignoreMissing(rename(oldPath(work, file.path), target));
      }
    }),
  );
  await removeLeftovers(work, "restoring");
}

async function removeLeftovers(work: Replacement, state: JournalState): Promise<void> {
  await settleAll(
    work.files.flatMap((file) => [
      rm(newPath(work, file.path), { force: true }),
      rm(oldPath(work, file.path), { force: true }),
    ]),
  );
  await rm(journalPath(work, state), { force: true });
}

async function keepOldContent(work: Replacement, file: PlannedFile): Promise<void> {
  const target = targetPath(work, file.path);
  const kept = oldPath(work, file.path);
  // Some file systems have no hard links.
  await link(target, kept).catch(() => copyFile(target, kept, constants.COPYFILE_FICLONE));
}

/** Waits for every step, also when one fails, so that nothing is still moving when the caller reacts. */
async function settleAll(steps: Promise<unknown>[]): Promise<void> {
  const results = await Promise.allSettled(steps);
  const failed = results.find((result) => result.status === "rejected");
  if (failed) throw failed.reason;
}

async function ignoreMissing(step: Promise<void>): Promise<void> {
  await step.catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "ENOENT") throw error;
  });
}

async function isSameFile(left: string, right: string): Promise<boolean> {
  const [a, b] = await Promise.all([left, right].map((file) => stat(file).catch(() => undefined)));
  return a !== undefined && b !== undefined && a.ino === b.ino && a.dev === b.dev;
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
