import { LAST_REGION, NO_REGION } from "@halvane/shared/maps/cells";
import { parseNumbers } from "../../form/field-values";

/** Reads region ids as an author types them, separated by commas; whatever is no region id is left out. */
export const parseRegionIds = (text: string): number[] =>
  parseNumbers(text).filter((id) => id >= NO_REGION && id <= LAST_REGION);
