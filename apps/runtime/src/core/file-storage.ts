import type { PageStorage } from "./page-storage";

/** A key's new text, or null to take it away. */
export type FileChange = [key: string, text: string | null];

/** The texts that the window of a desktop game keeps in files. */
export interface GameFiles {
  read(): Promise<Record<string, string>>;
  /** One after another, up to the first that the disk refuses. */
  change(changes: FileChange[]): Promise<void>;
}

/** Texts in the browser's store end in it when they are copies of files. To whoever reads them it means nothing. */
const COPY_MARK = "\n";

/**
 * What a desktop game keeps. It reads in the middle of play, so the texts lie in memory, too.
 *
 * Earlier builds used the browser's store, which loses what was written last when the computer does, and everything
 * when it opens on a full disk. What they have written there comes over. They find copies of what is written here: a
 * player may start one of them again, and go on from there.
 */
export class FileStorage implements PageStorage {
  readonly #files: GameFiles;
  readonly #browser: PageStorage | undefined;
  #texts = new Map<string, string>();
  #unsent = new Map<string, string | null>();
  #written = Promise.resolve();

  private constructor(files: GameFiles, browser: PageStorage | undefined) {
    this.#files = files;
    this.#browser = browser;
  }

  static async open(files: GameFiles, browser: PageStorage | undefined): Promise<FileStorage> {
    const storage = new FileStorage(files, browser);
    await storage.#read();
    storage.#takeOver();
    await storage.written();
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
    this.#copyToBrowser(changes);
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

  /** The browser's store may fall back to an earlier state, so what has come over is remembered here. */
  #takeOver(): void {
    const { length = 0 } = this.#browser ?? {};
    const keys = Array.from({ length }, (_, index) => this.#browser?.key(index) ?? "");
    for (const key of keys) {
      const text = this.#browser?.getItem(key) ?? "";
      const takenKey = `${key}.taken-over`;
      if (text === "" || text.endsWith(COPY_MARK) || text === this.getItem(takenKey)) continue;
      const replaced = this.getItem(key);
      if (replaced !== null) this.setItem(`${key}.replaced`, replaced);
      this.setItem(key, text);
      this.setItem(takenKey, text);
    }
  }

  #copyToBrowser(changes: readonly FileChange[]): void {
    try {
      for (const [key, text] of changes) if (text !== null) this.#browser?.setItem(key, text + COPY_MARK);
    } catch {
      // It is full. The files are what counts.
    }
  }
}
