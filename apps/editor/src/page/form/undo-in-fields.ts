/** The project at a moment. */
interface HistoryMark {
  /** Whether the project has changed since. */
  hasChanged(): boolean;
  /** Takes the undo steps since then out of the project's history, if they have all been taken back. */
  forgetSteps(): void;
  /** Makes the project what it was. */
  restore(): void;
}

/** The typing that can be taken back: all since the field got the focus. */
interface Typing {
  field: EventTarget;
  /** Every text that the field has had since, in order, with the project of that time. */
  texts: { text: string; project: HistoryMark }[];
  /** Which of them it shows: undo leads to those before it, redo to those behind it. */
  shown: number;
  /** Nothing else has changed the project since. */
  isAlone: boolean;
}

/** A field under a dialog or a menu. */
interface CoveredField {
  /** Gone once something was typed elsewhere: the browser would take that back first. */
  typing: Typing | undefined;
  hasChangedProject: boolean;
}

/** The field whose last change only the project's history can take back: the browser knows nothing but typing. */
let changedOtherwise: EventTarget | null = null;

/** Whether Ctrl+Z is the field's own. Else it is the project's, also for a number that was changed with the arrows. */
export function hasOwnUndo(field: EventTarget | null): boolean {
  return field !== changedOtherwise && !(field instanceof HTMLSelectElement);
}

/** What was just made is named first; until something is typed there, Ctrl+Z still takes it back. */
export function beginNaming(nameField: HTMLInputElement | null): void {
  // Selecting alone leaves it out of sight where its form is scrolled down.
  nameField?.focus();
  nameField?.select();
  changedOtherwise = nameField;
}

/** Not chosen from a list, nor changed with the arrows of a number. */
export function isTyped(event: Event): boolean {
  return event instanceof InputEvent && event.inputType !== "";
}

/** Typed, and not by taking something back. */
export const isNewText = (event: Event) =>
  isTyped(event) && !(event as InputEvent).inputType.startsWith("history");

/** What the element lies in, if that gives the focus back when it closes. */
const coverAround = (element: EventTarget | null) =>
  element instanceof Element ? element.closest("[aria-modal=true], [role=menu]") : null;

/**
 * The browser has one history of typing for the whole page. Left alone, Ctrl+Z goes on from one field to the next and
 * back to what was typed long ago, and the project takes all that for new input. So undo and redo, by keys or by the
 * field's own menu, stay in the field with the focus, and end at the text that it had when the author came to it; a
 * look at a dialog is no leaving. What they take back also leaves the project's history, or the next undo outside the
 * field would bring it back.
 */
export function keepUndoInFields(markHistory: () => HistoryMark): void {
  let typing: Typing | undefined;
  /** Before the field hands over what was entered. */
  let projectBefore: HistoryMark | undefined;
  const covered = new Map<EventTarget, CoveredField>();

  const textOf = (field: EventTarget | null) => ({
    text: (field as HTMLInputElement).value,
    project: markHistory(),
  });
  const shownText = (typed: Typing | undefined) => typed?.texts[typed.shown]?.text;

  function leave({ target, relatedTarget }: FocusEvent) {
    // When only the window loses the focus, its field stays the active one.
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
    // A text that was changed otherwise, as the arrows of a number do, is a new beginning.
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
      // What isn't part of the project, such as a search, has no step there: the last one would be work elsewhere.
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
    // The browser takes several letters for one step.
    typed.shown =
      inputType === "historyUndo"
        ? texts.slice(0, shown).findLastIndex(hasText)
        : texts.findIndex((entry, index) => index > shown && hasText(entry));
    const project = texts[typed.shown]?.project;
    // A text can change more than itself: the names of all chosen tiles, or the masks of a group that it empties.
    if (typed.isAlone) project?.restore();
    else project?.forgetSteps();
  }

  const noteProject = () => {
    projectBefore = markHistory();
  };
  document.addEventListener("focusout", leave);
  document.addEventListener("focusin", arrive);
  // Before a field puts what was typed into other signs.
  document.addEventListener("beforeinput", guard, { capture: true });
  document.addEventListener("input", noteProject, { capture: true });
  // At the document, once the field has handed its text over.
  document.addEventListener("input", follow);
}
