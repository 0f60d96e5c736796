import { spawnSync } from "node:child_process";
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { ROOT_FOLDER } from "./root-folder";

const PACKAGE_FOLDER = join(ROOT_FOLDER, "node_modules/electron");
const DOWNLOAD_LIMIT_MS = 90_000;

function installedProgram(): string | undefined {
  const pathFile = join(PACKAGE_FOLDER, "path.txt");
  if (!existsSync(pathFile)) return undefined;
  const program = join(PACKAGE_FOLDER, "dist", readFileSync(pathFile, "utf8"));
  return existsSync(program) ? program : undefined;
}

/** Tries the download of Electron's program once for each version; a failed try is not repeated. */
function download(): void {
  const { version } = JSON.parse(readFileSync(join(PACKAGE_FOLDER, "package.json"), "utf8"));
  const tried = join(ROOT_FOLDER, ".cache", `electron-${version}-tried`);
  if (process.env.ELECTRON_SKIP_BINARY_DOWNLOAD || existsSync(tried)) return;
  mkdirSync(join(ROOT_FOLDER, ".cache"), { recursive: true });
  writeFileSync(tried, "");
  console.log("Downloading Electron …");
  spawnSync(process.execPath, [join(PACKAGE_FOLDER, "install.js")], {
    stdio: "ignore",
    timeout: DOWNLOAD_LIMIT_MS,
  });
  if (!installedProgram())
    console.log("Electron cannot be downloaded here; the installed browser shows the window.");
}

/** Electron's own program, when it is here or can be had. */
export function findElectron(): string | undefined {
  if (!installedProgram()) download();
  return installedProgram();
}
