import type { PadDirection } from "../input/gamepad-input";
import { padFocusable, stepOf, walkFocus } from "./focus-walk";

/** The share of the visible part that one step shows anew. */
const SCROLL_STEP = 0.4;

/** On to the next control. What is still to be read that way comes before the other end. */
export function walkOrReadOn(scope: Element, direction: PadDirection): void {
  if (isAtEnd(scope, direction) && readOn(scope, direction)) return;
  walkFocus(scope, stepOf(direction));
}

/** No control lies further that way. */
function isAtEnd(scope: Element, direction: PadDirection): boolean {
  if (direction !== "up" && direction !== "down") return false;
  const controls = padFocusable(scope);
  return controls.length === 0 || document.activeElement === controls.at(direction === "up" ? 0 : -1);
}

/** Scrolls what is longer than its place. False: there is no more that way. */
export function readOn(within: Element, direction: PadDirection): boolean {
  for (const part of [within, ...within.querySelectorAll("*")]) {
    const hidden = part.scrollHeight - part.clientHeight;
    const { overflowY, lineHeight } = getComputedStyle(part);
    if (hidden <= 1 || overflowY === "visible") continue;
    const before = part.scrollTop;
    // No line is cut in two.
    const line = Number.parseFloat(lineHeight) || 1;
    const lines = Math.max(1, Math.floor((part.clientHeight * SCROLL_STEP) / line));
    part.scrollTop += stepOf(direction) * lines * line;
    if (part.scrollTop !== before) return true;
  }
  return false;
}
