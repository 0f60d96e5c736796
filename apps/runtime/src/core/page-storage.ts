import { FileStorage, type GameFiles } from "./file-storage";

/** The part of the page's local storage that the game uses. */
export type PageStorage = Pick<Storage, "length" | "key" | "getItem" | "setItem" | "removeItem"> & {
  /**
   * Resolves when all changes are on the disk, and rejects if the disk refused the last ones. Browsers don't have
   * this function.
   */
  written?(): Promise<void>;
};

declare global {
  interface Window {
    /** Exists only in the window of a desktop game. Set by `game-shell/preload.cjs` in the editor's resources. */
    halvaneFiles?: GameFiles;
  }
}

let files: FileStorage | undefined;

/** Called before the game starts: a desktop game reads its files before anything uses them. */
export async function openPageStorage(): Promise<void> {
  if (window.halvaneFiles) files = await FileStorage.open(window.halvaneFiles, browserStorage());
}

/** The storage for players' saves and settings, or undefined if the browser has none for the page. */
export function pageStorage(): PageStorage | undefined {
  return files ?? browserStorage();
}

/** If the browser blocks storage, `localStorage` is null or throws when it is read. */
function browserStorage(): Storage | undefined {
  try {
    return window.localStorage ?? undefined;
  } catch {
    return undefined;
  }
}
