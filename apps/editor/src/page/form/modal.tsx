import {
  type MouseEvent,
  type ReactNode,
  type SyntheticEvent,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { ask } from "./ask";
import { GlyphButton } from "./button";
import { type DialogWork, followDialog } from "./dialog-work";
import { useLatest } from "./use-latest";
import "./modal.css";

interface ModalProps {
  title: string;
  /** The owner takes the dialog away; a close action that does nothing keeps it open. */
  onClose: () => void;
  footer?: ReactNode;
  wide?: boolean;
  closeOnEscape?: boolean;
  /** For dialogs whose work goes into the project. */
  work?: DialogWork;
  /** The automation identifier of the dialog element. */
  id?: string;
  children: ReactNode;
}

const FOCUSABLE = "button:enabled, input:enabled, select:enabled, textarea:enabled, a[href], [tabindex='0']";

export const DISCARD_QUESTION = "Discard the text that you have written?";

/** What had the focus before each dialog. */
const openers = new WeakMap<Element, Element | null>();

/** The one dialog frame of the editor. */
export function Modal({
  title,
  onClose,
  footer,
  wide = false,
  closeOnEscape = true,
  work,
  id,
  children,
}: ModalProps) {
  const dialog = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const headingId = useId();
  const [opener] = useState(() => document.activeElement);

  /** What was typed or chosen would be lost by a click that missed the dialog. */
  const holdsWork = useRef(false);
  /**
   * Where longer texts were typed: more than one wants to lose by one key, also once their fields have made way for
   * others.
   */
  const written = useRef(new Set<HTMLTextAreaElement>());
  function noteWork({ type, target }: SyntheticEvent) {
    const isSearch = (target as Element).matches("[type=search]");
    if (!isSearch) holdsWork.current = true;
    if (type === "input" && target instanceof HTMLTextAreaElement) written.current.add(target);
  }

  function close() {
    const holdsText = [...written.current].some(({ value }) => value.trim());
    if (!holdsText || ask(DISCARD_QUESTION)) onClose();
  }
  const latest = useLatest({ close });

  const dialogWork = useLatest({
    apply() {
      if (!holdsWork.current || !work) return true;
      if (!work.apply()) return false;
      holdsWork.current = false;
      written.current.clear();
      return true;
    },
    rehearse: () => holdsWork.current && work?.rehearse?.(),
  });
  useEffect(() => followDialog(dialogWork), [dialogWork]);

  function pressBeside(event: MouseEvent) {
    if (event.target !== event.currentTarget) return;
    // The press would take the focus away again from whatever gets it back.
    event.preventDefault();
    if (!holdsWork.current) onClose();
  }

  useEffect(() => {
    const element = dialog.current;
    // A field that asked for the focus while the dialog was built keeps it.
    // The content scrolls by keys once it has it.
    if (element && !element.contains(document.activeElement)) content.current?.focus();
    const onKeyDown = (event: KeyboardEvent) => {
      if (!isInTopDialog(element)) return;
      if (event.key === "Escape" && closeOnEscape) {
        // Taken: it must not mean anything to what lies behind.
        event.preventDefault();
        latest.close();
      }
      if (event.key !== "Tab" || !element || !content.current) return;
      letTabReachText(content.current);
      keepFocusInside(element, event);
    };
    window.addEventListener("keydown", onKeyDown);
    return () => window.removeEventListener("keydown", onKeyDown);
  }, [closeOnEscape, latest]);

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
  }, [opener]);

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape and the close button do the same by keyboard
    <div className="modal-backdrop" onMouseDown={pressBeside}>
      <div
        ref={dialog}
        className={`modal ${wide ? "modal-wide" : ""}`}
        role="dialog"
        aria-modal="true"
        aria-labelledby={headingId}
        tabIndex={-1}
        data-dialog={id}
      >
        <header className="modal-header row">
          <h2 id={headingId}>{title}</h2>
          <GlyphButton label="Close" glyph="×" onClick={close} />
        </header>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: it only looks on */}
        <div
          ref={content}
          className="modal-content stack"
          tabIndex={-1}
          onInput={noteWork}
          onKeyDown={(event) =>
            event.key.length === 1 && event.target !== event.currentTarget && noteWork(event)
          }
          onClick={(event) => (event.target as Element).closest("button") && noteWork(event)}
        >
          {children}
        </div>
        {footer && <footer className="modal-footer">{footer}</footer>}
      </div>
    </div>
  );
}

export const isDialogOpen = () => document.querySelector("[aria-modal=true]") !== null;

/** Whether the keys are meant for it: the game is played above the dialog in which somebody writes. */
export const isInTopDialog = (element: Element | null) =>
  [...document.querySelectorAll("[aria-modal=true]")].at(-1)?.contains(element) === true;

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
