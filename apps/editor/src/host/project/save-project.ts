import path from "node:path";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { BackupResult } from "../../bridge/operations";
import { pathExists } from "../files/path-exists";
import {
  finishInterruptedReplacements,
  type NewEntry,
  replaceFilesTogether,
} from "../files/replace-files-together";
import { planBackup, pruneBackups } from "./backups";
import { projectFiles } from "./project-files";
import { PROJECT_FILENAME } from "./project-index";
import { WrittenFiles } from "./written-files";

interface SaveOptions {
  /** Keeps the state that this save replaces. */
  backup: boolean;
  /** What lies in the folder was not all saved by this editor. */
  replacesOthersWork?: boolean;
  /** Files that hold the same records as before are left alone. */
  written?: WrittenFiles;
  /** What comes into the project in the same step as its records. */
  alongside?: readonly NewEntry[];
}

interface SavedProject {
  bundle: ProjectBundle;
  /** The backup that holds what another program wrote and this save replaced. */
  othersWork?: BackupResult;
}

/** Saves a checked bundle and answers it as it was saved; a failure leaves the last saved state. */
export async function saveProject(
  rootPath: string,
  bundle: ProjectBundle,
  options: SaveOptions,
): Promise<SavedProject> {
  const saved = { ...bundle, manifest: { ...bundle.manifest, modifiedAt: new Date().toISOString() } };
  await finishInterruptedReplacements(rootPath);
  const { written = new WrittenFiles() } = options;
  const outdated = await written.compare(rootPath, projectFiles(saved));
  const hasOthersWork = options.replacesOthersWork || outdated.hasOthersWork;
  const replacesOldState = await pathExists(path.join(rootPath, PROJECT_FILENAME));
  const backup =
    options.backup && replacesOldState
      ? await planBackup(
          rootPath,
          outdated.files.map((file) => file.path),
          hasOthersWork ? "other program" : undefined,
        )
      : undefined;
  await replaceFilesTogether(rootPath, [
    ...(backup ? [backup.entry] : []),
    ...(options.alongside ?? []),
    ...outdated.files,
  ]);
  outdated.written();
  if (backup) await pruneBackups(backup.result);
  return { bundle: saved, ...(backup && hasOthersWork ? { othersWork: backup.result } : {}) };
}
