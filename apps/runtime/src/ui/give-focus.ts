import { CONTROLS } from "../input/game-keys";

/** Has the focus once the player is back. */
let awaited: HTMLElement | undefined;

/** In a frame, somebody may be writing on the page around it. */
export function isKeyboardOutside(): boolean {
  return window.parent !== window && !document.hasFocus();
}

/**
 * For whatever appears by itself. From a page around the game it takes neither the keyboard nor the view, which browsers
 * scroll to the focus: it waits until the player comes in.
 */
export function giveFocus(control: HTMLElement, options?: FocusOptions): void {
  awaited = undefined;
  if (!isKeyboardOutside()) {
    control.focus(options);
    return;
  }
  awaited = control;
  window.addEventListener("focus", focusAwaited, { once: true });
}

function focusAwaited(): void {
  // The click that brings him in chooses something only after this event.
  setTimeout(() => {
    if (!document.activeElement?.matches(CONTROLS)) awaited?.focus({ preventScroll: true });
    awaited = undefined;
  });
}
