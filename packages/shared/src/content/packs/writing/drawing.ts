/**
 * Returns the rows of a room or map drawn as an indented template string:
 *
 *     layout: drawing(`
 *       ####
 *       #..#
 *       `),
 *
 * Removes the closing line's indentation from every row. A space is an empty cell.
 */
export function drawing(text: string): string[] {
  const lines = text.split("\n").slice(1);
  const margin = lines.pop()?.length ?? 0;
  return lines.map((line) => line.slice(margin));
}
