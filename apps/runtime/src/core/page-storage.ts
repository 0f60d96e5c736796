import { FileStorage, type GameFiles } from "./file-storage";

/** The part of the page's local storage that the game uses. */
export type PageStorage = Pick<Storage, "length" | "key" | "getItem" | "setItem" | "removeItem"> & {
  /**
   * Resolves when all changes are on the disk, rejects if the disk refused the last ones. The browser's storage
   * doesn't offer it.
   */
  written?(): Promise<void>;
};

declare global {
  interface Window {
    /** Only in the window of a desktop game, from `game-shell/preload.cjs` in the editor's resources. */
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

/** If the browser blocks storage, the property is empty, or reading it throws. */
function browserStorage(): Storage | undefined {
  try {
    return window.localStorage ?? undefined;
  } catch {
    return undefined;
  }
}
