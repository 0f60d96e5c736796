/** A stored value as the author reads it: "passable-above" is "Passable above". */
export function inWords(value: string): string {
  return value.charAt(0).toUpperCase() + value.slice(1).replace(/[-_]/g, " ");
}

/** The name of a field or a list likewise: "battleMusic" is "Battle music". */
export const keyInWords = (key: string): string =>
  inWords(key.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`));
