import { spawnSync } from "node:child_process";
import { existsSync, readFileSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { oneAtATime } from "./one-at-a-time.mjs";
import { ROOT_FOLDER } from "./root-folder";

const PACKAGE_FOLDER = join(ROOT_FOLDER, "node_modules/electron");
/** Lies beside Electron, and goes with it when the packages are installed anew. */
const FAILURE_MARK = join(PACKAGE_FOLDER, "download-failed");
const NEXT_TRY_MS = 24 * 60 * 60 * 1000;
const DOWNLOAD_LIMIT_MS = 10 * 60 * 1000;

function installedProgram(): string | undefined {
  const pathFile = join(PACKAGE_FOLDER, "path.txt");
  if (!existsSync(pathFile)) return undefined;
  const program = join(PACKAGE_FOLDER, "dist", readFileSync(pathFile, "utf8"));
  return existsSync(program) ? program : undefined;
}

function hasFailedToday(): boolean {
  return existsSync(FAILURE_MARK) && Date.now() - statSync(FAILURE_MARK).mtimeMs < NEXT_TRY_MS;
}

function nodeCanInstallIt(): boolean {
  const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
  return major > 22 || (major === 22 && minor >= 12);
}

async function download(): Promise<void> {
  // The start that this one has waited for may have done it.
  if (installedProgram()) return;
  console.log("Downloading Electron (120 MB) …");
  // Without its stack, a failure is one line.
  const args = ["--stack-trace-limit=0", join(PACKAGE_FOLDER, "install.js")];
  spawnSync(process.execPath, args, { stdio: "inherit", timeout: DOWNLOAD_LIMIT_MS });
  if (installedProgram()) return;
  writeFileSync(FAILURE_MARK, "");
  console.log(
    "Electron could not be downloaded: the installed browser shows the window, until another try tomorrow.",
  );
}

/** Electron's own program, when it is here or can be had. */
export async function findElectron(): Promise<string | undefined> {
  const installed = installedProgram();
  if (installed || process.env.ELECTRON_SKIP_BINARY_DOWNLOAD) return installed;
  if (!nodeCanInstallIt()) {
    console.log("The installed browser shows the window. With Node.js 22.12 or newer, Electron does.");
    return undefined;
  }
  // Without a browser there is nothing else to show a window.
  if (hasFailedToday() && findBrowser()) return undefined;
  await oneAtATime(download);
  return installedProgram();
}
