import type { Input, WebContents } from "electron";

/** The zoom step of Electron's own menu. Each whole level enlarges the page by 20 %. */
const STEP = 0.5;
const SMALLEST = -7;
const LARGEST = 8;

type Change = "in" | "out" | "reset";

/**
 * Returns the zoom change for these keys, on any keyboard layout. French keyboards, for example, type 0 with Shift.
 */
function changeByKeys({ key, code, shift, alt, control, meta }: Input): Change | undefined {
  const isCommand = process.platform === "darwin" ? meta : control;
  if (!isCommand || alt) return undefined;
  if (key === "+" || (key === "=" && !shift)) return "in";
  if (key === "-" || (key === "_" && shift)) return "out";
  return key === "0" || (code === "Digit0" && !shift) ? "reset" : undefined;
}

/**
 * Zooms the page with the browsers' usual keys and Ctrl+wheel. Electron leaves that to a window's menu, which the
 * editor doesn't have.
 */
export function handleZoomKeys(page: WebContents): void {
  const apply = (change: Change) => {
    const level = page.getZoomLevel() + (change === "in" ? STEP : -STEP);
    page.setZoomLevel(change === "reset" ? 0 : Math.min(Math.max(level, SMALLEST), LARGEST));
  };
  page.on("before-input-event", (event, input) => {
    const change = input.type === "keyDown" ? changeByKeys(input) : undefined;
    if (!change) return;
    // This also hides the key from the menu that macOS always has.
    event.preventDefault();
    apply(change);
  });
  page.on("zoom-changed", (_event, direction) => apply(direction));
}
