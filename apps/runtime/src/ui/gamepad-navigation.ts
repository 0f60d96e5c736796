import type { GamepadFrame, PadDirection } from "../input/gamepad-input";
import { adjustPadControl, moveFocus, padFocusable, stepOf } from "./focus-walk";
import { giveFocus } from "./give-focus";

export interface PadActions {
  /** Replaces a click on the focused control. */
  confirm?: (() => void) | undefined;
  /** Called for the confirm button in a text field, like Enter on a keyboard. */
  submit?: (() => void) | undefined;
  cancel?: (() => void) | undefined;
  /** Replaces moving the focus between the controls. */
  cursor?: ((direction: PadDirection) => void) | undefined;
}

const CONFIRM = 0;
const CANCEL = [1, 9];
const FIRST_REPEAT_MS = 340;
const REPEAT_MS = 160;
/** While the player holds a direction, the step of a number grows tenfold after this many repeats. */
const REPEATS_PER_DIGIT = 10;
const MOST_DIGITS = 9;

export function confirms({ pressed }: GamepadFrame): boolean {
  return pressed.has(CONFIRM);
}

/** Operates the controls of one element with a gamepad. */
export class GamepadNavigation {
  #scope: Element | undefined;
  #held: PadDirection | undefined;
  #repeatAt = 0;
  #repeats = 0;

  /** Call this when the same element has new content. */
  reset(): void {
    this.#scope = undefined;
  }

  handle(frame: GamepadFrame, scope: Element, actions: PadActions): void {
    const now = performance.now();
    const { id, pressed, direction } = frame;
    if (id === undefined) return;
    if (scope !== this.#scope) {
      this.#scope = scope;
      // Ignore a direction that was already held when the screen opened, for example from walking up to a character.
      this.#held = direction;
      this.#repeatAt = Number.POSITIVE_INFINITY;
    }
    if (CANCEL.some((button) => pressed.has(button))) {
      actions.cancel?.();
      return;
    }
    const focused = focusWithin(scope);
    if (confirms(frame)) {
      if (actions.confirm) actions.confirm();
      else if (actions.submit && focused instanceof HTMLInputElement) actions.submit();
      else focused?.click();
      return;
    }
    const repeats = direction === this.#held;
    if (direction && repeats && now < this.#repeatAt) return;
    this.#held = direction;
    if (!direction) return;
    this.#repeatAt = now + (repeats ? REPEAT_MS : FIRST_REPEAT_MS);
    this.#repeats = repeats ? this.#repeats + 1 : 0;
    const digit = Math.min(MOST_DIGITS - 1, Math.floor(this.#repeats / REPEATS_PER_DIGIT));
    if (focused && adjustPadControl(focused, direction, 10 ** digit)) return;
    if (actions.cursor) actions.cursor(direction);
    else moveFocus(scope, stepOf(direction));
  }
}

/** Returns the focused control. If a click has moved the focus elsewhere, the first control gets it. */
function focusWithin(scope: Element): HTMLElement | undefined {
  const controls = padFocusable(scope);
  const focused = controls.find((control) => control === document.activeElement);
  if (focused) return focused;
  if (controls[0]) giveFocus(controls[0]);
  return controls[0];
}
