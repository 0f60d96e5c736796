/**
 * The rows of a room or map that is drawn in a template text, as it stands in the source:
 *
 *     layout: drawing(`
 *       ####
 *       #..#
 *       `),
 *
 * The closing line tells the margin. A space is an empty cell.
 */
export function drawing(text: string): string[] {
  const lines = text.split("\n").slice(1);
  const margin = lines.pop()?.length ?? 0;
  return lines.map((line) => line.slice(margin));
}
