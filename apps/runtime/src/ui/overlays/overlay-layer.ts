import { type GamepadFrame, pressesButton } from "../../input/gamepad-input";
import { DialogKeys, type KeyTarget } from "../dialog-keys";
import { element } from "../element";
import { padFocusable } from "../focus-walk";
import { confirms, GamepadNavigation } from "../gamepad-navigation";
import { giveFocus } from "../give-focus";
import { PressDebouncer } from "./press-debouncer";

/** Something that speaks to the player and takes his keys and his pad until it is gone. */
export interface Overlay extends Pick<KeyTarget, "element" | "confirm" | "submit" | "cancel" | "cursor"> {
  /** What a screen reader says of it, at once and as a whole, however it is shown. */
  spoken?: string;
  /** A press too many would do harm here. */
  needsCare?: boolean;
  /** Nobody asks a second time: it isn't left by a press too many, either. */
  asksOnce?: boolean;
  /** Stops what still runs in it. */
  onClose?: () => void;
}

/** Of the pad: to dodge, strike and shoot. The first of them leaves a dialog. */
const FIGHTING_BUTTONS = [1, 2, 3];

/** On the game's element: how many menus are open. */
export const MENU_OPEN_ATTRIBUTE = "data-menu-open";

/** The overlays that are open. The last in the page is on top, and it alone hears the player. */
export class OverlayLayer {
  readonly #root: HTMLElement;
  readonly #open = new Map<Element, Overlay>();
  readonly #navigation = new GamepadNavigation();
  readonly #keys: DialogKeys;
  /** Always there: screen readers say what changes in it. */
  readonly #spoken = element("p", "runtime-spoken");
  #hasty: PressDebouncer | undefined;
  /** Which of the pad's presses may be hasty. */
  #mayBeHasty = pressesButton;
  #focusedBefore: Element | null = null;

  constructor(root: HTMLElement) {
    this.#root = root;
    // The menus lie over these and hear the keys themselves.
    this.#keys = new DialogKeys(root, () => this.#keyTarget());
    this.#spoken.ariaLive = "polite";
    root.append(this.#spoken);
  }

  open(overlay: Overlay, initialFocus = padFocusable(overlay.element)[0]): void {
    const { element, spoken = "" } = overlay;
    if (this.#open.size === 0) this.#focusedBefore = document.activeElement;
    this.#open.set(element, overlay);
    this.#navigation.beginAnew();
    const { betweenBlowsMs } = this.#keys;
    const mayBeHasty = overlay.needsCare || overlay.asksOnce || betweenBlowsMs !== undefined;
    this.#hasty = mayBeHasty ? new PressDebouncer(performance.now(), betweenBlowsMs) : undefined;
    this.#mayBeHasty = pressesButton;
    if (!element.isConnected) this.#root.append(element);
    if (!this.#menuIsOpen && initialFocus) giveFocus(initialFocus, { preventScroll: true });
    this.speak(spoken);
  }

  /** To whoever has a screen reader. */
  speak(text: string): void {
    this.#spoken.textContent = text;
  }

  /** The control that the player has just pressed is gone: he confirms nothing before he has paused. */
  awaitPause(): void {
    this.#hasty = new PressDebouncer();
    this.#mayBeHasty = confirms;
  }

  /** After something over it has closed. False: nothing is open here. */
  takeFocus(): boolean {
    const top = this.#top();
    const [control] = top ? padFocusable(top.element) : [];
    if (control) giveFocus(control, { preventScroll: true });
    return top !== undefined;
  }

  /** Takes the overlay away. An element that is hidden stays for the next time. */
  close(overlay: Overlay): void {
    const { element, onClose } = overlay;
    if (this.#open.get(element) !== overlay) return;
    this.#open.delete(element);
    onClose?.();
    this.speak("");
    if (!element.hidden) element.remove();
    if (this.#open.size > 0 || this.#menuIsOpen) return;
    if (this.#focusedBefore instanceof HTMLElement) giveFocus(this.#focusedBefore, { preventScroll: true });
  }

  closeAll(): void {
    for (const overlay of [...this.#open.values()]) this.close(overlay);
  }

  destroy(): void {
    this.closeAll();
    this.#keys.destroy();
    this.#spoken.remove();
  }

  /** True when an overlay took the frame, also when that closed it. */
  handleGamepad(frame: GamepadFrame): boolean {
    const top = this.#top();
    if (!top) {
      if (FIGHTING_BUTTONS.some((button) => frame.pressed.has(button))) this.#keys.strike();
      return false;
    }
    if (this.#mayBeHasty(frame) && this.#hasty?.holdsBack()) return true;
    this.#navigation.handle(frame, top.element, top);
    return true;
  }

  #keyTarget(): KeyTarget | undefined {
    const top = this.#menuIsOpen ? undefined : this.#top();
    if (!top) return undefined;
    const holdsBack = () => this.#hasty?.holdsBack() ?? false;
    const cancel = () => {
      if (!top.asksOnce || !holdsBack()) top.cancel?.();
    };
    return { ...top, holdsBack, cancel };
  }

  get #menuIsOpen(): boolean {
    return this.#root.hasAttribute(MENU_OPEN_ATTRIBUTE);
  }

  #top(): Overlay | undefined {
    if (this.#open.size === 0) return undefined;
    const element = [...this.#root.children].findLast((child) => this.#open.has(child));
    return element && this.#open.get(element);
  }
}
