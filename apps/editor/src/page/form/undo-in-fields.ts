/** The typing that can be taken back: all since the field got the focus. */
interface Typing {
  field: EventTarget;
  /** Every text that the field has had since, in order. */
  texts: string[];
  /** Which of them it shows: undo leads to those before it, redo to those behind it. */
  shown: number;
}

/**
 * The browser has one history of typing for the whole page. Left alone, Ctrl+Z goes on from one field to the next and
 * back to what was typed long ago, and the project takes all that for new input. So undo and redo, by keys or by the
 * field's own menu, stay in the field with the focus, and end at the text that it had when the author came to it.
 */
export function keepUndoInFields(): void {
  let typing: Typing | undefined;

  document.addEventListener("focusout", ({ target }) => {
    // When only the window loses the focus, its field stays the active one.
    if (target !== document.activeElement) typing = undefined;
  });

  document.addEventListener("beforeinput", (event) => {
    const field = event.target as HTMLInputElement;
    const isHistory = event.inputType.startsWith("history");
    if (isHistory && field !== document.activeElement) return event.preventDefault();
    // A text that was changed otherwise, as the arrows of a number do, is a new beginning.
    if (typing?.field !== field || typing.texts[typing.shown] !== field.value) {
      typing = { field, texts: [field.value], shown: 0 };
    }
    const end = event.inputType === "historyUndo" ? 0 : typing.texts.length - 1;
    if (isHistory && typing.shown === end) event.preventDefault();
  });

  document.addEventListener("input", (event) => {
    const isTyped = event instanceof InputEvent && event.inputType !== "";
    if (!typing || !isTyped) return;
    const { texts, shown } = typing;
    const { value } = event.target as HTMLInputElement;
    // The browser takes several letters for one step.
    if (event.inputType === "historyUndo") typing.shown = texts.lastIndexOf(value, shown - 1);
    else if (event.inputType === "historyRedo") typing.shown = texts.indexOf(value, shown + 1);
    else {
      typing.texts = [...texts.slice(0, shown + 1), value];
      typing.shown += 1;
    }
  });
}
