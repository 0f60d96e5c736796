let words = 0;
let composed: string | undefined;

/** While an input method (IME) composes a word, groups all edits into one undo step. */
export function followComposedWords(): void {
  const begin = () => {
    words += 1;
    composed = `composed word ${words}`;
  };
  const end = () => {
    composed = undefined;
  };
  window.addEventListener("compositionstart", begin, true);
  window.addEventListener("compositionend", end, true);
}

/** The group key for edits of the word being composed, or undefined. */
export const composedWord = () => composed;
