import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { isInTopDialog } from "./top-dialog";

const FOCUSABLE = "button:enabled, input:enabled, select:enabled, textarea:enabled, a[href], [tabindex='0']";

/** The element that had the focus before each dialog. */
const openers = new WeakMap<Element, Element | null>();

/** Traps the keyboard focus in an open dialog, and returns it to the previous element afterwards. */
export function useDialogFocus(
  dialog: RefObject<HTMLElement | null>,
  content: RefObject<HTMLElement | null>,
): void {
  const [opener] = useState(() => document.activeElement);

  useEffect(() => {
    const element = dialog.current;
    // Focuses the content, so that keys can scroll it, unless one of the fields already has the focus.
    if (element && !element.contains(document.activeElement)) content.current?.focus();
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== "Tab" || !element || !content.current || !isInTopDialog(element)) return;
      letTabReachText(content.current);
      keepFocusInside(element, event);
    };
    window.addEventListener("keydown", onKeyDown);
    return () => window.removeEventListener("keydown", onKeyDown);
  }, [dialog, content]);

  // The button whose action is running. It is disabled until the action ends, so it loses the focus. Afterwards, the
  // focus returns to it.
  const working = useRef<HTMLElement | null>(null);
  useEffect(() => {
    const focused = document.activeElement as HTMLElement | null;
    if (focused?.matches(":disabled")) working.current = focused;
    else if (!working.current?.matches(":disabled")) {
      if (focused === document.body) working.current?.focus({ preventScroll: true });
      working.current = null;
    }
  });

  // A layout effect, so that it runs before the next dialog's first field requests the focus.
  useLayoutEffect(() => {
    if (dialog.current) openers.set(dialog.current, opener);
    return () => giveFocusBack(opener);
  }, [dialog, opener]);
}

/**
 * If the opener was in another dialog that has closed since, such as the search, the focus returns to that dialog's
 * opener.
 */
function giveFocusBack(opener: Element | null) {
  if (opener?.isConnected) {
    // The author may have scrolled on since using the opener.
    (opener as HTMLElement).focus({ preventScroll: true });
    // After a playtest, authors type the next value.
    if (opener.matches("[type=number]")) (opener as HTMLInputElement).select();
  } else if (opener) giveFocusBack(openers.get(opener.closest("[role=dialog]") ?? opener) ?? null);
}

/** Makes a long text without controls focusable, so that keys can scroll it. */
function letTabReachText(content: HTMLElement) {
  const isLongText = content.scrollHeight > content.clientHeight && !content.querySelector(FOCUSABLE);
  content.tabIndex = isLongText ? 0 : -1;
}

/** Wraps Tab at both ends of the dialog. */
function keepFocusInside(dialog: HTMLElement, event: KeyboardEvent) {
  const controls = [...dialog.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
    (control) => control.getClientRects().length > 0,
  );
  const first = controls[0];
  const last = controls.at(-1);
  const focused = document.activeElement ?? dialog;
  const goal = event.shiftKey ? first : last;
  const side = event.shiftKey ? Node.DOCUMENT_POSITION_PRECEDING : Node.DOCUMENT_POSITION_FOLLOWING;
  // Leaves the key to the browser if there is another control in this direction. The focus can be outside the dialog
  // if the focused button was disabled.
  if (goal && dialog.contains(focused) && focused.compareDocumentPosition(goal) & side) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
