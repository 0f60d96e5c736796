import { mkdir, readdir, stat } from "node:fs/promises";
import path from "node:path";
import type { AssetCategory } from "@halvane/shared/model/assets";
import { HalvError } from "@halvane/shared/model/halv-error";
import type { ImportedAssetFile } from "../../bridge/operations";
import { copyAsNewFile } from "../files/copy-file";
import { hashFile } from "../files/hash-file";
import { pathExists } from "../files/path-exists";
import { extensionOf, fileFormat } from "./file-formats";

/** Copies files into the category's folder; content that is there already is not copied again. */
export async function importAssets(
  rootPath: string,
  sourcePaths: readonly string[],
  category: AssetCategory,
): Promise<ImportedAssetFile[]> {
  const folder = path.join(rootPath, "assets", category);
  await mkdir(folder, { recursive: true });
  const findSameContent = contentSearch(folder);
  const imported: ImportedAssetFile[] = [];
  for (const sourcePath of sourcePaths) {
    const format = fileFormat(sourcePath);
    if (!format) {
      throw new HalvError(
        "UNSUPPORTED_ASSET",
        `${path.basename(sourcePath)} is not a supported asset format.`,
        "Choose PNG, JPEG, WebP, GIF, OGG, WAV, MP3, M4A, TTF, OTF, WOFF, or WOFF2.",
      );
    }
    const duplicate = await findSameContent(sourcePath);
    const fileName = duplicate ?? (await copyUnderFreeName(sourcePath, folder));
    const relativePath = `assets/${category}/${fileName}`;
    imported.push({
      name: path.parse(fileName).name,
      relativePath,
      ...format,
      category,
      ...(duplicate === undefined ? {} : { duplicateOf: relativePath }),
    });
  }
  return imported;
}

/** Finds the first file of a folder with the content of a given file. Only files of its size are read. */
function contentSearch(folder: string): (sourcePath: string) => Promise<string | undefined> {
  const digests = new Map<string, string>();
  return async (sourcePath) => {
    const { size } = await stat(sourcePath);
    const sourceDigest = await hashFile(sourcePath);
    for (const entry of await readdir(folder, { withFileTypes: true })) {
      const filePath = path.join(folder, entry.name);
      if (!entry.isFile() || (await stat(filePath)).size !== size) continue;
      const digest = digests.get(entry.name) ?? (await hashFile(filePath));
      digests.set(entry.name, digest);
      if (digest === sourceDigest) return entry.name;
    }
    return undefined;
  };
}

async function copyUnderFreeName(sourcePath: string, folder: string): Promise<string> {
  const safe = (text: string) => text.replace(/[^A-Za-z0-9_.-]/g, "-");
  const { name, base } = path.parse(sourcePath);
  let fileName = safe(base);
  for (let number = 2; await pathExists(path.join(folder, fileName)); number += 1) {
    fileName = `${safe(name)}-${number}${extensionOf(sourcePath)}`;
  }
  await copyAsNewFile(sourcePath, path.join(folder, fileName));
  return fileName;
}
