import * as doors from "../../../terrain/objects/doorways";
import { canister, cargoCrate, metalDrum } from "../../../terrain/objects/drums";
import { goods, rack } from "../../../terrain/objects/racks";
import { stairwell } from "../../../terrain/objects/stairs";
import * as station from "../../../terrain/objects/station";
import type { SceneryLooks } from "../scenery-pictures";

/** Cold light marks what works. */
const COLD = "cyan";
/** The one warm colour: where people live, and where danger is. */
const WARM = "gold";

export const SCI_FI_SCENERY_LOOKS: SceneryLooks = {
  crate: (paint) => cargoCrate(paint, "steel", WARM),
  canister: (paint) => canister(paint, COLD),
  strut: station.strut,
  console: (paint) => station.console(paint, COLD),
  hatch: (paint) => doors.doorway(doors.plainFrame("#a9b2bb"), doors.slidingLeaves(paint, { light: COLD })),
  vent: station.steamVent,
  bunk: (paint) => station.bunk(paint, "#3f5a58"),
  locker: station.lockers,
  "mess-table": station.canteenTable,
  planter: (paint) => station.trough(paint, "steel", COLD),
  "hab-door": (paint) =>
    doors.doorway(doors.plainFrame("#b6bcc2"), doors.slidingLeaves(paint, { light: WARM, pane: COLD })),
  notice: (paint) => station.lightBoard(paint, COLD),
  bench: station.labBench,
  rack: (paint) =>
    rack(paint, goods(["jar", "bottle", "jar"], [COLD, "slime", "violet", "bone"]), { seed: 5 }),
  tank: station.tank,
  core: station.reactor,
  "lab-door": (paint) =>
    doors.doorway(
      doors.plainFrame("#e6eaee"),
      doors.slidingLeaves(paint, { light: COLD, pane: COLD, stripes: WARM }),
    ),
  "lab-crate": (paint) => cargoCrate(paint, "plaster", COLD),
  pallet: station.loadedPallet,
  drum: (paint) => metalDrum(paint, { label: "bone" }),
  crane: station.loaderArm,
  "blast-door": (paint) =>
    doors.doorway(doors.plainFrame("#9aa3ad"), doors.slidingLeaves(paint, { light: "ruby", stripes: WARM })),
  "dock-stairs": stairwell,
  "dock-sign": station.bayMarker,
  debris: station.debris,
  "dead-console": (paint) => station.console(paint, null),
  "fallen-strut": station.fallenStrut,
  "emergency-light": station.emergencyLight,
  "sealed-door": (paint) =>
    doors.doorway(
      doors.plainFrame("#616a75"),
      doors.slidingLeaves(paint, { light: "night", isWelded: true }),
    ),
  "derelict-crate": (paint) => station.splitCrate(paint),
};
