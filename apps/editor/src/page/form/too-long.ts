/** What a field says of a text that is longer than the project keeps it. Nothing is ever cut off. */
export function tooLong(text: string, longest = Number.POSITIVE_INFINITY): string | undefined {
  const surplus = text.length - longest;
  return surplus > 0 ? `At most ${longest} characters: ${surplus} too many.` : undefined;
}
