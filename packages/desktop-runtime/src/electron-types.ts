import type { EventEmitter } from "node:events";
import type * as Electron from "electron";
import type * as Own from "./electron";
import type { createBridgeModules } from "./page/install";

/** Electron's types, reduced to the members that this runtime has as well. */
type SameOf<Original, Ours> = {
  [Name in Exclude<keyof Ours & keyof Original, keyof EventEmitter>]: Ours[Name] extends (
    ...args: never[]
  ) => unknown
    ? Original[Name]
    : SameOf<Original[Name], Ours[Name]>;
};
type Fits<Original, Ours extends SameOf<Original, Ours>> = Ours;
type InPage = ReturnType<typeof createBridgeModules>;

/** Makes type checking fail if this runtime's API differs from Electron's. */
export type Checked = [
  Pick<typeof Electron, keyof typeof Own>,
  Fits<Electron.App, typeof Own.app>,
  Fits<Electron.BrowserWindow, Own.BrowserWindow>,
  Fits<Electron.Dialog, typeof Own.dialog>,
  Fits<Electron.IpcMain, typeof Own.ipcMain>,
  Fits<Electron.Menu, Own.Menu>,
  Fits<Electron.NativeTheme, typeof Own.nativeTheme>,
  Fits<Electron.Shell, typeof Own.shell>,
  Fits<Electron.ContextBridge, InPage["contextBridge"]>,
  Fits<Electron.IpcRenderer, InPage["ipcRenderer"]>,
];
