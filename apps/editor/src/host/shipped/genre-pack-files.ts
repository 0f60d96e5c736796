import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { ensureInside } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { copiedFile, type NewEntry, replaceFilesTogether } from "../files/replace-files-together";
import { packFolder, type ShippedFiles } from "./shipped-files";

/** Copies the files that a pack's records name, replacing those that are there. */
export async function copyGenrePackFiles(
  rootPath: string,
  packId: string | undefined,
  { templatesRoot, content }: ShippedFiles,
): Promise<void> {
  const files = packId ? content.packFiles(packId) : undefined;
  if (!packId || !files || templatesRoot === undefined) return;
  const folder = packFolder(templatesRoot, packId);
  const copies: NewEntry[] = [];
  for (const file of new Set(files)) {
    const source = ensureInside(folder, path.join(folder, file));
    if (await pathExists(source)) copies.push(copiedFile(source, file));
  }
  await replaceFilesTogether(rootPath, copies);
}

/** Answers how many of the pack's files the project did not have before. */
export async function copyGenrePackIntoProject(
  rootPath: string,
  packId: string,
  shipped: ShippedFiles,
): Promise<{ files: number }> {
  const files = shipped.content.packFiles(packId);
  if (!files) {
    throw new HalvError(
      "MISSING_FILE",
      `No genre pack "${packId}".`,
      "Choose one of the packs the editor lists.",
    );
  }
  const before = await countPresent(rootPath, files);
  await copyGenrePackFiles(rootPath, packId, shipped);
  return { files: (await countPresent(rootPath, files)) - before };
}

async function countPresent(rootPath: string, files: readonly string[]): Promise<number> {
  const present = await Promise.all(files.map((file) => pathExists(path.join(rootPath, file))));
  return present.filter(Boolean).length;
}
