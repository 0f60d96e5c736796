import type { MapScene } from "../scenery-specs";

/** By map id. */
export const MODERN_SCENES: Readonly<Record<string, MapScene>> = {};
