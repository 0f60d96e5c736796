import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";
import { installPrograms } from "./install-programs";

/** Packages by program: WebKit's driver with its engine, and a virtual display. */
const PROGRAMS = { WebKitWebDriver: "webkit2gtk-driver", Xvfb: "xvfb" };

function missingPackages(): string[] {
  return Object.entries(PROGRAMS).flatMap(([program, name]) => (findOnSearchPath(program) ? [] : name));
}

export function hasSafariEngine(): boolean {
  return missingPackages().length === 0;
}

/** Installs WebKit on Linux, because Safari itself only runs on Apple's systems. */
export function prepareSafariEngine(): void {
  if (hasSafariEngine()) return;
  installPrograms("Installing Safari's engine for game tests …", ...missingPackages());
  if (hasSafariEngine()) return;
  const packages = missingPackages().join(" and ");
  console.log(`Tests in Safari's engine are skipped. To run them on Linux, install ${packages}.`);
}
