import path from "node:path";
import { atomicWrite } from "../files/atomic-write";
import { OWN_FOLDER, refuseLinkOut } from "../files/contained-path";
import { makeFolder } from "../files/make-folder";
import { pathExists } from "../files/path-exists";

/** Backups and unsaved work belong to this folder, and not to everybody who shares the project. */
export async function makeOwnFolder(rootPath: string, name: string): Promise<string> {
  const folder = path.join(rootPath, OWN_FOLDER, name);
  await refuseLinkOut(rootPath, folder);
  await makeFolder(folder);
  const versionsNote = path.join(rootPath, OWN_FOLDER, ".gitignore");
  if (!(await pathExists(versionsNote))) await atomicWrite(versionsNote, "*\n").catch(() => {});
  return folder;
}
