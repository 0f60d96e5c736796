import { readlink, rm, stat, symlink } from "node:fs/promises";
import path from "node:path";
import { isInside } from "../files/contained-path";
import { succeeds } from "../files/succeeds";

const PROBE_NAME = ".halvane-symlink-probe";

/**
 * Whether symlinks can be created in a folder. Windows only allows them for some users, and some disks don't support
 * them.
 */
export async function canCreateSymbolicLinks(folder: string): Promise<boolean> {
  const probe = path.join(folder, PROBE_NAME);
  return succeeds(symlink("target", probe).then(() => rm(probe)));
}

export function isContainedLinkTarget(outputFolder: string, linkPath: string, target: string): boolean {
  if (path.isAbsolute(target)) return false;
  return isInside(outputFolder, path.resolve(path.dirname(linkPath), target));
}

/** Copies a symlink, unless it would lead out of the output folder. */
export async function copyLink(source: string, linkPath: string, outputFolder: string): Promise<boolean> {
  const target = await readlink(source);
  if (!isContainedLinkTarget(outputFolder, linkPath, target)) return false;
  // Windows has two types of symlink, and can't choose the right one before the target exists.
  const entry = await stat(source).catch(() => undefined);
  await symlink(target, linkPath, entry?.isDirectory() ? "dir" : "file");
  return true;
}
