import { readFile, stat } from "node:fs/promises";
import path from "node:path";
import { ASSET_IS_GONE, type ExternalSheet, type SheetExportResult } from "../../bridge/operations";
import { replaceAtomically, writeNewFile } from "../files/atomic-write";
import { ensureInside, isRealPathInside } from "../files/contained-path";
import { copyIntoPlace } from "../files/copy-file";
import { readBoundedText } from "../files/file-text";
import { haveSameContent } from "../files/hash-file";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import { regularFileSize } from "../files/regular-file";
import { stampOf } from "../project/backups";
import { extensionOf, toDataUrl } from "./file-formats";
import { isPng, MAX_SHEET_BYTES } from "./png-payload";

const SHEET_MANIFEST_SUFFIX = ".sheet.json";
const MAX_MANIFEST_BYTES = 4 * 1024 * 1024;
/** An export writes both files within this time. If the picture is newer than that, it was edited. */
const LONGEST_EXPORT_MS = 10_000;

/** Copies a sheet byte for byte, with its sidecar, into a folder outside the project's assets. */
export async function exportSpriteSheet(
  rootPath: string,
  relativePath: string,
  outputFolder: string,
  manifestJson: string,
): Promise<SheetExportResult> {
  const source = ensureInside(rootPath, path.join(rootPath, relativePath));
  if (extensionOf(source) !== ".png") throw new Error("Only PNG sheets can be exported.");
  if (!(await pathExists(source))) throw new Error(ASSET_IS_GONE);

  const output = path.resolve(outputFolder);
  const stem = path.parse(source).name;
  const imagePath = path.join(output, `${stem}.png`);
  const manifestPath = path.join(output, `${stem}${SHEET_MANIFEST_SUFFIX}`);
  await makeFolder(output);
  // An export into the project's assets, even through a symlink, could replace another asset with the same name.
  if ((await isRealPathInside(path.join(rootPath, "assets"), output)) || imagePath === source) {
    throw new Error("Choose a folder outside the project to export the sheet into.");
  }
  const keptPath = await keepEditedPicture(source, imagePath, manifestPath);
  // Both files are written or neither, because the sidecar describes the frames of this version of the sheet.
  await replaceAtomically(manifestPath, async (temporaryPath) => {
    await writeNewFile(temporaryPath, manifestJson);
    await copyIntoPlace(source, imagePath);
  });
  return { imagePath, manifestPath, ...(keptPath && { keptPath }) };
}

/**
 * Copies an exported picture that was edited since, because the author may have pressed "Export sheet…" instead of
 * "Replace from file…". Returns the path of the copy.
 */
async function keepEditedPicture(
  source: string,
  imagePath: string,
  manifestPath: string,
): Promise<string | undefined> {
  const timeOf = async (file: string) => (await stat(file).catch(() => undefined))?.mtimeMs ?? 0;
  const editedAtMs = await timeOf(imagePath);
  if (editedAtMs <= (await timeOf(manifestPath)) + LONGEST_EXPORT_MS) return undefined;
  if (await haveSameContent(source, imagePath)) return undefined;
  const { dir, name } = path.parse(imagePath);
  // Named by its time, so that it never replaces a copy from before.
  const keptPath = path.join(dir, `${name}.edited-${stampOf(new Date(editedAtMs).toISOString())}.png`);
  await copyIntoPlace(imagePath, keptPath);
  return keptPath;
}

/** Reads a sheet from anywhere on the disk; the path comes from the host's own file dialog. */
export async function readExternalSheet(filePath: string): Promise<ExternalSheet> {
  const sheetPath = path.resolve(filePath);
  if (extensionOf(sheetPath) !== ".png") throw new Error("Only PNG sheets can be imported.");
  if ((await regularFileSize(sheetPath)) > MAX_SHEET_BYTES) {
    throw new Error("That file is too large to be a sprite sheet.");
  }
  const bytes = await readFile(sheetPath);
  if (!isPng(bytes)) throw new Error("That file is not a PNG.");
  const { dir, name } = path.parse(sheetPath);
  const sidecar = path.join(dir, `${name}${SHEET_MANIFEST_SUFFIX}`);
  const manifestJson = await readBoundedText(sidecar, MAX_MANIFEST_BYTES);
  return {
    path: sheetPath,
    fileName: path.basename(sheetPath),
    dataUrl: toDataUrl("image/png", bytes),
    ...(manifestJson === undefined ? {} : { manifestJson }),
  };
}
