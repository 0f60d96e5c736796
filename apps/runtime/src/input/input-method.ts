/** The key code that browsers send while an input method handles the key. */
const TAKEN = 229;

/**
 * Whether an input method (IME), as for Japanese or Chinese, handles this key: Enter accepts the composed word,
 * Escape discards it. Safari ends the composition before it sends the key event, so `isComposing` isn't enough.
 */
export function isForInputMethod({ isComposing, keyCode }: KeyboardEvent): boolean {
  return isComposing || keyCode === TAKEN;
}
