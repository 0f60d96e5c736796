import { mocked } from "./vitest-on-windows";

export const app = mocked("electron", "app");
export const BrowserWindow = mocked("electron", "BrowserWindow");
export const dialog = mocked("electron", "dialog");
export const ipcMain = mocked("electron", "ipcMain");
export const shell = mocked("electron", "shell");
