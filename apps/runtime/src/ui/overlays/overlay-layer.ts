import { type GamepadFrame, pressesButton } from "../../input/gamepad-input";
import { DialogKeys, type KeyTarget } from "../dialog-keys";
import { element } from "../element";
import { padFocusable } from "../focus-walk";
import { confirms, GamepadNavigation } from "../gamepad-navigation";
import { giveFocus } from "../give-focus";
import { PressDebouncer } from "./press-debouncer";

/** A dialog over the game that receives the player's input until it closes. */
export interface Overlay
  extends Pick<KeyTarget, "element" | "confirm" | "submit" | "cancel" | "cursor" | "followsDefeat"> {
  /** The text for screen readers. They read it at once and as a whole, even if it appears letter by letter. */
  spoken?: string;
  /** Ignores accidental presses that would confirm something. */
  needsCare?: boolean;
  /** Also ignores accidental presses that would cancel, because the question is asked only once. */
  asksOnce?: boolean;
  /** Stops timers and other work in the overlay. */
  onClose?: () => void;
}

/** The gamepad buttons to dodge, attack and shoot. The first of them also cancels a dialog. */
const FIGHTING_BUTTONS = [1, 2, 3];

/** The attribute on the game's element with the number of open menus. */
export const MENU_OPEN_ATTRIBUTE = "data-menu-open";

/** The open overlays. Only the top one, which is the last in the page, receives input. */
export class OverlayLayer {
  readonly #root: HTMLElement;
  readonly #open = new Map<Element, Overlay>();
  readonly #navigation = new GamepadNavigation();
  readonly #keys: DialogKeys;
  /** Always in the page, because screen readers only announce changes in an existing element. */
  readonly #spoken = element("p", "runtime-spoken");
  #debouncer: PressDebouncer | undefined;
  /** Whether a gamepad press may be accidental. */
  #mayBeAccidental = pressesButton;
  #focusedBefore: Element | null = null;

  constructor(root: HTMLElement) {
    this.#root = root;
    // Has no target while a menu is open: menus are above these overlays and handle keys themselves.
    this.#keys = new DialogKeys(root, () => this.#keyTarget());
    this.#spoken.ariaLive = "polite";
    root.append(this.#spoken);
  }

  open(overlay: Overlay, initialFocus = padFocusable(overlay.element)[0]): void {
    const { element, spoken = "" } = overlay;
    if (this.#open.size === 0) this.#focusedBefore = document.activeElement;
    this.#open.set(element, overlay);
    this.#navigation.reset();
    const { attackIntervalMs } = this.#keys;
    const needsDebouncer = overlay.needsCare || overlay.asksOnce || attackIntervalMs !== undefined;
    this.#debouncer = needsDebouncer
      ? new PressDebouncer(performance.now(), attackIntervalMs, overlay.followsDefeat)
      : undefined;
    this.#mayBeAccidental = pressesButton;
    if (!element.isConnected) this.#root.append(element);
    if (!this.#menuIsOpen && initialFocus) giveFocus(initialFocus, { preventScroll: true });
    this.speak(spoken);
  }

  /** Announces a text to screen readers. */
  speak(text: string): void {
    this.#spoken.textContent = text;
  }

  /**
   * Ignores presses that would confirm something until the player has paused. Call this when the control that the
   * player has just pressed disappears.
   */
  awaitPause(): void {
    this.#debouncer = new PressDebouncer();
    this.#mayBeAccidental = confirms;
  }

  /** Focuses the top overlay after a menu above it has closed. Returns false if no overlay is open. */
  takeFocus(): boolean {
    const top = this.#top();
    const [control] = top ? padFocusable(top.element) : [];
    if (control) giveFocus(control, { preventScroll: true });
    return top !== undefined;
  }

  /** Closes the overlay. Hidden elements stay in the page and are reused. */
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

  /** Returns true if an overlay has handled the frame, even if that closed it. */
  handleGamepad(frame: GamepadFrame): boolean {
    const top = this.#top();
    if (!top) {
      if (FIGHTING_BUTTONS.some((button) => frame.pressed.has(button))) this.#keys.recordAttack();
      return false;
    }
    const mayBeAccidental = this.#mayBeAccidental(frame) || (top.followsDefeat && frame.direction);
    if (mayBeAccidental && this.#debouncer?.shouldIgnorePress()) return true;
    this.#navigation.handle(frame, top.element, top);
    return true;
  }

  #keyTarget(): KeyTarget | undefined {
    const top = this.#menuIsOpen ? undefined : this.#top();
    if (!top) return undefined;
    const shouldIgnorePress = () => this.#debouncer?.shouldIgnorePress() ?? false;
    const cancel = () => {
      if (!top.asksOnce || !shouldIgnorePress()) top.cancel?.();
    };
    return { ...top, shouldIgnorePress, cancel };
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
