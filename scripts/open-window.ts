import { spawn, spawnSync } from "node:child_process";
import { once } from "node:events";
import { join } from "node:path";
import { sandboxSwitches } from "@halvane/desktop-runtime/browser/sandbox";
import { explainSystemError } from "../apps/editor/src/host/files/system-error";
import { prepareBrowser } from "./desktop-runtime";
import { displayCommand } from "./display";
import { findElectron } from "./electron";
import { tellOfMissingSandbox } from "./missing-sandbox";
import { editorAddress } from "./one-at-a-time.mjs";
import { ROOT_FOLDER } from "./root-folder";
import { prepareRuntimeRelease } from "./runtime-release";

const EDITOR = join(ROOT_FOLDER, "apps/editor");
const STAND_IN = join(ROOT_FOLDER, "packages/desktop-runtime/dist/main.js");
/** An Electron that fails so soon can't run here: it lacks a library, or the system won't have it. */
const SOON_MS = 10_000;

/** Opens the editor and waits until its window is closed; answers the exit code. */
export async function openEditorWindow(env: Record<string, string> = {}): Promise<number> {
  const display = displayCommand();
  const electron = await findElectron();
  if (electron) {
    const startedAt = performance.now();
    const ended = run([...display, electron, ...sandboxSwitches(electron), EDITOR], env);
    tellOfMissingSandbox(electron);
    const code = await ended;
    if (code === 0 || wasStopped || performance.now() - startedAt > SOON_MS) return code;
    console.log("Electron can't run here, so Halvane uses an installed browser.");
  }
  const browser = prepareBrowser();
  await prepareRuntimeRelease().catch((error) => {
    const { message } = explainSystemError(error) as Error;
    console.log(`What games for Linux are built with could not be brought up to date. ${message}`);
  });
  const ended = run([...display, process.execPath, STAND_IN, EDITOR], env);
  tellOfMissingSandbox(browser);
  return ended;
}

/** The editor is left to end in its own way. */
let wasStopped = false;

async function run([program = "", ...args]: string[], env: Record<string, string>): Promise<number> {
  // Else Windows ends Electron by force as soon as the terminal is closed.
  const detached = process.platform === "win32" && program !== process.execPath;
  try {
    const child = spawn(program, [...args, ...process.argv.slice(3)], {
      stdio: "inherit",
      detached,
      // Some editors set the first in their terminals, and Electron would show no window.
      env: {
        ...process.env,
        ELECTRON_RUN_AS_NODE: undefined,
        ELECTRON_NO_ATTACH_CONSOLE: "1",
        HALVANE_EDITOR_ADDRESS: JSON.stringify(editorAddress),
        ...env,
      },
    });
    // What a terminal sends reaches both processes, but none that is detached.
    for (const signal of detached ? ["SIGINT"] : ["SIGINT", "SIGHUP", "SIGTERM"]) {
      process.on(signal, () => {
        wasStopped = true;
        if (signal === "SIGTERM") child.kill();
        // A click on the window's own X, for the editor.
        if (detached) spawnSync("taskkill", ["/pid", String(child.pid)]);
      });
    }
    const [code] = await once(child, "exit");
    return code ?? 1;
  } catch (error) {
    // Such as a program for another kind of processor, or one that Windows won't have.
    console.error((error as Error).message);
    return 1;
  }
}
