import path from "node:path";
import { packAssetRoot } from "@halvane/shared/content/packs/pack-paths";
import { HalvError } from "@halvane/shared/model/halv-error";
import { ensureInside } from "../files/contained-path";
import { haveSameContent } from "../files/hash-file";
import { pathExists } from "../files/path-exists";
import { copiedFile, type NewEntry, replaceFilesTogether } from "../files/replace-files-together";
import { planBackup } from "../project/backups";
import { withAttribution } from "./attribution";
import type { ShippedFiles } from "./shipped-files";

/** Copies the files that the genre pack's records need into a new project. */
export async function copyGenrePackFiles(
  rootPath: string,
  packId: string | undefined,
  shipped: ShippedFiles,
): Promise<void> {
  const found = packId && (await comparePackFiles(rootPath, packId, shipped));
  if (!found) return;
  const copies = [...found.added, ...found.changed];
  await replaceFilesTogether(rootPath, await withAttribution(rootPath, copies, shipped));
}

/**
 * Copies a genre pack's files into an existing project. Changed files are replaced, too, after a backup, because the
 * author may have painted on them.
 */
export async function copyGenrePackIntoProject(rootPath: string, packId: string, shipped: ShippedFiles) {
  const found = await comparePackFiles(rootPath, packId, shipped);
  if (!found) {
    throw new HalvError(
      "MISSING_FILE",
      `No genre pack "${packId}".`,
      "Choose one of the packs the editor lists.",
    );
  }
  const { added, changed } = found;
  const copies = await withAttribution(rootPath, [...added, ...changed], shipped);
  if (changed.length === 0) {
    await replaceFilesTogether(rootPath, copies);
    return { files: added.length };
  }
  const backup = await planBackup(rootPath, ["genre pack"]);
  await replaceFilesTogether(rootPath, [backup.entry, ...copies]);
  return {
    files: added.length,
    replaced: { files: changed.length, backupPath: backup.result.backupPath },
  };
}

/** Returns the pack's files that are missing from the project, and those that differ from the shipped ones. */
async function comparePackFiles(rootPath: string, packId: string, { templatesRoot, content }: ShippedFiles) {
  const files = content.packFiles(packId);
  if (!files) return undefined;
  const found = { added: [] as NewEntry[], changed: [] as NewEntry[] };
  if (templatesRoot === undefined) return found;
  const folder = path.join(templatesRoot, packAssetRoot(packId));
  for (const file of new Set(files)) {
    const source = ensureInside(folder, path.join(folder, file));
    if (!(await pathExists(source))) continue;
    const target = path.join(rootPath, file);
    if (!(await pathExists(target))) found.added.push(copiedFile(source, file));
    else if (!(await haveSameContent(source, target))) found.changed.push(copiedFile(source, file));
  }
  return found;
}
