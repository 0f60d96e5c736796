import { findOnSearchPath } from "@halvane/desktop-runtime/search-path";
import { Failure } from "./failure";
import { installPrograms } from "./install-programs";

const VIRTUAL_DISPLAY = ["xvfb-run", "--auto-servernum", "--server-args=-screen 0 1600x1000x24"];

/** Returns the command that gives a window a virtual display. Empty if there is a real one. */
export function displayCommand(): string[] {
  if (process.platform !== "linux" || process.env.DISPLAY || process.env.WAYLAND_DISPLAY) return [];
  if (!findOnSearchPath("xvfb-run")) {
    installPrograms("No display found. Installing a virtual one (xvfb) …", "xvfb", "xauth");
  }
  if (!findOnSearchPath("xvfb-run")) {
    throw new Failure("There is no display to open a window on. Start from a desktop, or install xvfb.");
  }
  console.log("There is no display, so the window opens on a virtual one (xvfb-run). Ctrl+C ends it.");
  return VIRTUAL_DISPLAY;
}
