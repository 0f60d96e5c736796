import { contextBridge, ipcRenderer } from "electron";
import { BRIDGE_CHANNELS } from "./operations";

const bridge = Object.fromEntries(
  Object.entries(BRIDGE_CHANNELS).map(([operation, channel]) => [
    operation,
    (...args: unknown[]) => ipcRenderer.invoke(channel, ...args),
  ]),
);

contextBridge.exposeInMainWorld("halvaneHost", bridge);
