import path from "node:path";
import type { Asset } from "@halvane/shared/model/assets";
import { ensureInside } from "../files/contained-path";
import { copyAsNewFile, copyIntoPlace } from "../files/copy-file";
import { pathExists } from "../files/path-exists";
import { withForwardSlashes } from "../files/relative-files";
import {
  copyStarterDocument,
  copyTemplateAssetReport,
  extendAttributionManifest,
  ORIGINAL_ART_LICENSE,
  ORIGINAL_ASSET_LICENSE,
  writeAttributionManifest,
} from "./attribution";
import { type ShippedFiles, starterFilePath, starterFolder } from "./shipped-files";

/** Gives a new project the shipped files of its asset records, with their licences. */
export async function copyArtOfNewProject(
  rootPath: string,
  assets: readonly Asset[],
  shipped: ShippedFiles,
): Promise<void> {
  const { templatesRoot } = shipped;
  if (templatesRoot === undefined || !(await hasStarterArt(templatesRoot))) return;
  await copyShippedAssets(templatesRoot, rootPath, assets);
  await writeAttributionManifest(templatesRoot, rootPath, new Set(assets.map((asset) => asset.id)));
  await copyStarterDocument(templatesRoot, rootPath, ORIGINAL_ART_LICENSE);
  await copyStarterDocument(templatesRoot, rootPath, ORIGINAL_ASSET_LICENSE);
  await copyTemplateAssetReport(rootPath, false, shipped);
}

export async function hasStarterArt(templatesRoot: string): Promise<boolean> {
  return pathExists(path.join(starterFolder(templatesRoot), "assets"));
}

/** Copies what ships of the given records; files without a shipped source are left out. */
export async function copyShippedAssets(
  templatesRoot: string,
  rootPath: string,
  assets: readonly Asset[],
): Promise<void> {
  const files = new Set(assets.map((asset) => withForwardSlashes(asset.path)));
  const copying = [...files].map(async (relativePath) => {
    if (!relativePath.startsWith("assets/")) return;
    const source = starterFilePath(templatesRoot, relativePath);
    if (!(await pathExists(source))) return;
    await copyIntoPlace(source, ensureInside(rootPath, path.join(rootPath, relativePath)));
  });
  await Promise.all(copying);
}

/** Adds chosen starter files to a project; a file that the project has is never replaced. */
export async function copyStarterArtIntoProject(
  rootPath: string,
  assetIds: readonly string[],
  { templatesRoot, content }: ShippedFiles,
): Promise<{ files: number }> {
  if (templatesRoot === undefined) throw new Error("The bundled artwork is not available.");
  const records = assetIds.map((id) => {
    const record = content.starterAssets.find((asset) => asset.id === id);
    if (!record) throw new Error(`Unknown bundled asset: ${id}`);
    return record;
  });

  const copiedIds = new Set<string>();
  for (const record of records) {
    const target = ensureInside(rootPath, path.join(rootPath, record.path));
    if (await pathExists(target)) continue;
    await copyAsNewFile(starterFilePath(templatesRoot, record.path), target);
    copiedIds.add(record.id);
  }
  if (!(await pathExists(path.join(rootPath, ORIGINAL_ART_LICENSE)))) {
    await copyStarterDocument(templatesRoot, rootPath, ORIGINAL_ART_LICENSE);
  }
  if (copiedIds.size > 0) await extendAttributionManifest(templatesRoot, rootPath, copiedIds);
  return { files: copiedIds.size };
}
