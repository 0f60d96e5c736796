// @ts-check
// Runs before the game's page, which reaches the system only through what is offered here.
const { contextBridge, ipcRenderer } = require("electron");

// Where the page keeps saves and settings.
contextBridge.exposeInMainWorld("halvaneFiles", {
  read: () => ipcRenderer.invoke("files:read"),
  /** @param {[key: string, text: string | null][]} changes */
  change: (changes) => ipcRenderer.invoke("files:change", changes),
});

// The screen's room for windows, in the page's pixels, and how many points of the screen each of these has.
const { availLeft: x, availTop: y, availWidth: width, availHeight: height } = /** @type {any} */ (screen);
ipcRenderer.send("work-area", { x, y, width, height, scale: devicePixelRatio });

addEventListener("keydown", (event) => {
  if (event.key !== "F11") return;
  event.preventDefault();
  if (!event.repeat) ipcRenderer.send("toggle-full-screen");
});
