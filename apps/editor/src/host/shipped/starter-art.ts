/*
 * Copies shipped asset files from the templates folder into a project, either for the whole asset
 * list of a new project or for a chosen list of ids. Both functions first collect the entries to
 * write, pass them through withAttribution and hand the result to replaceFilesTogether in one
 * call. Without a templates folder the first returns quietly, while the second throws.
 */
import path from "node:path";
import type { Asset } from "@halvane/shared/model/assets";
import { ensureInside } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { withForwardSlashes } from "../files/relative-files";
import { copiedFile, type NewEntry, replaceFilesTogether } from "../files/replace-files-together";
import { starterFile, withAttribution } from "./attribution";
import { type ShippedFiles, starterFilePath } from "./shipped-files";

/** Copies the shipped files of a new project's assets. Assets without a shipped file are skipped. */
export async function copyArtOfNewProject(rootPath: string, assets: readonly Asset[], shipped: ShippedFiles) {
  const { templatesRoot } = shipped;
  if (templatesRoot === undefined) return;
  // Slashes are unified before the Set and the prefix test below, so a path shared by several
  // assets is copied once.
  const files = new Set(assets.map((asset) => withForwardSlashes(asset.path)));
  const copies = [...files]
    .filter((file) => file.startsWith("assets/"))
    .map((file) => starterFile(templatesRoot, file));
  const entries = await withAttribution(rootPath, (await Promise.all(copies)).flat(), shipped);
  await replaceFilesTogether(rootPath, entries);
}

/** Copies chosen starter files into a project. Never replaces an existing file. */
export async function copyStarterArtIntoProject(
  rootPath: string,
  assetIds: readonly string[],
  shipped: ShippedFiles,
): Promise<{ files: number }> {
  const { templatesRoot, content } = shipped;
  if (templatesRoot === undefined) throw new Error("The bundled artwork is not available.");
  // Resolves all ids before anything is copied, so one unknown id rejects the call with no file
  // written.
  const records = assetIds.map((id) => {
    const record = content.starterAssets.find((asset) => asset.id === id);
    if (!record) throw new Error(`Unknown bundled asset: ${id}`);
    return record;
  });

  const copies: NewEntry[] = [];
  // A repeated id finds the same record object, so the Set drops it from the copies and from the
  // count.
  for (const record of new Set(records)) {
    // A skipped file isn't counted either: three different assets, one of them already present,
    // give `files: 2`.
    if (await pathExists(ensureInside(rootPath, path.join(rootPath, record.path)))) continue;
    copies.push(copiedFile(starterFilePath(templatesRoot, record.path), record.path));
  }
  await replaceFilesTogether(rootPath, await withAttribution(rootPath, copies, shipped));
  return { files: copies.length };
}
