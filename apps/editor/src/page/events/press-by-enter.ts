import type { KeyboardEvent } from "react";

/** Presses a button that opens a form, and keeps the line break of the same key from being typed into it. */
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
