// @ts-check
// Runs before the game's page, which reaches the system only through what is offered here.
const { contextBridge, ipcRenderer } = require("electron");

// Where the page keeps saves and settings.
contextBridge.exposeInMainWorld("halvaneFiles", {
  read: () => ipcRenderer.invoke("files:read"),
  /** @param {[key: string, text: string | null][]} changes */
  change: (changes) => ipcRenderer.invoke("files:change", changes),
});

addEventListener("keydown", (event) => {
  if (event.key !== "F11") return;
  event.preventDefault();
  if (!event.repeat) ipcRenderer.send("toggle-full-screen");
});
