import path from "node:path";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { pathExists } from "../files/path-exists";
import { finishInterruptedReplacements } from "../files/replace-files-together";
import { createBackup } from "./backups";
import { createIndex, filesOfIndex, PROJECT_FILENAME } from "./project-index";
import { discardRecoveryCopy } from "./recovery-copy";
import { parseNamingRecords } from "./schema-failure";
import { writeProject } from "./write-project";

/** Parses what is about to be stored; a failure names the record and the field. */
export function checkBundle(bundle: unknown): ProjectBundle {
  return parseNamingRecords(ProjectBundleSchema, bundle, "The project");
}

/** Saves a checked bundle and answers it as it was saved. */
export async function saveProject(
  rootPath: string,
  bundle: ProjectBundle,
  options: { backup: boolean },
): Promise<ProjectBundle> {
  const saved = { ...bundle, manifest: { ...bundle.manifest, modifiedAt: new Date().toISOString() } };
  await finishInterruptedReplacements(rootPath);
  if (options.backup && (await pathExists(path.join(rootPath, PROJECT_FILENAME)))) {
    await createBackup(rootPath, filesOfIndex(createIndex(saved)));
  }
  await writeProject(rootPath, saved);
  await discardRecoveryCopy(rootPath);
  return saved;
}
