import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { join } from "node:path";
import { sandboxSwitches } from "@halvane/desktop-runtime/browser/sandbox";
import { explainSystemError } from "../apps/editor/src/host/files/system-error";
import { prepareBrowser } from "./desktop-runtime";
import { displayCommand } from "./display";
import { findElectron } from "./electron";
import { warnAboutMissingSandbox } from "./missing-sandbox";
import { editorAddress } from "./one-at-a-time.mjs";
import { ROOT_FOLDER } from "./root-folder";
import { prepareRuntimeRelease } from "./runtime-release";

const EDITOR = join(ROOT_FOLDER, "apps/editor");
const DESKTOP_RUNTIME = join(ROOT_FOLDER, "packages/desktop-runtime/dist/main.js");
/** If Electron fails within this time, it can't run here: a library is missing, or the system blocks it. */
const SOON_MS = 10_000;

/** Opens the editor and waits until its window is closed. Returns the exit code. */
export async function openEditorWindow(env: Record<string, string> = {}): Promise<number> {
  const display = displayCommand();
  const electron = await findElectron();
  if (electron) {
    const startedAt = performance.now();
    const ended = run([...display, electron, ...sandboxSwitches(electron), EDITOR], env);
    warnAboutMissingSandbox(electron);
    const code = await ended;
    if (code === 0 || wasStopped || performance.now() - startedAt > SOON_MS) return code;
    console.log("Electron can't run here, so Halvane uses an installed browser.");
  }
  const browser = prepareBrowser();
  await prepareRuntimeRelease().catch((error) => {
    const { message } = explainSystemError(error) as Error;
    console.log(`The files for Linux games couldn't be updated. ${message}`);
  });
  const ended = run([...display, process.execPath, DESKTOP_RUNTIME, EDITOR], env);
  warnAboutMissingSandbox(browser);
  return ended;
}

/** Set after a signal: the editor then closes by itself, so a failure doesn't mean that Electron can't run. */
let wasStopped = false;

async function run([program = "", ...args]: string[], env: Record<string, string>): Promise<number> {
  // Otherwise Windows kills Electron as soon as the terminal is closed.
  const detached = process.platform === "win32" && program !== process.execPath;
  try {
    const child = spawn(program, [...args, ...process.argv.slice(3)], {
      stdio: "inherit",
      detached,
      // Some code editors set ELECTRON_RUN_AS_NODE in their terminals. With it, Electron would show no window.
      env: {
        ...process.env,
        ELECTRON_RUN_AS_NODE: undefined,
        ELECTRON_NO_ATTACH_CONSOLE: "1",
        HALVANE_EDITOR_ADDRESS: JSON.stringify(editorAddress),
        ...env,
      },
    });
    // The terminal sends its signals to both processes, except to a detached one.
    for (const signal of detached ? ["SIGINT"] : ["SIGINT", "SIGHUP", "SIGTERM"]) {
      process.on(signal, () => {
        wasStopped = true;
        if (signal === "SIGTERM") child.kill();
        // For the editor, this is like a click on the window's X.
        if (detached) spawnSync("taskkill", ["/pid", String(child.pid)]);
      });
    }
    const [code] = await once(child, "exit");
    return code ?? 1;
  } catch (error) {
    // Electron may be built for another processor, or blocked by Windows.
    console.error((error as Error).message);
    return 1;
  }
}
