// @ts-check
// Runs an application with one window: each desktop game, and the editor itself.
import { once } from "node:events";
import { statfsSync } from "node:fs";
import { homedir, tmpdir } from "node:os";
import { Writable } from "node:stream";
import { app, BrowserWindow, dialog, Menu } from "electron";

/** With less free space than this, a disk counts as full. */
const FULL_DISK_BYTES = 1_000_000;

/**
 * Allows only one instance, because two instances would overwrite each other's files. A second instance shows the
 * first one's window and quits.
 * @param {() => BrowserWindow} open creates the window and starts to load its page
 */
export function runWithOneWindow(open) {
  ignoreClosedTerminal();
  if (!app.requestSingleInstanceLock()) {
    if (isDiskFull()) void reportFullDisk();
    else app.quit();
    return;
  }
  // Allows WebGL in software, for computers without a graphics card. Software rendering isn't forced: the browser
  // engine must detect by itself that there is no card, because it then also draws the rest of the page without one.
  app.commandLine.appendSwitch("enable-unsafe-swiftshader");
  // By default, a page loses WebGL if its graphics are reset twice within two minutes.
  app.commandLine.appendSwitch("disable-domain-blocking-for-3d-apis");
  app.on("activate", bringForward);
  app.on("second-instance", () => {
    if (BrowserWindow.getAllWindows().length > 0) bringForward();
    // The window has closed, but its last writes aren't finished yet.
    else app.relaunch();
  });
  app.on("window-all-closed", () => app.quit());
  // Not awaited: the platform is only ready after this script has run.
  void app.whenReady().then(() => {
    const window = open();
    reloadAfterCrash(window.webContents);
    return showWhenLoaded(window);
  });
}

/** Keeps the application running after its terminal is closed: output that can't be written must not end it. */
function ignoreClosedTerminal() {
  for (const name of /** @type {const} */ (["stdout", "stderr"])) {
    try {
      process[name].on("error", () => {});
    } catch {
      // Some systems give a program without a terminal an invalid output, and every write to it would fail.
      const nowhere = new Writable({ write: (_chunk, _encoding, done) => done() });
      Object.defineProperty(process, name, { value: nowhere, configurable: true });
    }
  }
}

/** On a full disk, Electron can't check for another instance, and reports that there is one. */
function isDiskFull() {
  return [homedir(), tmpdir()].some((folder) => {
    const { bavail, bsize } = statfsSync(folder);
    return bavail * bsize < FULL_DISK_BYTES;
  });
}

async function reportFullDisk() {
  await app.whenReady();
  dialog.showErrorBox(`${app.name} can't start`, "The disk is full. Free up space, then try again.");
  app.exit(1);
}

/**
 * Removes Electron's default menu, whose shortcuts reload the page (Cmd+R) and close it (Cmd+W), even during a
 * battle.
 * @param {Electron.MenuItemConstructorOptions} [editMenu]
 */
export function dropMenu(editMenu = { role: "editMenu" }) {
  if (process.platform !== "darwin") {
    Menu.setApplicationMenu(null);
    return;
  }
  // A Mac always has a menu, and needs it for copy and paste.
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
  // With Wayland, a hidden window may never become ready.
  await Promise.race([once(window, "ready-to-show"), once(window.webContents, "did-stop-loading")]);
  window.show();
}

/** @param {Electron.WebContents} page */
function reloadAfterCrash(page) {
  // A page that crashes while it loads isn't reloaded, because it would crash again and again.
  let isLoaded = false;
  page.on("did-finish-load", () => {
    isLoaded = true;
  });
  page.on("render-process-gone", () => {
    if (isLoaded) setImmediate(() => page.isDestroyed() || page.reload());
    isLoaded = false;
  });
}
