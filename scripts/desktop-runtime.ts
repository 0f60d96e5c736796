import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { Failure } from "./failure";
import { installPrograms } from "./install-programs";
import { prepareRuntimeRelease } from "./runtime-release";

/** File dialogs come from zenity, which a machine without a browser rarely has either. */
function ensureBrowser(): void {
  if (findBrowser()) return;
  if (process.env.HALVANE_BROWSER) {
    throw new Failure(`HALVANE_BROWSER names no program: ${process.env.HALVANE_BROWSER}`);
  }
  installPrograms("Installing Chromium, since there is no browser here …", "chromium", "zenity");
  if (!findBrowser()) {
    throw new Failure(
      "No browser was found. Install Chromium, Google Chrome or Microsoft Edge, then try again.",
    );
  }
}

/** Makes sure that the built desktop runtime has a browser to show windows in. */
export async function prepareDesktopRuntime(): Promise<void> {
  ensureBrowser();
  await prepareRuntimeRelease();
}
