import type { DesktopPlatform } from "../../bridge/desktop-export-naming";
import type { DesktopPackagePlan } from "./desktop-package-plan";
import type { Processor } from "./program-processor";

/**
 * Instructions for players who get the zipped game and have never unpacked one: how to unpack it, then what to do
 * about the system's warnings.
 */
export function firstStartLines(plan: DesktopPackagePlan, processor: Processor | undefined): string[] {
  const { platform, launcherPath } = plan;
  const lines: Record<DesktopPlatform, string[]> = {
    windows: [
      'Unpack the zip first: right-click it, choose "Extract All" and open the new folder. Inside the zip the game can\'t start.',
      'If you see "Windows protected your PC", choose "More info", then "Run anyway". Windows says this about any program that few people have run. If "Run anyway" is missing, the game only starts with "Smart App Control" off (in Windows Security, under "App & browser control").',
    ],
    macos: [
      "Unpack the zip first: double-click it.",
      `If macOS says that the game is damaged, or can't be checked or verified, don't move it to the Trash: open Terminal and type this, followed by a space:\nxattr -dr com.apple.quarantine\nThen drag ${launcherPath} into Terminal's window, press Enter, and open the game again. macOS says this about any program that wasn't sent to Apple.`,
    ],
    linux: [
      'Unpack the zip first: right-click it and choose "Extract".',
      `If the system asks, choose "Launch" or "Execute". If nothing happens, or the system finds no app for it, right-click ${launcherPath}, choose "Properties" and allow it to run as a program. If the folder is on a USB stick, copy it to the computer first: many sticks block programs.`,
    ],
  };
  return [...lines[platform], ...(processor === "arm64" ? [ARM_ONLY[platform]] : [])];
}

const ARM_ONLY: Readonly<Record<DesktopPlatform, string>> = {
  windows: "This game runs on computers with an ARM processor only.",
  macos: "This game runs on Macs with an Apple chip only, M1 or later.",
  linux: "This game runs on computers with an ARM processor only.",
};
