import { readlink, rm, stat, symlink } from "node:fs/promises";
import path from "node:path";
import { isInside } from "../files/contained-path";
import { succeeds } from "../files/succeeds";

const PROBE_NAME = ".halvane-symlink-probe";

/** Windows lets only some people make links, and some disks have none. */
export async function canCreateSymbolicLinks(folder: string): Promise<boolean> {
  const probe = path.join(folder, PROBE_NAME);
  return succeeds(symlink("target", probe).then(() => rm(probe)));
}

export function isContainedLinkTarget(outputFolder: string, linkPath: string, target: string): boolean {
  if (path.isAbsolute(target)) return false;
  return isInside(outputFolder, path.resolve(path.dirname(linkPath), target));
}

/** Makes the same link at another place, unless it would lead out of the output folder. */
export async function copyLink(source: string, linkPath: string, outputFolder: string): Promise<boolean> {
  const target = await readlink(source);
  if (!isContainedLinkTarget(outputFolder, linkPath, target)) return false;
  // Windows has two kinds of link, and can't tell which one is meant before the target is there.
  const entry = await stat(source).catch(() => undefined);
  await symlink(target, linkPath, entry?.isDirectory() ? "dir" : "file");
  return true;
}
