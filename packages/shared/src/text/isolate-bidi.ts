const WRITTEN_TO_THE_LEFT =
  /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc\u{10800}-\u{10fff}\u{1e800}-\u{1efff}]/u;
const ISOLATE = "\u2068";
const END_OF_ISOLATE = "\u2069";

/**
 * Isolates right-to-left text, such as Hebrew and Arabic, so that it doesn't reorder the words and numbers around it.
 */
export function isolateBidi(text: string): string {
  return WRITTEN_TO_THE_LEFT.test(text) ? ISOLATE + text + END_OF_ISOLATE : text;
}
