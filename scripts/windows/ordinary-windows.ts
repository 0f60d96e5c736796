import { type Dirent, promises } from "node:fs";
import { syncBuiltinESMExports } from "node:module";

/** Windows lets only its administrators make links. */
export function refuseLinks(): void {
  promises.symlink = async () => {
    throw Object.assign(new Error("EPERM: operation not permitted, symlink"), {
      code: "EPERM",
      syscall: "symlink",
    });
  };
  syncBuiltinESMExports();
}

/** Node calls each entry a link in folders that OneDrive synchronizes, as it does with Documents and Desktop. */
export function synchronizeFolders(): void {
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
