import { open, stat } from "node:fs/promises";

/** Tells a file from any other that may lie in its place later; moving it changes nothing. */
export interface FileState {
  inode: bigint;
  size: bigint;
  changedAt: bigint;
}

/** Some disks tell times no finer than this. */
export const COARSEST_FILE_TIME_MS = 2000;

export async function fileState(filePath: string): Promise<FileState | undefined> {
  const found = await stat(filePath, { bigint: true }).catch(() => undefined);
  return found && { inode: found.ino, size: found.size, changedAt: found.mtimeNs };
}

/** A network disk may tell an old state of a file until somebody opens it. */
export async function freshState(filePath: string): Promise<FileState | undefined> {
  const file = await open(filePath, "r").catch(() => undefined);
  await file?.close();
  return fileState(filePath);
}

/** Some disks give their files new inode numbers from time to time. */
export function isSameWriting(one: FileState, other: FileState): boolean {
  return one.size === other.size && one.changedAt === other.changedAt;
}

/** Also tells a file from its copies, such as one that was restored from a backup. */
export async function fileIdentity(filePath: string): Promise<string> {
  const found = await stat(filePath, { bigint: true }).catch(() => undefined);
  return [found?.ino, found?.birthtimeNs, found?.mtimeNs, found?.size].join(" ");
}
