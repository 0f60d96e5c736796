import { link, lstat, mkdir, readdir, realpath, stat, symlink } from "node:fs/promises";
import path from "node:path";
import { isTemporaryName } from "./atomic-write";
import { liesInside } from "./contained-path";
import { copyWritable } from "./copy-file";
import { flushFile } from "./flush";
import { makeFolder } from "./make-folder";
import { CLOUD_IS_AWAY } from "./plain-words";

interface Sharing {
  /** The caller puts another file in its place, or deletes the copy. */
  isAboutToBeReplaced(filePath: string): boolean;
  /** Where the same content was copied to before, if it is known. */
  findCopy(filePath: string): Promise<string | undefined>;
}

/**
 * Copies some files and folders of a project, with everything in them, to a folder of their own; what is
 * missing is left out.
 *
 * Nobody may write into a file that is shared instead of copied.
 */
export async function copyFromProject(
  rootPath: string,
  names: readonly string[],
  target: string,
  sharing: Sharing,
): Promise<void> {
  const copyEntry = async (from: string, to: string): Promise<void> => {
    const entry = await lstat(from).catch(() => undefined);
    if (entry?.isDirectory()) {
      await mkdir(to);
      const inside = (await readdir(from)).filter((name) => !isTemporaryName(name));
      await Promise.all(inside.map((name) => copyEntry(path.join(from, name), path.join(to, name))));
    } else if (entry?.isSymbolicLink()) await copyLinked(rootPath, from, to);
    else if (entry?.isFile()) await copyOrShare(from, to, sharing);
  };
  for (const name of names) {
    const to = path.join(target, name);
    await makeFolder(path.dirname(to));
    await copyEntry(path.join(rootPath, name), to);
  }
}

async function copyOrShare(source: string, target: string, sharing: Sharing): Promise<void> {
  const isAboutToBeReplaced = sharing.isAboutToBeReplaced(source);
  const shared = isAboutToBeReplaced ? source : await sharing.findCopy(source).catch(() => undefined);
  // Some file systems have no hard links.
  const isShared =
    shared !== undefined &&
    (await link(shared, target).then(
      () => true,
      () => false,
    ));
  if (!isShared) await ignoreUnreachable(copyWritable(source, target));
  // Another program may have written it just now. Earlier copies are on the disk.
  else if (isAboutToBeReplaced) await flushFile(source);
}

/**
 * A link to a file of the project is copied as that file. Any other link stays one: it may lead anywhere, and
 * what lies there is not the project's to copy.
 */
async function copyLinked(rootPath: string, source: string, target: string): Promise<void> {
  const found = await stat(source).catch(() => undefined);
  if (!found) return;
  if (found.isFile() && (await liesInside(rootPath, source)))
    return ignoreUnreachable(copyWritable(source, target));
  // Only junctions need no special right on Windows; other systems ignore the kind.
  const kind = found.isDirectory() ? "junction" : "file";
  await symlink(await realpath(source), target, kind).catch((error) => {
    console.warn("A link could not be kept in a backup.", error);
  });
}

/**
 * Other programs keep short-lived files beside the ones that they edit. And without a network nobody can read what
 * OneDrive has in the cloud only, which must not keep an author from saving: it stays in the project.
 */
async function ignoreUnreachable(copying: Promise<void>): Promise<void> {
  await copying.catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "ENOENT" && error.code !== CLOUD_IS_AWAY) throw error;
  });
}
