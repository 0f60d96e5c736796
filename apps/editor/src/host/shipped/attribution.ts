import path from "node:path";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { parseNamingRecords } from "@halvane/shared/model/schema-failure";
import { z } from "zod";
import { pathExists } from "../files/path-exists";
import { readJson } from "../files/read-json";
import { copiedFile, type NewEntry, newJsonFile } from "../files/replace-files-together";
import { type ShippedFiles, starterFilePath } from "./shipped-files";

export const ATTRIBUTION_REPORT = "THIRD_PARTY_ASSETS.md";
export const ATTRIBUTION_MANIFEST = "assets/asset-manifest.json";
export const LICENSE_PATHS = [
  ATTRIBUTION_REPORT,
  ATTRIBUTION_MANIFEST,
  "assets/LICENSE-HALVANE-ORIGINAL-ASSETS.md",
  "assets/ORIGINAL_ASSET_LICENSE.md",
];
const TEXTS = LICENSE_PATHS.filter((file) => file !== ATTRIBUTION_MANIFEST);

/** Loose, because authors may edit their project's list. */
const AttributionManifestSchema = z.looseObject({
  entries: z.array(z.record(z.string(), z.unknown())).default([]),
});
type AttributionManifest = z.infer<typeof AttributionManifestSchema>;

/**
 * Adds the license texts and the list of creators to shipped files that are copied into a project. Existing license
 * texts stay.
 */
export async function withAttribution(
  rootPath: string,
  copies: readonly NewEntry[],
  { templatesRoot }: ShippedFiles,
): Promise<NewEntry[]> {
  if (templatesRoot === undefined) return [...copies];
  const texts = TEXTS.map(async (file) =>
    (await pathExists(path.join(rootPath, file))) ? [] : starterFile(templatesRoot, file),
  );
  // The project's own list stays unchanged if it is damaged or has a merge conflict.
  const manifest =
    copies.length > 0 ? await attributionWith(templatesRoot, rootPath, copies).catch(() => []) : [];
  return [...copies, ...(await Promise.all(texts)).flat(), ...manifest];
}

/**
 * Returns the entry that copies a starter file to the same path in the project; an empty list if this editor doesn't
 * include the file.
 */
export async function starterFile(templatesRoot: string, relativePath: string): Promise<NewEntry[]> {
  const source = starterFilePath(templatesRoot, relativePath);
  return (await pathExists(source)) ? [copiedFile(source, relativePath)] : [];
}

async function attributionWith(templatesRoot: string, rootPath: string, copies: readonly NewEntry[]) {
  const shipped = await readAttribution(starterFilePath(templatesRoot, ATTRIBUTION_MANIFEST));
  if (!shipped) return [];
  const own = await readAttribution(path.join(rootPath, ATTRIBUTION_MANIFEST));
  const copied = new Set<unknown>(copies.map((copy) => copy.path));
  const entries = [
    ...(own?.entries ?? []).filter((entry) => !copied.has(entry.path)),
    ...shipped.entries.filter((entry) => copied.has(entry.path)),
  ];
  return [newJsonFile(ATTRIBUTION_MANIFEST, { ...(own ?? shipped), entries })];
}

/**
 * Returns the list of creators for a game's files, given with their hashes. Shipped files are recognized by content,
 * because the author may have replaced a shipped picture. The project's own entries for other authors' files stay.
 */
export async function attributionOfGame(
  templatesRoot: string,
  projectManifest: string,
  digests: ReadonlyMap<string, string>,
): Promise<AttributionManifest> {
  const own = await readAttribution(projectManifest);
  const shipped = await readAttribution(starterFilePath(templatesRoot, ATTRIBUTION_MANIFEST));
  const isOfOthers = ({ author }: AttributionManifest["entries"][number]) => author !== ENGINE_NAME;
  const ofOthers = own?.entries.filter(isOfOthers) ?? [];
  // The project's list also has the pictures of the editor version that created the project.
  const known = [...(own?.entries ?? []), ...(shipped?.entries ?? [])].filter((entry) => !isOfOthers(entry));
  const entries = new Map(known.map((entry) => [entry.sha256, entry]));
  const asShipped = [...digests].flatMap(([file, digest]) => {
    const entry = entries.get(digest);
    return entry ? [{ ...entry, path: file }] : [];
  });
  return { ...own, entries: [...asShipped, ...ofOthers] };
}

async function readAttribution(filePath: string): Promise<AttributionManifest | undefined> {
  if (!(await pathExists(filePath))) return undefined;
  return parseNamingRecords(AttributionManifestSchema, await readJson(filePath), path.basename(filePath));
}
