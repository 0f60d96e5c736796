// @ts-check
// Shows an exported game in a window of its own.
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

// Electron would show the player where the script has failed, and stay without a window.
process.once("uncaughtException", tellAndEnd);

const FOLDER = import.meta.dirname;
/** @param {string} name */
const readJson = (name) => JSON.parse(readFileSync(join(FOLDER, name), "utf8"));
const config = readJson("shell-config.json");
// Looked for first: a damaged copy of the game says so instead of opening an empty window.
const page = findPayloadPage(FOLDER, config.payloadDirectory);

// Saves are found again after the game was renamed or moved, and never meet those of another game.
const userData = join(app.getPath("appData"), "halvane-games", readJson("package.json").name);
mkdirSync(userData, { recursive: true });
const savesFolder = join(userData, "saves");
// At the first start there are no older saves, and the folder tells later ones so.
if (readdirSync(userData).length === 0) mkdirSync(savesFolder);
else if (!existsSync(savesFolder)) requireRoom(userData);
app.setPath("userData", userData);
const files = new KeptFiles(savesFolder);
// No name leads anywhere, so that nothing, the browser engine included, reaches the network.
app.commandLine.appendSwitch("host-resolver-rules", "MAP * ~NOTFOUND");
// What Steam lays over games needs more than the sandbox of the graphics process gives: the window would stay black.
if (process.env.LD_PRELOAD?.includes("gameoverlayrenderer"))
  app.commandLine.appendSwitch("disable-gpu-sandbox");
if (process.platform === "win32") {
  // Steam's gamepads are there only for programs that ask for them in Windows' older way.
  app.commandLine.appendSwitch("disable-features", "EnableWindowsGamingInputDataFetcher");
  // Windows lets nothing in a sandbox load its parts from a network drive.
  if (liesOnNetwork(FOLDER)) app.commandLine.appendSwitch("no-sandbox");
}

const startsInFullScreen = config.fullscreenMode !== "windowed";
const gameWindow = () => BrowserWindow.getAllWindows()[0];
ipcMain.once("work-area", (_event, area) => {
  const resize = () => gameWindow()?.setContentBounds(largestWindow(config, area));
  // Windows tells first, and then gives the window its former size.
  if (startsInFullScreen) gameWindow()?.once("leave-full-screen", () => setImmediate(resize));
  else resize();
});
ipcMain.on("toggle-full-screen", () => {
  const window = gameWindow();
  window?.setFullScreen(!window.isFullScreen());
});
ipcMain.handle("files:read", () => files.read());
ipcMain.handle("files:change", (_event, changes) => files.change(changes));
// A save that the player has just asked for is still written.
app.on("will-quit", (event) => {
  if (!files.isBusy) return;
  event.preventDefault();
  // Electron doesn't hear it before this event is over.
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
    // A Mac takes a window that begins without full screen for one that can't have it.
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
  // A Mac takes only a window that is shown into full screen.
  if (startsInFullScreen) window.once("show", () => window.setFullScreen(true));
  window.webContents.setWindowOpenHandler(() => ({ action: "deny" }));
  window.webContents.on("will-navigate", (event) => event.preventDefault());
  // Electron's loadFile finds nothing in a folder called "My%20Game", as downloads often are.
  void window.loadURL(pathToFileURL(page).href);
  return window;
});
process.off("uncaughtException", tellAndEnd);

/** @param {NodeJS.ErrnoException} failure */
async function tellAndEnd({ code, message }) {
  await app.whenReady();
  const isDiskFull = code === "ENOSPC" || code === "EDQUOT";
  const reason = isDiskFull ? "The disk is full. Free up space, then start the game again." : message;
  dialog.showErrorBox("The game can't start", reason);
  app.exit(1);
}

/** @param {string} folder */
function liesOnNetwork(folder) {
  try {
    // A drive's letter may stand for another computer's folder.
    return realpathSync.native(folder).startsWith("\\\\");
  } catch {
    // Some disks, such as those in memory, don't tell.
    return false;
  }
}

/**
 * Earlier builds have kept their saves in the browser's store, which a browser that starts on a full disk makes anew.
 * @param {string} folder
 */
function requireRoom(folder) {
  const probe = join(folder, "room");
  try {
    writeFileSync(probe, Buffer.alloc(16 * 1024 * 1024));
  } finally {
    rmSync(probe, { force: true });
  }
}
