import { dirname, join } from "node:path";
import { app } from "electron";
import type { DesktopPlatform } from "../bridge/desktop-export-naming";

const DESKTOP_PLATFORMS: Partial<Record<NodeJS.Platform, DesktopPlatform>> = {
  win32: "windows",
  darwin: "macos",
  linux: "linux",
};

export function desktopPlatform(platform: NodeJS.Platform): DesktopPlatform | null {
  return DESKTOP_PLATFORMS[platform] ?? null;
}

/** The operating system that the editor runs on, or null where no desktop game can be made for it. */
export const HOST_DESKTOP_PLATFORM = desktopPlatform(process.platform);

/** In the development tree, distances count from the folder that holds the host's built script. */
function resourceFolder(packagedName: string, ...developmentPath: string[]): string {
  return app.isPackaged
    ? join(process.resourcesPath, packagedName)
    : join(import.meta.dirname, ...developmentPath);
}

/** Starter art, the files of genre packs, and licence documents. */
export function templatesPath(): string {
  return resourceFolder("templates", "../../../../templates");
}

/** The standalone build of the game that every export carries. */
export function runtimeDistPath(): string {
  return resourceFolder("runtime", "../../../runtime/dist");
}

/** The scripts that open an exported game in its own window. */
export function gameShellSourcePath(): string {
  return resourceFolder("game-shell", "../../resources/game-shell");
}

/** The desktop runtime that the editor itself runs on, which a desktop export can carry. */
export function hostDesktopRuntimePath(): string {
  if (app.isPackaged) return dirname(process.execPath);
  const runsOnElectron = process.versions.electron !== undefined;
  const runtime = runsOnElectron ? "node_modules/electron/dist" : "packages/desktop-runtime/release";
  return join(import.meta.dirname, "../../../..", runtime);
}
