import { CONFIRM_KEYS, MENU_KEYS } from "../input/game-keys";
import { GamepadInput, type PadDirection, readGamepads } from "../input/gamepad-input";
import { KEY_DIRECTIONS } from "../input/key-directions";
import { physicalKey } from "../input/key-letters";
import { adjustPadControl, moveFocus, stepOf } from "../ui/focus-walk";

interface MenuActions {
  cancel: () => void;
}

const CONFIRM_BUTTONS = [0, 9];
const CANCEL_BUTTON = 1;
/** Browsers click the focused button for these keys. While Enter is held, they repeat the click. */
const PRESSING_KEYS = new Set(["Enter", "NumpadEnter", "Space"]);

/** Moves through the items of the top menu with the game's keys and the gamepad. */
export class MenuNavigation {
  readonly #menu: () => HTMLElement;
  readonly #actions: MenuActions;
  readonly #pad = new GamepadInput();
  /** A direction that is already held when the menu opens doesn't move the focus. */
  #heldDirection = this.#pad.poll().direction;
  #frame = 0;

  constructor(menu: () => HTMLElement, actions: MenuActions) {
    this.#menu = menu;
    this.#actions = actions;
    window.addEventListener("keydown", this.#onKeyDown);
    // Polling starts with the first gamepad: without one it would only keep the page busy.
    window.addEventListener("gamepadconnected", this.#pollPad);
    this.#frame = requestAnimationFrame(this.#pollPad);
  }

  destroy(): void {
    window.removeEventListener("keydown", this.#onKeyDown);
    window.removeEventListener("gamepadconnected", this.#pollPad);
    cancelAnimationFrame(this.#frame);
  }

  readonly #onKeyDown = (event: KeyboardEvent): void => {
    if (event.ctrlKey || event.metaKey || event.altKey) return;
    const key = physicalKey(event);
    if (event.target instanceof HTMLAnchorElement && PRESSING_KEYS.has(key)) return;
    const direction = KEY_DIRECTIONS[key];
    if (direction) this.#move(direction);
    else if (MENU_KEYS.has(key)) this.#actions.cancel();
    else if (CONFIRM_KEYS.has(key) && !(PRESSING_KEYS.has(key) && this.#focused())) {
      if (!event.repeat) this.#press();
    } else if (!event.repeat || !PRESSING_KEYS.has(key)) return;
    event.preventDefault();
  };

  /**
   * Clicks the focused item. If a mouse click has moved the focus out of the menu, only brings the focus back,
   * because the player can't see which item would be clicked.
   */
  #press(): void {
    const focused = this.#focused();
    if (focused) focused.click();
    else moveFocus(this.#menu(), 1);
  }

  readonly #pollPad = (): void => {
    cancelAnimationFrame(this.#frame);
    if (!readGamepads().some(Boolean)) return;
    this.#frame = requestAnimationFrame(this.#pollPad);
    const { direction, pressed } = this.#pad.poll();
    if (direction && direction !== this.#heldDirection) this.#move(direction);
    this.#heldDirection = direction;
    if (pressed.has(CANCEL_BUTTON)) this.#actions.cancel();
    else if (CONFIRM_BUTTONS.some((button) => pressed.has(button))) this.#press();
  };

  #focused(): HTMLElement | undefined {
    const { activeElement } = document;
    return activeElement instanceof HTMLElement && this.#menu().contains(activeElement)
      ? activeElement
      : undefined;
  }

  #move(direction: PadDirection): void {
    const focused = this.#focused();
    if (direction === "up" || direction === "down") moveFocus(this.#menu(), stepOf(direction));
    else if (focused) adjustPadControl(focused, direction);
  }
}
