import { readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import { browserFolders } from "./browser-folder";
import { isSnap } from "./find-browser";
import { refusesNamespaces } from "./refused-namespaces";

const SET_USER_ID = 0o4000;

/**
 * Returns the browser's sandbox helper. If it runs as root (setuid), the sandbox also works without user namespaces.
 */
export function findSandboxHelper(program: string): string | undefined {
  const [folder] = browserFolders(program);
  if (!folder) return undefined;
  const name = readdirSync(folder).find((entry) => entry.endsWith("-sandbox"));
  return name && join(folder, name);
}

function runsAsRoot(program: string): boolean {
  const { uid, mode } = statSync(program);
  return uid === 0 && (mode & SET_USER_ID) !== 0;
}

/**
 * Whether the system prevents this browser, or Electron, from using its sandbox. The program then only starts with
 * `--no-sandbox`.
 */
export function refusesSandbox(program: string): boolean {
  if (!refusesNamespaces() || isSnap(program)) return false;
  const helper = findSandboxHelper(program);
  return !helper || !runsAsRoot(helper);
}

/** Returns the switch that turns off the sandbox if the system refuses it. The sandbox never works as root. */
export function sandboxSwitches(program: string): string[] {
  return process.getuid?.() === 0 || refusesSandbox(program) ? ["--no-sandbox"] : [];
}
