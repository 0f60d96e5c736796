import { spawnSync } from "node:child_process";
import { closeSync, existsSync, openSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { findBrowser } from "@halvane/desktop-runtime/browser/find-browser";
import { succeeds } from "../apps/editor/src/host/files/succeeds";
import { oneAtATime } from "./one-at-a-time.mjs";
import { ROOT_FOLDER } from "./root-folder";

const PACKAGE_FOLDER = join(ROOT_FOLDER, "node_modules/electron");
const UNPACK_WITH_TAR = join(ROOT_FOLDER, "scripts/windows/unpack-with-tar.cjs");
/** Marks a failed download. The file is inside the package, so reinstalling the packages deletes it. */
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

/**
 * Whether to skip the download if there is an installed browser. A failed download is retried after a day. A download
 * that was too slow isn't retried, because it would be too slow every time.
 */
function waitsForNextTry(folder: string): boolean {
  const mark = join(folder, FAILURE_MARK);
  if (!existsSync(mark)) return false;
  return readFileSync(mark, "utf8") === TOO_SLOW || Date.now() - statSync(mark).mtimeMs < NEXT_TRY_MS;
}

/**
 * Whether this user can change the package, which another user may have installed. Opening a file is the only
 * reliable check, because Windows reports every folder as writable.
 */
function mayChange(folder: string): boolean {
  try {
    closeSync(openSync(join(folder, "install.js"), "r+"));
    return true;
  } catch {
    return false;
  }
}

/** Passes npm's proxy and certificate settings to the installer, which doesn't read them itself. */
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

/** Downloads Electron. `canUnpack` is false if Electron's own unpacker doesn't run here. */
async function download(folder: string, canUnpack: boolean): Promise<void> {
  // Another process may have downloaded it while this one was waiting.
  if (installedProgram(folder)) return;
  console.log("Downloading Electron (120 MB) …");
  // Without a stack trace, an error is a single line.
  const args = ["--stack-trace-limit=0", join(folder, "install.js")];
  if (!canUnpack) args.unshift("--require", UNPACK_WITH_TAR);
  const { error } = spawnSync(process.execPath, args, {
    stdio: "inherit",
    timeout: DOWNLOAD_LIMIT_MS,
    env: installerEnvironment(),
  });
  if (installedProgram(folder)) return;
  // Deletes the partial download, which could fill the disk.
  rmSync(join(folder, "dist"), { recursive: true, force: true });
  writeFileSync(join(folder, FAILURE_MARK), error ? TOO_SLOW : "");
  if (!canUnpack && !error) {
    console.log(
      "Electron couldn't be installed, so Halvane uses an installed browser. If the network works, install Microsoft's \"Visual C++ Redistributable\".",
    );
    return;
  }
  const failure = error ? "takes too long to download here" : "couldn't be downloaded today";
  console.log(`Electron ${failure}, so Halvane uses an installed browser.`);
}

/** Returns the path of Electron's program, and downloads it if necessary. Undefined if that isn't possible. */
export async function findElectron(folder = PACKAGE_FOLDER): Promise<string | undefined> {
  const installed = installedProgram(folder);
  if (installed || process.env.ELECTRON_SKIP_BINARY_DOWNLOAD || !mayChange(folder)) return installed;
  if (process.versions.node.startsWith("20.")) {
    console.log("Halvane opens in an installed browser. To use Electron, install Node.js 22.12 or newer.");
    return undefined;
  }
  // Without an installed browser, only Electron can show the window, so the download is retried now.
  if (waitsForNextTry(folder) && findBrowser()) return undefined;
  const canUnpack =
    process.platform !== "win32" || (await succeeds(import("@electron-internal/extract-zip")));
  await oneAtATime(() => download(folder, canUnpack));
  return installedProgram(folder);
}
