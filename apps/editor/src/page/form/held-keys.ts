import { holdsCommand } from "./command-key";
import { isTextField } from "./is-text-field";
import { shortcutLetter } from "./shortcut-letter";
import { swallow } from "./stray-clicks";

/** Keys that press, close or delete. They often move the focus to another element. */
const KEYS: readonly string[] = ["Enter", " ", "Escape", "Delete", "Backspace"];

/**
 * Ignores key repeat after the focus has moved. Otherwise, a held key would act on the newly focused element: holding
 * Enter to create a map would reopen the dialog and create another map.
 */
export function ignoreStrayKeyRepeat(): void {
  let pressedIn: EventTarget | null = null;

  const isMeantForTarget = (event: KeyboardEvent) => {
    const { key, type, repeat } = event;
    const target = event.target as Element;
    if (target.closest?.("[data-own-input]")) return true;
    // The target is stored for every key. With an input method, the space bar fires `keydown` as "Process", but still
    // types a space.
    if (type === "keydown" && !repeat) pressedIn = target;
    if (!KEYS.includes(key)) return !isHeldShortcut(event);
    // A held key presses a button once, and triggers a shortcut of the whole page once.
    const isOver = repeat && (target === document.body || target instanceof HTMLButtonElement);
    return target === pressedIn && !isOver;
  };
  // `keypress` is blocked as well, because it makes the browser press the button.
  for (const type of ["keydown", "keypress"] as const) {
    window.addEventListener(type, (event) => isMeantForTarget(event) || swallow(event), { capture: true });
  }
  pressButtonsOnRelease();
}

/**
 * Makes Enter press a button on release, as the space bar does. Otherwise a held Enter would also confirm the browser
 * dialog that the button opens, and delete a map without asking.
 */
function pressButtonsOnRelease(): void {
  let pressed: HTMLButtonElement | undefined;
  const release = (target: EventTarget | null) => {
    const button = pressed;
    pressed = undefined;
    if (button === target) button?.click();
  };

  // Another key also counts as the release, because fast typists press the next key before they release Enter.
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
 * Whether this is a repeated shortcut that should be ignored. A held Ctrl+X would cut one command after another, and
 * the clipboard would only have the last one. Undo and redo may repeat, and so may shortcuts without a letter, such
 * as Ctrl and +, which enlarges the text.
 */
function isHeldShortcut(event: KeyboardEvent): boolean {
  if (!event.repeat || !holdsCommand(event) || isTextField(event.target)) return false;
  const letter = shortcutLetter(event);
  return letter !== undefined && /\p{L}/u.test(letter) && letter !== "Z" && letter !== "Y";
}
