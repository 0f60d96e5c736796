/** The text of a failure, as the author reads it. */
export function failureMessage(failure: unknown, fallback = ""): string {
  const message = failure instanceof Error ? failure.message : String(failure);
  return message || fallback;
}
