import { constants } from "node:fs";
import { copyFile, cp, link, lstat, mkdir, readdir, rename, rm } from "node:fs/promises";
import path from "node:path";
import type { BackupResult } from "../../bridge/operations";
import { ensureInside } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { PROJECT_FILENAME, RECORD_FILES } from "./project-index";

export const BACKUPS_RELATIVE_PATH = ".halvane/backups";
export const MAX_BACKUPS = 5;

/** The index names the list of installed plugins, so a backup without it would not open. */
const BACKED_UP = [PROJECT_FILENAME, "data", "maps", "events", "gui", "assets", RECORD_FILES.plugins];
const STAMP = /^\d{4}-\d{2}-\d{2}T\d{2}-\d{2}-\d{2}-\d{3}Z$/;
const UNFINISHED_BACKUP = ".halvane/unfinished-backup";

/**
 * Copies the project's data and assets; a backup appears in its place only when it is complete.
 *
 * A save names the files that it is about to replace. Their old contents would be deleted by that, so the
 * backup takes them over as they are, which saves copying the largest files of the project.
 */
export async function createBackup(
  rootPath: string,
  aboutToBeReplaced: readonly string[] = [],
): Promise<BackupResult> {
  const backupsPath = path.join(rootPath, BACKUPS_RELATIVE_PATH);
  const unfinishedPath = path.join(rootPath, UNFINISHED_BACKUP);
  const takenOver = await regularFiles(aboutToBeReplaced.map((file) => path.join(rootPath, file)));
  await mkdir(backupsPath, { recursive: true });
  await rm(unfinishedPath, { recursive: true, force: true });
  try {
    await mkdir(unfinishedPath);
    for (const name of BACKED_UP) {
      const source = path.join(rootPath, name);
      if (!(await pathExists(source))) continue;
      await cp(source, path.join(unfinishedPath, name), {
        recursive: true,
        mode: constants.COPYFILE_FICLONE,
        filter: (file) => !takenOver.has(file),
      });
    }
    for (const file of takenOver) {
      await takeOver(file, path.join(unfinishedPath, path.relative(rootPath, file)));
    }
    const createdAt = await unusedTime(backupsPath);
    const backupPath = path.join(backupsPath, stampOf(createdAt));
    await rename(unfinishedPath, backupPath);
    // A surplus folder that cannot be deleted now must not stop the save that asked for this backup.
    await pruneBackups(rootPath, path.basename(backupPath)).catch((error) =>
      console.warn("An old backup could not be removed.", error),
    );
    return { backupPath, createdAt };
  } catch (error) {
    await rm(unfinishedPath, { recursive: true, force: true });
    throw error;
  }
}

async function regularFiles(candidates: readonly string[]): Promise<ReadonlySet<string>> {
  const entries = await Promise.all(candidates.map((file) => lstat(file).catch(() => undefined)));
  return new Set(candidates.filter((_file, index) => entries[index]?.isFile()));
}

async function takeOver(file: string, target: string): Promise<void> {
  await mkdir(path.dirname(target), { recursive: true });
  // Some file systems have no hard links.
  await link(file, target).catch(() => copyFile(file, target));
}

/** Five folders stay. Folders that the author placed here count, but are never deleted. */
async function pruneBackups(rootPath: string, newestName: string): Promise<void> {
  const backupsPath = path.join(rootPath, BACKUPS_RELATIVE_PATH);
  const unfinishedPath = path.join(rootPath, UNFINISHED_BACKUP);
  const entries = await readdir(backupsPath, { withFileTypes: true });
  const names = entries
    .filter((entry) => entry.isDirectory())
    .map((entry) => entry.name)
    .sort()
    .reverse();
  const surplus = names.slice(MAX_BACKUPS).filter((name) => STAMP.test(name) && name !== newestName);
  for (const name of surplus) {
    // Taken out of its place first: a crash while it is deleted must not leave half a backup among the others.
    await rename(ensureInside(backupsPath, path.join(backupsPath, name)), unfinishedPath);
    await rm(unfinishedPath, { recursive: true, force: true });
  }
}

function stampOf(isoTime: string): string {
  return isoTime.replace(/[:.]/g, "-");
}

async function unusedTime(backupsPath: string): Promise<string> {
  for (let time = Date.now(); ; time += 1) {
    const isoTime = new Date(time).toISOString();
    if (!(await pathExists(path.join(backupsPath, stampOf(isoTime))))) return isoTime;
  }
}
