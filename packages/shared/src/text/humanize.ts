/** Formats a stored value as a label: "passable-above" becomes "Passable above". */
export function humanize(value: string): string {
  return value.charAt(0).toUpperCase() + value.slice(1).replace(/[-_]/g, " ");
}

/** Formats the key of a field or list as a label: "battleMusic" becomes "Battle music". */
export const humanizeKey = (key: string): string =>
  humanize(key.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`));
