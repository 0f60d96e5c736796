/*
 * Lists the scenery pieces of the pack and the names some of them take on particular tilesets. A
 * piece has a key, a shown name, a kind, a size and optional collision settings. The name tables
 * use the same keys, so renaming a piece means renaming its entries there as well. Legends use
 * many of these keys too, such as "strut" and "dock-sign".
 */
import type { SceneryNames, SceneryObject } from "../scenery-specs";
import { sceneryPieces } from "../writing/scenery-pieces";

/**
 * Sizes are columns by rows, and a walls string has one group per row. The bunk is [2, 3] with "..
 * ## ##", which leaves its top row of two open and blocks the two rows below. The vent turns
 * collision off, so it can be walked into as a hazard with damage 4.
 */
const piece = sceneryPieces("sci-fi");

/** The pack's scenery, in the same order as in the shipped sheets. */
export const SCI_FI_SCENERY: readonly SceneryObject[] = [
  piece("crate", "Cargo Crate", "crate", [2, 2]),
  piece("canister", "Canister", "barrel", [1, 2]),
  piece("strut", "Support Strut", "pillar", [1, 3]),
  piece("console", "Console", "table", [3, 2], { walls: "### ###" }),
  piece("hatch", "Hatch", "door", [2, 3], { collisionKind: "door" }),
  piece("vent", "Steam Vent", "spikes", [1, 1], { collision: false, collisionKind: "hazard", damage: 4 }),
  piece("bunk", "Bunk", "bed", [2, 3], { walls: ".. ## ##" }),
  piece("locker", "Locker", "shelf", [2, 3]),
  piece("mess-table", "Mess Table", "table", [3, 2], { walls: "### ###" }),
  piece("planter", "Planter", "bush", [2, 2]),
  piece("hab-door", "Hab Door", "door", [2, 3], { collisionKind: "door" }),
  piece("notice", "Notice Board", "sign", [2, 2]),
  piece("bench", "Lab Bench", "table", [3, 2], { walls: "### ###" }),
  piece("rack", "Sample Rack", "shelf", [2, 3]),
  piece("tank", "Containment Tank", "pillar", [2, 3]),
  piece("core", "Reactor Core", "statue", [2, 3]),
  piece("lab-door", "Airlock", "door", [2, 3], { collisionKind: "door" }),
  piece("lab-crate", "Specimen Crate", "crate", [2, 2]),
  piece("pallet", "Cargo Pallet", "crate", [2, 2]),
  piece("drum", "Fuel Drum", "barrel", [1, 2]),
  piece("crane", "Loader Arm", "pillar", [3, 3]),
  piece("blast-door", "Blast Door", "door", [2, 3], { collisionKind: "door" }),
  piece("dock-stairs", "Ramp", "stairs", [3, 3], { collision: false, collisionKind: "passable" }),
  piece("dock-sign", "Bay Marker", "sign", [2, 2]),
  piece("debris", "Debris", "rubble-pile", [2, 2]),
  piece("dead-console", "Dead Console", "table", [3, 2], { walls: "### ###" }),
  piece("fallen-strut", "Fallen Strut", "pillar", [3, 2]),
  piece("emergency-light", "Emergency Light", "brazier", [1, 2]),
  piece("sealed-door", "Sealed Door", "door", [2, 3], { collisionKind: "door" }),
  piece("derelict-crate", "Split Crate", "crate", [2, 2]),
];

/**
 * An entry is either a name or a name with a pattern laid out like the walls strings. The pattern
 * has to fit the size of the piece: rack is [2, 3], so "__ __ .." has three groups of two. The
 * deck tileset uses this table as it is, while habitat and dock copy it and add a name for strut,
 * so a change here reaches all three.
 */
const CONCOURSE_NAMES: SceneryNames[string] = {
  bench: "Mending Stand",
  "dead-console": "Market Stall",
  "fallen-strut": ["String of Lights", "^^^ ..."],
  rack: ["Cushions", "__ __ .."],
  planter: "Herb Planter",
  "dock-sign": ["Floor Signs", "__ .."],
  "dock-stairs": "Low Stage",
};

/** Names for scenery that looks different on some tilesets, and optionally the part that authors can place there. */
export const SCI_FI_SCENERY_NAMES: SceneryNames = {
  "tileset-sci-fi-deck": CONCOURSE_NAMES,
  "tileset-sci-fi-habitat": { ...CONCOURSE_NAMES, strut: "Hatch Controls" },
  "tileset-sci-fi-dock": { ...CONCOURSE_NAMES, strut: "Hatch Controls" },
  "tileset-sci-fi-derelict": {
    rack: ["Torn Mattress", "__ __ .."],
    locker: ["Burst Locker", "__ __ .."],
    "hab-door": ["Torn Door", "__ __ .."],
    crane: ["Thrown Table", "___ ___ ..."],
    crate: ["Loose Cargo", "__ .."],
    core: ["Stranded Reactor", "__ __ .."],
    tank: ["Broken Tank", "__ __ .."],
    notice: ["Fallen Notices", "__ .."],
    "dock-stairs": "Buckled Deck",
  },
};
