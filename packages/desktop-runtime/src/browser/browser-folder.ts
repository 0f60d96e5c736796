import { existsSync, realpathSync } from "node:fs";
import { dirname, join } from "node:path";

/** Where Linux distributions keep the browser itself; the program on the search path is a small script. */
const CHROMIUM_FOLDERS = ["/usr/lib/chromium", "/usr/lib64/chromium", "/usr/lib/chromium-browser"];

/** The folders with a browser's own files: first that of this program, then those of other installed ones. */
export function browserFolders(program: string): string[] {
  return [dirname(realpathSync(program)), ...CHROMIUM_FOLDERS].filter((folder) =>
    existsSync(join(folder, "resources.pak")),
  );
}
