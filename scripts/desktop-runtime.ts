import { findBrowser, NO_BROWSER } from "@halvane/desktop-runtime/browser/find-browser";
import { Failure } from "./failure";
import { installPrograms } from "./install-programs";
import { prepareRuntimeRelease } from "./runtime-release";

/** The browser to show windows in. File dialogs come from zenity, which a machine without one rarely has either. */
export function prepareBrowser(): string {
  if (!findBrowser()) {
    if (process.env.HALVANE_BROWSER) {
      throw new Failure(`HALVANE_BROWSER names no program: ${process.env.HALVANE_BROWSER}`);
    }
    installPrograms("Installing Chromium, since there is no browser here …", "chromium", "zenity");
  }
  const browser = findBrowser();
  if (!browser) throw new Failure(NO_BROWSER);
  return browser;
}

/** Makes sure that the built desktop runtime has a browser to show windows in. */
export async function prepareDesktopRuntime(): Promise<void> {
  prepareBrowser();
  await prepareRuntimeRelease();
}
