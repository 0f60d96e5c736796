/** They press, close or delete, and often give the focus to something else by that. */
const KEYS: readonly string[] = ["Enter", " ", "Escape", "Delete", "Backspace"];

/**
 * A key is meant for what has the focus when it goes down. Held for a moment, it would go on in whatever gets the focus
 * then: Enter that creates a map would open the dialog anew and create another one.
 */
export function keepHeldKeysInPlace(): void {
  let pressedIn: EventTarget | null = null;

  const leaveOthersAlone = (event: KeyboardEvent) => {
    const target = event.target as Element;
    if (!KEYS.includes(event.key) || target.closest?.("[data-own-input]")) return;
    if (event.type === "keydown" && !event.repeat) pressedIn = target;
    // A held key presses a button once.
    const pressesAgain = event.repeat && target instanceof HTMLButtonElement;
    if (target === pressedIn && !pressesAgain) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  window.addEventListener("keydown", leaveOthersAlone, { capture: true });
  // The rest of the same press: a button is pressed only by this.
  window.addEventListener("keypress", leaveOthersAlone, { capture: true });
}
