let presses = 0;
let held: string | undefined;

/**
 * Groups all edits that a held key repeats into one undo step, and those of a slider or a number's arrows while the
 * mouse button is held. Otherwise, one drag of a slider would fill the undo history, and nothing before it could be
 * undone.
 */
export function followHeldInput(): void {
  let pressed: EventTarget | null = null;
  const hold = () => {
    presses += held ? 0 : 1;
    held = `held input ${presses}`;
  };
  const release = () => {
    held = undefined;
  };
  const followPointer = ({ type, target }: Event) => {
    release();
    pressed = type === "pointerdown" ? target : null;
  };
  window.addEventListener("keydown", ({ repeat }) => (repeat ? hold() : release()), true);
  window.addEventListener("keyup", release, true);
  for (const type of ["pointerdown", "pointerup", "pointercancel"]) {
    window.addEventListener(type, followPointer, true);
  }
  // Not from `pointerdown` on: the press may also apply what was typed in another field, which is a step of its own.
  window.addEventListener("input", ({ target }) => target === pressed && hold(), true);
  // The release is lost if another window gets the focus meanwhile.
  window.addEventListener("blur", followPointer);
}

/** The group key for edits by the held key or mouse button, or undefined. */
export const heldInput = () => held;
