import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";
import { installPrograms } from "./install-programs";

/** Program → its package: one drives the engine that it brings along, one is a screen for its window. */
const PROGRAMS = { WebKitWebDriver: "webkit2gtk-driver", Xvfb: "xvfb" };

function missingPackages(): string[] {
  return Object.entries(PROGRAMS).flatMap(([program, name]) => (findOnSearchPath(program) ? [] : name));
}

export function hasSafariEngine(): boolean {
  return missingPackages().length === 0;
}

/** Safari runs on Apple's systems only, but its engine can be had for Linux. */
export function prepareSafariEngine(): void {
  if (hasSafariEngine()) return;
  installPrograms("Installing Safari's engine, to try a game in it …", ...missingPackages());
  if (hasSafariEngine()) return;
  const packages = missingPackages().join(" and ");
  console.log(`No game is tried in Safari's engine. Linux has it in the packages ${packages}.`);
}
