import type { Input, WebContents } from "electron";

/** As Electron's own menu has it: 1.2 times as large with each whole level. */
const STEP = 0.5;
const SMALLEST = -7;
const LARGEST = 8;

type Change = "in" | "out" | "reset";

/** What these keys do to the size of a window's text, on any keyboard: French ones write 0 with Shift. */
function changeByKeys({ key, code, shift, alt, control, meta }: Input): Change | undefined {
  const isCommand = process.platform === "darwin" ? meta : control;
  if (!isCommand || alt) return undefined;
  if (key === "+" || (key === "=" && !shift)) return "in";
  if (key === "-" || (key === "_" && shift)) return "out";
  return key === "0" || (code === "Digit0" && !shift) ? "reset" : undefined;
}

/**
 * Makes the page's text larger and smaller by the keys and the wheel that do so in every browser. Electron leaves that
 * to a window's menu, and ours has none.
 */
export function followTextSizeKeys(page: WebContents): void {
  const apply = (change: Change) => {
    const level = page.getZoomLevel() + (change === "in" ? STEP : -STEP);
    page.setZoomLevel(change === "reset" ? 0 : Math.min(Math.max(level, SMALLEST), LARGEST));
  };
  page.on("before-input-event", (event, input) => {
    const change = input.type === "keyDown" ? changeByKeys(input) : undefined;
    if (!change) return;
    // Nor does the menu act on it, which macOS has all the same.
    event.preventDefault();
    apply(change);
  });
  page.on("zoom-changed", (_event, direction) => apply(direction));
}
