import { readFile } from "node:fs/promises";
import path from "node:path";
import { ensureInside } from "../files/contained-path";
import { pathExists } from "../files/path-exists";
import { regularFileSize } from "../files/regular-file";
import { type ShippedFiles, starterFilePath } from "../shipped/shipped-files";
import { fileFormat } from "./file-formats";

const MEGABYTE = 1024 * 1024;
/** Larger files don't fit into one Base64 string, or block the window for a minute. */
const MAX_SHOWN_BYTES = 256 * MEGABYTE;

export type FoundAssetFile = Awaited<ReturnType<typeof findAssetFile>>;

/** Finds a project's asset. Starter art that is missing from the project comes from the editor's own copy. */
export async function findAssetFile(rootPath: string, relativePath: string, shipped: ShippedFiles) {
  const projectFile = ensureInside(rootPath, path.join(rootPath, relativePath));
  const isStarterArt = shipped.content.starterAssets.some((asset) => asset.path === relativePath);
  const useShipped = isStarterArt && shipped.templatesRoot !== undefined && !(await pathExists(projectFile));
  const filePath = useShipped ? starterFilePath(shipped.templatesRoot!, relativePath) : projectFile;
  const format = fileFormat(filePath);
  if (!format) throw new Error("Unsupported asset type.");
  const size = await regularFileSize(filePath);
  if (size > MAX_SHOWN_BYTES) {
    throw new Error(
      `${path.basename(filePath)} is too large to be shown or played. Files may have up to ${MAX_SHOWN_BYTES / MEGABYTE} MB.`,
    );
  }
  return { filePath, mimeType: format.mimeType, size };
}

export async function readAssetFile({ filePath, mimeType }: FoundAssetFile) {
  return { mimeType, bytes: await readFile(filePath) };
}
