import path from "node:path";
import { z } from "zod";
import { atomicWriteJson } from "../files/atomic-write";
import { copyIntoPlace } from "../files/copy-file";
import { pathExists } from "../files/path-exists";
import { readJson } from "../files/read-json";
import { type ShippedFiles, starterFilePath } from "./shipped-files";

export const ATTRIBUTION_REPORT = "THIRD_PARTY_ASSETS.md";
export const ATTRIBUTION_MANIFEST = "assets/asset-manifest.json";
export const ORIGINAL_ART_LICENSE = "assets/LICENSE-HALVANE-ORIGINAL-ASSETS.md";
export const ORIGINAL_ASSET_LICENSE = "assets/ORIGINAL_ASSET_LICENSE.md";

const AttributionManifestSchema = z.looseObject({
  entries: z.array(z.looseObject({ id: z.string() })).default([]),
});
type AttributionManifest = z.infer<typeof AttributionManifestSchema>;

export async function copyTemplateAssetReport(
  rootPath: string,
  overwrite: boolean,
  { templatesRoot }: ShippedFiles,
): Promise<void> {
  if (templatesRoot === undefined) return;
  const target = path.join(rootPath, ATTRIBUTION_REPORT);
  if (!overwrite && (await pathExists(target))) return;
  await copyStarterDocument(templatesRoot, rootPath, ATTRIBUTION_REPORT);
}

/** Copies a file that may not ship, to the same place in the project. */
export async function copyStarterDocument(
  templatesRoot: string,
  rootPath: string,
  relativePath: string,
): Promise<void> {
  const source = starterFilePath(templatesRoot, relativePath);
  if (await pathExists(source)) await copyIntoPlace(source, path.join(rootPath, relativePath));
}

/** Gives a new project the attribution of the assets that it holds. */
export async function writeAttributionManifest(
  templatesRoot: string,
  rootPath: string,
  assetIds: ReadonlySet<string>,
): Promise<void> {
  const shipped = await readAttribution(starterFilePath(templatesRoot, ATTRIBUTION_MANIFEST));
  if (!shipped) return;
  const entries = shipped.entries.filter((entry) => assetIds.has(entry.id));
  await atomicWriteJson(path.join(rootPath, ATTRIBUTION_MANIFEST), { ...shipped, entries });
}

/** Adds the attribution of assets that were copied into an existing project. */
export async function extendAttributionManifest(
  templatesRoot: string,
  rootPath: string,
  copiedIds: ReadonlySet<string>,
): Promise<void> {
  const shipped = await readAttribution(starterFilePath(templatesRoot, ATTRIBUTION_MANIFEST));
  if (!shipped) return;
  const target = path.join(rootPath, ATTRIBUTION_MANIFEST);
  const own = (await readAttribution(target)) ?? { schemaVersion: 1, entries: [] };
  const entries = [
    ...own.entries.filter((entry) => !copiedIds.has(entry.id)),
    ...shipped.entries.filter((entry) => copiedIds.has(entry.id)),
  ];
  await atomicWriteJson(target, { ...own, entries });
}

async function readAttribution(filePath: string): Promise<AttributionManifest | undefined> {
  if (!(await pathExists(filePath))) return undefined;
  return AttributionManifestSchema.parse(await readJson(filePath));
}
