import { isUtf8 } from "node:buffer";
import { readFile } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { rejectEscapingSymlink } from "./contained-path";
import { parseJson, utf8Text } from "./file-text";
import { withProjectFile } from "./held-folder";
import { findJsonFault } from "./json-fault";
import { type OnCells, readLargeJson } from "./large-json";
import { aboutMergeConflict, MergeConflict } from "./merge-conflict";
import { readRecordList } from "./record-list";
import { regularFileSize } from "./regular-file";
import { CLOUD_IS_AWAY } from "./system-error";

const LARGE_FILE_BYTES = 4 * 1024 * 1024;

/**
 * Reads a JSON file of a project. Throws if it is a symlink out of the project, even if another user creates the symlink
 * after the check.
 */
export async function readJsonInside(
  rootPath: string,
  filePath: string,
  onCells?: OnCells,
): Promise<unknown> {
  await rejectEscapingSymlink(rootPath, filePath);
  return readJson(filePath, onCells, (read) => withProjectFile(rootPath, filePath, read));
}

export async function readJson(
  filePath: string,
  onCells?: OnCells,
  open = (read: (place: string) => Promise<unknown>) => read(filePath),
): Promise<unknown> {
  try {
    return await open(async (place) =>
      (await regularFileSize(place)) > LARGE_FILE_BYTES
        ? ((await readRecordList(place)) ?? (await readLargeJson(place, onCells)))
        : parseJson(utf8Text(await retryWhileHeld(() => readFile(place)))),
    );
  } catch (error) {
    const versions = error instanceof SyntaxError && (await aboutMergeConflict(filePath));
    if (versions) throw versions;
    const failure = new HalvError(
      "INVALID_PROJECT",
      `Could not read ${path.basename(filePath)}.`,
      "Restore a backup or correct the damaged JSON file.",
      error instanceof Error ? error.message : String(error),
    );
    failure.cause = error instanceof SyntaxError ? await describeDamage(filePath).catch(() => error) : error;
    throw failure;
  }
}

/** Explains the damage to the author, who may have edited the file by hand. */
async function describeDamage(filePath: string): Promise<Error> {
  const bytes = await readFile(filePath);
  if (!isUtf8(bytes))
    return new Error("It isn't saved as UTF-8. Save it with this encoding in a text editor, then try again.");
  const text = bytes.toString("utf8");
  if (text.trim() === "") return new Error("It is empty.");
  const fault = findJsonFault(text);
  return new Error(`The file is damaged${fault ? ` on line ${fault.line}` : ""}.`);
}

/**
 * Reads a file that is about to be replaced; undefined if it is damaged, missing or a symlink out of the project.
 * Throws if the file may still be intact but can't be read now, and for an unresolved merge conflict, because replacing
 * the file would decide for one side.
 */
export async function readMerged(rootPath: string, filePath: string): Promise<unknown> {
  try {
    return await readJsonInside(rootPath, filePath);
  } catch (failure) {
    if (failure instanceof MergeConflict || isOutOfReach(failure)) throw failure;
    return undefined;
  }
}

/**
 * Whether a file that couldn't be read may still be intact: another program has locked it, or a cloud service hasn't
 * downloaded it yet.
 */
export function isOutOfReach(failure: unknown): boolean {
  const { code = "" } = Object(Object(failure).cause) as NodeJS.ErrnoException;
  return code === "EBUSY" || CLOUD_IS_AWAY.includes(code);
}
