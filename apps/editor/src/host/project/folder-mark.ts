import { randomUUID } from "node:crypto";
import { readdir, rm, stat, writeFile } from "node:fs/promises";
import path from "node:path";
import { pathExists } from "../files/path-exists";
import { makeOwnFolder, OWN_FOLDER } from "./own-folder";

const MARKS_FOLDER = "open";
/** Of an editor that was killed. */
const FORGOTTEN_AFTER_MS = 30 * 24 * 3_600_000;

/**
 * An empty file by which an editor knows the folder again that it has opened. Copies of one project all have its id, and
 * each can come to the place of another, as on the next stick.
 */
export class FolderMark {
  readonly #name = randomUUID();

  async putInto(rootPath: string): Promise<void> {
    const folder = await makeOwnFolder(rootPath, MARKS_FOLDER);
    await removeForgotten(folder);
    await writeFile(path.join(folder, this.#name), "");
  }

  isIn(rootPath: string): Promise<boolean> {
    return pathExists(this.#pathIn(rootPath));
  }

  async removeFrom(rootPath: string): Promise<void> {
    await rm(this.#pathIn(rootPath), { force: true }).catch(() => {});
  }

  #pathIn(rootPath: string): string {
    return path.join(rootPath, OWN_FOLDER, MARKS_FOLDER, this.#name);
  }
}

async function removeForgotten(folder: string): Promise<void> {
  for (const name of await readdir(folder)) {
    const mark = path.join(folder, name);
    const found = await stat(mark).catch(() => undefined);
    if (found && Date.now() - found.mtimeMs > FORGOTTEN_AFTER_MS) await rm(mark, { force: true });
  }
}
