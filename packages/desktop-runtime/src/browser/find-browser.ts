import { accessSync, constants, statSync } from "node:fs";
import { delimiter, join } from "node:path";

/** Program names on the search path, in the order of preference. */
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

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

export function findOnSearchPath(name: string): string | undefined {
  return (process.env.PATH ?? "")
    .split(delimiter)
    .filter((folder) => folder !== "")
    .map((folder) => join(folder, name))
    .find(isProgram);
}

function usualPlaces(): string[] {
  const { env, platform } = process;
  if (platform === "darwin") return MACOS_PROGRAMS;
  if (platform !== "win32") return [];
  const roots = [env.PROGRAMFILES, env["PROGRAMFILES(X86)"], env.LOCALAPPDATA].filter((root) => !!root);
  return WINDOWS_PROGRAMS.flatMap((program) => roots.map((root) => join(root as string, program)));
}

/** The browser to run in: HALVANE_BROWSER when set, else an installed Chromium, Chrome or Edge. */
export function findBrowser(): string | undefined {
  const chosen = process.env.HALVANE_BROWSER;
  if (chosen) return isProgram(chosen) ? chosen : undefined;
  for (const name of PROGRAM_NAMES) {
    const program = findOnSearchPath(name);
    if (program) return program;
  }
  return usualPlaces().find(isProgram);
}
