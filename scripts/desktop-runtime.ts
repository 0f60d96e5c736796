import { findBrowser, NO_BROWSER } from "@halvane/desktop-runtime/browser/find-browser";
import { Failure } from "./failure";
import { installPrograms } from "./install-programs";
import { prepareRuntimeRelease } from "./runtime-release";

/**
 * Returns the browser for the windows, and installs one if there is none. Also installs zenity for file dialogs,
 * because a computer without a browser rarely has it.
 */
export function prepareBrowser(): string {
  if (!findBrowser()) {
    if (process.env.HALVANE_BROWSER) {
      throw new Failure(`HALVANE_BROWSER doesn't point to a program: ${process.env.HALVANE_BROWSER}`);
    }
    installPrograms("No browser found. Installing Chromium …", "chromium", "zenity");
  }
  const browser = findBrowser();
  if (!browser) throw new Failure(NO_BROWSER);
  return browser;
}

/** Makes sure that the desktop runtime has a browser, and prepares the files for Linux exports. */
export async function prepareDesktopRuntime(): Promise<void> {
  prepareBrowser();
  await prepareRuntimeRelease();
}
