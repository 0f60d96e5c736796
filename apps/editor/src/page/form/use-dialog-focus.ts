import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from "react";
import { isInTopDialog } from "./top-dialog";

const FOCUSABLE = "button:enabled, input:enabled, select:enabled, textarea:enabled, a[href], [tabindex='0']";

/** What had the focus before each dialog. */
const openers = new WeakMap<Element, Element | null>();

/** Keeps the keys in a dialog as long as it is open, and gives them back to where they were before. */
export function useDialogFocus(
  dialog: RefObject<HTMLElement | null>,
  content: RefObject<HTMLElement | null>,
): void {
  const [opener] = useState(() => document.activeElement);

  useEffect(() => {
    const element = dialog.current;
    // A field that asked for the focus while the dialog was built keeps it.
    // The content scrolls by keys once it has it.
    if (element && !element.contains(document.activeElement)) content.current?.focus();
    const onKeyDown = (event: KeyboardEvent) => {
      if (event.key !== "Tab" || !element || !content.current || !isInTopDialog(element)) return;
      letTabReachText(content.current);
      keepFocusInside(element, event);
    };
    window.addEventListener("keydown", onKeyDown);
    return () => window.removeEventListener("keydown", onKeyDown);
  }, [dialog, content]);

  // A button that is disabled while it works loses the keyboard, and gets it back afterwards.
  const working = useRef<HTMLElement | null>(null);
  useEffect(() => {
    const focused = document.activeElement as HTMLElement | null;
    if (focused?.matches(":disabled")) working.current = focused;
    else if (!working.current?.matches(":disabled")) {
      if (focused === document.body) working.current?.focus({ preventScroll: true });
      working.current = null;
    }
  });

  // As a layout effect it ends before the next dialog's first field asks for the focus.
  useLayoutEffect(() => {
    if (dialog.current) openers.set(dialog.current, opener);
    return () => giveFocusBack(opener);
  }, [dialog, opener]);
}

/** A dialog that was opened from another one, such as the search, may outlive it. */
function giveFocusBack(opener: Element | null) {
  if (opener?.isConnected) (opener as HTMLElement).focus();
  else if (opener) giveFocusBack(openers.get(opener.closest("[role=dialog]") ?? opener) ?? null);
}

/** A text without controls that is longer than the dialog is a stop of its own: the keys scroll what has the focus. */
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
  // Another control lies ahead. A button that the dialog's work has disabled leaves the focus to the page.
  if (goal && dialog.contains(focused) && focused.compareDocumentPosition(goal) & side) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
