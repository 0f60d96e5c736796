import { rm, stat } from "node:fs/promises";
import path from "node:path";
import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { z } from "zod";
import { atomicWriteJson } from "../files/atomic-write";
import { pathExists } from "../files/path-exists";
import { readJson } from "../files/read-json";
import { parseNamingRecords } from "./schema-failure";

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

export async function writeRecoveryCopy(rootPath: string, bundle: unknown): Promise<void> {
  await atomicWriteJson(recoveryPath(rootPath), bundle);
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
  await rm(path.dirname(recoveryPath(rootPath)), { recursive: true, force: true, maxRetries: 5 });
}

export async function hasNewerRecovery(rootPath: string, indexPath: string): Promise<boolean> {
  const copy = recoveryPath(rootPath);
  if (!(await pathExists(copy))) return false;
  const [recovery, index] = await Promise.all([stat(copy), stat(indexPath)]);
  return recovery.mtimeMs > index.mtimeMs;
}
