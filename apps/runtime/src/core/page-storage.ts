import { FileStorage, type GameFiles } from "./file-storage";

/** What the game needs of the page's local storage. */
export type PageStorage = Pick<Storage, "length" | "key" | "getItem" | "setItem" | "removeItem"> & {
  /**
   * Resolves once the disk has all that was changed so far, and rejects when it refused the last of it. Browsers can't
   * tell.
   */
  written?(): Promise<void>;
};

declare global {
  interface Window {
    /** Only the window of a desktop game has it: `game-shell/preload.cjs` in the editor's resources. */
    halvaneFiles?: GameFiles;
  }
}

let files: FileStorage | undefined;

/** The game begins with it: a desktop game reads its files before anybody asks for them. */
export async function openPageStorage(): Promise<void> {
  if (window.halvaneFiles) files = await FileStorage.open(window.halvaneFiles, browserStorage());
}

/** Where players' saves and settings are kept, or nothing where a browser keeps nothing for the page. */
export function pageStorage(): PageStorage | undefined {
  return files ?? browserStorage();
}

/** Where the browser refuses storage, it answers nothing, or reading the property alone throws. */
function browserStorage(): Storage | undefined {
  try {
    return window.localStorage ?? undefined;
  } catch {
    return undefined;
  }
}
