import { readlink, rm, stat, symlink } from "node:fs/promises";
import path from "node:path";
import { isInside } from "../files/contained-path";

const PROBE_NAME = ".halvane-symlink-probe";

/** Windows lets only some people make links, and some disks have none. */
export async function canCreateSymbolicLinks(folder: string): Promise<boolean> {
  const probe = path.join(folder, PROBE_NAME);
  try {
    await symlink("target", probe);
    await rm(probe);
    return true;
  } catch {
    return false;
  }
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
  const isFolder = await stat(source).then(
    (entry) => entry.isDirectory(),
    () => false,
  );
  await symlink(target, linkPath, isFolder ? "dir" : "file");
  return true;
}
