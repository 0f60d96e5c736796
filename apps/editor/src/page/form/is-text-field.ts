const INPUTS_WITHOUT_TEXT = new Set(["checkbox", "radio", "range", "color", "button", "submit", "file"]);

/** Whether keys pressed there are the author's text, or choose from a list, and mean no shortcut. */
export function isTextField(target: EventTarget | null): boolean {
  if (target instanceof HTMLInputElement) return !INPUTS_WITHOUT_TEXT.has(target.type);
  return target instanceof HTMLElement && (target.isContentEditable || target.matches("textarea, select"));
}
