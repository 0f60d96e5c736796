import { randomUUID } from "node:crypto";
import { mkdir, open, rename, rm } from "node:fs/promises";
import path from "node:path";
import { jsonText } from "./json-text";

export function temporarySibling(targetPath: string): string {
  return `${targetPath}.${randomUUID()}.tmp`;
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
export async function atomicWrite(targetPath: string, content: FileContent): Promise<void> {
  await mkdir(path.dirname(targetPath), { recursive: true });
  const temporaryPath = temporarySibling(targetPath);
  try {
    await writeDurably(temporaryPath, content);
    await rename(temporaryPath, targetPath);
  } catch (error) {
    await rm(temporaryPath, { force: true });
    throw error;
  }
}

export async function atomicWriteJson(targetPath: string, value: unknown): Promise<void> {
  await atomicWrite(targetPath, jsonText(value));
}
