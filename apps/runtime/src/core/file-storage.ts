import type { PageStorage } from "./page-storage";

/** A key's new text, or null to take it away. */
export type FileChange = [key: string, text: string | null];

/** The texts that the window of a desktop game keeps in files. */
export interface GameFiles {
  read(): Promise<Record<string, string>>;
  /** One after another, up to the first that the disk refuses. */
  change(changes: FileChange[]): Promise<void>;
}

const TAKEN_OVER = "taken-over";

/** What a desktop game keeps. It reads in the middle of play, so the texts lie in memory, too. */
export class FileStorage implements PageStorage {
  readonly #files: GameFiles;
  #texts = new Map<string, string>();
  #unsent = new Map<string, string | null>();
  #written = Promise.resolve();

  private constructor(files: GameFiles) {
    this.#files = files;
  }

  /** Earlier builds have kept everything in the browser's store. What lies there comes over once. */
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
    this.#remember([[key, text]]);
    if (this.#unsent.size === 0) {
      const before = this.#written.catch(() => {});
      this.#written = before.then(() => this.#send());
      // Not everybody waits for it.
      this.#written.catch(() => {});
    }
    // What comes last is written last.
    this.#unsent.delete(key);
    this.#unsent.set(key, text);
  }

  /** Everything that was changed while the disk was at work: a slider changes a setting many times in a second. */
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
    this.#remember(this.#unsent);
  }

  #remember(changes: Iterable<FileChange>): void {
    for (const [key, text] of changes) {
      if (text === null) this.#texts.delete(key);
      else this.#texts.set(key, text);
    }
  }
}
