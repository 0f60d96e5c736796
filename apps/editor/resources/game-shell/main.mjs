// @ts-check
// Shows an exported game in its own window.
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  realpathSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { app, BrowserWindow, dialog, ipcMain } from "electron";
import { KeptFiles } from "./kept-files.mjs";
import { dropMenu, runWithOneWindow } from "./one-window.mjs";
import { findPayloadPage } from "./payload-page.mjs";
import { largestWindow } from "./window-size.mjs";

// By default, Electron would show the player a stack trace and keep running without a window.
process.once("uncaughtException", showErrorAndExit);

const FOLDER = import.meta.dirname;
/** @param {string} name */
const readJson = (name) => JSON.parse(readFileSync(join(FOLDER, name), "utf8"));
const config = readJson("shell-config.json");
// Checked first, so that an incomplete copy of the game shows an error instead of an empty window.
const page = findPayloadPage(FOLDER, config.payloadDirectory);

// The folder is named after the game's id. Saves therefore survive renaming or moving the game, and don't mix with the
// saves of other games.
const userData = join(app.getPath("appData"), "halvane-games", readJson("package.json").name);
mkdirSync(userData, { recursive: true });
const savesFolder = join(userData, "saves");
// The first start creates the saves folder. If the folder is missing at a later start, an earlier build's saves may
// have to be imported, which needs free space.
if (readdirSync(userData).length === 0) mkdirSync(savesFolder);
else if (!existsSync(savesFolder)) requireFreeSpace(userData);
app.setPath("userData", userData);
const files = new KeptFiles(savesFolder);
// Blocks all network access, including the browser engine's own.
app.commandLine.appendSwitch("host-resolver-rules", "MAP * ~NOTFOUND");
// Steam's overlay doesn't work in the sandbox of the graphics process: the window would stay black.
if (process.env.LD_PRELOAD?.includes("gameoverlayrenderer"))
  app.commandLine.appendSwitch("disable-gpu-sandbox");
if (process.platform === "win32") {
  // Steam only provides its gamepads to programs that use Windows' older gamepad interface.
  app.commandLine.appendSwitch("disable-features", "EnableWindowsGamingInputDataFetcher");
  // On Windows, sandboxed processes can't load libraries from a network drive.
  if (isOnNetworkDrive(FOLDER)) app.commandLine.appendSwitch("no-sandbox");
}

const startsInFullScreen = config.fullscreenMode !== "windowed";
const gameWindow = () => BrowserWindow.getAllWindows()[0];
ipcMain.once("work-area", (_event, area) => {
  const resize = () => gameWindow()?.setContentBounds(largestWindow(config, area));
  // Windows sends this event before it restores the window's former size.
  if (startsInFullScreen) gameWindow()?.once("leave-full-screen", () => setImmediate(resize));
  else resize();
});
ipcMain.on("toggle-full-screen", () => {
  const window = gameWindow();
  window?.setFullScreen(!window.isFullScreen());
});
ipcMain.handle("files:read", () => files.read());
ipcMain.handle("files:change", (_event, changes) => files.change(changes));
// Finishes pending saves before the game quits.
app.on("will-quit", (event) => {
  if (!files.isBusy) return;
  event.preventDefault();
  // Electron ignores `quit` while it handles this event.
  void files.settled().then(() => setImmediate(() => app.quit()));
});

runWithOneWindow(() => {
  // The menu's only use is to open the developer tools.
  if (!config.debug) dropMenu();
  const window = new BrowserWindow({
    title: config.productName,
    width: config.width,
    height: config.height,
    useContentSize: true,
    fullscreen: startsInFullScreen && process.platform !== "darwin",
    // Without this, a window that starts at normal size can never switch to full screen on macOS.
    fullscreenable: true,
    backgroundColor: "#0b0a14",
    show: false,
    webPreferences: {
      preload: join(FOLDER, "preload.cjs"),
      contextIsolation: true,
      sandbox: true,
      nodeIntegration: false,
      devTools: config.debug,
      autoplayPolicy: "no-user-gesture-required",
    },
  });
  // On a Mac, only a visible window can switch to full screen.
  if (startsInFullScreen) window.once("show", () => window.setFullScreen(true));
  window.webContents.setWindowOpenHandler(() => ({ action: "deny" }));
  window.webContents.on("will-navigate", (event) => event.preventDefault());
  // Electron's `loadFile` fails in a folder called "My%20Game", a common name for downloads.
  void window.loadURL(pathToFileURL(page).href);
  return window;
});
process.off("uncaughtException", showErrorAndExit);

/** @param {NodeJS.ErrnoException} failure */
async function showErrorAndExit({ code, message }) {
  await app.whenReady();
  const isDiskFull = code === "ENOSPC" || code === "EDQUOT";
  const reason = isDiskFull ? "The disk is full. Free up space, then start the game again." : message;
  dialog.showErrorBox("The game can't start", reason);
  app.exit(1);
}

/** @param {string} folder */
function isOnNetworkDrive(folder) {
  try {
    // A drive letter may be mapped to another computer's folder.
    return realpathSync.native(folder).startsWith("\\\\");
  } catch {
    // Some disks, such as RAM disks, don't support this.
    return false;
  }
}

/**
 * Throws if the disk is full. Earlier builds kept their saves in the browser's store, which the browser engine resets
 * if it starts on a full disk.
 * @param {string} folder
 */
function requireFreeSpace(folder) {
  const probe = join(folder, "room");
  try {
    writeFileSync(probe, Buffer.alloc(16 * 1024 * 1024));
  } finally {
    rmSync(probe, { force: true });
  }
}
