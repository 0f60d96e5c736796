import { FANTASY_SCENERY } from "./fantasy/scenery";
import { FANTASY_SCENES } from "./fantasy/scenes";
import { MODERN_SCENERY } from "./modern/scenery";
import { MODERN_SCENES } from "./modern/scenes";
import { POST_APOC_SCENERY } from "./post-apoc/scenery";
import { POST_APOC_SCENES } from "./post-apoc/scenes";
import type { MapScene, SceneryObject } from "./scenery-specs";
import { SCI_FI_SCENERY } from "./sci-fi/scenery";
import { SCI_FI_SCENES } from "./sci-fi/scenes";

/** What makes a pack's drawings into landscapes. A pack without one has plain tilesets and maps as drawn. */
export interface PackEnvironment {
  /** Of the pack. */
  id: string;
  /** Every tileset of the pack holds all of it, in this order. */
  scenery: readonly SceneryObject[];
  /** By map id. */
  scenes: Readonly<Record<string, MapScene>>;
}

export const PACK_ENVIRONMENTS: readonly PackEnvironment[] = [
  { id: "fantasy", scenery: FANTASY_SCENERY, scenes: FANTASY_SCENES },
  { id: "sci-fi", scenery: SCI_FI_SCENERY, scenes: SCI_FI_SCENES },
  { id: "modern", scenery: MODERN_SCENERY, scenes: MODERN_SCENES },
  { id: "post-apoc", scenery: POST_APOC_SCENERY, scenes: POST_APOC_SCENES },
];
