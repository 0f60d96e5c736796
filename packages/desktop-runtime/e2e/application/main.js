/*
 * Serves as the host application for the runtime's tests. Its handlers return, measure or log what
 * the page sends, or fail on purpose. They are registered before the window loads the page, so its
 * first request finds them.
 */
import { join } from "node:path";
import { app, BrowserWindow, dialog, ipcMain, nativeTheme } from "electron";

ipcMain.handle("echo", (_event, ...args) => args);
ipcMain.handle("nothing", () => undefined);
ipcMain.handle("length", (_event, text) => text.length);
ipcMain.handle("note", (_event, text) => console.log(`noted ${text.length}`));
// The letter takes two bytes in UTF-8, so the text has twice as many bytes as characters.
ipcMain.handle("text", (_event, length) => "ä".repeat(length));
ipcMain.handle("ascii", (_event, length) => "x".repeat(length));
ipcMain.handle("fail", () => {
  throw new RangeError("The <number> is too large.");
});
ipcMain.handle("choose", (_event, options) => dialog.showOpenDialog(options));
ipcMain.handle("paths", () => [app.getPath("userData"), app.getVersion(), app.isPackaged]);

function openWindow() {
  nativeTheme.themeSource = "dark";
  const window = new BrowserWindow({
    width: 800,
    height: 600,
    webPreferences: { preload: join(import.meta.dirname, "bridge.cjs") },
  });
  window.webContents.setWindowOpenHandler(() => ({ action: "deny" }));
  window.webContents.on("will-navigate", (event) => {
    // Lets the page go to `page.html` and `allowed.html` and refuses other addresses.
    if (!/(page|allowed)\.html$/.test(event.url)) event.preventDefault();
  });
  void window.loadURL(import.meta.resolve("./page.html"));
}

app.whenReady().then(openWindow);
