// @ts-check
import { mkdir, open, readdir, readFile, rename, rm } from "node:fs/promises";
import { dirname, join } from "node:path";
import { retryWhileHeld } from "./retry-while-held.mjs";

/** Encodes a key as a file name: Windows doesn't allow ":" in names, and most systems treat "A" and "a" as equal. */
const fileNameOf = (/** @type {string} */ key) =>
  `${key.replace(/[^a-z0-9.-]/g, (letter) => `%${letter.charCodeAt(0).toString(16)}`)}.json`;
const keyOf = (/** @type {string} */ fileName) =>
  fileName.slice(0, -".json".length).replace(/%(..)/g, (_, code) => String.fromCharCode(Number(`0x${code}`)));
const OWN_NAME = /^([a-z0-9.-]|%[0-9a-f]{2})+\.json$/;

/** A key-value store with one file per text. Texts are flushed to the disk, so they survive a power cut. */
export class KeptFiles {
  #folder;
  #last = Promise.resolve();
  #waiting = 0;

  /** @param {string} folder */
  constructor(folder) {
    this.#folder = folder;
  }

  /** Returns all texts by key. Throws if a text can't be read, because it would otherwise seem to be missing. */
  read() {
    return this.#inTurn(async () => {
      const names = await readdir(this.#folder).catch(ignoreMissing);
      const texts = (names ?? [])
        .filter((name) => OWN_NAME.test(name))
        .map(async (name) => [
          keyOf(name),
          await retryWhileHeld(() => readFile(join(this.#folder, name), "utf8")),
        ]);
      return Object.fromEntries(await Promise.all(texts));
    });
  }

  /**
   * Writes changes in order, and stops at the first one that fails.
   * @param {[key: string, text: string | null][]} changes null deletes a text
   */
  change(changes) {
    return this.#inTurn(async () => {
      if (await mkdir(this.#folder, { recursive: true })) await flushFolder(dirname(this.#folder));
      for (const [key, text] of changes) {
        const file = join(this.#folder, fileNameOf(key));
        if (text === null) await retryWhileHeld(() => rm(file, { force: true }));
        else await replaceFile(file, text);
      }
      await flushFolder(this.#folder);
    });
  }

  get isBusy() {
    return this.#waiting > 0;
  }

  settled() {
    return this.#last;
  }

  /**
   * @template Result
   * @param {() => Promise<Result>} work
   */
  #inTurn(work) {
    this.#waiting += 1;
    const done = this.#last.then(work);
    this.#last = done.then(
      () => this.#end(),
      () => this.#end(),
    );
    return done;
  }

  #end() {
    this.#waiting -= 1;
  }
}

/** @param {NodeJS.ErrnoException} error */
function ignoreMissing(error) {
  if (error.code !== "ENOENT") throw error;
}

/**
 * Replaces a file atomically: a reader sees the old text or the new one, never a part.
 * @param {string} file
 * @param {string} text
 */
async function replaceFile(file, text) {
  const unfinished = `${file}.tmp`;
  try {
    const handle = await open(unfinished, "w");
    try {
      await handle.writeFile(text);
      await handle.sync();
    } finally {
      await handle.close();
    }
    await retryWhileHeld(() => rename(unfinished, file));
  } catch (error) {
    await rm(unfinished, { force: true }).catch(() => {});
    throw error;
  }
}

/** @param {string} folder */
async function flushFolder(folder) {
  try {
    const handle = await open(folder, "r");
    await handle.sync().finally(() => handle.close());
  } catch {
    // Windows and some network drives can't flush folders.
  }
}
