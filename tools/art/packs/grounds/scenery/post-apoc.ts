/*
 * Chooses the drawings for post-apocalyptic scenery, with variants for the tunnels, the
 * settlement's yard and shelter, and the old town. The variants are laid over the general table by
 * `sceneryPictures`, so they list only what differs. Yard and shelter share a common set and add
 * one piece each. Replacements have to fit the cells of the piece whose id they use.
 */
import * as dailyLife from "../../../terrain/objects/daily-life";
import * as doors from "../../../terrain/objects/doorways";
import { cargoCrate, metalDrum } from "../../../terrain/objects/drums";
import * as lastCamp from "../../../terrain/objects/last-camp";
import { goods, rack } from "../../../terrain/objects/racks";
import * as settlement from "../../../terrain/objects/settlement";
import { deadtree } from "../../../terrain/objects/trees";
import * as undergroundStairs from "../../../terrain/objects/underground-stairs";
import * as underworks from "../../../terrain/objects/underworks";
import { boulder } from "../../../terrain/objects/wilds";
import * as wreckage from "../../../terrain/objects/wreckage";
import type { Surface } from "../../../terrain/surface";
import { DOOR } from "../../objects/doors";
import type { SceneryLooks } from "../scenery-pictures";

/**
 * The second argument is the paint of the wall or ground around the piece. `shelter-door`,
 * `ruin-door` and `grate-door` use it for their frames, so that these match the wall.
 */
export const POST_APOC_SCENERY_LOOKS: SceneryLooks = {
  // Wrapped to leave out the base paint, which would otherwise land in the parameter that
  // `burnt-car` sets to true.
  wreck: (paint) => wreckage.carWreck(paint),
  "dead-tree": (paint) => deadtree(3, paint),
  boulder: (paint) => boulder(paint, "straw"),
  barricade: wreckage.scrapBarricade,
  marker: wreckage.roadMarker,
  "waste-drum": (paint) => metalDrum(paint, { label: "gold", isRusty: true }),
  "water-butt": settlement.waterButt,
  "cook-fire": settlement.cookFire,
  stall: settlement.tradeStall,
  sandbags: settlement.sandbags,
  watchpost: settlement.watchpost,
  notice: settlement.noticePallet,
  "commons-gate": (paint) => doors.doorway(doors.plainFrame("rust"), doors.scrapLeaf(paint)),
  bunk: (paint) => settlement.cot(paint, "moss"),
  stove: settlement.drumStove,
  "salvage-shelf": (paint) =>
    rack(
      paint,
      goods(["can", "jar", "box", "book", "bundle"], ["red", "teal", "gold", "moss", "rust", "blue"]),
      { seed: 3 },
    ),
  "long-table": settlement.messTable,
  "supply-crate": (paint) => cargoCrate(paint, "wood", "bone"),
  "shelter-door": (paint, wall) => doors.doorway(doors.plainFrame(wall), doors.scrapLeaf(paint)),
  rubble: wreckage.brokenConcrete,
  "burnt-car": (paint) => wreckage.carWreck(paint, true),
  column: wreckage.brokenColumn,
  signpost: wreckage.oldSignpost,
  grave: wreckage.markedGrave,
  "ruin-door": (paint, wall) => doors.doorway(doors.masonryFrame(wall), doors.scrapLeaf(paint, true)),
  rebar: wreckage.bentRods,
  fungus: underworks.glowCaps,
  cage: underworks.rustedCage,
  stalagmite: underworks.stalagmite,
  sump: underworks.sumpPipe,
  "hung-lantern": underworks.hungLantern,
  "grate-door": (paint, wall) => doors.doorway(doors.masonryFrame(wall), doors.barredLeaf(paint)),
};

/** Damaged versions of the scenery, for the tunnels below the streets. */
export const UNDERWORKS_LOOKS: SceneryLooks = {
  bunk: (paint) => lastCamp.bedroll(paint, "moss"),
  "cook-fire": lastCamp.coldFire,
  "supply-crate": lastCamp.lastSupplies,
  "burnt-car": () => lastCamp.dripShelter("#5f6d5e"),
  // A footbridge has nothing to do with the wreck's color, so it brings its own.
  wreck: () => lastCamp.footbridge("#a08658"),
  sandbags: lastCamp.brokenBarricade,
  "dead-tree": () => lastCamp.motherCap("#a8c84f"),
};

/** Repaired versions of the scenery, for the settlement. */
const COMMONS_LOOKS: SceneryLooks = {
  // The washing line is added to the finished barricade, so changes to `scrapBarricade` show here
  // too.
  barricade: (paint) =>
    dailyLife.washingLine(wreckage.scrapBarricade(paint), ["bone", "red", "blue", "straw"]),
  bunk: (paint) => dailyLife.wares(paint, "red"),
  marker: dailyLife.chalkGame,
};

/**
 * The shared set comes first, so a piece added after it wins.
 */
export const COMMONS_YARD_LOOKS: SceneryLooks = { ...COMMONS_LOOKS, sump: undergroundStairs.plankHatch };

/**
 * The exit of the longhouse is two cells wide. This half of its door always stays closed, and looks like the half
 * that opens.
 */
function secondLeaf(): Surface {
  // `open` is 0 because this half never moves. Size and colors have to match the half that opens,
  // or the two won't look like one door.
  const door = {
    width: 48,
    height: 64,
    body: "#7a5a3a",
    accent: "#9a5f38",
    open: 0,
    glow: 0,
    phase: 0,
  } as const;
  // Cuts 8 pixels from each side, 48 - 16 = 32, which leaves the width of one cell. The bottom 4
  // of the 64 rows are dropped as well.
  return DOOR["post-apocalyptic"](door).crop(8, 0, 32, 60);
}

/**
 * The closed door half takes the place of a column and ignores that piece's paint.
 */
export const SHELTER_LOOKS: SceneryLooks = { ...COMMONS_LOOKS, column: secondLeaf };

/** Rubble and wreckage for the old town. */
export const OLD_TOWN_LOOKS: SceneryLooks = {
  sandbags: lastCamp.brokenBarricade,
  // The same bedroll as in the tunnels, but with "rust" instead of "moss".
  bunk: (paint) => lastCamp.bedroll(paint, "rust"),
  "cook-fire": lastCamp.coldFire,
  "supply-crate": lastCamp.lastSupplies,
  marker: dailyLife.roadPaint,
  sump: undergroundStairs.underpassStair,
  "ruin-door": doors.boardedUpDoor,
};
