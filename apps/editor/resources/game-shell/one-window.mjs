// @ts-check
// How an application with one window lives: each desktop game, and the editor as well.
import { once } from "node:events";
import { statfsSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
import { Writable } from "node:stream";
import { app, BrowserWindow, dialog, Menu } from "electron";

/** What is left of a disk that is full for most programs. */
const NO_ROOM_BYTES = 1_000_000;

/**
 * Two copies would write over each other's files, so a second one shows the first one's window and ends.
 * @param {() => BrowserWindow} open makes the window and begins to load its page
 */
export function runWithOneWindow(open) {
  outliveTerminal();
  if (!app.requestSingleInstanceLock()) {
    if (isDiskFull()) void tellOfFullDisk();
    else app.quit();
    return;
  }
  // Games need WebGL also where there is no graphics card. There the browser engine must draw the rest of the page by
  // other means, so it is left to judge the card itself.
  app.commandLine.appendSwitch("enable-unsafe-swiftshader");
  // A page whose graphics were reset twice within two minutes would get no others.
  app.commandLine.appendSwitch("disable-domain-blocking-for-3d-apis");
  app.on("activate", bringForward);
  app.on("second-instance", () => {
    if (BrowserWindow.getAllWindows().length > 0) bringForward();
    // The window has closed, and its last work is still being written.
    else app.relaunch();
  });
  app.on("window-all-closed", () => app.quit());
  // The script must not wait for this: the platform reports ready only after the script has run.
  void app.whenReady().then(() => {
    const window = open();
    loadAgainAfterCrash(window.webContents);
    return showWhenLoaded(window);
  });
}

/** Whoever closes it may keep the window: words that nobody can read any more must not end that. */
function outliveTerminal() {
  for (const name of /** @type {const} */ (["stdout", "stderr"])) {
    try {
      process[name].on("error", () => {});
    } catch {
      // Some systems give a program without a terminal something that only looks like one: each report would fail.
      const nowhere = new Writable({ write: (_chunk, _encoding, done) => done() });
      Object.defineProperty(process, name, { value: nowhere, configurable: true });
    }
  }
}

/** Then Electron can't tell whether there is another copy, and says that there is one. */
function isDiskFull() {
  return [homedir(), tmpdir()].some((folder) => {
    const { bavail, bsize } = statfsSync(folder);
    return bavail * bsize < NO_ROOM_BYTES;
  });
}

async function tellOfFullDisk() {
  await app.whenReady();
  dialog.showErrorBox(`${app.name} can't start`, "The disk is full. Free up space, then try again.");
  app.exit(1);
}

/**
 * Electron's own menu would load the page anew with Cmd+R and close it with Cmd+W, also in the middle of a fight.
 * @param {Electron.MenuItemConstructorOptions} [editMenu]
 */
export function dropMenu(editMenu = { role: "editMenu" }) {
  if (process.platform !== "darwin") {
    Menu.setApplicationMenu(null);
    return;
  }
  // A Mac always has a menu, and copies and pastes by it.
  const menu = Menu.buildFromTemplate([
    { role: "appMenu" },
    editMenu,
    { label: "Window", submenu: [{ role: "minimize" }, { role: "togglefullscreen" }] },
  ]);
  Menu.setApplicationMenu(menu);
}

function bringForward() {
  const [window] = BrowserWindow.getAllWindows();
  if (window?.isMinimized()) window.restore();
  window?.show();
}

/** @param {BrowserWindow} window */
async function showWhenLoaded(window) {
  // With Wayland, a window that is not shown yet may never be called ready.
  await Promise.race([once(window, "ready-to-show"), once(window.webContents, "did-stop-loading")]);
  window.show();
}

/** @param {Electron.WebContents} page */
function loadAgainAfterCrash(page) {
  // One that crashes while it loads would do so for ever.
  let isLoaded = false;
  page.on("did-finish-load", () => {
    isLoaded = true;
  });
  page.on("render-process-gone", () => {
    if (isLoaded) setImmediate(() => page.isDestroyed() || page.reload());
    isLoaded = false;
  });
}
