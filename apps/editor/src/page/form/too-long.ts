/** The error message for a text that is longer than allowed. The text is never cut. */
export function tooLong(text: string, longest = Number.POSITIVE_INFINITY): string | undefined {
  const surplus = text.length - longest;
  return surplus > 0 ? `At most ${longest} characters: ${surplus} too many.` : undefined;
}
