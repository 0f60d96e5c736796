import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";
import { installPrograms } from "./install-programs";

/** The service, and the program that plugs speakers into it and out. */
export const hasSoundService = () =>
  ["pulseaudio", "pactl"].every((program) => findOnSearchPath(program) !== undefined);

/** Machines without speakers have none, but it can play to speakers that aren't there. */
export function prepareSoundService(): void {
  if (hasSoundService()) return;
  installPrograms(
    "Installing a sound service, to take a game's speakers away …",
    "pulseaudio",
    "pulseaudio-utils",
  );
  if (!hasSoundService()) console.log("No game loses its speakers. Linux has PulseAudio for it.");
}
