import { randomUUID } from "node:crypto";
import { mkdir, open, rename, rm } from "node:fs/promises";
import path from "node:path";

export function temporarySibling(targetPath: string): string {
  return `${targetPath}.${randomUUID()}.tmp`;
}

export function jsonFileText(value: unknown): string {
  return `${JSON.stringify(value, null, 2)}\n`;
}

/** Writes a new file and waits until its content is on the disk; fails when the file exists. */
export async function writeDurably(filePath: string, content: string | Uint8Array): Promise<void> {
  const file = await open(filePath, "wx");
  try {
    await file.writeFile(content);
    await file.sync();
  } finally {
    await file.close();
  }
}

/** Replaces the target in one step: a reader sees the old content or the new, never a part. */
export async function atomicWrite(targetPath: string, content: string | Uint8Array): Promise<void> {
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
  await atomicWrite(targetPath, jsonFileText(value));
}
