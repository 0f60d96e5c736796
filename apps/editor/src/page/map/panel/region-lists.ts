import { LAST_REGION, NO_REGION } from "@halvane/shared/maps/cells";
import { parseNumbers } from "../../form/field-values";

/** Parses a typed list of region ids and skips invalid entries. */
export const parseRegionIds = (text: string): number[] =>
  parseNumbers(text).filter((id) => id >= NO_REGION && id <= LAST_REGION);
