import { lstat } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";
import { z } from "zod";
import { hashFile } from "../files/hash-file";
import { withProjectFile } from "../files/held-folder";
import { readJsonInside } from "../files/read-json";
import { succeeds } from "../files/succeeds";
import { paintedAtMs, SAVED_NAME } from "./painted-squares";

/**
 * The recovery copy's main file. Earlier versions of the editor shared one file with this name. Such a file only
 * counts if it is newer than the last save.
 */
export const COPY_NAME = "project-bundle.json";
export const SECOND_COPY_NAME = "project-bundle.second.json";
export const COPY_NAMES = [COPY_NAME, SECOND_COPY_NAME] as const;

/** Restored copies aren't deleted at once, in case the author opens an earlier state of the project. */
const A_MONTH_MS = 30 * 24 * 3_600_000;

/** Earlier versions of the editor wrote no hashes. */
const CopyHashesSchema = z.array(z.string()).catch([]);

const records = z.array(z.unknown());
/**
 * Distinguishes a project from other data without validating its records: changes with an invalid value must be
 * restored, too.
 */
const RecoverableBundleSchema = z.looseObject({
  manifest: z.looseObject({ id: z.string() }),
  maps: records,
  tilesets: records,
  assets: records,
  database: z.looseObject({}),
});

/** Returns the project's id. Throws if this isn't a project. */
export function checkRecoverable(bundle: unknown): string {
  return parseNamingRecords(RecoverableBundleSchema, bundle, "The recovery copy").manifest.id;
}

export interface FoundCopy {
  folder: string;
  /** When the newest part was written. */
  writtenAtMs: number;
  /** When the copy's project was written; undefined if the copy only has painted pixels. */
  projectWrittenAtMs: number | undefined;
}

/** Finds unsaved changes. `restoredCopies` has the hashes of copies whose changes were saved on another computer. */
export async function findCopy(
  folder: string,
  restoredCopies: readonly string[] = [],
): Promise<FoundCopy | undefined> {
  const [savedMark, ...texts] = await Promise.all(
    // `lstat`, because a symlink could lead anywhere.
    [SAVED_NAME, ...COPY_NAMES].map((name) => lstat(path.join(folder, name)).catch(() => undefined)),
  );
  const textAtMs = texts.find((text) => text?.isFile())?.mtimeMs;
  // Earlier versions of the editor don't remove the mark of a save before they write newer changes.
  const isMarked = textAtMs !== undefined && savedMark !== undefined && savedMark.mtimeMs >= textAtMs;
  const hash = restoredCopies.length > 0 ? await hashOfCopy(folder) : undefined;
  const isSaved = isMarked || (hash !== undefined && restoredCopies.includes(hash));
  const projectWrittenAtMs = isSaved ? undefined : textAtMs;
  const times = [projectWrittenAtMs, await paintedAtMs(folder)].filter((time) => time !== undefined);
  return times.length > 0 ? { folder, writtenAtMs: Math.max(...times), projectWrittenAtMs } : undefined;
}

/** Whether the folder has a copy that was restored on another computer within the last month. */
export async function isKept(folder: string): Promise<boolean> {
  const copy = await findCopy(folder);
  return copy !== undefined && Date.now() - copy.writtenAtMs < A_MONTH_MS;
}

/**
 * Returns the hash of the copy's main file. Returns undefined if the file is damaged: all empty files have the same hash.
 */
export function hashOfCopy(folder: string): Promise<string | undefined> {
  const file = path.join(folder, COPY_NAME);
  return readJsonInside(folder, file)
    .then(() => withProjectFile(folder, file, hashFile))
    .catch(() => undefined);
}

/**
 * Returns the first readable copy. If no copy is readable, returns the first one, so that restoring it tells the
 * author why.
 */
export async function firstReadable(copies: readonly FoundCopy[], projectId: string): Promise<FoundCopy> {
  for (const copy of copies) {
    if (copy.projectWrittenAtMs === undefined) return copy;
    if (await succeeds(readText(copy.folder, projectId))) return copy;
  }
  return copies[0]!;
}

interface CopiedText {
  /**
   * The time of the save that the changes are based on. Unlike the files' times, it stays the same when the folder is
   * copied.
   */
  goesOnFrom: string | undefined;
  /** The result of `WrittenFiles.changedFrom`. */
  changedFrom: Record<string, unknown> | undefined;
  /** The hashes of earlier copies that were restored into this project. */
  restoredCopies: string[];
  /** The project as parsed; its large parts aren't filled in yet. */
  stored: object;
}

export async function readText(folder: string, projectId: string): Promise<CopiedText> {
  const read = async (name: string) => {
    const copied = await readJsonInside(folder, path.join(folder, name));
    if (checkRecoverable(copied) === projectId) {
      const { goesOnFrom, changedFrom, restoredCopies, ...stored } = copied as Omit<CopiedText, "stored">;
      return { goesOnFrom, changedFrom, restoredCopies: CopyHashesSchema.parse(restoredCopies), stored };
    }
    throw new HalvError(
      "INVALID_PROJECT",
      "The recovery copy belongs to another project, so it was not restored.",
      "Discard it, or move it back to its own project's folder.",
    );
  };
  const [first, second] = COPY_NAMES;
  return read(first).catch((failure) =>
    read(second).catch(() => {
      throw failure;
    }),
  );
}
