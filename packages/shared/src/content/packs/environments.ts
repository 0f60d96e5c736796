import { FANTASY_SCENERY, FANTASY_SCENERY_NAMES } from "./fantasy/scenery";
import { FANTASY_SCENES } from "./fantasy/scenes";
import { MODERN_SCENERY, MODERN_SCENERY_NAMES } from "./modern/scenery";
import { MODERN_SCENES } from "./modern/scenes";
import { POST_APOC_SCENERY, POST_APOC_SCENERY_NAMES } from "./post-apoc/scenery";
import { POST_APOC_SCENES } from "./post-apoc/scenes";
import type { MapScene, SceneryNames, SceneryObject } from "./scenery-specs";
import { SCI_FI_SCENERY, SCI_FI_SCENERY_NAMES } from "./sci-fi/scenery";
import { SCI_FI_SCENES } from "./sci-fi/scenes";

/**
 * The scenery and scenes that turn a pack's text drawings into landscapes. Packs without an environment have plain
 * tilesets and simple maps.
 */
export interface PackEnvironment {
  id: string;
  /** All scenery, in the order of its tiles. Each tileset of the pack contains all of it. */
  scenery: readonly SceneryObject[];
  /** Names for scenery that looks different on some tilesets. */
  names?: SceneryNames;
  /** Scenes by map id. */
  scenes: Readonly<Record<string, MapScene>>;
}

export const PACK_ENVIRONMENTS: readonly PackEnvironment[] = [
  { id: "fantasy", scenery: FANTASY_SCENERY, names: FANTASY_SCENERY_NAMES, scenes: FANTASY_SCENES },
  { id: "sci-fi", scenery: SCI_FI_SCENERY, names: SCI_FI_SCENERY_NAMES, scenes: SCI_FI_SCENES },
  { id: "modern", scenery: MODERN_SCENERY, names: MODERN_SCENERY_NAMES, scenes: MODERN_SCENES },
  { id: "post-apoc", scenery: POST_APOC_SCENERY, names: POST_APOC_SCENERY_NAMES, scenes: POST_APOC_SCENES },
];

/** The environment's scenery, with the names that it has on this tileset. */
export const sceneryOn = (tilesetId: string, { id, scenery, names }: PackEnvironment): SceneryObject[] =>
  scenery.map((piece) => {
    const look = names?.[tilesetId]?.[piece.id.slice(id.length + 1)];
    if (look === undefined) return piece;
    const [seenAs, stamped] = typeof look === "string" ? [look] : look;
    return { ...piece, seenAs, stamped };
  });
