/** A snapshot of the project. */
interface HistoryMark {
  hasChanged(): boolean;
  /** Drops the project's undo steps since the snapshot if their edits have all been reverted. */
  forgetSteps(): void;
  restore(): void;
}

/** The typing that can be undone: everything since the field got the focus. */
interface Typing {
  field: EventTarget;
  /** Every text that the field has had since it got the focus, in order, each with a snapshot of the project. */
  texts: { text: string; project: HistoryMark }[];
  /** The index of the current text. Undo moves to the texts before it, redo to those after it. */
  shown: number;
  /** True if nothing else has changed the project since the field got the focus. */
  isAlone: boolean;
}

/** A field that lost the focus to a dialog or a menu. */
interface CoveredField {
  /** Undefined after typing in another field, because the browser would undo that typing first. */
  typing: Typing | undefined;
  hasChangedProject: boolean;
}

/**
 * The field whose last change wasn't typed. The browser can only undo typing, so Ctrl+Z goes to the project's
 * history.
 */
let changedOtherwise: EventTarget | null = null;

/**
 * Whether Ctrl+Z undoes typing in this field. If not, Ctrl+Z undoes the last project edit, for example a number
 * changed with the arrows.
 */
export function hasOwnUndo(field: EventTarget | null): boolean {
  return field !== changedOtherwise && !(field instanceof HTMLSelectElement);
}

/** Selects the name of a new record, so that typing replaces it. Until then, Ctrl+Z still undoes the creation. */
export function beginNaming(nameField: HTMLInputElement | null): void {
  // `select` alone doesn't scroll the field into view.
  nameField?.focus();
  nameField?.select();
  changedOtherwise = nameField;
}

/** Whether the value was typed, not chosen from a list or changed with a number's arrows. */
export function isTyped(event: Event): boolean {
  return event instanceof InputEvent && event.inputType !== "";
}

/** Whether text was typed, not restored by undo or redo. */
export const isNewText = (event: Event) =>
  isTyped(event) && !(event as InputEvent).inputType.startsWith("history");

/** The dialog or menu around the element. Both return the focus when they close. */
const coverAround = (element: EventTarget | null) =>
  element instanceof Element ? element.closest("[aria-modal=true], [role=menu]") : null;

/**
 * Limits undo and redo to the text typed in the focused field since it got the focus. The browser has one typing
 * history for the whole page: Ctrl+Z would go on to undo typing in other fields, and the project would treat the
 * restored texts as new input.
 * This applies to the shortcuts and to the field's context menu. If the author opens a dialog in between, the typing
 * before it can still be undone.
 * Undone typing is also removed from the project's history. Otherwise, the next undo outside the field would restore
 * the typed text.
 */
export function keepUndoInFields(markHistory: () => HistoryMark): void {
  let typing: Typing | undefined;
  /** A snapshot from before the field applies its change. */
  let projectBefore: HistoryMark | undefined;
  const covered = new Map<EventTarget, CoveredField>();

  const textOf = (field: EventTarget | null) => ({
    text: (field as HTMLInputElement).value,
    project: markHistory(),
  });
  const shownText = (typed: Typing | undefined) => typed?.texts[typed.shown]?.text;

  function leave({ target, relatedTarget }: FocusEvent) {
    // When only the window loses the focus, the field stays the active element.
    if (!target || target === document.activeElement) return;
    const cover = coverAround(relatedTarget);
    if (cover && cover !== coverAround(target)) {
      const isTyping = target !== changedOtherwise;
      const hasChangedProject = !isTyping || typing?.texts[0]?.project.hasChanged() === true;
      covered.set(target, { typing: isTyping ? typing : undefined, hasChangedProject });
    }
    typing = undefined;
    changedOtherwise = null;
  }

  function arrive({ target }: FocusEvent) {
    const field = target && covered.get(target);
    if (!coverAround(target)) covered.clear();
    if (!field) return;
    covered.delete(target);
    if (field.typing && shownText(field.typing) === (target as HTMLInputElement).value) typing = field.typing;
    else if (field.hasChangedProject) changedOtherwise = target;
  }

  function guard(event: InputEvent) {
    const field = event.target as HTMLInputElement;
    const isHistory = event.inputType.startsWith("history");
    if (isHistory && field !== document.activeElement) return event.preventDefault();
    // If the text was changed without typing, for example with a number's arrows, its typing history starts again.
    if (typing?.field !== field || shownText(typing) !== field.value) {
      typing = { field, texts: [textOf(field)], shown: 0, isAlone: true };
    } else if (typing.texts[typing.shown]?.project.hasChanged()) {
      typing.isAlone = false;
    }
    const end = event.inputType === "historyUndo" ? 0 : typing.texts.length - 1;
    if (isHistory && typing.shown === end) event.preventDefault();
  }

  function follow(event: Event) {
    if (isTyped(event)) {
      changedOtherwise = null;
      if (typing) followTyping(typing, event as InputEvent);
    } else if (projectBefore?.hasChanged()) {
      // Only for fields that change the project. After an edit in a search field, Ctrl+Z would otherwise undo an
      // unrelated step.
      changedOtherwise = event.target;
    }
    projectBefore = undefined;
  }

  function followTyping(typed: Typing, { inputType, target }: InputEvent) {
    const { texts, shown } = typed;
    if (!inputType.startsWith("history")) {
      typed.texts = [...texts.slice(0, shown + 1), textOf(target)];
      typed.shown += 1;
      for (const field of covered.values()) field.typing = undefined;
      return;
    }
    const hasText = ({ text }: (typeof texts)[number]) => text === (target as HTMLInputElement).value;
    // The browser undoes several letters in one step.
    typed.shown =
      inputType === "historyUndo"
        ? texts.slice(0, shown).findLastIndex(hasText)
        : texts.findIndex((entry, index) => index > shown && hasText(entry));
    const project = texts[typed.shown]?.project;
    // Restores the whole project, because typing can change more than this text, for example the names of all
    // selected tiles.
    if (typed.isAlone) project?.restore();
    else project?.forgetSteps();
  }

  const noteProject = () => {
    projectBefore = markHistory();
  };
  document.addEventListener("focusout", leave);
  document.addEventListener("focusin", arrive);
  // Captured, to run before a field replaces typed characters.
  document.addEventListener("beforeinput", guard, { capture: true });
  document.addEventListener("input", noteProject, { capture: true });
  // On the document, to run after the field has applied its text.
  document.addEventListener("input", follow);
}
