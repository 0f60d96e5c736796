// @ts-check
// Runs before the game's page, which can only access the system through the functions exposed here.
const { contextBridge, ipcRenderer } = require("electron");

// The store for saves and settings.
contextBridge.exposeInMainWorld("halvaneFiles", {
  read: () => ipcRenderer.invoke("files:read"),
  /** @param {[key: string, text: string | null][]} changes */
  change: (changes) => ipcRenderer.invoke("files:change", changes),
});

// The screen area available to windows, in the page's pixels, and the number of screen pixels per page pixel.
const { availLeft: x, availTop: y, availWidth: width, availHeight: height } = /** @type {any} */ (screen);
ipcRenderer.send("work-area", { x, y, width, height, scale: devicePixelRatio });

addEventListener("keydown", (event) => {
  if (event.key !== "F11") return;
  event.preventDefault();
  if (!event.repeat) ipcRenderer.send("toggle-full-screen");
});
