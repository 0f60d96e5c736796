/*
 * Maps names of scenery to the functions that draw them. The first table holds the plain looks,
 * and the four others give different looks to some of the same names. Nothing is drawn until an
 * entry is called with the paint of its material and, for doors, the wall around it. The entries
 * choose colors and options, while the imported functions do the drawing. The habitat and dock
 * tables are built on the concourse table, so a change there reaches both.
 */
import * as aftermath from "../../../terrain/objects/aftermath";
import * as concourse from "../../../terrain/objects/concourse";
import * as doors from "../../../terrain/objects/doorways";
import { canister, cargoCrate, metalDrum } from "../../../terrain/objects/drums";
import * as machines from "../../../terrain/objects/machines";
import { goods, rack } from "../../../terrain/objects/racks";
import { stairwell } from "../../../terrain/objects/stairs";
import * as station from "../../../terrain/objects/station";
import type { SceneryLooks } from "../scenery-pictures";

/** Cold light for working devices. */
const COLD = "cyan";
/** The only warm color, for living areas and danger. */
const WARM = "gold";

/**
 * An entry that names an imported function directly passes on the caller's arguments unchanged.
 * Entries that need fixed colors are wrapped in an arrow function.
 */
export const SCI_FI_SCENERY_LOOKS: SceneryLooks = {
  crate: (paint) => cargoCrate(paint, "steel", WARM),
  canister: (paint) => canister(paint, COLD),
  strut: machines.strut,
  // A working console gets a light color, and the dead console below passes null in the same
  // place.
  console: (paint) => station.console(paint, COLD),
  // The five doors are built alike: the frame comes from the wall, the leaves from the door's own
  // paint. They differ in the options of the leaves.
  hatch: (paint, wall) => doors.doorway(doors.plainFrame(wall), doors.slidingLeaves(paint, { light: COLD })),
  vent: machines.steamVent,
  bunk: (paint) => station.bunk(paint, "navy"),
  locker: station.lockers,
  "mess-table": station.canteenTable,
  planter: (paint) => station.trough(paint, "steel", COLD),
  "hab-door": (paint, wall) =>
    doors.doorway(doors.plainFrame(wall), doors.slidingLeaves(paint, { light: WARM, pane: COLD })),
  notice: (paint) => station.lightBoard(paint, COLD),
  bench: station.labBench,
  // Shapes and colors are separate lists, three and four long, so they do not form pairs.
  rack: (paint) =>
    rack(paint, goods(["jar", "bottle", "jar"], [COLD, "slime", "violet", "bone"]), { seed: 5 }),
  tank: machines.tank,
  core: machines.reactor,
  "lab-door": (paint, wall) =>
    doors.doorway(
      doors.plainFrame(wall),
      doors.slidingLeaves(paint, { light: COLD, pane: COLD, stripes: WARM }),
    ),
  "lab-crate": (paint) => cargoCrate(paint, "plaster", COLD),
  pallet: machines.loadedPallet,
  drum: (paint) => metalDrum(paint, { label: "bone" }),
  crane: machines.loaderArm,
  "blast-door": (paint, wall) =>
    doors.doorway(doors.plainFrame(wall), doors.slidingLeaves(paint, { light: "ruby", stripes: WARM })),
  "dock-stairs": stairwell,
  "dock-sign": station.bayMarker,
  debris: machines.debris,
  "dead-console": (paint) => station.console(paint, null),
  "fallen-strut": machines.fallenStrut,
  "emergency-light": machines.emergencyLight,
  "sealed-door": (paint, wall) =>
    doors.doorway(doors.plainFrame(wall), doors.slidingLeaves(paint, { light: "night", isWelded: true })),
  "derelict-crate": (paint) => machines.splitCrate(paint),
};

/** Decorated versions of the scenery, for the station's meeting place. */
export const CONCOURSE_LOOKS: SceneryLooks = {
  bench: concourse.mendingStand,
  "dead-console": (paint) => concourse.coveredDesk(station.console(paint, null)),
  "fallen-strut": (paint) => concourse.decoratedGirder(machines.fallenStrut(paint)),
  rack: (paint) =>
    concourse.restingPlace(paint, "plum", [
      [20, 20, "ember"],
      [44, 24, "teal"],
      [25, 44, "gold"],
    ]),
  // Repeats the trough of the plain planter above. A change to one must be made to the other if
  // they are to match.
  planter: (paint) => concourse.herbGarden(station.trough(paint, "steel", COLD), paint),
  "dock-sign": concourse.paintedMarker,
  "dock-stairs": (paint) => concourse.lowStage(paint, COLD),
};

/**
 * The spread comes first so that later entries win: the teal rack replaces the plum one, and the
 * strut is added as an eighth name.
 */
export const HABITAT_LOOKS: SceneryLooks = {
  ...CONCOURSE_LOOKS,
  strut: (paint) => station.hatchControls(paint, COLD),
  rack: (paint) =>
    concourse.restingPlace(paint, "teal", [
      [32, 18, "cream"],
      [18, 40, "pink"],
      [46, 42, "cream"],
    ]),
};

/** Empty versions of the scenery, for the dock. */
export const DOCK_LOOKS: SceneryLooks = {
  ...CONCOURSE_LOOKS,
  strut: (paint) => station.hatchControls(paint, COLD),
  rack: (paint) => concourse.restingPlace(paint, "navy", [[34, 22, "ember"]]),
};

/** Damaged versions of the scenery, for the lower decks. */
export const DERELICT_LOOKS: SceneryLooks = {
  rack: aftermath.strippedBerth,
  locker: aftermath.burstLocker,
  "hab-door": () => aftermath.tornDoor("#6c747c"),
  // Takes no paint, so a new color for the material does not change this picture. The torn door
  // and the buckled deck work the same way.
  crane: () => aftermath.overturnedTable("#6e6656"),
  crate: aftermath.looseCargo,
  core: aftermath.strandedReactor,
  tank: aftermath.brokenTank,
  notice: aftermath.fallenNotice,
  "dock-stairs": () => aftermath.buckledDeck("ground #59616d"),
};
