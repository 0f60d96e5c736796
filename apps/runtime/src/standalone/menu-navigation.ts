import { GamepadInput, type PadDirection } from "../input/gamepad-input";

interface MenuActions {
  cancel: () => void;
}

const ITEMS = "button:not(:disabled), input:not(:disabled)";
const KEY_DIRECTIONS: Readonly<Record<string, PadDirection>> = {
  ArrowUp: "up",
  ArrowDown: "down",
  ArrowLeft: "left",
  ArrowRight: "right",
  KeyW: "up",
  KeyS: "down",
  KeyA: "left",
  KeyD: "right",
};
const CONFIRM_BUTTONS = [0, 9];
const CANCEL_BUTTON = 1;

/** Moves through the items of the menu on top with the keys and the gamepad of play. */
export class MenuNavigation {
  readonly #menu: () => HTMLElement;
  readonly #actions: MenuActions;
  readonly #pad = new GamepadInput();
  #heldDirection: PadDirection | undefined;
  #frame = 0;

  constructor(menu: () => HTMLElement, actions: MenuActions) {
    this.#menu = menu;
    this.#actions = actions;
    window.addEventListener("keydown", this.#onKeyDown);
    this.#frame = requestAnimationFrame(this.#pollPad);
  }

  destroy(): void {
    window.removeEventListener("keydown", this.#onKeyDown);
    cancelAnimationFrame(this.#frame);
  }

  readonly #onKeyDown = (event: KeyboardEvent): void => {
    if (event.ctrlKey || event.metaKey || event.altKey) return;
    const direction = KEY_DIRECTIONS[event.code];
    if (direction) this.#move(direction);
    else if (event.code === "Escape") this.#actions.cancel();
    else return;
    event.preventDefault();
  };

  readonly #pollPad = (): void => {
    this.#frame = requestAnimationFrame(this.#pollPad);
    const { direction, pressed } = this.#pad.poll();
    if (direction && direction !== this.#heldDirection) this.#move(direction);
    this.#heldDirection = direction;
    if (pressed.has(CANCEL_BUTTON)) this.#actions.cancel();
    else if (CONFIRM_BUTTONS.some((button) => pressed.has(button))) this.#focused()?.click();
  };

  #focused(): HTMLElement | undefined {
    const { activeElement } = document;
    return activeElement instanceof HTMLElement && this.#menu().contains(activeElement)
      ? activeElement
      : undefined;
  }

  #move(direction: PadDirection): void {
    const focused = this.#focused();
    if (direction === "left" || direction === "right") {
      if (focused instanceof HTMLInputElement) turn(focused, direction);
      return;
    }
    const items = [...this.#menu().querySelectorAll<HTMLElement>(ITEMS)];
    const current = focused ? items.indexOf(focused) : -1;
    const step = direction === "down" ? 1 : -1;
    const next = current < 0 ? 0 : (current + step + items.length) % items.length;
    items[next]?.focus();
  }
}

function turn(slider: HTMLInputElement, direction: "left" | "right"): void {
  if (direction === "left") slider.stepDown();
  else slider.stepUp();
  slider.dispatchEvent(new Event("input"));
}
