import { CONTROLS } from "../../input/game-keys";
import type { GamepadFrame } from "../../input/gamepad-input";
import { KEY_DIRECTIONS } from "../../input/key-directions";
import { padFocusable, stepOf, walkFocus } from "../focus-walk";
import { GamepadNavigation } from "../gamepad-navigation";

/** Something that speaks to the player and takes his keys and his pad until it is gone. */
export interface Overlay {
  readonly element: HTMLElement;
  /** In place of a press of the focused control. */
  confirm?: () => void;
  /** Enter in a field that is typed into. */
  submit?: () => void;
  /** Absent: it cannot be left this way. */
  cancel?: () => void;
  /** Stops what still runs in it. */
  onClose?: () => void;
}

const CONFIRM_KEYS = new Set(["Enter", "NumpadEnter", "Space", "KeyE"]);
const TYPING = "input, textarea, select";
const MENU_OPEN_ATTRIBUTE = "data-menu-open";

/** The overlays that are open. The last in the page is on top, and it alone hears the player. */
export class OverlayLayer {
  readonly #root: HTMLElement;
  readonly #open = new Map<Element, Overlay>();
  readonly #navigation = new GamepadNavigation();
  /** Keys that go up only after they have done their work here: browsers press buttons on both ways. */
  readonly #taken = new Set<string>();
  #focusedBefore: Element | null = null;

  constructor(root: HTMLElement) {
    this.#root = root;
    window.addEventListener("keydown", this.#onKeyDown, true);
    window.addEventListener("keyup", this.#onKeyUp, true);
  }

  open(overlay: Overlay, initialFocus = padFocusable(overlay.element)[0]): void {
    const { element } = overlay;
    if (this.#open.size === 0) this.#focusedBefore = document.activeElement;
    this.#open.set(element, overlay);
    if (!element.isConnected) this.#root.append(element);
    initialFocus?.focus({ preventScroll: true });
  }

  /** Takes the overlay away. An element that is hidden stays for the next time. */
  close(overlay: Overlay): void {
    const { element, onClose } = overlay;
    if (this.#open.get(element) !== overlay) return;
    this.#open.delete(element);
    onClose?.();
    if (!element.hidden) element.remove();
    if (this.#open.size === 0 && this.#focusedBefore instanceof HTMLElement) {
      this.#focusedBefore.focus({ preventScroll: true });
    }
  }

  closeAll(): void {
    for (const overlay of [...this.#open.values()]) this.close(overlay);
  }

  destroy(): void {
    this.closeAll();
    window.removeEventListener("keydown", this.#onKeyDown, true);
    window.removeEventListener("keyup", this.#onKeyUp, true);
  }

  /** True when an overlay took the frame, also when that closed it. */
  handleGamepad(frame: GamepadFrame): boolean {
    const top = this.#top();
    if (!top) return false;
    this.#navigation.handle(frame, top.element, { confirm: top.confirm, cancel: top.cancel });
    return true;
  }

  #top(): Overlay | undefined {
    if (this.#open.size === 0) return undefined;
    const element = [...this.#root.children].findLast((child) => this.#open.has(child));
    return element && this.#open.get(element);
  }

  /** Heard before the game's own keys: the press that ends an event must not open the menu behind it. */
  readonly #onKeyDown = (event: KeyboardEvent): void => {
    if (event.ctrlKey || event.metaKey || event.altKey || event.isComposing) return;
    const top = this.#root.hasAttribute(MENU_OPEN_ATTRIBUTE) ? undefined : this.#top();
    if (!top || this.#belongsToPage(event.target)) return;
    const act = actionOf(event, top);
    if (!act) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    this.#taken.add(event.code);
    act();
  };

  /** The buttons around the game work as ever. */
  #belongsToPage(target: EventTarget | null): boolean {
    return target instanceof Element && !this.#root.contains(target) && target.closest(CONTROLS) !== null;
  }

  readonly #onKeyUp = (event: KeyboardEvent): void => {
    if (this.#taken.delete(event.code)) event.preventDefault();
  };
}

/** What a key does to the overlay; none: the key is the page's. */
function actionOf(
  event: KeyboardEvent,
  { element, confirm, submit, cancel }: Overlay,
): (() => void) | undefined {
  const { code, repeat, shiftKey } = event;
  // Who holds a key down has not read the next line.
  const once = (act: () => void) => (repeat ? () => {} : act);
  if (code === "Escape") return once(() => cancel?.());
  if (code === "Tab") return () => walkFocus(element, shiftKey ? -1 : 1);
  const focused =
    event.target instanceof Element && element.contains(event.target) ? event.target : undefined;
  if (focused?.matches(TYPING)) return event.key === "Enter" && submit ? once(submit) : undefined;
  if (CONFIRM_KEYS.has(code)) return once(confirm ?? (() => pressOrReach(element, focused)));
  const direction = KEY_DIRECTIONS[code];
  return direction && (() => walkFocus(element, stepOf(direction)));
}

/** A focus that a click has taken elsewhere comes back first, so that nothing unseen is pressed. */
function pressOrReach(element: HTMLElement, focused: Element | undefined): void {
  if (focused instanceof HTMLElement && focused !== element) focused.click();
  else walkFocus(element, 1);
}
