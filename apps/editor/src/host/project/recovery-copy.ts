import { rm, stat, utimes } from "node:fs/promises";
import path from "node:path";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";
import { z } from "zod";
import { replaceAtomically, writeNewFile } from "../files/atomic-write";
import { refuseLinkOut } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { readJson } from "../files/read-json";
import { PROJECT_FILENAME } from "./project-index";
import { isNewestText, RecoveryText } from "./recovery-text";

export const RECOVERY_RELATIVE_PATH = ".halvane/recovery/project-bundle.json";

const records = z.array(z.unknown());
/**
 * Tells a project from other data without looking into its records: work with a value that breaks a rule is
 * worth as much as any other.
 */
const RecoverableBundleSchema = z.looseObject({
  manifest: z.looseObject({ id: z.string() }),
  maps: records,
  tilesets: records,
  assets: records,
  database: z.looseObject({}),
});

function recoveryPath(rootPath: string): string {
  return path.join(rootPath, RECOVERY_RELATIVE_PATH);
}

/** Answers the project's id. */
export function checkRecoverable(bundle: unknown): string {
  return parseNamingRecords(RecoverableBundleSchema, bundle, "The recovery copy").manifest.id;
}

export async function writeRecoveryCopy(rootPath: string, bundle: object): Promise<void> {
  await refuseLinkOut(rootPath, path.dirname(recoveryPath(rootPath)));
  const filePath = recoveryPath(rootPath);
  // A window that closes asks for its copy again: another editor's save may have taken it away.
  const indexPath = path.join(rootPath, PROJECT_FILENAME);
  if (await isNewestText(filePath, bundle)) return makeNewer(filePath, indexPath);
  await replaceAtomically(filePath, async (temporaryPath) => {
    const text = await RecoveryText.after(filePath);
    await writeNewFile(temporaryPath, text.of(bundle)).finally(() => text.close());
    await makeNewer(temporaryPath, indexPath);
    await text.remember(temporaryPath, bundle);
  });
}

const COARSEST_FILE_TIME_MS = 2000;

/** A clock that was set back since the last save must not make newer work look older. */
async function makeNewer(copyPath: string, indexPath: string): Promise<void> {
  const [copy, index] = await Promise.all([stat(copyPath), stat(indexPath).catch(() => undefined)]);
  if (!index || copy.mtimeMs > index.mtimeMs) return;
  const later = new Date(index.mtimeMs + COARSEST_FILE_TIME_MS);
  await utimes(copyPath, later, later);
}

/** The copy stays in place until a save or a discard. */
export async function readRecoveryCopy(rootPath: string): Promise<ProjectBundle> {
  const stored = await readJson(recoveryPath(rootPath));
  const checked = ProjectBundleSchema.safeParse(stored);
  if (checked.success) return checked.data;
  checkRecoverable(stored);
  // The page shows what breaks a rule, and the author mends it there.
  return stored as ProjectBundle;
}

/** Goes with its folder, where killed editors may have left unfinished copies. */
export async function discardRecoveryCopy(rootPath: string): Promise<void> {
  const folder = path.dirname(recoveryPath(rootPath));
  await refuseLinkOut(rootPath, path.dirname(folder));
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
}

export async function hasNewerRecovery(rootPath: string, indexPath: string): Promise<boolean> {
  const copy = recoveryPath(rootPath);
  if (!(await pathExists(copy))) return false;
  const [recovery, index] = await Promise.all([stat(copy), stat(indexPath)]);
  return recovery.mtimeMs > index.mtimeMs;
}
