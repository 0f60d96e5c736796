import path from "node:path";
import { ENGINE_NAME } from "@halvane/shared/model/engine";
import { isDeviceName } from "../files/names-taken";

const FOLDER_WITHOUT_NAME = `${ENGINE_NAME.replace(/\s+/g, "-")}-Project`;
/** Accents go without a trace that an author would miss. */
const MISSED_LETTER = /[^\p{ASCII}\p{M}]/u;

const decomposed = (projectName: string) => projectName.normalize("NFKD");

/** The folder of a new project, made from its name. */
export function safeFolderName(projectName: string): string {
  const name = decomposed(projectName)
    .replace(/[^A-Za-z0-9_\s-]/g, "")
    .trim()
    .replace(/\s+/g, "-")
    .replace(/-+/g, "-");
  if (name === "" || name === "-") return FOLDER_WITHOUT_NAME;
  return isDeviceName(name) ? `${name}-Project` : name;
}

/** Names that differ only in letters which the folder lacks would all get the same one, so that one is numbered. */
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
