/** The typing that can be taken back: all since the field got the focus. */
interface Typing {
  field: EventTarget;
  /** Every text that the field has had since, in order, with the way back to the project's history of that time. */
  texts: { text: string; returnHistory: () => void }[];
  /** Which of them it shows: undo leads to those before it, redo to those behind it. */
  shown: number;
}

/** The field that was last changed in another way than by typing: the browser can't take that back. */
let changedOtherwise: EventTarget | null = null;

/** Whether Ctrl+Z is the field's own. Else it is the project's, also for a number that was changed with the arrows. */
export function hasOwnUndo(field: EventTarget | null): boolean {
  return field !== changedOtherwise && !(field instanceof HTMLSelectElement);
}

/** What was just made is named first; until something is typed there, Ctrl+Z still takes it back. */
export function beginNaming(nameField: HTMLInputElement | null): void {
  nameField?.select();
  changedOtherwise = nameField;
}

/** Not chosen from a list, nor changed with the arrows of a number. */
export function isTyped(event: Event): boolean {
  return event instanceof InputEvent && event.inputType !== "";
}

/**
 * The browser has one history of typing for the whole page. Left alone, Ctrl+Z goes on from one field to the next and
 * back to what was typed long ago, and the project takes all that for new input. So undo and redo, by keys or by the
 * field's own menu, stay in the field with the focus, and end at the text that it had when the author came to it. What
 * they take back also leaves the project's history, or the next undo outside the field would bring it back.
 */
export function keepUndoInFields(markHistory: () => () => void): void {
  let typing: Typing | undefined;
  const textOf = (field: EventTarget | null) => ({
    text: (field as HTMLInputElement).value,
    returnHistory: markHistory(),
  });

  document.addEventListener("focusout", ({ target }) => {
    // When only the window loses the focus, its field stays the active one.
    if (target === document.activeElement) return;
    typing = undefined;
    changedOtherwise = null;
  });

  document.addEventListener("beforeinput", (event) => {
    const field = event.target as HTMLInputElement;
    const isHistory = event.inputType.startsWith("history");
    if (isHistory && field !== document.activeElement) return event.preventDefault();
    // A text that was changed otherwise, as the arrows of a number do, is a new beginning.
    if (typing?.field !== field || typing.texts[typing.shown]?.text !== field.value) {
      typing = { field, texts: [textOf(field)], shown: 0 };
    }
    const end = event.inputType === "historyUndo" ? 0 : typing.texts.length - 1;
    if (isHistory && typing.shown === end) event.preventDefault();
  });

  // At the document, once the field has handed its text over.
  document.addEventListener("input", (event) => {
    changedOtherwise = isTyped(event) ? null : event.target;
    if (!typing || !isTyped(event)) return;
    const { texts, shown } = typing;
    const { inputType } = event as InputEvent;
    if (inputType.startsWith("history")) {
      const hasText = ({ text }: (typeof texts)[number]) => text === (event.target as HTMLInputElement).value;
      // The browser takes several letters for one step.
      typing.shown =
        inputType === "historyUndo"
          ? texts.slice(0, shown).findLastIndex(hasText)
          : texts.findIndex((entry, index) => index > shown && hasText(entry));
      texts[typing.shown]?.returnHistory();
    } else {
      typing.texts = [...texts.slice(0, shown + 1), textOf(event.target)];
      typing.shown += 1;
    }
  });
}
