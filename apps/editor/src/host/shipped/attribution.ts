import path from "node:path";
import { z } from "zod";
import { pathExists } from "../files/path-exists";
import { readJson } from "../files/read-json";
import { copiedFile, type NewEntry, newJsonFile } from "../files/replace-files-together";
import { starterFilePath } from "./shipped-files";

export const ATTRIBUTION_REPORT = "THIRD_PARTY_ASSETS.md";
export const ATTRIBUTION_MANIFEST = "assets/asset-manifest.json";
export const ORIGINAL_ART_LICENSE = "assets/LICENSE-HALVANE-ORIGINAL-ASSETS.md";
export const ORIGINAL_ASSET_LICENSE = "assets/ORIGINAL_ASSET_LICENSE.md";
export const LICENSE_PATHS = [
  ATTRIBUTION_REPORT,
  ATTRIBUTION_MANIFEST,
  ORIGINAL_ART_LICENSE,
  ORIGINAL_ASSET_LICENSE,
];

const AttributionManifestSchema = z.looseObject({
  entries: z.array(z.looseObject({ id: z.string() })).default([]),
});
type AttributionManifest = z.infer<typeof AttributionManifestSchema>;

/** The report of who made the shipped art. An author's own stays. */
export async function attributionReport(templatesRoot: string, rootPath: string): Promise<NewEntry[]> {
  const hasOwn = await pathExists(path.join(rootPath, ATTRIBUTION_REPORT));
  return hasOwn ? [] : starterDocument(templatesRoot, ATTRIBUTION_REPORT);
}

/** A file that may not ship, for the same place in the project. */
export async function starterDocument(templatesRoot: string, relativePath: string): Promise<NewEntry[]> {
  const source = starterFilePath(templatesRoot, relativePath);
  return (await pathExists(source)) ? [copiedFile(source, relativePath)] : [];
}

/** A project's attribution with that of shipped assets which are copied into it. */
export async function attributionWith(
  templatesRoot: string,
  rootPath: string,
  copiedIds: ReadonlySet<string>,
): Promise<NewEntry[]> {
  const shipped = await readAttribution(starterFilePath(templatesRoot, ATTRIBUTION_MANIFEST));
  if (!shipped) return [];
  const own = (await readAttribution(path.join(rootPath, ATTRIBUTION_MANIFEST))) ?? {
    ...shipped,
    entries: [],
  };
  const isCopied = ({ id }: { id: string }) => copiedIds.has(id);
  const entries = [...own.entries.filter((entry) => !isCopied(entry)), ...shipped.entries.filter(isCopied)];
  return [newJsonFile(ATTRIBUTION_MANIFEST, { ...own, entries })];
}

async function readAttribution(filePath: string): Promise<AttributionManifest | undefined> {
  if (!(await pathExists(filePath))) return undefined;
  return AttributionManifestSchema.parse(await readJson(filePath));
}
