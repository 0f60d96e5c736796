import { mkdir, readFile, rename, rm, stat, utimes, writeFile } from "node:fs/promises";
import path from "node:path";
import { listRelativeFiles } from "../files/relative-files";
import { random } from "./random-steps";

interface Carried {
  content: Buffer;
  writtenAtMs: number;
  version: number;
}

/** Files that cloud services skip, and the editor's marks, backups and locks, which this test doesn't need. */
const LEFT_OUT = /\.tmp$|^\.halvane.(open|backups|saves)/;

/**
 * Simulates a cloud service that syncs folders: file by file, in any order, with times rounded down to seconds. If
 * two computers have changed a file, the second version becomes a conflicted copy.
 */
export class Cloud {
  readonly #files = new Map<string, Carried>();
  /** The state of each file at its last sync, by path. */
  readonly #known = new Map<string, { state: string | undefined; version: number | undefined }>();
  #count = 0;

  /** Syncs a folder. Without `all`, skips about half of the files, as if the sync were still in progress. */
  async carry(rootPath: string, all: boolean): Promise<void> {
    const files = new Set([...(await listRelativeFiles(rootPath)), ...this.#files.keys()]);
    for (const file of files)
      if (!LEFT_OUT.test(file) && (all || random(2) > 0)) await this.#bring(rootPath, file);
  }

  async #bring(rootPath: string, file: string): Promise<void> {
    const place = path.join(rootPath, file);
    const known = this.#known.get(place);
    const state = await stateOf(place);
    const carried = this.#files.get(file);
    const isNewHere = state !== known?.state;
    const isNewThere = carried?.version !== known?.version;
    if (isNewThere && carried) {
      if (isNewHere && state) await this.#keepCopy(place, carried);
      await write(place, carried);
    } else if (isNewThere && !isNewHere) {
      await rm(place, { force: true });
    } else if (isNewHere) {
      this.#count += 1;
      if (state) this.#files.set(file, await read(place, this.#count));
      else this.#files.delete(file);
    }
    this.#known.set(place, { state: await stateOf(place), version: this.#files.get(file)?.version });
  }

  async #keepCopy(place: string, { content }: Carried): Promise<void> {
    if (content.equals(await readFile(place))) return;
    this.#count += 1;
    const { dir, name, ext } = path.parse(place);
    await rename(place, path.join(dir, `${name} (conflicted copy ${this.#count})${ext}`));
  }
}

async function stateOf(place: string): Promise<string | undefined> {
  const found = await stat(place).catch(() => undefined);
  return found && [found.ino, found.size, found.mtimeMs].join(" ");
}

const read = async (place: string, version: number): Promise<Carried> => ({
  content: await readFile(place),
  writtenAtMs: (await stat(place)).mtimeMs,
  version,
});

async function write(place: string, { content, writtenAtMs }: Carried): Promise<void> {
  await mkdir(path.dirname(place), { recursive: true });
  await rm(place, { force: true });
  await writeFile(place, content);
  const time = Math.floor(writtenAtMs / 1000);
  await utimes(place, time, time);
}
