import { LAST_REGION } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";

export const REGION_ID_OPTIONS = Array.from({ length: LAST_REGION }, (_, index) => index + 1);

/** The region ids painted on the map, in ascending order. */
export function paintedRegionIds({ regions }: Pick<GameMap, "regions">): number[] {
  const painted = new Uint8Array(LAST_REGION + 1);
  for (const id of regions) painted[id] = 1;
  return REGION_ID_OPTIONS.filter((id) => painted[id]);
}
