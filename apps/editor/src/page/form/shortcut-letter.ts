/** What React's events and the browser's own tell of a key. */
export type PressedKey = Pick<KeyboardEvent, "key" | "code" | "altKey" | "getModifierState">;

const OTHER_SCRIPT = /^(?!\p{Script=Latin})[\p{L}\p{M}]/u;

/**
 * The letter that a key means in a shortcut, as a capital: the one that it writes. Keys of a Russian, Greek or Hebrew
 * keyboard write no Latin letter and mean the one in their place. With Alt or AltGr a key writes signs, and means none.
 */
export function shortcutLetter(event: PressedKey): string | undefined {
  const { key, code } = event;
  if (event.altKey || event.getModifierState("AltGraph")) return undefined;
  if (OTHER_SCRIPT.test(key)) return /^Key([A-Z])$/.exec(code)?.[1];
  return key.length === 1 ? key.toUpperCase() : undefined;
}
