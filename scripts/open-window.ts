import { spawn } from "node:child_process";
import { join } from "node:path";
import { findOnSearchPath } from "@halvane/desktop-runtime/browser/find-browser";
import { prepareDesktopRuntime } from "./desktop-runtime";
import { findElectron } from "./electron";
import { Failure } from "./failure";
import { installPrograms } from "./install-programs";
import { ROOT_FOLDER } from "./root-folder";

const EDITOR = join(ROOT_FOLDER, "apps/editor");
const STAND_IN = join(ROOT_FOLDER, "packages/desktop-runtime/dist/main.js");
const VIRTUAL_DISPLAY = ["xvfb-run", "--auto-servernum", "--server-args=-screen 0 1600x1000x24"];

async function desktopRuntimeCommand(): Promise<string[]> {
  const electron = findElectron();
  if (!electron) {
    await prepareDesktopRuntime();
    return [process.execPath, STAND_IN, EDITOR];
  }
  // Electron, too, refuses to start its sandbox for root.
  return process.getuid?.() === 0 ? [electron, "--no-sandbox", EDITOR] : [electron, EDITOR];
}

function displayCommand(): string[] {
  if (process.platform !== "linux" || process.env.DISPLAY || process.env.WAYLAND_DISPLAY) return [];
  if (!findOnSearchPath("xvfb-run")) {
    installPrograms("Installing a virtual display (xvfb), since there is none here …", "xvfb", "xauth");
  }
  if (!findOnSearchPath("xvfb-run")) {
    throw new Failure("There is no display to open a window on. Start from a desktop, or install xvfb.");
  }
  console.log("There is no display, so the window opens on a virtual one (xvfb-run). Ctrl+C ends it.");
  return VIRTUAL_DISPLAY;
}

/** Opens the editor and waits until its window is closed; answers the exit code. */
export async function openEditorWindow(env: Record<string, string> = {}): Promise<number> {
  const [program = "", ...args] = [
    ...displayCommand(),
    ...(await desktopRuntimeCommand()),
    ...process.argv.slice(3),
  ];
  const child = spawn(program, args, { stdio: "inherit", env: { ...process.env, ...env } });
  // Ctrl+C reaches both processes; this one waits for the editor to end in its own way.
  process.on("SIGINT", () => undefined);
  process.on("SIGTERM", () => child.kill("SIGTERM"));
  return new Promise((resolve, reject) => {
    child.once("error", reject);
    child.once("exit", (code) => resolve(code ?? 1));
  });
}
