import * as doors from "../../../terrain/objects/doorways";
import { cargoCrate, metalDrum } from "../../../terrain/objects/drums";
import { goods, rack } from "../../../terrain/objects/racks";
import { deadtree } from "../../../terrain/objects/trees";
import * as wasteland from "../../../terrain/objects/wasteland";
import { boulder } from "../../../terrain/objects/wilds";
import type { SceneryLooks } from "../scenery-pictures";

export const POST_APOC_SCENERY_LOOKS: SceneryLooks = {
  wreck: (paint) => wasteland.carWreck(paint),
  "dead-tree": (paint) => deadtree(3, paint),
  boulder: (paint) => boulder(paint, "straw"),
  barricade: wasteland.scrapBarricade,
  marker: wasteland.roadMarker,
  "waste-drum": (paint) => metalDrum(paint, { label: "gold", isRusty: true }),
  "water-butt": wasteland.waterButt,
  "cook-fire": wasteland.cookFire,
  stall: wasteland.tradeStall,
  sandbags: wasteland.sandbags,
  watchpost: wasteland.watchpost,
  notice: wasteland.noticePallet,
  "commons-gate": (paint) => doors.doorway(doors.plainFrame("rust"), doors.scrapLeaf(paint)),
  bunk: (paint) => wasteland.cot(paint, "moss"),
  stove: wasteland.drumStove,
  "salvage-shelf": (paint) =>
    rack(
      paint,
      goods(["can", "jar", "box", "book", "bundle"], ["red", "teal", "gold", "moss", "rust", "blue"]),
      { seed: 3 },
    ),
  "long-table": wasteland.messTable,
  "supply-crate": (paint) => cargoCrate(paint, "wood", "bone"),
  "shelter-door": (paint) => doors.doorway(doors.plainFrame("#6f7f6a"), doors.scrapLeaf(paint)),
  rubble: wasteland.brokenConcrete,
  "burnt-car": (paint) => wasteland.carWreck(paint, true),
  column: wasteland.brokenColumn,
  signpost: wasteland.oldSignpost,
  grave: wasteland.markedGrave,
  "ruin-door": (paint) => doors.doorway(doors.laidFrame("#8a5f4a"), doors.scrapLeaf(paint, true)),
  rebar: wasteland.bentRods,
  fungus: wasteland.glowCaps,
  cage: wasteland.rustedCage,
  stalagmite: wasteland.stalagmite,
  sump: wasteland.sumpPipe,
  "hung-lantern": wasteland.hungLantern,
  "grate-door": (paint) => doors.doorway(doors.laidFrame("#697072"), doors.barredLeaf(paint)),
};
