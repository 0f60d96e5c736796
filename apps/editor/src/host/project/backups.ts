import { readdir, rename, rm, writeFile } from "node:fs/promises";
import path from "node:path";
import type { BackupResult } from "../../bridge/operations";
import { isTemporaryName } from "../files/atomic-write";
import { copyFromProject } from "../files/copy-from-project";
import { pathExists } from "../files/path-exists";
import {
  finishInterruptedReplacements,
  type NewEntry,
  replaceFilesTogether,
} from "../files/replace-files-together";
import { PROJECT_FILENAME, RECORD_FILES } from "./project-index";

export const BACKUPS_RELATIVE_PATH = ".halvane/backups";
export const MAX_BACKUPS = 5;

/** The index names the list of installed plugins, so a backup without it would not open. */
const CONTENT = ["data", "maps", "events", "gui", "assets", PROJECT_FILENAME, RECORD_FILES.plugins];
/** No backup has one before it is worked on as a project of its own. */
const OWN_FOLDER = ".halvane";
const STAMP = /^\d{4}-\d{2}-\d{2}T\d{2}-\d{2}-\d{2}-\d{3}Z$/;
const REMOVED_BACKUP = "removed-backup";

/** The only copy of some work may lie in a backup, which later ones must not push out. A note in it says so. */
const NOTES = {
  "other program": {
    file: "CHANGED-BY-ANOTHER-PROGRAM.txt",
    text:
      "Another program had changed this project's files before the editor saved over them.\n" +
      "This backup holds those changes. It stays until a newer one of its kind is made.\n",
  },
  "genre pack": {
    file: "REPLACED-BY-A-GENRE-PACK.txt",
    text:
      "A genre pack was imported again and replaced pictures or sounds that had been changed in this project.\n" +
      "This backup holds them as they were. It stays until you delete it.\n",
  },
  migration: {
    file: "BEFORE-THE-VISUAL-MIGRATION.txt",
    text:
      "This backup was made before old pictures and their animation clips gave way to the current art.\n" +
      "It holds the project as it was, and stays until you delete it.\n",
  },
} as const;
type KeptWork = keyof typeof NOTES;

/** Copies the project's data and assets; of the earlier backups the newest stay. */
export async function createBackup(rootPath: string, keptWork?: KeptWork): Promise<BackupResult> {
  await finishInterruptedReplacements(rootPath);
  const backup = await planBackup(rootPath, [], keptWork);
  await replaceFilesTogether(rootPath, [backup.entry]);
  await pruneBackups(backup.result);
  return backup.result;
}

interface PlannedBackup {
  result: BackupResult;
  /** The backup as a part of the save that it belongs to, so that a failed save leaves no backup behind. */
  entry: NewEntry;
}

/**
 * `replacedFiles` are those that move into place in the same step as the backup; `keptWork` tells whose work among
 * them lies nowhere else.
 */
export async function planBackup(
  rootPath: string,
  replacedFiles: readonly string[],
  keptWork?: KeptWork,
): Promise<PlannedBackup> {
  const createdAt = await unusedTime(path.join(rootPath, BACKUPS_RELATIVE_PATH));
  const relativePath = `${BACKUPS_RELATIVE_PATH}/${stampOf(createdAt)}`;
  const replaced = new Set(replacedFiles.map((file) => path.join(rootPath, file)));
  return {
    result: { backupPath: path.join(rootPath, relativePath), createdAt },
    entry: {
      path: relativePath,
      async write(folder) {
        await copyFromProject(rootPath, CONTENT, folder, (file) => replaced.has(file));
        if (!keptWork) return;
        const note = NOTES[keptWork];
        await writeFile(path.join(folder, note.file), note.text);
      },
    },
  };
}

/**
 * Five folders stay: the one just made, the last that holds another program's changes, and those whose names sort last.
 * Beside them stays whatever holds what a genre pack or a migration replaced: each may have other work of the author's.
 * Folders that the author placed here count, but are never deleted, nor are backups that the author has opened and
 * worked on.
 */
export async function pruneBackups(newest: BackupResult): Promise<void> {
  const { dir: backupsPath, base: newestName } = path.parse(newest.backupPath);
  const removedPath = path.join(path.dirname(backupsPath), REMOVED_BACKUP);
  try {
    const entries = await readdir(backupsPath, { withFileTypes: true });
    const names = entries
      .filter((entry) => entry.isDirectory() && !isTemporaryName(entry.name))
      .map((entry) => entry.name)
      .sort()
      .reverse();
    const replacedWork = [
      ...(await withNote(backupsPath, names, "genre pack")),
      ...(await withNote(backupsPath, names, "migration")),
    ];
    const othersWork = (await withNote(backupsPath, names, "other program")).slice(0, 1);
    const others = names.filter((name) => !replacedWork.includes(name));
    const newestFive = [...new Set([newestName, ...othersWork, ...others])].slice(0, MAX_BACKUPS);
    const kept = [...newestFive, ...replacedWork];
    for (const name of names.filter((name) => STAMP.test(name) && !kept.includes(name))) {
      if (await pathExists(path.join(backupsPath, name, OWN_FOLDER))) continue;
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

async function withNote(backupsPath: string, names: readonly string[], work: KeptWork): Promise<string[]> {
  const { file } = NOTES[work];
  const noted = await Promise.all(names.map((name) => pathExists(path.join(backupsPath, name, file))));
  return names.filter((_, index) => noted[index]);
}

/** Where to find the newest backup of a project that can't be opened; nothing when there is none. */
export async function findNewestBackup(rootPath: string): Promise<string | undefined> {
  const backupsPath = path.join(rootPath, BACKUPS_RELATIVE_PATH);
  const stamps = (await readdir(backupsPath).catch(() => [])).filter((name) => STAMP.test(name)).sort();
  const newest = stamps.at(-1);
  return newest && path.join(backupsPath, newest);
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
