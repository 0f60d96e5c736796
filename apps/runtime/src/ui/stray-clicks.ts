const PRESSED = "button, input, label, [role=dialog]";

/**
 * Ignores the second click of a double click if it hits a different control: one on the next screen, an answer, or a
 * list row that has moved. Returns a function that stops this.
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
    // Enter and Space fire `click` without `mousedown`.
    if (isStray && event.detail > 0) swallow(event);
  };
  root.addEventListener("mousedown", onMouseDown, true);
  root.addEventListener("click", onClick, true);
  return () => {
    root.removeEventListener("mousedown", onMouseDown, true);
    root.removeEventListener("click", onClick, true);
  };
}

/** Identifies a control by its attributes and text, because menus recreate their controls after each press. */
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
