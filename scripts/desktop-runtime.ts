import { spawnSync } from "node:child_process";
import { findBrowser, findOnSearchPath } from "@halvane/desktop-runtime/browser/find-browser";
import { Failure } from "./failure";
import { prepareRuntimeRelease } from "./runtime-release";

function apt(...args: string[]): void {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  spawnSync("apt-get", ["-qq", ...args], { env, stdio: ["ignore", "ignore", "inherit"] });
}

/** Only root may install programs, and only some systems have apt; elsewhere nothing happens. */
export function installPrograms(reason: string, ...packages: string[]): void {
  if (process.getuid?.() !== 0 || !findOnSearchPath("apt-get")) return;
  console.log(reason);
  apt("update");
  apt("install", "--yes", "--no-install-recommends", ...packages);
}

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
