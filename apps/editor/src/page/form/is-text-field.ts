const INPUTS_WITHOUT_TEXT = new Set(["checkbox", "radio", "range", "color", "button", "submit", "file"]);

/** Whether keys in this element type text or choose from a list, so that they aren't shortcuts. */
export function isTextField(target: EventTarget | null): boolean {
  if (target instanceof HTMLInputElement) return !INPUTS_WITHOUT_TEXT.has(target.type);
  return target instanceof HTMLElement && (target.isContentEditable || target.matches("textarea, select"));
}
