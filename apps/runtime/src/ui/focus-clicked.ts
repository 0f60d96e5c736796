/**
 * Focuses clicked buttons, as most browsers do. Safari removes the focus instead, so that keyboards and gamepads
 * would start at the first button again. Returns a function that stops this.
 */
export function focusClicked(root: HTMLElement): () => void {
  const onClick = ({ target, detail }: MouseEvent) => {
    // Keyboards and gamepads also fire `click`, with `detail` 0 and sometimes on a control without the focus.
    if (detail === 0 || !(target instanceof Element)) return;
    target.closest<HTMLElement>("button, input")?.focus({ preventScroll: true });
  };
  root.addEventListener("click", onClick, true);
  return () => root.removeEventListener("click", onClick, true);
}
