/*
 * Brings the furniture drawings into frames of one size, ready to be put on a sheet. DRAWINGS
 * links each piece's name to the function that draws it, and furnishingFrames calls these
 * functions and places the results. The order of the frames comes from FURNISHING_NAMES, not from
 * the order of the table here.
 */
import { FURNISHING_FRAME } from "@halvane/shared/content/sample-game/furnishings/frames";
import {
  FURNISHING_NAMES,
  FURNISHINGS,
  type Furnishing,
} from "@halvane/shared/content/sample-game/furnishings/pieces";
import { turnips } from "../objects/crops";
import { tomb } from "../objects/tombs";
import { PLANTS } from "../small/plants";
import { Surface } from "../surface";
import * as clinic from "./clinic";
import * as crypt from "./crypt";
import * as hall from "./hall";
import * as home from "./home";
import * as outside from "./outside";
import * as shop from "./shop";
import * as smithy from "./smithy";

/**
 * The Record type demands an entry for every Furnishing, so a new piece doesn't compile until it
 * has a drawing. The plants are looked up by their text names, and the exclamation marks silence
 * the check: a renamed plant would only show up when its frame is drawn.
 */
const DRAWINGS: Readonly<Record<Furnishing, () => Surface>> = {
  window: home.window,
  "wall-shelf": home.wallShelf,
  "coat-hooks": home.coatHooks,
  wardrobe: home.wardrobe,
  stove: home.stove,
  armchair: home.armchair,
  "supper-table": home.supperTable,
  "pamphlet-table": home.pamphletTable,
  "shop-front": shop.shopFront,
  "jar-rack": shop.jarRack,
  "tool-shelves": shop.toolShelves,
  "hanging-food": shop.hangingFood,
  "ration-table": shop.rationTable,
  "aid-counter": clinic.aidCounter,
  chart: clinic.chart,
  "folding-screen": clinic.foldingScreen,
  "drying-herbs": clinic.dryingHerbs,
  "wash-stand": clinic.washStand,
  "planning-board": hall.planningBoard,
  "honor-tablet": hall.honorTablet,
  "wall-banner": hall.wallBanner,
  bench: hall.bench,
  lectern: hall.lectern,
  "quenching-trough": smithy.quenchingTrough,
  grindstone: smithy.grindstone,
  "coal-heap": smithy.coalHeap,
  "work-bench": smithy.workBench,
  "armor-stand": smithy.armorStand,
  "watch-book": crypt.watchBook,
  "relief-shelf": crypt.reliefShelf,
  "wall-chains": crypt.wallChains,
  "fallen-spears": crypt.fallenSpears,
  "torn-banner": crypt.tornBanner,
  "wall-crest": crypt.wallCrest,
  "name-niche": crypt.nameNiche,
  "produce-bins": shop.produceBins,
  "way-out": home.wayOut,
  "open-grave": outside.openGrave,
  "spiked-logs": outside.spikedLogs,
  "supply-cache": outside.supplyCache,
  "scout-banner": outside.scoutBanner,
  tomb,
  "faded-notice": outside.fadedNotice,
  "house-door": outside.houseDoor,
  toadstools: PLANTS.Mushrooms!,
  "wild-herbs": PLANTS["Wild Herbs"]!,
  "turnip-bed": turnips,
};

/** Draws each piece in a frame that is three cells wide. The event's cell is the middle one. */
export const furnishingFrames = (): Surface[] =>
  FURNISHING_NAMES.map((name) => {
    const { frameWidth, frameHeight, originY } = FURNISHING_FRAME;
    const drawing = DRAWINGS[name]();
    // Pieces of three cells fill the frame. Others start at 32, the middle cell, so a piece of two
    // cells reaches into the right one.
    const left = FURNISHINGS[name].width === 3 ? 0 : 32;
    // Subtracting the height puts the bottom edge of every drawing on originY, whether it is 96
    // pixels high or 36 like the way out.
    return new Surface(frameWidth, frameHeight).blit(drawing, left, originY - drawing.h);
  });
