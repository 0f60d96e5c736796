import { rm } from "node:fs/promises";
import path from "node:path";
import { writeNewFile } from "../files/atomic-write";
import { flushFile, flushFolder } from "../files/flush";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";
import { finishInterruptedReplacements } from "../files/replace-files-together";
import { PROJECT_FILENAME } from "./project-index";

/** Lies in a new project's folder from its first moment until the project is whole. */
const NOTE = "UNFINISHED-PROJECT.txt";
const NOTE_TEXT = `The editor was stopped while it created a project in this folder.
Create the project again with the same name and place, or delete this folder.
If ${PROJECT_FILENAME} lies beside this note, the project is whole, and only the note can go.
`;

export async function markUnfinished(rootPath: string): Promise<void> {
  await makeFolder(rootPath);
  const note = path.join(rootPath, NOTE);
  if (await pathExists(note)) return;
  await writeNewFile(note, NOTE_TEXT);
  await flushFile(note);
  await flushFolder(rootPath);
}

export async function markFinished(rootPath: string): Promise<void> {
  // With the project's index beside it the note means nothing.
  await rm(path.join(rootPath, NOTE)).catch((error) => console.warn("A note could not be removed.", error));
}

/** Whether the editor was stopped while it created a project here. */
export async function isUnfinished(rootPath: string): Promise<boolean> {
  if (!(await pathExists(path.join(rootPath, NOTE)))) return false;
  // The last step may have come so far that it can be ended.
  await finishInterruptedReplacements(rootPath);
  return !(await pathExists(path.join(rootPath, PROJECT_FILENAME)));
}
