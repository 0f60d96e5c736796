let presses = 0;
let held: string | undefined;

/**
 * Groups all edits that a held key repeats into one undo step. Otherwise, a Backspace held for a few seconds would
 * fill the undo history, and part of the deleted text could never be restored.
 */
export function followHeldKey(): void {
  const release = () => {
    held = undefined;
  };
  const press = ({ repeat }: KeyboardEvent) => {
    if (!repeat) return release();
    presses += held ? 0 : 1;
    held = `held key ${presses}`;
  };
  window.addEventListener("keydown", press, true);
  // The release is lost if another window gets the focus meanwhile.
  for (const type of ["keyup", "pointerdown", "blur"]) window.addEventListener(type, release, true);
}

/** The group key for edits by the held key, or undefined. */
export const heldKey = () => held;
