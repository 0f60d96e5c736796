import type { PadDirection } from "../input/gamepad-input";

const CONTROLS =
  "button:not(:disabled), a[href], input:not(:disabled), select:not(:disabled), textarea:not(:disabled), [tabindex]:not([tabindex='-1'])";
const OUT_OF_REACH = "[hidden], [inert], [aria-hidden=true]";

/** Returns the controls that keyboards and gamepads can reach, in reading order. */
export function padFocusable(scope: Element): HTMLElement[] {
  return [...scope.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) => control.tabIndex >= 0 && !control.closest(OUT_OF_REACH),
  );
}

/**
 * Moves the focus to the next or previous control, wrapping around at the ends. If the focus is elsewhere, the first
 * control gets it.
 */
export function moveFocus(scope: Element, step: 1 | -1): void {
  const controls = padFocusable(scope);
  const current = controls.indexOf(document.activeElement as HTMLElement);
  const next = current < 0 ? 0 : (current + step + controls.length) % controls.length;
  const control = controls[next];
  if (!control) return;
  control.focus();
  // Browsers would show the middle of a control that is larger than its list.
  const list = tooSmallList(scope, control);
  if (list) list.scrollTop += control.getBoundingClientRect().top - list.getBoundingClientRect().top;
}

/** Returns the scrolling part around a control that doesn't fit into it, such as an item with a long description. */
export function tooSmallList(scope: Element, control: HTMLElement): Element | undefined {
  let part = control.parentElement;
  while (part && part !== scope && !canScroll(part)) part = part.parentElement;
  return part && control.offsetHeight > part.clientHeight ? part : undefined;
}

export function canScroll(part: Element): boolean {
  return part.scrollHeight - part.clientHeight > 1 && getComputedStyle(part).overflowY !== "visible";
}

export function stepOf(direction: PadDirection): 1 | -1 {
  return direction === "up" || direction === "left" ? -1 : 1;
}

/**
 * Changes a control's value with left and right, and a number by `numberStep`. Returns true if the control has a
 * value, even at its limit.
 */
export function adjustPadControl(control: Element, direction: PadDirection, numberStep = 1): boolean {
  if (direction !== "left" && direction !== "right") return false;
  const step = stepOf(direction);
  if (control instanceof HTMLInputElement && (control.type === "range" || control.type === "number")) {
    const steps = control.type === "number" ? numberStep : 1;
    if (step > 0) control.stepUp(steps);
    else control.stepDown(steps);
    control.dispatchEvent(new Event("input", { bubbles: true }));
    control.dispatchEvent(new Event("change", { bubbles: true }));
    return true;
  }
  if (!(control instanceof HTMLSelectElement)) return false;
  let index = control.selectedIndex + step;
  while (control.options[index]?.disabled) index += step;
  if (control.options[index]) {
    control.selectedIndex = index;
    control.dispatchEvent(new Event("change", { bubbles: true }));
  }
  return true;
}
