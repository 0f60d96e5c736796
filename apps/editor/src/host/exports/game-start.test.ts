import { spawnSync } from "node:child_process";
import { cp, mkdir, mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { pathToFileURL } from "node:url";
import { expect, it, onTestFinished } from "vitest";
import { mountSmallDisk, unmount } from "../fixtures/small-disk";

const SHELL = path.join(import.meta.dirname, "../../../resources/game-shell");
const script = (text: string) => `data:text/javascript,${encodeURIComponent(text)}`;

const ELECTRON = script(`
  export const app = {
    getPath: () => process.env.APP_DATA,
    setPath() {},
    commandLine: { appendSwitch: (...words) => globalThis.note?.(words.join("=")) },
    on() {},
    requestSingleInstanceLock: () => false,
    quit: () => clearInterval(open),
    whenReady: async () => {},
    exit: process.exit,
  };
  export const dialog = { showErrorBox: (title, message) => console.log(title, message) };
  export const ipcMain = { on() {}, once: (_name, hear) => globalThis.tell?.(hear), handle() {} };
  export const BrowserWindow = { getAllWindows: () => [globalThis.openWindow] };
  export const Menu = undefined;
`);
const RESOLVE = script(`
  export const resolve = (name, context, next) =>
    name === "electron" ? { url: ${JSON.stringify(ELECTRON)}, shortCircuit: true } : next(name, context);
`);
/** Runs the script as Electron does: after an error, the process keeps running. */
function start(shell: string, appData = "", before = "") {
  const application = `
    ${before}
    import { register } from "node:module";
    register(${JSON.stringify(RESOLVE)});
    globalThis.open = setInterval(() => {}, 1000);
    import(${JSON.stringify(pathToFileURL(path.join(shell, "main.mjs")).href)})
      .catch((error) => process.emit("uncaughtException", error));
  `;
  const { stdout, status } = spawnSync(process.execPath, ["--input-type=module", "--eval", application], {
    encoding: "utf8",
    timeout: 60_000,
    env: { ...process.env, APP_DATA: appData },
  });
  return { stdout, status };
}

it("reports missing files of the game and exits", () => {
  const { stdout, status } = start(SHELL);
  expect(stdout).toMatch(/^The game can't start .*shell-config\.json/);
  expect(status).toBe(1);
});

async function writeGame() {
  const folder = await mkdtemp(path.join(tmpdir(), "halvane-start-"));
  onTestFinished(() => rm(folder, { recursive: true }));
  const shell = path.join(folder, "shell");
  await cp(SHELL, shell, { recursive: true });
  await writeFile(path.join(shell, "index.html"), "");
  await writeFile(
    path.join(shell, "shell-config.json"),
    '{ "payloadDirectory": ".", "width": 640, "height": 360 }',
  );
  await writeFile(path.join(shell, "package.json"), '{ "name": "quest" }');
  return { folder, shell };
}

it.each([
  ["a local drive", '() => "C:\\\\Games"', false],
  ["a network drive", '() => "\\\\\\\\nas\\\\games"', true],
  ["a disk without a readable path", '() => { throw new Error("EISDIR") }', false],
])("starts on Windows from %s, and supports Steam's gamepads", async (_place, realPath, isOpen) => {
  const { folder, shell } = await writeGame();
  const windows = `
    Object.defineProperty(process, "platform", { value: "win32" });
    (await import("node:fs")).realpathSync.native = ${realPath};
    globalThis.note = console.log;
  `;
  const { stdout } = start(shell, folder, windows);
  expect(stdout).toContain("disable-features=EnableWindowsGamingInputDataFetcher\n");
  expect(stdout.includes("no-sandbox")).toBe(isOpen);
});

it("restores the largest window that fits after leaving full screen on Windows", async () => {
  const { folder, shell } = await writeGame();
  const leaving = `
    globalThis.openWindow = {
      setContentBounds: ({ width }) => (openWindow.width = width),
      once(_event, hear) {
        hear();
        openWindow.width = 640;
        setImmediate(() => console.log("width", openWindow.width));
      },
    };
    globalThis.tell = (hear) => hear({}, { x: 0, y: 0, width: 1920, height: 1040, scale: 1 });
  `;
  expect(start(shell, folder, leaving).stdout).toBe("width 1280\n");
});

it("starts repeatedly on a full disk, but not if saves of an earlier build may have to be imported", async (context) => {
  const { folder, shell } = await writeGame();
  const disk = await mountSmallDisk(context, folder, "400k");
  try {
    const userData = path.join(disk, "halvane-games/quest");
    expect(start(shell, disk)).toEqual({ stdout: "", status: 0 });
    await mkdir(path.join(userData, "browser"));
    expect(start(shell, disk)).toEqual({ stdout: "", status: 0 });
    await rm(path.join(userData, "saves"), { recursive: true });
    expect(start(shell, disk)).toEqual({ stdout: expect.stringContaining("The disk is full"), status: 1 });
  } finally {
    unmount(disk);
  }
});
