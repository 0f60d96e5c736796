import { readlinkSync, rmSync } from "node:fs";
import { homedir, hostname } from "node:os";
import { basename, join } from "node:path";
import { isSnap } from "./find-browser";

/** Returns the folder for the browser's profile, and prepares it. */
export function prepareProfileFolder(browser: string, userDataFolder: string): string {
  // Snaps can't write to hidden folders. Without a profile folder, the window would open in the user's everyday
  // browser.
  const folder = isSnap(browser)
    ? join(homedir(), "snap/chromium/common", basename(userDataFolder))
    : join(userDataFolder, "browser");
  removeLockOfAnotherName(join(folder, "SingletonLock"));
  return folder;
}

/**
 * Deletes a stale lock after the computer was renamed, which some systems do whenever the network changes. The
 * browser's lock is a link to "COMPUTER-PROCESS", so after the change it looks like the lock of another computer.
 * Deleting it is safe, because this process has locked the folder.
 */
function removeLockOfAnotherName(lock: string): void {
  try {
    const owner = readlinkSync(lock);
    if (owner.slice(0, owner.lastIndexOf("-")) !== hostname()) rmSync(lock);
  } catch {
    // There is no lock.
  }
}
