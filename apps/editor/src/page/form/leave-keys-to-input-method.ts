/**
 * While an input method composes a word, as for Japanese or Chinese, Enter takes the word and Escape drops it. They
 * must not close the dialog or apply the form around the field as well.
 */
export function leaveKeysToInputMethod(): void {
  window.addEventListener("keydown", (event) => event.isComposing && event.stopPropagation(), true);
}
