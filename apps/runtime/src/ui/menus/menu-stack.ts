import { t } from "../../core/runtime-text";
import type { GamepadFrame, PadDirection } from "../../input/gamepad-input";
import { DialogKeys } from "../dialog-keys";
import { element } from "../element";
import { padFocusable } from "../focus-walk";
import { confirms, GamepadNavigation } from "../gamepad-navigation";
import { giveFocus } from "../give-focus";
import { MENU_OPEN_ATTRIBUTE } from "../overlays/overlay-layer";
import { PressDebouncer } from "../overlays/press-debouncer";
import { moveFocusOrScroll } from "../scroll-text";
import { NEEDS_CARE } from "./menu-widgets";
import { PRESSED_AWAY } from "./screen-content";
import "./menu-stack.css";
import "./screens.css";

export interface MenuScreen {
  id: string;
  title: string;
  element: HTMLElement;
  /** If false, the game continues behind the screen. */
  blocking?: boolean;
  onOpen?: () => void;
  onClose?: () => void;
  /** Called when the screen above has closed. */
  onResume?: () => void;
  /** Returns true if the screen has handled the cancel itself. */
  onCancel?: () => boolean;
  /** Returns true if the screen has handled the direction itself. */
  onCursor?: (direction: PadDirection) => boolean;
  /** If undefined, the first control gets the focus. */
  initialFocus?: () => HTMLElement | null | undefined;
}

interface OpenMenu {
  screen: MenuScreen;
  panel: HTMLElement;
  focusedBefore: Element | null;
}

const BEHIND_CLASS = "runtime-menu--behind";

/** The open in-game menus. Only the top one receives input. */
export class MenuStack {
  readonly #root: HTMLElement;
  readonly #focusDialogs: () => boolean;
  readonly #layer = element("div", "runtime-menu-layer");
  readonly #open: OpenMenu[] = [];
  readonly #keys: DialogKeys;
  readonly #navigation = new GamepadNavigation();
  #debouncer: PressDebouncer | undefined;

  /** `focusDialogs` focuses a dialog that has opened under the menus. It returns false if there is none. */
  constructor(root: HTMLElement, focusDialogs: () => boolean = () => false) {
    this.#root = root;
    this.#focusDialogs = focusDialogs;
    this.#layer.hidden = true;
    root.append(this.#layer);
    const awaitPause = () => {
      this.#debouncer = new PressDebouncer();
    };
    // Ignores presses for a moment after a control has disappeared, because a player who presses it repeatedly stops
    // a press or two late.
    this.#layer.addEventListener(PRESSED_AWAY, awaitPause);
    this.#layer.addEventListener("focusin", ({ target }) => {
      if (target instanceof Element && target.matches(NEEDS_CARE)) awaitPause();
    });
    this.#keys = new DialogKeys(root, () => {
      const menu = this.#open.at(-1);
      if (!menu) return undefined;
      const shouldIgnorePress = () => this.#debouncer?.shouldIgnorePress() ?? false;
      return { element: menu.panel, ...this.#actions, shouldIgnorePress, keepsOtherKeys: true };
    });
  }

  get isBlocking(): boolean {
    return this.#open.some(({ screen }) => screen.blocking !== false);
  }

  get depth(): number {
    return this.#open.length;
  }

  get top(): MenuScreen | undefined {
    return this.#open.at(-1)?.screen;
  }

  isOpen(id: string): boolean {
    return this.#open.some(({ screen }) => screen.id === id);
  }

  push(screen: MenuScreen): void {
    const focusedBefore = document.activeElement;
    const panel = this.#createPanel(screen);
    for (const menu of this.#open) setBehind(menu.panel, true);
    this.#layer.hidden = false;
    this.#layer.append(panel);
    this.#open.push({ screen, panel, focusedBefore });
    this.#showDepth();
    screen.onOpen?.();
    focusFirst(screen, panel);
  }

  pop(): boolean {
    const closed = this.#open.pop();
    if (!closed) return false;
    closed.panel.remove();
    this.#showDepth();
    // The control that needed a pause is gone, so the next press counts.
    this.#debouncer = undefined;
    closed.screen.onClose?.();
    const top = this.#open.at(-1);
    if (top) {
      setBehind(top.panel, false);
      top.screen.onResume?.();
      focusFirst(top.screen, top.panel);
    } else {
      this.#layer.hidden = true;
      if (!this.#focusDialogs() && closed.focusedBefore instanceof HTMLElement)
        giveFocus(closed.focusedBefore);
    }
    return true;
  }

  closeAll(): void {
    while (this.pop());
  }

  destroy(): void {
    this.closeAll();
    this.#keys.destroy();
    this.#layer.remove();
  }

  moveCursor(direction: PadDirection): void {
    const menu = this.#open.at(-1);
    if (menu && !menu.screen.onCursor?.(direction)) moveFocusOrScroll(menu.panel, direction);
    // Once the player has moved the focus, the next press is on purpose.
    this.#debouncer = undefined;
  }

  cancel(): void {
    if (!this.top?.onCancel?.()) this.pop();
  }

  handleGamepad(frame: GamepadFrame): void {
    const menu = this.#open.at(-1);
    if (confirms(frame) && this.#debouncer?.shouldIgnorePress()) return;
    if (menu) this.#navigation.handle(frame, menu.panel, this.#actions);
  }

  readonly #actions = {
    cancel: () => this.cancel(),
    cursor: (direction: PadDirection) => this.moveCursor(direction),
  };

  #createPanel({ id, title, element: content }: MenuScreen): HTMLElement {
    const close = element("button", "runtime-menu__close runtime-plain", "×");
    close.type = "button";
    // Only for the mouse: keyboards and gamepads have their own way to close the menu.
    close.tabIndex = -1;
    close.setAttribute("aria-label", t("title.panel.back", "Back"));
    close.onclick = () => this.pop();
    const panel = element("section", "runtime-menu", [
      element("h2", "runtime-menu__title", title),
      content,
      close,
    ]);
    panel.dataset.menuScreen = id;
    panel.tabIndex = -1;
    panel.setAttribute("role", "dialog");
    panel.setAttribute("aria-modal", "true");
    panel.setAttribute("aria-label", title);
    return panel;
  }

  #showDepth(): void {
    if (this.depth > 0) this.#root.setAttribute(MENU_OPEN_ATTRIBUTE, String(this.depth));
    else this.#root.removeAttribute(MENU_OPEN_ATTRIBUTE);
  }
}

function setBehind(panel: HTMLElement, behind: boolean): void {
  panel.classList.toggle(BEHIND_CLASS, behind);
  panel.inert = behind;
  if (behind) panel.setAttribute("aria-hidden", "true");
  else panel.removeAttribute("aria-hidden");
}

/**
 * Focuses the screen's first control. A screen without controls gets the focus itself, so that screen readers read it
 * and the menu below receives no keys.
 */
function focusFirst({ initialFocus }: MenuScreen, panel: HTMLElement): void {
  giveFocus(initialFocus?.() ?? padFocusable(panel)[0] ?? panel);
}
