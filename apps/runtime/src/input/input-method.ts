/** Sent in place of a key's own code while an input method has the key. */
const TAKEN = 229;

/**
 * Whether an input method, as for Japanese or Chinese, has this key: Enter takes the word that it composes, Escape drops
 * it. Safari ends the composition before it tells of the key.
 */
export function isForInputMethod({ isComposing, keyCode }: KeyboardEvent): boolean {
  return isComposing || keyCode === TAKEN;
}
