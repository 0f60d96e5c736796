import { spawn } from "node:child_process";
import { join } from "node:path";
import { sandboxSwitches } from "@halvane/desktop-runtime/browser/sandbox";
import { inPlainWords } from "../apps/editor/src/host/files/plain-words";
import { prepareBrowser } from "./desktop-runtime";
import { displayCommand } from "./display";
import { findElectron } from "./electron";
import { tellOfMissingSandbox } from "./missing-sandbox";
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
    console.log("Electron can't run here, so an installed browser shows the window.");
  }
  const browser = prepareBrowser();
  await prepareRuntimeRelease().catch((error) => {
    const { message } = inPlainWords(error) as Error;
    console.log(`What games for Linux are built with could not be brought up to date. ${message}`);
  });
  const ended = run([...display, process.execPath, STAND_IN, EDITOR], env);
  tellOfMissingSandbox(browser);
  return ended;
}

/** By Ctrl+C, which reaches both processes, or from outside: this one waits for the editor to end in its own way. */
let wasStopped = false;

function run([program = "", ...args]: string[], env: Record<string, string>): Promise<number> {
  const child = spawn(program, [...args, ...process.argv.slice(3)], {
    stdio: "inherit",
    env: { ...process.env, ...env },
  });
  process.on("SIGINT", () => {
    wasStopped = true;
  });
  process.on("SIGTERM", () => {
    wasStopped = true;
    child.kill("SIGTERM");
  });
  return new Promise((resolve) => {
    child.once("exit", (code) => resolve(code ?? 1));
    // Such as a program for another kind of processor.
    child.once("error", ({ message }) => {
      console.error(message);
      resolve(1);
    });
  });
}
