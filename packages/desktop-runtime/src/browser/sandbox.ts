import { readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import { browserFolders } from "./browser-folder";
import { isSnap } from "./find-browser";
import { refusesNamespaces } from "./refused-namespaces";

const SET_USER_ID = 0o4000;

/** The browser's own program that, run as root, makes a sandbox also for those who may have no namespaces. */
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

/** Whether the system keeps this browser, or Electron, from having the sandbox without which it doesn't start. */
export function refusesSandbox(program: string): boolean {
  if (!refusesNamespaces() || isSnap(program)) return false;
  const helper = findSandboxHelper(program);
  return !helper || !runsAsRoot(helper);
}

/** The sandbox stays on wherever it can be had. Root never has it. */
export function sandboxSwitches(program: string): string[] {
  return process.getuid?.() === 0 || refusesSandbox(program) ? ["--no-sandbox"] : [];
}
