import { CONTROLS } from "../input/game-keys";

/** The control that gets the focus when the player returns to the game. */
let awaited: HTMLElement | undefined;

/** Whether the game is in a frame and the player may be typing on the page around it. */
export function isKeyboardOutside(): boolean {
  return window.parent !== window && !document.hasFocus();
}

/**
 * Focuses something that has opened by itself. If the player is using the page around the game, the focus waits until
 * the player returns. Otherwise the game would take the keyboard from that page, and the browser would scroll to the
 * game.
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
  // Wait for the click that returns to the game, because it may choose a control itself.
  setTimeout(() => {
    if (!document.activeElement?.matches(CONTROLS)) awaited?.focus({ preventScroll: true });
    awaited = undefined;
  });
}
