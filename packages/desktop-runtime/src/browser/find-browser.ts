import { readFileSync, realpathSync, statSync } from "node:fs";
import { basename, join } from "node:path";
import { findOnSearchPath, isProgram } from "../search-path";

export const NO_BROWSER =
  "No browser was found. Install Chromium, Google Chrome or Microsoft Edge, then try again. A browser from Flatpak can't show the window.";

/** Program names on the PATH, in order of preference. */
const PROGRAM_NAMES = [
  "chromium",
  "chromium-browser",
  "google-chrome-stable",
  "google-chrome",
  "microsoft-edge-stable",
  "microsoft-edge",
];

const MACOS_PROGRAMS = [
  "/Applications/Chromium.app/Contents/MacOS/Chromium",
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge",
];

const WINDOWS_PROGRAMS = [
  "Chromium\\Application\\chrome.exe",
  "Google\\Chrome\\Application\\chrome.exe",
  "Microsoft\\Edge\\Application\\msedge.exe",
];

function usualPlaces(): string[] {
  const { env, platform } = process;
  if (platform === "darwin") return MACOS_PROGRAMS;
  if (platform !== "win32") return [];
  const roots = [env.PROGRAMFILES, env["PROGRAMFILES(X86)"], env.LOCALAPPDATA].filter((root) => !!root);
  return WINDOWS_PROGRAMS.flatMap((program) => roots.map((root) => join(root as string, program)));
}

/** Whether the program is a snap, like Chromium on Ubuntu. Snaps can only read some of the user's files. */
export function isSnap(program: string): boolean {
  if (process.platform !== "linux") return false;
  return (
    basename(realpathSync(program)) === "snap" ||
    (statSync(program).size < 4096 && readFileSync(program, "utf8").includes("/snap/bin/"))
  );
}

/**
 * Returns the browser to use: the one in HALVANE_BROWSER, or else an installed Chromium, Chrome or Edge. Snaps are
 * the last choice.
 */
export function findBrowser(): string | undefined {
  const chosen = process.env.HALVANE_BROWSER;
  if (chosen) return isProgram(chosen) ? chosen : undefined;
  const named = PROGRAM_NAMES.flatMap((name) => findOnSearchPath(name) ?? []);
  const installed = [...named, ...usualPlaces().filter(isProgram)];
  return installed.find((program) => !isSnap(program)) ?? installed[0];
}
