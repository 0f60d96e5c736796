import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type DesktopPackagePlan, pathForTerminal } from "./desktop-package-plan";

/** The licenses of a runtime release and of its browser engine. */
export const RUNTIME_LICENSES = ["LICENSE", "LICENSES.chromium.html"];

/** The licenses of the system libraries that a Linux runtime may include. */
export const SYSTEM_LICENSES = "libraries/licences";

export function readmeText(
  plan: DesktopPackagePlan,
  { manifest }: ProjectBundle,
  [unpack = "", ...others]: readonly string[],
  bringsLibraries: boolean,
): string {
  const steps = [unpack, plan.launchInstruction, ...others];
  const command = pathForTerminal(plan.launcherPath);
  const lines = [
    manifest.gameTitle,
    `Version ${manifest.gameVersion}`,
    manifest.developer ? `By ${manifest.developer}` : "",
    "",
    ...steps.flatMap((step, index) => [...wrapped(`${index + 1}. ${step}`, command), ""]),
    "This folder is the whole game. It needs no installer, no account and no",
    "internet connection, and it makes no network requests of any kind.",
    "Saves are kept in your user profile, not in this folder.",
    "",
    plan.platform === "macos" ? "Control+Command+F toggles fullscreen." : "F11 toggles fullscreen.",
    "",
    "build-manifest.json lists every file with its SHA-256 hash.",
    "",
    "The game ships inside a desktop application runtime. The licenses of the",
    `runtime and of its browser engine are in ${RUNTIME_LICENSES.join(" and ")}`,
    "beside this file. Those of the game's libraries, pictures, sounds and fonts",
    "are in the files whose names begin with THIRD_PARTY, in",
    `${plan.payloadDirectory}.`,
    ...(bringsLibraries ? [`Those of the included system libraries are in ${SYSTEM_LICENSES}.`] : []),
    "The game itself is covered by its own terms.",
    "",
  ];
  return lines.filter((line, index) => line !== "" || lines[index - 1] !== "").join("\n");
}

/**
 * Wraps text to a width that fits every text editor. A command stays on one line: pasted as two lines, it could run a
 * part of the game's title as another command.
 */
function wrapped(text: string, command: string): string[] {
  const joined = text.replace(command, () => command.replaceAll(" ", "\0"));
  const lines = joined.split("\n").flatMap((line) => line.match(/\S.{0,75}(?!\S)|\S+/g) ?? []);
  return lines.map((line) => line.replaceAll("\0", " "));
}
