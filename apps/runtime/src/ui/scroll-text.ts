import type { PadDirection } from "../input/gamepad-input";
import { canScroll, moveFocus, padFocusable, stepOf, tooSmallList } from "./focus-walk";

/** The fraction of the visible part that one step scrolls. */
const SCROLL_STEP = 0.4;
/** If less than this fraction of a line is hidden, it is only the space around the text: a press would do nothing. */
const SPACE_AROUND_TEXT = 0.25;

/**
 * Moves the focus to the next control. Before that, it scrolls to the end of a control that is larger than its list,
 * and at the last control to the end of the text.
 */
export function moveFocusOrScroll(scope: Element, direction: PadDirection): void {
  if (scrollControl(scope, direction)) return;
  if (isAtEnd(scope, direction) && scrollText(scope, direction)) return;
  moveFocus(scope, stepOf(direction));
}

/** Scrolls to the hidden part of the focused control. Returns false if there is none in this direction. */
function scrollControl(scope: Element, direction: PadDirection): boolean {
  const control = padFocusable(scope).find((each) => each === document.activeElement);
  const list = control && isVertical(direction) && tooSmallList(scope, control);
  if (!list) return false;
  const whole = control.getBoundingClientRect();
  const visible = list.getBoundingClientRect();
  const hidden = direction === "up" ? visible.top - whole.top : whole.bottom - visible.bottom;
  return hidden > lineHeightOf(list) * SPACE_AROUND_TEXT && scrollByLines(list, direction);
}

const isVertical = (direction: PadDirection) => direction === "up" || direction === "down";

/** Whether there is no further control in this direction. */
function isAtEnd(scope: Element, direction: PadDirection): boolean {
  if (!isVertical(direction)) return false;
  const controls = padFocusable(scope);
  return controls.length === 0 || document.activeElement === controls.at(direction === "up" ? 0 : -1);
}

/** Scrolls the first part that doesn't fit and isn't at its end. Returns false if there is none. */
export function scrollText(within: Element, direction: PadDirection): boolean {
  return [within, ...within.querySelectorAll("*")].some(
    (part) => canScroll(part) && scrollByLines(part, direction),
  );
}

/** Scrolls by whole lines, so that none is cut off. Returns false at the end. */
function scrollByLines(part: Element, direction: PadDirection): boolean {
  const { scrollTop, scrollHeight, clientHeight } = part;
  const step = stepOf(direction);
  const line = lineHeightOf(part);
  const hidden = step < 0 ? scrollTop : scrollHeight - clientHeight - scrollTop;
  if (hidden <= line * SPACE_AROUND_TEXT) return false;
  const lines = Math.max(1, Math.floor((clientHeight * SCROLL_STEP) / line));
  part.scrollTop += step * lines * line;
  return part.scrollTop !== scrollTop;
}

function lineHeightOf(part: Element): number {
  return Number.parseFloat(getComputedStyle(part).lineHeight) || 1;
}
