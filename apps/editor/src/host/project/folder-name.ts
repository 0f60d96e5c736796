import path from "node:path";
import { ENGINE_NAME } from "@halvane/shared/model/engine";

const FOLDER_WITHOUT_NAME = `${ENGINE_NAME.replace(/\s+/g, "-")}-Project`;

/** The folder of a new project, made from its name. */
export function safeFolderName(projectName: string): string {
  const name = projectName
    .normalize("NFKD")
    .replace(/[^A-Za-z0-9_\s-]/g, "")
    .trim()
    .replace(/\s+/g, "-")
    .replace(/-+/g, "-");
  return name === "" ? FOLDER_WITHOUT_NAME : name;
}

/** Names without Latin letters all give the same folder, so that one is numbered. */
export async function newProjectFolder(
  parentPath: string,
  projectName: string,
  isFree: (folder: string) => Promise<boolean>,
): Promise<string> {
  const folder = path.join(parentPath, safeFolderName(projectName));
  if (path.basename(folder) !== FOLDER_WITHOUT_NAME) return folder;
  let free = folder;
  for (let number = 2; !(await isFree(free)); number += 1) free = `${folder}-${number}`;
  return free;
}
