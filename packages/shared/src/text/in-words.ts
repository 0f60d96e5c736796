/** A stored value as the author reads it: "passable-above" is "Passable above". */
export function inWords(value: string): string {
  return value.charAt(0).toUpperCase() + value.slice(1).replace(/[-_]/g, " ");
}
