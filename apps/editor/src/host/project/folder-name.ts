import path from "node:path";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { isDeviceName } from "../files/names-taken";

const FOLDER_WITHOUT_NAME = `${ENGINE_NAME.replace(/\s+/g, "-")}-Project`;
/** A letter that the folder's name lacks completely, not just its accent. */
const MISSED_LETTER = /[^\p{ASCII}\p{M}]/u;

const decomposed = (projectName: string) => projectName.normalize("NFKD");

/** Turns a project's name into a folder name that is valid on every system. */
export function safeFolderName(projectName: string): string {
  const name = decomposed(projectName)
    .replace(/[^A-Za-z0-9_\s-]/g, "")
    .trim()
    .replace(/\s+/g, "-")
    .replace(/-+/g, "-");
  if (name === "" || name === "-") return FOLDER_WITHOUT_NAME;
  return isDeviceName(name) ? `${name}-Project` : name;
}

/**
 * Returns the folder for a new project. Letters such as Ж or 勇 are left out of its name, so another project's folder
 * may already have the same name. The new folder then gets a number.
 */
export async function newProjectFolder(
  parentPath: string,
  projectName: string,
  isFree: (folder: string) => Promise<boolean>,
): Promise<string> {
  const folder = path.join(parentPath, safeFolderName(projectName));
  const isWholeName =
    path.basename(folder) !== FOLDER_WITHOUT_NAME && !MISSED_LETTER.test(decomposed(projectName));
  if (isWholeName) return folder;
  let free = folder;
  for (let number = 2; !(await isFree(free)); number += 1) free = `${folder}-${number}`;
  return free;
}
