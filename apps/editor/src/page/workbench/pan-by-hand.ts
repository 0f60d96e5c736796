import { isPrimaryPress } from "../form/command-key";
import { isTextField } from "../form/is-text-field";
import { moveByFingers } from "./move-by-fingers";

const MIDDLE_BUTTON = 1;
const FOCUS_KEYS = /^(Tab|Arrow|Home|End|Page)/;

/**
 * Pans a scrollable view by dragging with two fingers, with the middle button, or with the space bar held while the
 * pointer is over the view. Meanwhile, other listeners in the view, such as the brush, don't get the pointer events.
 * Returns a function that removes the listeners.
 */
export function panByHand(viewport: HTMLElement): () => void {
  /**
   * The last pointer position while panning. `movementX` and `movementY` can't be used, because they ignore the
   * page's zoom.
   */
  let panning: PointerEvent | undefined;
  let spaceHeld = false;
  /** The elements focused by keyboard since the last click. */
  let reachedByKeys = new WeakSet<EventTarget>();
  let lastKey = "";
  const listening = new AbortController();
  const { signal } = listening;

  function listen<Type extends keyof HTMLElementEventMap>(
    target: HTMLElement | Window,
    type: Type,
    listener: (event: HTMLElementEventMap[Type]) => void,
  ) {
    target.addEventListener(type, listener as EventListener, { capture: true, passive: false, signal });
  }

  /** False for the palm of the hand that pans with a pen. */
  const isPanning = ({ pointerId }: PointerEvent) => pointerId === panning?.pointerId;

  function endPanning(event: PointerEvent) {
    if (!isPanning(event)) return;
    panning = undefined;
    viewport.classList.remove("panning");
  }

  function releaseSpace() {
    spaceHeld = false;
    viewport.classList.remove("pannable");
  }

  moveByFingers(viewport, signal);
  listen(viewport, "pointerdown", (event) => {
    if (event.button !== MIDDLE_BUTTON && !(isPrimaryPress(event) && spaceHeld)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    if (panning && event.pointerType === "touch") return;
    panning = event;
    viewport.setPointerCapture(event.pointerId);
    viewport.classList.add("panning");
  });
  listen(viewport, "pointermove", (event) => {
    if (!panning) return;
    event.stopImmediatePropagation();
    if (!isPanning(event)) return;
    viewport.scrollLeft -= event.clientX - panning.clientX;
    viewport.scrollTop -= event.clientY - panning.clientY;
    panning = event;
  });
  listen(viewport, "pointerup", (event) => {
    if (panning) event.stopImmediatePropagation();
    endPanning(event);
  });
  listen(viewport, "lostpointercapture", endPanning);
  // Prevents the browser's own scrolling with the middle button.
  listen(viewport, "mousedown", (event) => {
    if (event.button === MIDDLE_BUTTON) event.preventDefault();
  });

  // Outside the view, and on elements focused by keyboard, the space bar presses the focused element.
  listen(window, "keydown", (event) => {
    lastKey = event.key;
    if (event.key !== " " || !viewport.matches(":hover") || isTextField(event.target)) return;
    if (event.target && reachedByKeys.has(event.target)) return;
    event.preventDefault();
    spaceHeld = true;
    viewport.classList.add("pannable");
  });
  listen(window, "keyup", (event) => {
    // macOS doesn't report `keyup` for keys released while Command is held.
    if (event.key === "Meta") releaseSpace();
    if (event.key !== " " || !spaceHeld) return;
    event.preventDefault();
    releaseSpace();
  });
  // Only focus moved by `FOCUS_KEYS` counts: when another key closes a dialog, the focus also returns to the element
  // that opened it.
  listen(window, "focusin", ({ target }) => {
    if (target && FOCUS_KEYS.test(lastKey)) reachedByKeys.add(target);
  });
  listen(window, "pointerdown", () => {
    lastKey = "";
    reachedByKeys = new WeakSet();
  });
  // Keys released in another window are never reported.
  window.addEventListener("blur", releaseSpace, { signal });
  return () => listening.abort();
}
