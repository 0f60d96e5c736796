/**
 * Gives the page `bridge.call`, which forwards requests to the host's handlers.
 */
const { contextBridge, ipcRenderer } = require("electron");

contextBridge.exposeInMainWorld("bridge", {
  call: (channel, ...args) => ipcRenderer.invoke(channel, ...args),
});
