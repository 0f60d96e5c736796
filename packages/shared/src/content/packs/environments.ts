import { FANTASY_SCENERY } from "./fantasy/scenery";
import { MODERN_SCENERY } from "./modern/scenery";
import { POST_APOC_SCENERY } from "./post-apoc/scenery";
import type { SceneryObject } from "./scenery-specs";
import { SCI_FI_SCENERY } from "./sci-fi/scenery";

/** What makes a pack's drawings into landscapes. A pack without one has plain tilesets and maps as drawn. */
export interface PackEnvironment {
  /** Of the pack. */
  id: string;
  /** Every tileset of the pack holds all of it, in this order. */
  scenery: readonly SceneryObject[];
}

export const PACK_ENVIRONMENTS: readonly PackEnvironment[] = [
  { id: "fantasy", scenery: FANTASY_SCENERY },
  { id: "sci-fi", scenery: SCI_FI_SCENERY },
  { id: "modern", scenery: MODERN_SCENERY },
  { id: "post-apoc", scenery: POST_APOC_SCENERY },
];
