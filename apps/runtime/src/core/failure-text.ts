/** What went wrong, for the player to read. */
export function failureText(failure: unknown): string {
  return failure instanceof Error ? failure.message : String(failure);
}
