/** Reads region ids as an author types them, separated by commas; whatever is no region id is left out. */
export function parseRegionIds(text: string): number[] {
  return text
    .split(",")
    .map((part) => part.trim())
    .filter((part) => part !== "")
    .map((part) => Math.round(Number(part)))
    .filter((id) => id >= 0 && id <= 255);
}
