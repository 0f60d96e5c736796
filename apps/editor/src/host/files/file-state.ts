import { open, stat } from "node:fs/promises";

/**
 * Identifies a file's content at one moment, so that a later change or replacement is noticed. Moving the file
 * doesn't change its state.
 */
export interface FileState {
  inode: bigint;
  size: bigint;
  changedAt: bigint;
}

/** The coarsest resolution of file times, for example on FAT disks. */
export const COARSEST_FILE_TIME_MS = 2000;

export async function fileState(filePath: string): Promise<FileState | undefined> {
  const found = await stat(filePath, { bigint: true }).catch(() => undefined);
  return found && { inode: found.ino, size: found.size, changedAt: found.mtimeNs };
}

/**
 * Returns a file's current state. Opens the file first, because a network drive may report an old state until then.
 */
export async function freshState(filePath: string): Promise<FileState | undefined> {
  const file = await open(filePath, "r").catch(() => undefined);
  await file?.close();
  return fileState(filePath);
}

/** Compares two states without the inode numbers, which some disks change from time to time. */
export function isSameWriting(one: FileState, other: FileState): boolean {
  return one.size === other.size && one.changedAt === other.changedAt;
}

/** Returns a text that identifies a file, and differs for its copies, such as one restored from a backup. */
export async function fileIdentity(filePath: string): Promise<string> {
  const found = await stat(filePath, { bigint: true }).catch(() => undefined);
  return [found?.ino, found?.birthtimeNs, found?.mtimeNs, found?.size].join(" ");
}
