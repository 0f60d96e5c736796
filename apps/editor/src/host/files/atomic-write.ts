import { randomUUID } from "node:crypto";
import { mkdir, open, rm } from "node:fs/promises";
import path from "node:path";
import { jsonText } from "./json-text";
import { renamePatiently } from "./rename-patiently";

/** Leaves room for the rest of the temporary name, also when every character takes three bytes. */
const LONGEST_KEPT_NAME = 70;
const TEMPORARY_NAME = /\.[0-9a-f]{8}-[0-9a-f-]{27}\.(tmp|old)$/;

function temporarySibling(targetPath: string): string {
  const { dir, base } = path.parse(targetPath);
  return path.join(dir, `${base.slice(0, LONGEST_KEPT_NAME)}.${randomUUID()}.tmp`);
}

/** True for what an unfinished write, or one that a crash ended, leaves beside the project's files. */
export function isTemporaryName(name: string): boolean {
  return TEMPORARY_NAME.test(name);
}

type FileContent = string | Uint8Array | Iterable<string | Uint8Array>;

/** Writes a new file and waits until its content is on the disk; fails when the file exists. */
export async function writeDurably(filePath: string, content: FileContent): Promise<void> {
  const file = await open(filePath, "wx");
  try {
    const pieces = typeof content === "string" || content instanceof Uint8Array ? [content] : content;
    for (const piece of pieces) await file.appendFile(piece);
    await file.sync();
  } finally {
    await file.close();
  }
}

/** Replaces the target in one step: a reader sees the old content or the new, never a part. */
export async function replaceAtomically(
  targetPath: string,
  writeNew: (temporaryPath: string) => Promise<void>,
): Promise<void> {
  await mkdir(path.dirname(targetPath), { recursive: true });
  const temporaryPath = temporarySibling(targetPath);
  try {
    await writeNew(temporaryPath);
    await renamePatiently(temporaryPath, targetPath);
  } catch (error) {
    await rm(temporaryPath, { force: true });
    throw error;
  }
}

export async function atomicWrite(targetPath: string, content: FileContent): Promise<void> {
  await replaceAtomically(targetPath, (temporaryPath) => writeDurably(temporaryPath, content));
}

export async function atomicWriteJson(targetPath: string, value: unknown): Promise<void> {
  await atomicWrite(targetPath, jsonText(value));
}
