/*
 * Defines the stamps, which are drawings several map cells in size, and turns each of them into a
 * picture that fits its cells exactly. The entries of `STAMP_DESIGNS` only hold a function that
 * draws, so nothing is drawn until `stampPicture` runs. That function may first swap the drawing
 * for an indoor one, then places it on a surface of `columns` by `rows` cells. The fields `canopy`
 * and `solid` aren't used here: the code that cuts the pictures into tiles reads them, and the
 * order of the list decides the order of those tiles.
 */
import type { TilesetWord } from "@halvane/shared/content/starter/tilesets/tileset-specs";
import { humanize } from "@halvane/shared/text/humanize";
import * as boundaries from "./objects/boundaries";
import * as containers from "./objects/containers";
import * as crops from "./objects/crops";
import * as fires from "./objects/fires";
import * as furniture from "./objects/furniture";
import * as cover from "./objects/ground-cover";
import { apothecary, cottage, forge } from "./objects/houses";
import * as market from "./objects/market";
import * as ponds from "./objects/ponds";
import * as practice from "./objects/practice";
import * as rooms from "./objects/rooms";
import * as street from "./objects/street";
import * as tombs from "./objects/tombs";
import { deadtree, pine, tree } from "./objects/trees";
import * as village from "./objects/village";
import { Surface } from "./surface";

/**
 * One stamp, measured in map cells of 32 pixels. `canopy` counts rows from the top but `solid`
 * lists them from the bottom, so the two must be compared with care. In an oak with 4 rows, a
 * canopy of 3 covers the rows 0 to 2, and the single `solid` string describes row 3.
 */
export interface StampDesign {
  /**
   * Identifies the stamp in the written table and also selects its indoor replacement, so a
   * renamed key must be changed in `CANDLE_STANDS` too.
   */
  readonly key: string;
  readonly name: string;
  /**
   * Mostly a label, but "Ponds" changes behavior: blocked cells of that category come from the
   * share of water in each cell, and `solid` is ignored.
   */
  readonly category: string;
  readonly columns: number;
  readonly rows: number;
  /**
   * Runs again for each picture. The result may be smaller than the cells of the stamp;
   * `stampPicture` aligns it.
   */
  readonly draw: () => Surface;
  /** The number of rows, from the top, that are drawn in front of characters. */
  readonly canopy: number;
  /** Blocked cells, from the bottom row up: "x" blocks. */
  readonly solid: readonly string[];
}

/**
 * Builds an entry from positional values. Without `solid` and `canopy`, characters can walk over
 * the whole stamp and nothing is drawn in front of them, as with rugs and flowers. The size is
 * given in columns and rows, not in pixels.
 */
function design(
  key: string,
  category: string,
  [columns, rows]: readonly [number, number],
  draw: () => Surface,
  solid: readonly string[] = [],
  canopy = 0,
): StampDesign {
  return { key, name: humanize(key), category, columns, rows, draw, canopy, solid };
}

/**
 * Blocks only the two middle cells of the bottom row in a stamp of four columns. Rows without a
 * string never block, so characters can pass behind the trunk, under the three canopy rows.
 */
const TREE_FOOT = [".xx."];
/**
 * The first string is the bottom row, where the gap leaves the middle cell free. The two rows
 * above it block completely. With 5 rows and a canopy of 2, the blocked rows 2 to 4 begin just
 * below the canopy.
 */
const HOUSE = ["xx.xx", "xxxxx", "xxxxx"];

/** Every stamp of the art set. Never change the order, because it sets the ids of the stamp tiles. */
export const STAMP_DESIGNS: readonly StampDesign[] = [
  design("oak", "Nature", [4, 4], () => tree(1), TREE_FOOT, 3),
  design("maple", "Nature", [4, 4], () => tree(5, "red"), TREE_FOOT, 3),
  design("cypress", "Nature", [2, 4], () => pine(1), ["xx"], 3),
  design("cherry", "Nature", [4, 4], () => tree(3, "pink"), TREE_FOOT, 3),
  design("cottage", "Buildings", [5, 5], cottage, HOUSE, 2),
  design("forge", "Buildings", [5, 5], forge, HOUSE, 2),
  design("apothecary", "Buildings", [5, 5], apothecary, HOUSE, 2),
  design("arch", "Buildings", [4, 4], boundaries.stoneArch, ["x..x"], 3),
  design("flowers", "Nature", [2, 2], cover.flowerBed),
  design("rocks", "Nature", [3, 2], cover.rockPile, ["xxx", "xxx"]),
  design("fountain", "Village", [4, 4], village.fountain, ["xxxx", "xxxx"], 2),
  design("shrine", "Village", [3, 3], village.shrine, ["xxx", "xxx"], 1),
  design("bed", "Interiors", [2, 3], () => furniture.bed(), ["xx", "xx", "xx"]),
  design("table", "Interiors", [3, 2], () => furniture.table(96), ["xxx"], 1),
  design("books", "Interiors", [2, 3], rooms.bookcase, ["xx"], 2),
  design("fireplace", "Interiors", [3, 3], () => fires.hearth(2), ["xxx", "xxx"], 1),
  design("door", "Buildings", [1, 2], rooms.doorway, ["x"]),
  design("gate", "Buildings", [4, 3], boundaries.ironGate, ["xxxx"], 1),
  design("dead-tree", "Nature", [3, 4], () => deadtree(3), [".x."], 3),
  design("grave", "Village", [1, 2], () => tombs.grave(), ["x"], 1),
  design("chest", "Interiors", [1, 1], () => containers.chest().crop(8, 28, 32, 32), ["x"]),
  design("chest-open", "Interiors", [1, 2], () => containers.chest(4).crop(8, 0, 32, 60), ["x"]),
  design("notice", "Village", [2, 2], village.noticeBoard, ["xx"], 1),
  design("lantern", "Village", [1, 3], () => street.lamp(), ["x"], 2),
  design("cabbage", "Crops", [2, 2], crops.cabbages),
  design("wheat", "Crops", [2, 2], crops.wheat),
  design("pumpkins", "Crops", [2, 2], crops.pumpkins),
  design("beans", "Crops", [2, 2], crops.beans),
  design("fence", "Boundaries", [3, 1], boundaries.fenceRun, ["xxx"]),
  design("farm-gate", "Boundaries", [2, 2], boundaries.farmGate, ["xx"], 1),
  design("post", "Boundaries", [1, 1], boundaries.singlePost, ["x"]),
  design("well", "Village", [2, 3], () => street.well(), ["xx"], 1),
  design("broken-wall", "Boundaries", [3, 2], boundaries.brokenWall, ["xxx"], 1),
  design("stairs", "Interiors", [3, 3], boundaries.stairsDown),
  design("crypt", "Buildings", [3, 3], boundaries.crypt, ["x.x", "xxx"], 1),
  design("pillar", "Interiors", [2, 4], rooms.column, ["xx"], 3),
  design("training-dummy", "Village", [1, 2], practice.trainingDummy, ["x"], 1),
  design("weapon-rack", "Interiors", [2, 2], practice.weaponRack, ["xx"], 1),
  design("tool-rack", "Interiors", [2, 2], practice.toolRack, ["xx"], 1),
  design("forge-hearth", "Interiors", [3, 3], rooms.forgeHearth, ["xxx", "xxx"], 1),
  design("red-banner", "Village", [1, 2], () => street.banner("red")),
  design("soup-table", "Village", [3, 2], market.soupTable, ["xxx"], 1),
  design("aid-crate", "Village", [2, 2], village.aidCrate, ["xx"], 1),
  design("shop-counter", "Interiors", [4, 2], rooms.counter, ["xxxx"], 1),
  design("clinic-bed", "Interiors", [2, 3], rooms.clinicBed, ["xx", "xx", "xx"]),
  design("medicine-cabinet", "Interiors", [2, 3], rooms.medicineCabinet, ["xx"], 2),
  design("market-produce", "Village", [3, 3], market.produceStall, ["xxx"], 2),
  design("council-table", "Interiors", [4, 3], rooms.councilTable, ["xxxx", "xxxx"], 1),
  design("whole-red-rug", "Rugs", [5, 4], rooms.redRug),
  design("whole-round-rug", "Rugs", [4, 3], rooms.roundRug),
  design("barrel", "Interiors", [1, 2], () => containers.barrel(), ["x"], 1),
  design("crate-pile", "Interiors", [2, 3], village.cratePile, ["xx"], 2),
  design("log-barricade", "Boundaries", [3, 2], boundaries.barricade, ["xxx"], 1),
  design("memorial-wall", "Village", [3, 3], village.memorialWall, ["xxx"], 1),
  design("rations-stall", "Village", [3, 3], market.rationsStall, ["xxx"], 2),
  design("unlit-lantern", "Village", [1, 3], () => street.lamp(false), ["x"], 2),
  design("pond-bean", "Ponds", [6, 4], ponds.beanPond),
  design("pond-teardrop", "Ponds", [5, 5], ponds.teardropPond),
  design("pond-winding", "Ponds", [10, 6], ponds.windingPond),
  design("pond-cove", "Ponds", [7, 5], ponds.covePond),
  design("moss-island", "Ground cover", [5, 4], cover.mossIsland),
  design("root-drift", "Ground cover", [5, 3], cover.rootDrift),
  design("leaf-drift", "Ground cover", [5, 3], cover.leafDrift),
  design("worn-stones", "Ground cover", [4, 3], cover.wornStones),
  design("ferns", "Ground cover", [4, 3], cover.ferns),
  design("low-thicket", "Ground cover", [5, 3], cover.lowThicket, ["xxxxx", "xxxxx", ".xxx."]),
  design("fallen-log", "Ground cover", [3, 2], cover.fallenLog, ["xxx"]),
  design("trail-verge", "Ground cover", [5, 2], cover.trailVerge),
];

/**
 * The keys must match those in `STAMP_DESIGNS` exactly. The type accepts any string, so a
 * misspelled key would go unnoticed and the outdoor drawing would stay. Each replacement also has
 * to fill the same cells as the drawing it replaces, because the stamp table is made from the
 * outdoor drawings and gives one layout of tiles.
 */
const CANDLE_STANDS: Readonly<Record<string, () => Surface>> = {
  lantern: () => fires.candleStand(),
  "unlit-lantern": () => fires.candleStand(false),
};

/** Replacements for stamps that only make sense outdoors. They have the same size. */
const INDOOR_REPLACEMENTS: Partial<Record<TilesetWord, typeof CANDLE_STANDS>> = {
  interior: CANDLE_STANDS,
  dungeon: CANDLE_STANDS,
  "battle-arena": CANDLE_STANDS,
};

/** Places a drawing at the bottom center of its cells. */
export function stampPicture({ key, columns, rows, draw }: StampDesign, tileset?: TilesetWord): Surface {
  // Falls back to the stamp's own drawing in three cases: no tileset is given, the tileset has no
  // replacements, or it has none for this key.
  const drawing = ((tileset && INDOOR_REPLACEMENTS[tileset]?.[key]) ?? draw)();
  // Half of the spare width goes to the left. A drawing 32 pixels wide in one column gets 0; one
  // of 50 pixels in two columns gets (64 - 50) / 2 = 7. A drawing that is too wide gets a negative
  // value and loses pixels on both sides, because a surface without wrapping ignores positions
  // outside it.
  const left = Math.round((columns * 32 - drawing.w) / 2);
  // Spare height stays empty at the top, so objects stand on the lower edge of their cells. The
  // open chest is 60 pixels high in two rows, so it starts at 64 - 60 = 4. Rows that reach above
  // the top are dropped.
  return new Surface(columns * 32, rows * 32).blit(drawing, left, rows * 32 - drawing.h);
}
