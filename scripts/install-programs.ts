/*
 * Prints the reason, then refreshes apt's package lists and installs the packages, as root on
 * systems with `apt-get`.
 */
import { spawnSync } from "node:child_process";
import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";

function apt(...args: string[]): void {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  spawnSync("apt-get", ["-qq", ...args], { env, stdio: ["ignore", "ignore", "inherit"] });
}

/** Installs system packages with apt. Does nothing without root rights or apt. */
export function installPrograms(reason: string, ...packages: string[]): void {
  // Windows has no `getuid`, so the comparison with 0 also ends the function there.
  if (process.getuid?.() !== 0 || !findOnSearchPath("apt-get")) return;
  console.log(reason);
  apt("update");
  apt("install", "--yes", "--no-install-recommends", ...packages);
}
