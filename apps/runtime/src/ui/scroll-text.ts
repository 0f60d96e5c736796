import type { PadDirection } from "../input/gamepad-input";
import { moveFocus, padFocusable, stepOf } from "./focus-walk";

/** The fraction of the visible part that one step scrolls. */
const SCROLL_STEP = 0.4;

/**
 * Moves the focus to the next control. At the last control, it first scrolls to the end of the text before it wraps
 * around.
 */
export function moveFocusOrScroll(scope: Element, direction: PadDirection): void {
  if (isAtEnd(scope, direction) && scrollText(scope, direction)) return;
  moveFocus(scope, stepOf(direction));
}

/** Whether there is no further control in this direction. */
function isAtEnd(scope: Element, direction: PadDirection): boolean {
  if (direction !== "up" && direction !== "down") return false;
  const controls = padFocusable(scope);
  return controls.length === 0 || document.activeElement === controls.at(direction === "up" ? 0 : -1);
}

/** Scrolls the first part that doesn't fit and isn't at its end. Returns false if there is none. */
export function scrollText(within: Element, direction: PadDirection): boolean {
  for (const part of [within, ...within.querySelectorAll("*")]) {
    const hidden = part.scrollHeight - part.clientHeight;
    const { overflowY, lineHeight } = getComputedStyle(part);
    if (hidden <= 1 || overflowY === "visible") continue;
    const before = part.scrollTop;
    // Scroll by whole lines, so that none is cut off.
    const line = Number.parseFloat(lineHeight) || 1;
    const lines = Math.max(1, Math.floor((part.clientHeight * SCROLL_STEP) / line));
    part.scrollTop += stepOf(direction) * lines * line;
    if (part.scrollTop !== before) return true;
  }
  return false;
}
