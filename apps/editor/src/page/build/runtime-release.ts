import { devDependencies } from "../../../../../package.json";
import type { DesktopTarget } from "./targets";

/** The Electron version that games are tested with. */
const VERSION = devDependencies.electron.replace(/^\D+/, "");

const FILES: Readonly<Record<DesktopTarget, string>> = {
  windows: `electron-v${VERSION}-win32-x64.zip`,
  macos: `electron-v${VERSION}-darwin-arm64.zip (for older Macs, without an Apple chip: -darwin-x64.zip)`,
  linux: `electron-v${VERSION}-linux-x64.zip`,
};

export function howToGetRuntime(target: DesktopTarget, host: DesktopTarget | null | undefined): string {
  // Windows drops the symlinks in the release when it unpacks the zip file.
  if (target === "macos" && host === "windows") return "Build games for macOS on a Mac or on Linux.";
  return `Download ${FILES[target]} from github.com/electron/electron/releases, unpack it and choose its folder.`;
}
