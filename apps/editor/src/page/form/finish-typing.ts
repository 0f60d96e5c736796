/**
 * Removes the focus from the current field: some fields only apply their text on blur, and none should receive
 * further typing.
 */
export function finishTyping(): void {
  (document.activeElement as HTMLElement | null)?.blur();
}
