import type { MapScene } from "../scenery-specs";

// In work: the writer of this pack lays the scenes out together with its maps.
/** By map id. */
export const FANTASY_SCENES: Readonly<Record<string, MapScene>> = {};
