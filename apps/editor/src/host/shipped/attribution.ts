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

/** An author may have written in his project's. */
const AttributionManifestSchema = z.looseObject({
  entries: z.array(z.record(z.string(), z.unknown())).default([]),
});
type AttributionManifest = z.infer<typeof AttributionManifestSchema>;

/** Shipped files for a project, with who made them and what may be done with them. Texts that the project has stay. */
export async function withAttribution(
  rootPath: string,
  copies: readonly NewEntry[],
  { templatesRoot }: ShippedFiles,
): Promise<NewEntry[]> {
  if (templatesRoot === undefined) return [...copies];
  const texts = TEXTS.map(async (file) =>
    (await pathExists(path.join(rootPath, file))) ? [] : starterFile(templatesRoot, file),
  );
  // An author's own that is damaged, or waits to be joined, stays as he left it.
  const manifest =
    copies.length > 0 ? await attributionWith(templatesRoot, rootPath, copies).catch(() => []) : [];
  return [...copies, ...(await Promise.all(texts)).flat(), ...manifest];
}

/** A file that may not ship, for the same place in the project. */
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
 * Who made the files of a game, given with their digests. Another picture may have taken the place of a shipped one: only
 * what a file holds tells that it came with the editor. What the project's own list says of others stays.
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
  // The project's list also knows pictures of the version that it was made with.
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
