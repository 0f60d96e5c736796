/**
 * Gives an error's message, or any other thrown value as text.
 */
export function failureText(failure: unknown): string {
  return failure instanceof Error ? failure.message : String(failure);
}
