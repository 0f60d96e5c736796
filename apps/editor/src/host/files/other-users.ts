import { randomUUID } from "node:crypto";
import { lstat, open, rm } from "node:fs/promises";
import path from "node:path";

/**
 * Whether a file or folder belongs to another user of this computer. Never delete, reuse or fill such a folder: while
 * you do, its owner could replace a part of it with a symlink to this user's files.
 */
export async function isOwnedByAnotherUser(place: string): Promise<boolean> {
  const user = process.geteuid?.();
  const found = await lstat(place).catch(() => undefined);
  if (user === undefined || !found || found.uid === user) return false;
  return found.uid !== (await ownerOfNewFiles(path.dirname(place)));
}

/**
 * Throws if an open folder belongs to another user, who may have replaced this user's folder just before it was opened.
 */
export async function rejectOtherOwner(heldFolder: string): Promise<void> {
  // Without the dot, this would be the owner of the symlink that leads to the open folder.
  if (await isOwnedByAnotherUser(`${heldFolder}${path.sep}.`))
    throw new Error("Another user of this computer has replaced a folder while it was being written.");
}

/**
 * Returns the owner that new files get in a folder. Network drives and shared folders of virtual machines report one
 * owner for all files, including this user's.
 */
async function ownerOfNewFiles(folder: string): Promise<number | undefined> {
  const probe = path.join(folder, `owner.${randomUUID()}.tmp`);
  const file = await open(probe, "wx").catch(() => undefined);
  if (!file) return undefined;
  const { uid } = await file.stat().finally(() => file.close());
  await rm(probe, { force: true });
  return uid;
}
