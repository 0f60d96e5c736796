/*
 * Holds the decoration of the pack's four sci-fi maps as plain data, keyed by map id. `feet` and
 * `cells` read strings of positions, with the column before the row: "32,9" is column 32, row 9.
 * `drawing` turns each indented floor picture into rows, and the legend beside it gives each
 * character its floor from the shared legends. Every scene sets joined walls, scenery, tops and
 * laid floors, and adds further lists where it needs them. Nothing is computed here beyond these
 * conversions, so a moved map cell must be followed by hand in every list that names it.
 */
import { cells } from "../../written-cells";
import type { MapScene } from "../scenery-specs";
import { drawing } from "../writing/drawing";
import { feet } from "../writing/scenery-pieces";
import { DECK, DERELICT, DOCK, HABITAT } from "./legends";

/**
 * Piece names such as "mess-table" equal material ids in the pack's tilesets without "sci-fi-".
 * `fadingPieces` repeats names from the same scene's `scenery`, and each `doorLeaves` position
 * recurs in `closed`, as 11,17 does in the cargo dock, so change both together. Floor drawings
 * count from the map's top left, so leading rows of dots are needed to keep later rows in place.
 * In each legend "." is an empty entry. That is why the lower decks write the derelict floor,
 * whose own character is ".", as ",". The closing backtick must line up with the rows, because its
 * indentation is cut from each.
 */
export const SCI_FI_SCENES: Readonly<Record<string, MapScene>> = {
  "map-sci-fi-concourse": {
    joinedWalls: { sealed: [], continueOutside: "beside" },
    scenery: feet({
      crate: "3,3 5,3 7,21",
      canister: "7,3",
      notice: "10,3 32,9",
      console: "31,3 17,21",
      planter: "27,3 16,5 23,5 30,22 12,23",
      "dock-stairs": "17,18",
      "mess-table": "16,9 23,9 29,9 25,17 30,17 25,21",
      strut: "13,19 20,19",
      locker: "3,19 6,19",
    }),
    fadingPieces: ["locker", "strut"],
    tops: feet({
      notice: "14,0 20,0 26,0",
      "emergency-light": "14,25 18,25",
      // Dirt around the middle hatch, where something came in.
      debris: "19,22 22,23",
      planter: "14,5 18,5 20,5 25,5 27,5 24,14 27,14 30,14 2,14 5,14 8,14",
      rack: "14,16 20,16 4,16",
      "dock-sign": "7,22 16,22 28,22",
    }),
    overhead: feet({
      bench: "16,8 29,8",
      "dead-console": "23,8",
      "fallen-strut": "15,17 18,17 26,8",
    }),
    laidFloors: {
      legend: { ".": {}, ":": DECK[":"], "=": DECK["="] },
      layout: drawing(`
        ....................................
        ....................................
        ....................................
        ....................................
        .................................=..
        .................................=..
        .................................=..
        .................................=..
        .................................=..
        .................................=..
        .................................=..
        .................................=..
        .==.........======================..
        .................................=..
        .:::::::::=............:::::::::.=..
        ..........=..========............=..
        ..........=..========..=========.=..
        ..........=..========..=========.=..
        ..........=..========..=========.=..
        ..........=..========..=========.=..
        ..........=............=========.=..
        ..........=............=========.=..
        ..........=......................=..
        .....=============================..
        .......=........=............=......
        `),
    },
  },
  "map-sci-fi-habitat-ring": {
    joinedWalls: { sealed: [[9, 21]], continueOutside: "beside", glazed: true },
    scenery: feet({
      planter: "3,3 7,3 3,6 7,6 19,19",
      "mess-table": "14,6 19,6 18,11",
      console: "5,18",
      tank: "16,19",
    }),
    fadingPieces: ["tank"],
    uncovered: cells("20,5 20,6"),
    doorLeaves: feet({ strut: "11,21" }),
    closed: cells("9,21 11,21"),
    // The boards list whose turn it is to water the beans and to keep watch.
    tops: feet({ notice: "11,0 8,7 14,7", rack: "6,13 15,13", planter: "2,19 4,19 6,19 8,19 14,19" }),
    laidFloors: {
      legend: { ".": {}, r: HABITAT.r, g: HABITAT.g },
      layout: drawing(`
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        ..rrrrrrr..rrrrrrr....
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        ......................
        .............gggggggg.
        .gggggggg....gggggggg.
        .gggggggg....gggggggg.
        `),
    },
  },
  "map-sci-fi-cargo-dock": {
    joinedWalls: { sealed: [], continueOutside: "beside" },
    scenery: feet({
      pallet: "4,4 8,4 16,15",
      drum: "14,4 17,4",
      crane: "5,14",
      console: "16,9",
      canister: "3,8",
    }),
    tops: feet({
      notice: "10,1",
      "emergency-light": "5,1 13,1",
      "dock-sign": "6,7 15,7 10,14",
      rack: "14,14",
      // Almost no debris: Tov has swept.
      debris: "18,17",
      planter: "2,17 4,17",
    }),
    // Decorations for the next ship.
    overhead: feet({ "fallen-strut": "2,10 5,10 8,10 11,10 14,10 17,10" }),
    laidFloors: {
      legend: { ".": {}, "=": DOCK["="] },
      layout: drawing(`
        ......................
        ......................
        ..........=...........
        ..........=...........
        ..........=...........
        ..........=...........
        ..........=...........
        ..........=...........
        ..........=...........
        .==================...
        `),
    },
    // Equipment lost in the dark.
    mounted: feet({ canister: "21,5", "lab-crate": "21,11" }),
    doorLeaves: feet({ strut: "11,17" }),
    closed: cells("11,17"),
  },
  "map-sci-fi-lower-decks": {
    joinedWalls: { sealed: cells("33,1 35,1"), continueOutside: "beside" },
    scenery: feet({
      "emergency-light": "33,2 36,2 16,24",
      debris: "31,6 8,11 27,11",
      "fallen-strut": "37,6 8,21 27,21",
      "dead-console": "14,6",
      vent: "11,8 3,12 24,8 37,13 23,16 30,23",
      "dock-stairs": "11,13 24,22",
      canister: "35,2",
    }),
    tops: feet({
      "emergency-light": "16,3 20,3 14,7 20,7 15,23 19,23 17,25 21,25",
      // The crew's barricade of doors and tables.
      "hab-door": "4,18 13,19",
      crane: "7,18 10,18 22,18",
      rack: "3,23 6,23 13,24",
      locker: "10,24 2,6",
      tank: "6,5",
      notice: "17,9 18,20 26,2",
      // Cargo left on the way to the hole.
      crate: "22,11 25,14 36,9 22,5 32,2",
      core: "34,21",
      debris: "17,14 36,16 27,5 9,8",
    }),
    laidFloors: {
      legend: { ".": {}, ",": DERELICT["."], x: DERELICT.x },
      layout: drawing(`
        ....................,,,,,...............
        ...................,,xxx,,..............
        ...................,xxxxx,..............
        ...................,,,,,,,..............
        ........................................
        ........................................
        ........................................
        ................................,,,,,...
        ...............................,,xxx,...
        ...............................,xxxx,...
        .............................,,,xxx,,...
        ............................,,xxxx,,....
        ....,,,,,..................,,xxxx,,.....
        ...,,xxx,..................,xxxx,,......
        ...,xxxx,..................,xxx,,.......
        ...,,xxx,..................,xxx,,.......
        ....,,xx,..................,,xxx,,,.....
        .....,,,,...................,xxxxx,,,...
        ............................,,xxxxxx,,..
        .............................,,xxxxxx,,.
        ..............................,xxxxxxx,.
        ..............................,xxxxxx,,.
        ..............................,,xxxx,,..
        ...............................,,xx,,...
        ................................,,,,....
        `),
    },
    // Bright enough for battles. Farther away, only lights are visible in the dark.
    lighting: {
      ambientColor: "#0b0a24",
      ambientOpacity: 1,
      darkness: 0.42,
      playerLightRadius: 6.5,
      followTimeOfDay: false,
    },
    lamps: {
      "lower-concourse-hatch": { color: "#ffb070", radius: 5, intensity: 0.9, flicker: 0 },
      "stamp-sci-fi-hull-breach-door": { color: "#ffb070", radius: 5, intensity: 0.8, flicker: 0.3 },
      "lower-breach-captain": { color: "#b9a0ff", radius: 5, intensity: 0.9, flicker: 0.15 },
    },
  },
};
