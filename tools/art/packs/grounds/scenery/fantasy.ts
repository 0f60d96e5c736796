/*
 * Chooses a drawing for each piece of fantasy scenery, with replacements for the village and the
 * crypt. `sceneryPictures` calls the chosen function with the piece's paint and its base paint,
 * and throws an error if the result is larger than the piece's cells.
 */
import { barrel } from "../../../terrain/objects/containers";
import { hearth } from "../../../terrain/objects/fires";
import { bed, shelf } from "../../../terrain/objects/furniture";
import { toolRack } from "../../../terrain/objects/practice";
import { stairwell } from "../../../terrain/objects/stairs";
import { grave } from "../../../terrain/objects/tombs";
import { pine } from "../../../terrain/objects/trees";
import { barrowSteps, openedFloor } from "../../../terrain/objects/underground-stairs";
import { brazier } from "../../../terrain/objects/village";
import { gardenCottage, inn, smithy, thatchedPorch } from "../../../terrain/objects/village-houses";
import * as things from "../../../terrain/objects/village-things";
import { boulder, fernClump, greatBush, oak, rubbleHeap, stump } from "../../../terrain/objects/wilds";
import type { SceneryLooks } from "../scenery-pictures";

/**
 * Functions listed by name receive both paints. The wrapped ones choose their own arguments:
 * `boulder`, for example, has a second parameter that would otherwise receive the base paint.
 */
export const FANTASY_SCENERY_LOOKS: SceneryLooks = {
  "field-rock": (paint) => boulder(paint),
  "field-bush": (paint) => greatBush(paint, 1, "ruby"),
  "field-tree": (paint) => oak(paint),
  "field-fence": things.railFence,
  "field-sign": things.signpost,
  door: things.oakDoor,
  barrel,
  crate: things.crates,
  well: things.villageWell,
  "stall-sign": things.shopSign,
  table: things.tableWithMeal,
  bed,
  shelf: (paint) => shelf(64, 1, paint),
  chest: things.lowChest,
  hearth: () => hearth(),
  stairs: stairwell,
  // The paint comes second here, so `pine` can't be listed by name.
  pine: (paint) => pine(1, paint),
  stump,
  fern: fernClump,
  boulder: (paint) => boulder(paint, "moss"),
  shrine: things.waysideShrine,
  pillar: things.slimPillar,
  brazier: () => brazier(),
  grave: () => grave(),
  rubble: (paint) => rubbleHeap(paint),
  spikes: things.spikeTrap,
  "vale-inn": inn,
  "vale-forge": smithy,
  "vale-cottage": gardenCottage,
  workbench: things.smithBench,
  anvil: things.anvilBlock,
  "tool-rack": toolRack,
};

/**
 * The pieces keep their size and blocked cells, so the porch and the steps must fit the cells of
 * the hearth and the stairs.
 */
export const VILLAGE_LOOKS: SceneryLooks = {
  hearth: () => thatchedPorch("ground #b8934e"),
  stairs: () => barrowSteps("stone"),
};

/**
 * Uses fixed ground colors, so the tree's own color has no effect on the opening in the floor.
 */
export const CRYPT_LOOKS: SceneryLooks = {
  "field-tree": () => openedFloor("ground #66564a", "ground #72747f"),
};
