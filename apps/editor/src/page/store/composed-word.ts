let words = 0;
let composed: string | undefined;

/** Whatever an input method makes of a word on its way is one step to undo. */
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

/** Groups the edits of the word that is being composed now. */
export const composedWord = () => composed;
