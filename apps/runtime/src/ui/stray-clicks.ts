const PRESSED = "button, input, label, [role=dialog]";

/**
 * The second click of a double click presses nothing that has just come in its way: the next screen, an answer, another
 * row of a list that has moved. Answers how to end it.
 */
export function ignoreStrayClicks(root: HTMLElement): () => void {
  let meant: string | undefined;
  let isStray = false;
  const onMouseDown = (event: MouseEvent) => {
    const pressed = nameOfPressed(event);
    isStray = event.detail > 1 && pressed !== undefined && pressed !== meant;
    if (isStray) swallow(event);
    else meant = pressed;
  };
  const onClick = (event: MouseEvent) => {
    // Keys click without a press.
    if (isStray && event.detail > 0) swallow(event);
  };
  root.addEventListener("mousedown", onMouseDown, true);
  root.addEventListener("click", onClick, true);
  return () => {
    root.removeEventListener("mousedown", onMouseDown, true);
    root.removeEventListener("click", onClick, true);
  };
}

/** Menus draw their controls anew after each press, so that what stays in its place is known by its name alone. */
function nameOfPressed({ target }: MouseEvent): string | undefined {
  const pressed = target instanceof Element ? target.closest<HTMLElement>(PRESSED) : null;
  if (!pressed) return undefined;
  const dialog = pressed.closest("[role=dialog]")?.getAttribute("aria-label");
  const text = pressed.matches("button") ? pressed.textContent : undefined;
  return JSON.stringify({ ...pressed.dataset, tag: pressed.tagName, text, dialog });
}

export function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
