import { FANTASY_SCENERY, FANTASY_SCENERY_NAMES } from "./fantasy/scenery";
import { FANTASY_SCENES } from "./fantasy/scenes";
import { MODERN_SCENERY, MODERN_SCENERY_NAMES } from "./modern/scenery";
import { MODERN_SCENES } from "./modern/scenes";
import { POST_APOC_SCENERY, POST_APOC_SCENERY_NAMES } from "./post-apoc/scenery";
import { POST_APOC_SCENES } from "./post-apoc/scenes";
import type { MapScene, SceneryNames, SceneryObject } from "./scenery-specs";
import { SCI_FI_SCENERY, SCI_FI_SCENERY_NAMES } from "./sci-fi/scenery";
import { SCI_FI_SCENES } from "./sci-fi/scenes";

/** What makes a pack's drawings into landscapes. A pack without one has plain tilesets and maps as drawn. */
export interface PackEnvironment {
  /** Of the pack. */
  id: string;
  /** Every tileset of the pack holds all of it, in this order. */
  scenery: readonly SceneryObject[];
  /** Pieces that picture something else on one tileset have a name of their own there. */
  names?: SceneryNames;
  /** By map id. */
  scenes: Readonly<Record<string, MapScene>>;
}

export const PACK_ENVIRONMENTS: readonly PackEnvironment[] = [
  { id: "fantasy", scenery: FANTASY_SCENERY, names: FANTASY_SCENERY_NAMES, scenes: FANTASY_SCENES },
  { id: "sci-fi", scenery: SCI_FI_SCENERY, names: SCI_FI_SCENERY_NAMES, scenes: SCI_FI_SCENES },
  { id: "modern", scenery: MODERN_SCENERY, names: MODERN_SCENERY_NAMES, scenes: MODERN_SCENES },
  { id: "post-apoc", scenery: POST_APOC_SCENERY, names: POST_APOC_SCENERY_NAMES, scenes: POST_APOC_SCENES },
];

/** The environment's scenery as it is seen on one tileset. */
export const sceneryOn = (tilesetId: string, { id, scenery, names }: PackEnvironment): SceneryObject[] =>
  scenery.map((piece) => {
    const look = names?.[tilesetId]?.[piece.id.slice(id.length + 1)];
    if (look === undefined) return piece;
    const [seenAs, stamped] = typeof look === "string" ? [look] : look;
    return { ...piece, seenAs, stamped };
  });
