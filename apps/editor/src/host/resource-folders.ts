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

/** The desktop platform that the editor runs on; null if there are no desktop builds for it. */
export const HOST_DESKTOP_PLATFORM = desktopPlatform(process.platform);

/** Returns a resource folder. During development, its path is relative to the folder of the host's built script. */
function resourceFolder(packagedName: string, ...developmentPath: string[]): string {
  return app.isPackaged
    ? join(process.resourcesPath, packagedName)
    : join(import.meta.dirname, ...developmentPath);
}

/** Starter art, the files of genre packs, and licenses. */
export function templatesPath(): string {
  return resourceFolder("templates", "../../../../templates");
}

/** The standalone build of the game's runtime, which is part of every export. */
export function runtimeDistPath(): string {
  return resourceFolder("runtime", "../../../runtime/dist");
}

/** The scripts that open an exported game in its own window. */
export function gameShellSourcePath(): string {
  return resourceFolder("game-shell", "../../resources/game-shell");
}

/** The desktop runtime of the editor itself, which desktop exports can use. */
export function hostDesktopRuntimePath(): string {
  if (app.isPackaged) return dirname(process.execPath);
  const runsOnElectron = process.versions.electron !== undefined;
  const runtime = runsOnElectron ? "node_modules/electron/dist" : "packages/desktop-runtime/release";
  return join(import.meta.dirname, "../../../..", runtime);
}
