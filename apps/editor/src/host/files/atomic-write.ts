import { randomUUID } from "node:crypto";
import { type FileHandle, open, rename, rm } from "node:fs/promises";
import path from "node:path";
import { retryWhileHeld } from "../../../resources/game-shell/retry-while-held.mjs";
import { flushFile, flushFolder } from "./flush";
import { jsonText } from "./json-text";
import { makeFolder } from "./make-folder";

/**
 * File names have at most 255 bytes. This leaves room for the rest of the temporary name, even if each character
 * takes three bytes.
 */
const LONGEST_KEPT_NAME = 70;
const TEMPORARY_NAME = /\.[0-9a-f]{8}-[0-9a-f-]{27}\.(tmp|old)$/;

/** Whether this is the temporary file or folder of an unfinished write, for example after a crash. */
export function isTemporaryName(name: string): boolean {
  return TEMPORARY_NAME.test(name);
}

export type FileContent = string | Uint8Array | Iterable<string | Uint8Array>;

/** Writes a new file. Throws if it exists. Flush the file before you move it into place. */
export async function writeNewFile(filePath: string, content: FileContent): Promise<void> {
  const file = await open(filePath, "wx");
  try {
    const pieces = typeof content === "string" || content instanceof Uint8Array ? [content] : content;
    for (const piece of pieces) await writeWhole(file, piece);
  } finally {
    await file.close();
  }
}

/** Writes a piece in as few system calls as possible; `appendFile` needs twice as many and twice the time. */
async function writeWhole(file: FileHandle, piece: string | Uint8Array): Promise<void> {
  let rest = typeof piece === "string" ? Buffer.from(piece) : piece;
  while (rest.length > 0) {
    const { bytesWritten } = await file.write(rest);
    rest = rest.subarray(bytesWritten);
  }
}

/** Replaces a file atomically: a reader sees the old content or the new, never a part, even after a power cut. */
export async function replaceAtomically(
  targetPath: string,
  writeNew: (temporaryPath: string) => Promise<void>,
): Promise<void> {
  const folder = path.dirname(targetPath);
  await makeFolder(folder);
  const keptName = path.basename(targetPath).slice(0, LONGEST_KEPT_NAME);
  const temporaryPath = path.join(folder, `${keptName}.${randomUUID()}.tmp`);
  try {
    await writeNew(temporaryPath);
    await flushFile(temporaryPath);
    await retryWhileHeld(() => rename(temporaryPath, targetPath));
  } catch (error) {
    await rm(temporaryPath, { force: true });
    throw error;
  }
  await flushFolder(folder);
}

export async function atomicWrite(targetPath: string, content: FileContent): Promise<void> {
  await replaceAtomically(targetPath, (temporaryPath) => writeNewFile(temporaryPath, content));
}

export async function atomicWriteJson(targetPath: string, value: unknown): Promise<void> {
  await atomicWrite(targetPath, jsonText(value));
}
