/** Converts "#rrggbb" to a number. An invalid color is black. */
export function colorToNumber(color: string): number {
  return Number.parseInt(color.replace("#", ""), 16) || 0;
}
