import { holdsCommand } from "./command-key";
import { isTextField } from "./is-text-field";
import { shortcutLetter } from "./shortcut-letter";
import { swallow } from "./stray-clicks";

/** They press, close or delete, and often give the focus to something else by that. */
const KEYS: readonly string[] = ["Enter", " ", "Escape", "Delete", "Backspace"];

/**
 * A key is meant for what has the focus when it goes down. Held for a moment, it would go on in whatever gets the focus
 * then: Enter that creates a map would open the dialog anew and create another one.
 */
export function keepHeldKeysInPlace(): void {
  let pressedIn: EventTarget | null = null;

  const isMeantForTarget = (event: KeyboardEvent) => {
    const { key, type, repeat } = event;
    const target = event.target as Element;
    if (target.closest?.("[data-own-input]")) return true;
    // Any key: one that an input method has looked at first goes down as "Process", and writes a blank all the same.
    if (type === "keydown" && !repeat) pressedIn = target;
    if (!KEYS.includes(key)) return !isHeldShortcut(event);
    // Held keys press a button, and mean something to the page as a whole, once.
    const isOver = repeat && (target === document.body || target instanceof HTMLButtonElement);
    return target === pressedIn && !isOver;
  };
  // The second one is the rest of the same press: only that makes the browser press a button.
  for (const type of ["keydown", "keypress"] as const) {
    window.addEventListener(type, (event) => isMeantForTarget(event) || swallow(event), { capture: true });
  }
  pressButtonsOnRelease();
}

/**
 * Enter presses a button when it is let go, as the space bar does. Held, it would else answer the browser's own question
 * that the button brings up, and delete a map unasked.
 */
function pressButtonsOnRelease(): void {
  let pressed: HTMLButtonElement | undefined;
  const release = (target: EventTarget | null) => {
    const button = pressed;
    pressed = undefined;
    if (button === target) button?.click();
  };

  // Who types fast presses the next key before this one is up.
  window.addEventListener("keydown", ({ repeat, target }) => repeat || release(target), { capture: true });
  window.addEventListener("keydown", (event) => {
    const { target, key, defaultPrevented, ctrlKey, metaKey, altKey } = event;
    const isTaken = defaultPrevented || ctrlKey || metaKey || altKey;
    if (key !== "Enter" || isTaken || !(target instanceof HTMLButtonElement)) return;
    if (target.closest("[data-own-input]")) return;
    event.preventDefault();
    pressed = target;
  });
  window.addEventListener("keyup", ({ key, target }) => key === "Enter" && release(target));
}

/**
 * Ctrl+X held too long would cut the empty place as well, and lose what it has cut. Only undo and redo go on, and what
 * isn't a letter: Ctrl with + and − sets the size of the text.
 */
function isHeldShortcut(event: KeyboardEvent): boolean {
  if (!event.repeat || !holdsCommand(event) || isTextField(event.target)) return false;
  const letter = shortcutLetter(event);
  return letter !== undefined && /\p{L}/u.test(letter) && letter !== "Z" && letter !== "Y";
}
