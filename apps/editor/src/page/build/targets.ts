import { DESKTOP_PLATFORM_LABELS } from "../../bridge/desktop-export-naming";
import type { BuildResult } from "../../bridge/operations";

export type BuildTarget = BuildResult["target"];
export type DesktopTarget = Exclude<BuildTarget, "web">;

export interface TargetDescription {
  target: BuildTarget;
  name: string;
  blurb: string;
  bannerTitle: string;
  bannerBody: string;
}

/** The systems that a game can be built for. */
export const TARGETS: readonly TargetDescription[] = [
  {
    target: "web",
    name: "Web",
    blurb: "Playable browser bundle",
    bannerTitle: "Standalone browser game",
    bannerBody:
      "The build has the game runtime, the checked project data, and the pictures and sounds that the game uses. Players don't need the editor.",
  },
  {
    target: "windows",
    name: DESKTOP_PLATFORM_LABELS.windows,
    blurb: "Portable .exe folder",
    bannerTitle: "Windows desktop game",
    bannerBody:
      "The same game with a desktop runtime from this computer. You get a folder with an .exe: no installer, no download, and no network access.",
  },
  {
    target: "macos",
    name: DESKTOP_PLATFORM_LABELS.macos,
    blurb: "Application bundle",
    bannerTitle: "macOS desktop game",
    bannerBody:
      "An .app bundle with a macOS desktop runtime. You need a macOS runtime folder on this computer, and a file system that supports symbolic links.",
  },
  {
    target: "linux",
    name: DESKTOP_PLATFORM_LABELS.linux,
    blurb: "Portable folder",
    bannerTitle: "Linux desktop game",
    bannerBody:
      "A portable folder with a Linux desktop runtime. You need a Linux runtime folder on this computer.",
  },
];

export function isDesktop(target: BuildTarget): target is DesktopTarget {
  return target !== "web";
}
