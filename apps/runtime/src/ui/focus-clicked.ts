/**
 * Safari marks no button that is clicked, and forgets the one before: keys and pad would begin at the first one again.
 * Answers how to end it.
 */
export function focusClicked(root: HTMLElement): () => void {
  const onClick = ({ target, detail }: MouseEvent) => {
    // Keys and pad click without a press, also what is not marked.
    if (detail === 0 || !(target instanceof Element)) return;
    target.closest<HTMLElement>("button, input")?.focus({ preventScroll: true });
  };
  root.addEventListener("click", onClick, true);
  return () => root.removeEventListener("click", onClick, true);
}
