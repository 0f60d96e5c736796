import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";
import { installPrograms } from "./install-programs";

/** Whether the sound service is installed, along with the program that adds and removes its speakers. */
export const hasSoundService = () =>
  ["pulseaudio", "pactl"].every((program) => findOnSearchPath(program) !== undefined);

/** Installs a sound service that simulates speakers, for computers without any. */
export function prepareSoundService(): void {
  if (hasSoundService()) return;
  installPrograms(
    "Installing a sound service to test games without speakers …",
    "pulseaudio",
    "pulseaudio-utils",
  );
  if (!hasSoundService())
    console.log("Tests without speakers are skipped. To run them on Linux, install PulseAudio.");
}
