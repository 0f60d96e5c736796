import path from "node:path";
import type { Asset } from "@halvane/shared/model/assets";
import { ensureInside } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { withForwardSlashes } from "../files/relative-files";
import { copiedFile, type NewEntry, replaceFilesTogether } from "../files/replace-files-together";
import {
  attributionReport,
  attributionWith,
  ORIGINAL_ART_LICENSE,
  ORIGINAL_ASSET_LICENSE,
  starterDocument,
} from "./attribution";
import { type ShippedFiles, starterFilePath, starterFolder } from "./shipped-files";

/** Gives a new project the shipped files of its asset records, with their licences. */
export async function copyArtOfNewProject(
  rootPath: string,
  assets: readonly Asset[],
  { templatesRoot }: ShippedFiles,
): Promise<void> {
  if (templatesRoot === undefined || !(await hasStarterArt(templatesRoot))) return;
  await replaceFilesTogether(rootPath, [
    ...(await shippedAssets(templatesRoot, assets)),
    ...(await attributionWith(templatesRoot, rootPath, new Set(assets.map((asset) => asset.id)))),
    ...(await starterDocument(templatesRoot, ORIGINAL_ART_LICENSE)),
    ...(await starterDocument(templatesRoot, ORIGINAL_ASSET_LICENSE)),
    ...(await attributionReport(templatesRoot, rootPath)),
  ]);
}

export async function hasStarterArt(templatesRoot: string): Promise<boolean> {
  return pathExists(path.join(starterFolder(templatesRoot), "assets"));
}

/** What ships of the given records; files without a shipped source are left out. */
export async function shippedAssets(templatesRoot: string, assets: readonly Asset[]): Promise<NewEntry[]> {
  const files = new Set(assets.map((asset) => withForwardSlashes(asset.path)));
  const entries = [...files]
    .filter((file) => file.startsWith("assets/"))
    .map((file) => starterDocument(templatesRoot, file));
  return (await Promise.all(entries)).flat();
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

  const copies: NewEntry[] = [];
  const copiedIds = new Set<string>();
  for (const record of new Set(records)) {
    if (await pathExists(ensureInside(rootPath, path.join(rootPath, record.path)))) continue;
    copies.push(copiedFile(starterFilePath(templatesRoot, record.path), record.path));
    copiedIds.add(record.id);
  }
  const hasLicense = await pathExists(path.join(rootPath, ORIGINAL_ART_LICENSE));
  await replaceFilesTogether(rootPath, [
    ...copies,
    ...(hasLicense ? [] : await starterDocument(templatesRoot, ORIGINAL_ART_LICENSE)),
    ...(copies.length > 0 ? await attributionWith(templatesRoot, rootPath, copiedIds) : []),
  ]);
  return { files: copiedIds.size };
}
