/** Browsers take the one that their language writes, and some leave the other out: "1,5" would become 15. */
const DECIMAL_POINT = (0.5).toLocaleString().includes(",") ? "," : ".";

/** As spreadsheets write them: 1,500 and 2,000,000. Where a comma is the decimal point, these are points. */
const thousands = (point: string) =>
  point === "," ? /^[+-]?[1-9]\d{0,2}(\.\d{3})+(?=,|$)/ : /^[+-]?[1-9]\d{0,2}(,\d{3})+(?=\.|$)/;

/** What was typed or pasted as a number, in signs that every browser knows. Else comma and point mean the same. */
export function plainNumber(typed: string, point: string): string | undefined {
  const plain = typed
    // The broad figures of Japanese and Chinese.
    .normalize("NFKC")
    .replace(/[٠-٩۰-۹]/g, (figure) => String(figure.charCodeAt(0) % 16))
    .replace(/\p{Dash}/gu, "-")
    .replace(/\s/g, "")
    .replace(thousands(point), (grouped) => grouped.replace(/[.,]/g, ""))
    .replace(/[.,،٫]/g, point);
  return /^[+-]?\d*[.,]?\d*$/.test(plain) ? plain : undefined;
}

/**
 * Lets a field for numbers take numbers only: with a letter in it, browsers read the whole field as empty. Whole numbers
 * have no `point`. What an input method composes is the browser's.
 */
export function takeNumber(event: InputEvent, point = DECIMAL_POINT): void {
  const typed = event.data ?? "";
  const plain = plainNumber(typed, point);
  if (plain === typed || !event.cancelable) return;
  event.preventDefault();
  if (plain) document.execCommand("insertText", false, plain);
}
