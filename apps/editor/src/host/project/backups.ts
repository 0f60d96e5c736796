import { readdir, rename, rm, stat } from "node:fs/promises";
import path from "node:path";
import type { BackupResult } from "../../bridge/operations";
import { isTemporaryName } from "../files/atomic-write";
import { copyAsNewFile } from "../files/copy-file";
import { copyFolder } from "../files/copy-folder";
import { pathExists } from "../files/path-exists";
import {
  finishInterruptedReplacements,
  type NewEntry,
  replaceFilesTogether,
} from "../files/replace-files-together";
import { PROJECT_FILENAME, RECORD_FILES } from "./project-index";

export const BACKUPS_RELATIVE_PATH = ".halvane/backups";
export const MAX_BACKUPS = 5;

const FOLDERS = ["data", "maps", "events", "gui", "assets"];
/** The index names the list of installed plugins, so a backup without it would not open. */
const FILES = [PROJECT_FILENAME, RECORD_FILES.plugins];
const STAMP = /^\d{4}-\d{2}-\d{2}T\d{2}-\d{2}-\d{2}-\d{3}Z$/;
const REMOVED_BACKUP = ".halvane/removed-backup";

/** Copies the project's data and assets; of the earlier backups the newest stay. */
export async function createBackup(rootPath: string, protectedName?: string): Promise<BackupResult> {
  await finishInterruptedReplacements(rootPath);
  const backup = await planBackup(rootPath, []);
  await replaceFilesTogether(rootPath, [backup.entry]);
  await pruneBackups(rootPath, backup.result, protectedName);
  return backup.result;
}

export interface PlannedBackup {
  result: BackupResult;
  /** The backup as a part of the save that it belongs to, so that a failed save leaves no backup behind. */
  entry: NewEntry;
}

/** `replacedFiles` are those that move into place in the same step as the backup. */
export async function planBackup(rootPath: string, replacedFiles: readonly string[]): Promise<PlannedBackup> {
  const createdAt = await unusedTime(path.join(rootPath, BACKUPS_RELATIVE_PATH));
  const relativePath = `${BACKUPS_RELATIVE_PATH}/${stampOf(createdAt)}`;
  const replaced = new Set(replacedFiles.map((file) => path.join(rootPath, file)));
  return {
    result: { backupPath: path.join(rootPath, relativePath), createdAt },
    entry: { path: relativePath, write: (folder) => copyProject(rootPath, folder, replaced) },
  };
}

async function copyProject(rootPath: string, target: string, replaced: ReadonlySet<string>): Promise<void> {
  for (const name of FOLDERS) {
    const folder = path.join(rootPath, name);
    const isFolder = (await stat(folder).catch(() => undefined))?.isDirectory();
    if (isFolder) await copyFolder(folder, path.join(target, name), (file) => replaced.has(file));
  }
  for (const name of FILES) {
    const file = path.join(rootPath, name);
    if (await pathExists(file)) await copyAsNewFile(file, path.join(target, name));
  }
}

/**
 * Five folders stay: the one just made, the protected one, and those whose names sort last. Folders that the
 * author placed here count, but are never deleted.
 */
export async function pruneBackups(
  rootPath: string,
  newest: BackupResult,
  protectedName?: string,
): Promise<void> {
  const { dir: backupsPath, base: newestName } = path.parse(newest.backupPath);
  const removedPath = path.join(rootPath, REMOVED_BACKUP);
  try {
    const entries = await readdir(backupsPath, { withFileTypes: true });
    const names = entries
      .filter((entry) => entry.isDirectory() && !isTemporaryName(entry.name))
      .map((entry) => entry.name)
      .sort()
      .reverse();
    const first = names.filter((name) => name === newestName || name === protectedName);
    const kept = [...new Set([...first, ...names])].slice(0, MAX_BACKUPS);
    for (const name of names.filter((name) => STAMP.test(name) && !kept.includes(name))) {
      // Taken out of its place first: a crash while it is deleted must not leave half a backup among the others.
      await rm(removedPath, { recursive: true, force: true });
      await rename(path.join(backupsPath, name), removedPath);
      await rm(removedPath, { recursive: true, force: true });
    }
  } catch (error) {
    // The work itself is safe; the surplus goes with a later backup.
    console.warn("An old backup could not be removed.", error);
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
