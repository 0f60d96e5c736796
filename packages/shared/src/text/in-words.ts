/** Formats a stored value as a label: "passable-above" becomes "Passable above". */
export function inWords(value: string): string {
  return value.charAt(0).toUpperCase() + value.slice(1).replace(/[-_]/g, " ");
}

/** Formats the key of a field or list as a label: "battleMusic" becomes "Battle music". */
export const keyInWords = (key: string): string =>
  inWords(key.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`));
