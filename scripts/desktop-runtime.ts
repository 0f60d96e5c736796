import { spawnSync } from "node:child_process";
import { findBrowser, findOnSearchPath } from "@halvane/desktop-runtime/browser/find-browser";
import { Failure } from "./failure";
import { prepareRuntimeRelease } from "./runtime-release";

const ADVICE = "Install Chromium, Google Chrome or Microsoft Edge, then try again.";

function apt(...args: string[]): boolean {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  return spawnSync("apt-get", ["-qq", ...args], { env, stdio: ["ignore", "ignore", "inherit"] }).status === 0;
}

/** File dialogs come from zenity, which a machine without a browser rarely has either. */
function ensureBrowser(): void {
  if (findBrowser()) return;
  if (process.env.HALVANE_BROWSER) {
    throw new Failure(`HALVANE_BROWSER names no program: ${process.env.HALVANE_BROWSER}`);
  }
  if (process.getuid?.() !== 0 || !findOnSearchPath("apt-get"))
    throw new Failure(`No browser was found. ${ADVICE}`);
  console.log("Installing Chromium, since there is no browser here …");
  apt("update");
  if (!apt("install", "--yes", "--no-install-recommends", "chromium", "zenity") || !findBrowser()) {
    throw new Failure(`Chromium could not be installed. ${ADVICE}`);
  }
}

/** Makes sure that the built desktop runtime has a browser to show windows in. */
export async function prepareDesktopRuntime(): Promise<void> {
  ensureBrowser();
  await prepareRuntimeRelease();
}
