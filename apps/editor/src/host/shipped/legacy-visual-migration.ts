/*
 * Replaces placeholder pictures with the shipped starter art and updates the project's records to
 * match. The records name the candidates, but the hash of each file decides whether it may be
 * replaced. The verified assets then drive both halves: their paths tell which files may be
 * overwritten, and their ids tell which records migrate. A backup comes before the save, which
 * writes pictures and records together.
 */
import path from "node:path";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { HalvError } from "@halvane/shared/model/halv-error";
import { checkBundle } from "@halvane/shared/validation/check-bundle";
import type { VisualMigrationResult } from "../../bridge/operations";
import { ensureInside } from "../files/contained-path";
import { hashFile } from "../files/hash-file";
import { pathExists } from "../files/path-exists";
import { listRelativeFiles, withForwardSlashes } from "../files/relative-files";
import { copiedFile } from "../files/replace-files-together";
import { createBackup } from "../project/backups";
import { saveProject } from "../project/save-project";
import type { WrittenFiles } from "../project/written-files";
import { LICENSE_PATHS, withAttribution } from "./attribution";
import { type ShippedContent, type ShippedFiles, starterFilePath, starterFolder } from "./shipped-files";

/** Replaces the placeholder art of earlier versions, unless the author has changed it. */
export async function migrateLegacyPlaceholderVisuals(
  rootPath: string,
  bundle: ProjectBundle,
  shipped: ShippedFiles,
  written: WrittenFiles,
): Promise<VisualMigrationResult> {
  const { legacyArt } = shipped.content;
  const { canMigrate, detectedPlaceholderAssetIds: ids } = legacyArt.inspect(bundle);
  if (!canMigrate) {
    throw new HalvError(
      "VALIDATION_FAILED",
      "No verified legacy visual placeholders were detected.",
      "Run project validation to review any remaining custom assets.",
    );
  }
  // Maps asset ids to paths. An asset that fails the check keeps both its record and its file.
  const verified = await verifyUntouchedFiles(rootPath, bundle, ids, legacyArt);
  const { backupPath } = await createBackup(rootPath, "migration");
  const { copies, ...counts } = await planStarterArt(rootPath, new Set(verified.values()), shipped);
  const migration = legacyArt.migrate(bundle, [...verified.keys()]);
  // Records and pictures are saved in one step. With new pictures but old records, the migration couldn't be
  // repeated: it would mistake the new pictures for the author's own.
  const saved = await saveProject(rootPath, checkBundle(migration.bundle), {
    backup: false,
    written,
    alongside: copies,
  });
  return { bundle: saved.bundle, report: migration.report, backupPath, ...counts };
}

/** Returns the assets whose file is still identical to the shipped one, with their paths. */
async function verifyUntouchedFiles(
  rootPath: string,
  bundle: ProjectBundle,
  assetIds: readonly string[],
  legacyArt: ShippedContent["legacyArt"],
): Promise<Map<string, string>> {
  const verified = new Map<string, string>();
  for (const id of assetIds) {
    const asset = bundle.assets.find((candidate) => candidate.id === id);
    const expected = legacyArt.sha256(id);
    if (!asset || expected === undefined) continue;
    const filePath = ensureInside(rootPath, path.join(rootPath, asset.path));
    // A missing file isn't verified, so its record doesn't migrate, although planStarterArt may
    // still add a shipped file at that path.
    if ((await pathExists(filePath)) && (await hashFile(filePath)) === expected) {
      // The shipped paths also get forward slashes in planStarterArt. Without the same form here,
      // a lookup there would miss on Windows and an untouched placeholder would count as the
      // author's file.
      verified.set(id, withForwardSlashes(asset.path));
    }
  }
  return verified;
}

async function planStarterArt(
  rootPath: string,
  replaceablePaths: ReadonlySet<string>,
  shipped: ShippedFiles,
) {
  const { templatesRoot } = shipped;
  if (templatesRoot === undefined || !(await pathExists(starterFilePath(templatesRoot, "assets")))) {
    throw new HalvError(
      "MISSING_FILE",
      "The packaged starter asset library is unavailable.",
      "Reinstall the editor or regenerate the visual library.",
    );
  }
  // License texts and the list of creators are left out here, because withAttribution adds them by
  // its own rules: existing texts stay, and the list is merged.
  const shippedPaths = (await listRelativeFiles(starterFolder(templatesRoot), "assets"))
    .map(withForwardSlashes)
    .filter((file) => !LICENSE_PATHS.includes(file));
  const files = await Promise.all(
    shippedPaths.map(async (file) => {
      const exists = await pathExists(ensureInside(rootPath, path.join(rootPath, file)));
      // A file at a shipped path stays unless it was verified as an untouched placeholder, even if
      // no asset record uses it.
      return { file, exists, isKept: exists && !replaceablePaths.has(file) };
    }),
  );
  const copied = files.filter(({ isKept }) => !isKept);
  // With five shipped files, of which two are missing, two are untouched placeholders and one is
  // edited, four are copied: two count as replaced, two as new, and the edited one is a conflict.
  const replacedLegacyFiles = copied.filter(({ exists }) => exists).length;
  const copies = copied.map(({ file }) => copiedFile(starterFilePath(templatesRoot, file), file));
  return {
    copies: await withAttribution(rootPath, copies, shipped),
    copiedFiles: copied.length - replacedLegacyFiles,
    replacedLegacyFiles,
    preservedConflicts: files.filter(({ isKept }) => isKept).map(({ file }) => file),
  };
}
