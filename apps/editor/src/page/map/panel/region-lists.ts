import { LAST_REGION, NO_REGION } from "@halvane/shared/maps/cells";

/** Reads region ids as an author types them, separated by commas; whatever is no region id is left out. */
export function parseRegionIds(text: string): number[] {
  return text
    .split(",")
    .map((part) => part.trim())
    .filter((part) => part !== "")
    .map((part) => Math.round(Number(part)))
    .filter((id) => id >= NO_REGION && id <= LAST_REGION);
}
