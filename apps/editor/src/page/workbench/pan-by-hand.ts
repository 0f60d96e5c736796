import { isPrimaryPress } from "../form/command-key";
import { isTextField } from "../form/is-text-field";

const MIDDLE_BUTTON = 1;
/** Keys that lead from one control to the next. */
const GOES_ON = /^(Tab|Arrow|Home|End|Page)/;

/**
 * Scrolls a view by dragging what it shows, with the middle button or while the space bar is held over it. Whoever else
 * listens to the pointer there, as a brush does, hears nothing of it. Answers how to stop listening.
 */
export function panByHand(viewport: HTMLElement): () => void {
  /** Where the pointer has taken the view to: its own reports of movement don't know how large the page is shown. */
  let panning: { clientX: number; clientY: number } | undefined;
  let spaceHeld = false;
  /** Where the author went by keys since the last press. */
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

  function endPanning() {
    panning = undefined;
    viewport.classList.remove("panning");
  }

  function releaseSpace() {
    spaceHeld = false;
    viewport.classList.remove("pannable");
  }

  listen(viewport, "pointerdown", (event) => {
    if (event.button !== MIDDLE_BUTTON && !(isPrimaryPress(event) && spaceHeld)) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    panning = event;
    viewport.setPointerCapture(event.pointerId);
    viewport.classList.add("panning");
  });
  listen(viewport, "pointermove", (event) => {
    if (!panning) return;
    event.stopImmediatePropagation();
    viewport.scrollLeft -= event.clientX - panning.clientX;
    viewport.scrollTop -= event.clientY - panning.clientY;
    panning = event;
  });
  listen(viewport, "pointerup", (event) => {
    if (panning) event.stopImmediatePropagation();
    endPanning();
  });
  listen(viewport, "lostpointercapture", endPanning);
  // Else the middle button would start the browser's own scrolling.
  listen(viewport, "mousedown", (event) => {
    if (event.button === MIDDLE_BUTTON) event.preventDefault();
  });

  // Elsewhere, and where the author went by keys, the space bar presses what has the focus.
  listen(window, "keydown", (event) => {
    lastKey = event.key;
    if (event.key !== " " || !viewport.matches(":hover") || isTextField(event.target)) return;
    if (event.target && reachedByKeys.has(event.target)) return;
    event.preventDefault();
    spaceHeld = true;
    viewport.classList.add("pannable");
  });
  listen(window, "keyup", (event) => {
    // Macs say nothing of keys that were let go while Command was held.
    if (event.key === "Meta") releaseSpace();
    if (event.key !== " " || !spaceHeld) return;
    event.preventDefault();
    releaseSpace();
  });
  // A dialog that closes by a key gives the focus back to what opened it: nobody has gone there.
  listen(window, "focusin", ({ target }) => {
    if (target && GOES_ON.test(lastKey)) reachedByKeys.add(target);
  });
  listen(window, "pointerdown", () => {
    lastKey = "";
    reachedByKeys = new WeakSet();
  });
  // A key that is let go in another window is never reported.
  window.addEventListener("blur", releaseSpace, { signal });
  return () => listening.abort();
}
