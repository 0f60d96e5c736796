import { readdir } from "node:fs/promises";
import path from "node:path";
import { removeInside } from "../files/remove-inside";
import { copiedFile, replaceFilesTogether } from "../files/replace-files-together";
import { BACKUPS_RELATIVE_PATH, stampOf } from "../project/backups";

const MAX_VERSIONS = 10;

/** Keeps a copy of a sheet that is about to be replaced, because undo can't restore it. */
export async function keepReplacedSheet(rootPath: string, relativePath: string): Promise<void> {
  const versions = path.join(BACKUPS_RELATIVE_PATH, "sheets", relativePath);
  const version = path.join(versions, `${stampOf(new Date().toISOString())}.png`);
  await replaceFilesTogether(rootPath, [copiedFile(path.join(rootPath, relativePath), version)]);
  const folder = path.join(rootPath, versions);
  const surplus = (await readdir(folder)).sort().slice(0, -MAX_VERSIONS);
  for (const name of surplus) await removeInside(rootPath, path.join(folder, name));
}
