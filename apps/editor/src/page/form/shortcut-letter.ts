/** The key properties that React's events share with native ones. */
export type PressedKey = Pick<KeyboardEvent, "key" | "code" | "altKey" | "getModifierState">;

const OTHER_SCRIPT = /^(?!\p{Script=Latin})[\p{L}\p{M}]/u;

/**
 * The letter of a keyboard shortcut, as a capital. Keys of a Russian, Greek or Hebrew keyboard type no Latin letter,
 * so they count as the letter in the same position. Returns undefined with Alt or AltGr, because these keys type
 * symbols.
 */
export function shortcutLetter(event: PressedKey): string | undefined {
  const { key, code } = event;
  if (event.altKey || event.getModifierState("AltGraph")) return undefined;
  if (OTHER_SCRIPT.test(key)) return /^Key([A-Z])$/.exec(code)?.[1];
  return key.length === 1 ? key.toUpperCase() : undefined;
}
