import type { PageStorage } from "./page-storage";

/** A key's new text; null deletes the key. */
export type FileChange = [key: string, text: string | null];

/** The files in which a desktop game stores its saves and settings. */
export interface GameFiles {
  read(): Promise<Record<string, string>>;
  /** Writes the changes in order and stops at the first error. */
  change(changes: FileChange[]): Promise<void>;
}

const TAKEN_OVER = "taken-over";

/**
 * Stores the saves and settings of a desktop game in files. They are cached in memory, because the game reads them
 * during play.
 */
export class FileStorage implements PageStorage {
  readonly #files: GameFiles;
  #texts = new Map<string, string>();
  #unsent = new Map<string, string | null>();
  #written = Promise.resolve();

  private constructor(files: GameFiles) {
    this.#files = files;
  }

  /** Opens the files. Earlier builds used the browser's storage, so saves and settings are copied from there once. */
  static async open(files: GameFiles, browser: PageStorage | undefined): Promise<FileStorage> {
    const storage = new FileStorage(files);
    await storage.#read();
    if (!browser?.length || storage.getItem(TAKEN_OVER) !== null) return storage;
    for (let index = 0; index < browser.length; index += 1) {
      const key = browser.key(index) ?? "";
      if (storage.getItem(key) === null) storage.setItem(key, browser.getItem(key) ?? "");
    }
    await storage.written();
    storage.setItem(TAKEN_OVER, "yes");
    return storage;
  }

  get length(): number {
    return this.#texts.size;
  }

  key(index: number): string | null {
    return [...this.#texts.keys()][index] ?? null;
  }

  getItem(key: string): string | null {
    return this.#texts.get(key) ?? null;
  }

  setItem(key: string, text: string): void {
    this.#change(key, text);
  }

  removeItem(key: string): void {
    this.#change(key, null);
  }

  written(): Promise<void> {
    return this.#written;
  }

  #change(key: string, text: string | null): void {
    this.#updateCache([[key, text]]);
    if (this.#unsent.size === 0) {
      const before = this.#written.catch(() => {});
      this.#written = before.then(() => this.#send());
      // Not every caller awaits the write: this avoids an unhandled rejection.
      this.#written.catch(() => {});
    }
    // Deleting the key first moves it to the end: changes are written in the order of their last update.
    this.#unsent.delete(key);
    this.#unsent.set(key, text);
  }

  /**
   * Writes the changes made during the last write as one batch, because a slider changes a setting many times a
   * second.
   */
  async #send(): Promise<void> {
    const changes = [...this.#unsent];
    this.#unsent.clear();
    try {
      await this.#files.change(changes);
    } catch (error) {
      await this.#read();
      throw error;
    }
  }

  async #read(): Promise<void> {
    this.#texts = new Map(Object.entries(await this.#files.read()));
    this.#updateCache(this.#unsent);
  }

  #updateCache(changes: Iterable<FileChange>): void {
    for (const [key, text] of changes) {
      if (text === null) this.#texts.delete(key);
      else this.#texts.set(key, text);
    }
  }
}
