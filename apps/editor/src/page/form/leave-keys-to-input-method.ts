/**
 * While an input method composes a word, as for Japanese or Chinese, Enter takes the word and Escape drops it. They
 * must not close the dialog or apply the form around the field as well.
 */
export function leaveKeysToInputMethod(): void {
  window.addEventListener(
    "keydown",
    (event) => event.isComposing && !isShortcut(event) && event.stopPropagation(),
    true,
  );
}

/** Ctrl with a letter is meant for the editor: what an input method takes for itself arrives as the key "Process". */
const isShortcut = ({ ctrlKey, metaKey, key }: KeyboardEvent) => (ctrlKey || metaKey) && key.length === 1;
