import { spawnSync } from "node:child_process";
import { closeSync, existsSync, openSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { succeeds } from "../apps/editor/src/host/files/succeeds";
import { oneAtATime } from "./one-at-a-time.mjs";
import { ROOT_FOLDER } from "./root-folder";

const PACKAGE_FOLDER = join(ROOT_FOLDER, "node_modules/electron");
const UNPACK_WITH_TAR = join(ROOT_FOLDER, "scripts/windows/unpack-with-tar.cjs");
/** Lies in the package, and goes with it when the packages are installed anew. */
const FAILURE_MARK = "download-failed";
const TOO_SLOW = "too slow";
const NEXT_TRY_MS = 24 * 60 * 60 * 1000;
const DOWNLOAD_LIMIT_MS = 10 * 60 * 1000;

function installedProgram(folder: string): string | undefined {
  const pathFile = join(folder, "path.txt");
  if (!existsSync(pathFile)) return undefined;
  const program = join(folder, "dist", readFileSync(pathFile, "utf8"));
  return existsSync(program) ? program : undefined;
}

/** What failed is tried again the next day; what took too long would take as long each time. */
function waitsForNextTry(folder: string): boolean {
  const mark = join(folder, FAILURE_MARK);
  if (!existsSync(mark)) return false;
  return readFileSync(mark, "utf8") === TOO_SLOW || Date.now() - statSync(mark).mtimeMs < NEXT_TRY_MS;
}

/** Not where the packages were installed by somebody else. Only a try tells: Windows calls each folder writable. */
function mayChange(folder: string): boolean {
  try {
    closeSync(openSync(join(folder, "install.js"), "r+"));
    return true;
  } catch {
    return false;
  }
}

/** The network as npm has been told of it, by which the installer would not go by itself. */
function installerEnvironment(): NodeJS.ProcessEnv {
  const { npm_config_https_proxy, npm_config_proxy, npm_config_cafile } = process.env;
  const proxy = npm_config_https_proxy || npm_config_proxy;
  return {
    NODE_EXTRA_CA_CERTS: npm_config_cafile,
    ...process.env,
    ELECTRON_GET_USE_PROXY: "1",
    ...(proxy && { HTTPS_PROXY: proxy }),
  };
}

/** `canUnpack` is false where Electron's own unpacker doesn't run. */
async function download(folder: string, canUnpack: boolean): Promise<void> {
  // The start that this one has waited for may have done it.
  if (installedProgram(folder)) return;
  console.log("Downloading Electron (120 MB) …");
  // Without its stack, a failure is one line.
  const args = ["--stack-trace-limit=0", join(folder, "install.js")];
  if (!canUnpack) args.unshift("--require", UNPACK_WITH_TAR);
  const { error } = spawnSync(process.execPath, args, {
    stdio: "inherit",
    timeout: DOWNLOAD_LIMIT_MS,
    env: installerEnvironment(),
  });
  if (installedProgram(folder)) return;
  // A full disk has no room for half of it.
  rmSync(join(folder, "dist"), { recursive: true, force: true });
  writeFileSync(join(folder, FAILURE_MARK), error ? TOO_SLOW : "");
  if (!canUnpack && !error) {
    console.log(
      'Electron could not be installed, so Halvane uses an installed browser. If the network works, install Microsoft\'s "Visual C++ Redistributable".',
    );
    return;
  }
  const failure = error ? "takes too long to download here" : "could not be downloaded today";
  console.log(`Electron ${failure}, so Halvane uses an installed browser.`);
}

/** Electron's own program, when it is here or can be had. */
export async function findElectron(folder = PACKAGE_FOLDER): Promise<string | undefined> {
  const installed = installedProgram(folder);
  if (installed || process.env.ELECTRON_SKIP_BINARY_DOWNLOAD || !mayChange(folder)) return installed;
  if (process.versions.node.startsWith("20.")) {
    console.log("An installed browser shows the window. With Node.js 22.12 or newer, Electron does.");
    return undefined;
  }
  // Without a browser there is nothing else to show a window.
  if (waitsForNextTry(folder) && findBrowser()) return undefined;
  const canUnpack =
    process.platform !== "win32" || (await succeeds(import("@electron-internal/extract-zip")));
  await oneAtATime(() => download(folder, canUnpack));
  return installedProgram(folder);
}
