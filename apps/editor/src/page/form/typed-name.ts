import type { PressedKey } from "./shortcut-letter";
import { foldForSearch } from "./text-search";

/** The longest pause between two letters of one name. */
const PAUSE_MS = 800;

type TypedKey = Pick<PressedKey, "key" | "altKey"> & {
  ctrlKey: boolean;
  metaKey: boolean;
  timeStamp: number;
};

/** Type-ahead for lists: finds the entry whose name starts with the typed letters. */
export class TypedName {
  #typed = "";
  #lastAt = Number.NEGATIVE_INFINITY;

  /** Typing the same letter again moves to the next name that starts with it. */
  find(event: TypedKey, entries: readonly { name: string }[], chosen: number): number | undefined {
    const { key, timeStamp } = event;
    if (event.ctrlKey || event.metaKey || event.altKey || key.length !== 1) return undefined;
    const letter = foldForSearch(key);
    const goesOn = timeStamp - this.#lastAt < PAUSE_MS && this.#typed !== letter;
    this.#typed = goesOn ? this.#typed + letter : letter;
    this.#lastAt = timeStamp;
    const from = Math.max(0, goesOn ? chosen : chosen + 1);
    const inOrder = [...entries.keys()].map((step) => (from + step) % entries.length);
    return inOrder.find((place) => foldForSearch(entries[place]!.name).startsWith(this.#typed));
  }
}
