/** "#rrggbb" as one number; black when it cannot be read. */
export function colorToNumber(color: string): number {
  return Number.parseInt(color.replace("#", ""), 16) || 0;
}
