/** The module that applications import as "electron": the part of Electron's API that we use. */
export { app } from "./api/application";
export { BrowserWindow } from "./api/browser-window";
export { dialog } from "./api/dialog";
export { ipcMain } from "./api/ipc-main";
export { Menu } from "./api/menu";
export { nativeTheme } from "./api/native-theme";
export { shell } from "./api/shell";
