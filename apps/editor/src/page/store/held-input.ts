let presses = 0;
let held: string | undefined;

/**
 * Groups all edits that a held key repeats into one undo step, and those of a slider or a number's arrows while the
 * mouse button is held. Otherwise, one drag of a slider would fill the undo history, and nothing before it could be
 * undone.
 */
export function followHeldInput(): void {
  const hold = () => {
    presses += 1;
    held = `held input ${presses}`;
  };
  const release = () => {
    held = undefined;
  };
  const pressKey = ({ repeat }: KeyboardEvent) => {
    if (!repeat) release();
    else if (!held) hold();
  };
  const pressPointer = ({ target }: PointerEvent) =>
    target instanceof HTMLInputElement ? hold() : release();
  window.addEventListener("keydown", pressKey, true);
  window.addEventListener("pointerdown", pressPointer, true);
  for (const type of ["keyup", "pointerup"]) window.addEventListener(type, release, true);
  // The release is lost if another window gets the focus meanwhile.
  window.addEventListener("blur", release);
}

/** The group key for edits by the held key or mouse button, or undefined. */
export const heldInput = () => held;
