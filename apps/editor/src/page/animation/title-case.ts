/** Formats an action or direction as a title: "sword-attack1" becomes "Sword Attack 1". */
export function titleCase(value: string): string {
  return value
    .replace(/[._-]+/g, " ")
    .replace(/([A-Za-z])(\d+)/g, "$1 $2")
    .split(/\s+/)
    .map((word) => word.charAt(0).toUpperCase() + word.slice(1))
    .join(" ");
}
