import type { KeyboardEvent } from "react";

/**
 * Clicks a button on Enter and prevents the default action, which would type a line break into the form that the
 * button opens.
 */
export function pressByEnter(event: KeyboardEvent): void {
  const { target, key, ctrlKey, metaKey } = event;
  if (
    key !== "Enter" ||
    ctrlKey ||
    metaKey ||
    event.defaultPrevented ||
    !(target instanceof HTMLButtonElement)
  ) {
    return;
  }
  event.preventDefault();
  target.click();
}
