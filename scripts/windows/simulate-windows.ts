import { type Dirent, promises } from "node:fs";
import { syncBuiltinESMExports } from "node:module";

/** Makes creating symlinks fail, as on Windows without administrator rights. */
export function disableSymlinks(): void {
  promises.symlink = async () => {
    throw Object.assign(new Error("EPERM: operation not permitted, symlink"), {
      code: "EPERM",
      syscall: "symlink",
    });
  };
  syncBuiltinESMExports();
}

/** Makes Node report every entry as a symlink, as in folders synced by OneDrive, such as Documents and Desktop. */
export function simulateOneDrive(): void {
  const readdir = promises.readdir as (...args: unknown[]) => Promise<(string | Dirent)[]>;
  Object.assign(promises, {
    async readdir(...args: unknown[]) {
      const entries = await readdir(...args);
      for (const entry of entries) {
        if (typeof entry === "string") continue;
        entry.isFile = entry.isDirectory = () => false;
        entry.isSymbolicLink = () => true;
      }
      return entries;
    },
  });
  syncBuiltinESMExports();
}
