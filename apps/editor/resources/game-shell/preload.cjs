// Runs before the game's page, which itself never reaches the system.
const { ipcRenderer } = require("electron");

addEventListener("keydown", (event) => {
  if (event.key !== "F11") return;
  event.preventDefault();
  if (!event.repeat) ipcRenderer.send("toggle-full-screen");
});
