/** The typing that can be taken back: all since the field got the focus. */
interface Typing {
  field: EventTarget;
  textBefore: string;
  text: string;
  begun: boolean;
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
    if (typing?.field !== field || typing.text !== field.value) {
      typing = { field, textBefore: field.value, text: field.value, begun: false };
    }
    if (!isHistory) typing.begun = true;
    else if (!typing.begun || (event.inputType === "historyUndo" && field.value === typing.textBefore)) {
      event.preventDefault();
    }
  });

  document.addEventListener("input", (event) => {
    const isTyped = event instanceof InputEvent && event.inputType !== "";
    if (typing && isTyped) typing.text = (event.target as HTMLInputElement).value;
  });
}
