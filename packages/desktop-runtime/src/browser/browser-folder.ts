import { existsSync, realpathSync } from "node:fs";
import { dirname, join } from "node:path";

/** The browser's folders in Linux distributions, where the program on the PATH is only a small script. */
const CHROMIUM_FOLDERS = ["/usr/lib/chromium", "/usr/lib64/chromium", "/usr/lib/chromium-browser"];

/** Returns folders with browser files: first the folder of this program, then those of other installed browsers. */
export function browserFolders(program: string): string[] {
  return [dirname(realpathSync(program)), ...CHROMIUM_FOLDERS].filter((folder) =>
    existsSync(join(folder, "resources.pak")),
  );
}
