import {
  type MouseEvent,
  type ReactNode,
  type RefObject,
  type SyntheticEvent,
  useEffect,
  useId,
  useImperativeHandle,
  useRef,
} from "react";
import { useScrollMemory } from "../view-state/scroll-memory";
import { ask } from "./ask";
import { GlyphButton } from "./button";
import { type DialogWork, followDialog } from "./dialog-work";
import { isInTopDialog } from "./top-dialog";
import { useDialogFocus } from "./use-dialog-focus";
import { useStableCallbacks } from "./use-stable-callbacks";
import "./modal.css";

interface ModalProps {
  title: string;
  /** Called when the author closes the dialog. The dialog stays open until its owner removes it. */
  onClose: () => void;
  footer?: ReactNode;
  wide?: boolean;
  closeOnEscape?: boolean;
  /** Gets the function that closes the dialog as its close button does, for a "Cancel" button in the content. */
  closer?: RefObject<(() => void) | null>;
  /** For long texts: the name under which the scroll position is saved. */
  scrollMemory?: string;
  /** Set this if the dialog's input changes the project. */
  work?: DialogWork;
  /** The id of the dialog element, for automation. */
  id?: string;
  children: ReactNode;
}

export const DISCARD_QUESTION = "Discard your text?";

/** The frame, focus handling and keys that all dialogs of the editor share. */
export function Modal({
  title,
  onClose,
  footer,
  wide = false,
  closeOnEscape = true,
  closer,
  scrollMemory,
  work,
  id,
  children,
}: ModalProps) {
  const dialog = useRef<HTMLDivElement>(null);
  const content = useRef<HTMLDivElement>(null);
  const headingId = useId();

  /** True after the author has typed or chosen something: a click beside the dialog then no longer closes it. */
  const hasInput = useRef(false);
  /**
   * All text areas that the author has typed in, even if they are no longer shown. Closing the dialog asks before it
   * discards their text.
   */
  const written = useRef(new Set<HTMLTextAreaElement>());
  function noteInput({ type, target }: SyntheticEvent) {
    const isSearch = (target as Element).matches("[type=search]");
    if (!isSearch) hasInput.current = true;
    if (type === "input" && target instanceof HTMLTextAreaElement) written.current.add(target);
  }

  function close() {
    const hasText = [...written.current].some(({ value }) => value.trim());
    if (!hasText || ask(DISCARD_QUESTION)) onClose();
  }
  const latest = useStableCallbacks({ close });
  useImperativeHandle(closer, () => latest.close);

  const dialogWork = useStableCallbacks({
    apply() {
      if (!hasInput.current || !work) return true;
      if (!work.apply()) return false;
      hasInput.current = false;
      written.current.clear();
      return true;
    },
    dryRun: () => hasInput.current && work?.dryRun?.(),
  });
  useEffect(() => followDialog(dialogWork), [dialogWork]);

  function pressBeside(event: MouseEvent) {
    if (event.target !== event.currentTarget) return;
    // Otherwise, the browser would remove the focus from the element that gets it back when the dialog closes.
    event.preventDefault();
    if (!hasInput.current) onClose();
  }

  useEffect(() => {
    if (!closeOnEscape) return;
    const closeByKey = (event: KeyboardEvent) => {
      if (event.key !== "Escape" || !isInTopDialog(dialog.current)) return;
      // Marks the key as handled, so that it does nothing behind the dialog.
      event.preventDefault();
      latest.close();
    };
    window.addEventListener("keydown", closeByKey);
    return () => window.removeEventListener("keydown", closeByKey);
  }, [closeOnEscape, latest]);
  useDialogFocus(dialog, content);
  useScrollMemory(content, scrollMemory);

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
          <GlyphButton label="Close" glyph="×" data-once onClick={close} />
        </header>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: it only observes events */}
        <div
          ref={content}
          className="modal-content stack"
          tabIndex={-1}
          onInput={noteInput}
          onKeyDown={(event) =>
            event.key.length === 1 && event.target !== event.currentTarget && noteInput(event)
          }
          onClick={(event) => (event.target as Element).closest("button") && noteInput(event)}
        >
          {children}
        </div>
        {footer && <footer className="modal-footer">{footer}</footer>}
      </div>
    </div>
  );
}
