import { readlinkSync, rmSync } from "node:fs";
import { homedir, hostname } from "node:os";
import { basename, join } from "node:path";
import { isSnap } from "./find-browser";

/** Where the browser keeps what belongs to the application's window. */
export function takeProfileFolder(browser: string, userDataFolder: string): string {
  // A snap may write into no hidden folder; without one it would open the window in its user's everyday browser.
  const folder = isSnap(browser)
    ? join(homedir(), "snap/chromium/common", basename(userDataFolder))
    : join(userDataFolder, "browser");
  removeLockOfAnotherName(join(folder, "SingletonLock"));
  return folder;
}

/**
 * The browser takes its lock, a link to "COMPUTER-PROCESS", for that of another computer once this one is called
 * otherwise, as after each change of network on some. Nobody else has the folder: this process has taken it.
 */
function removeLockOfAnotherName(lock: string): void {
  try {
    const owner = readlinkSync(lock);
    if (owner.slice(0, owner.lastIndexOf("-")) !== hostname()) rmSync(lock);
  } catch {
    // There is none.
  }
}
