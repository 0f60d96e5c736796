/*
 * Gives the pack's four maps their scenery, keyed by map id. A key must equal the `id` in the
 * map's own file, and because the record takes any string, the compiler won't catch a misspelt
 * one. Three maps also have a ground plan of the same size as their layout. Its blanks fall on the
 * map's doors or on the `+` of a stamped room, such as (10, 24) on the high street. The car park
 * has no ground plan, and its two lamps are keyed by the ids of the foe and the door in
 * `car-park.ts`.
 */
import { cells } from "../../written-cells";
import type { MapScene } from "../scenery-specs";
import { drawing } from "../writing/drawing";
import { feet } from "../writing/scenery-pieces";
import { FLAT, PRECINCT, STREET } from "./legends";

/**
 * A position is in a piece's bottom row: its only column, the right one of two or the middle one
 * of three. The high street's `houses` fill columns 0 to 35 without a gap, and the one-column
 * pieces at 4 and 19 bring the next houses over the doors at 5 and 20. `closed` includes cells
 * that a pattern leaves open: the flats' desk at (19, 18) leaves (18, 17), (20, 17) and (18, 18),
 * and all three are listed. When a piece moves, its closed cells must move too.
 */
export const MODERN_SCENES: Readonly<Record<string, MapScene>> = {
  "map-modern-high-street": {
    groundPlan: {
      layout: drawing(`
        ####################################
        ..### #######..##### ##### ##### ###
        ..###########..#####################
        ....................................
        ....................................
        ....................................
        ....................................
        ,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,
        ------------------------------------
        ,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,
        ....................................
        ....................................
        ....................................
        ....................................
        ....................................
        GGGGGGGGG...GGGG..GGGG....GGGGGGGGGG
        GGGGGGGGG...GGGG..GGGG....GGGGGGGGGG
        GGGGGGGGG...GGGG..GG........GGGGGGGG
        GGGGGGGGG...GGGG..GG........GGGGGGGG
        GGGGGGGGG...................GGGGGGGG
        GGGGGGGGG...................GGGGGGGG
        GGGGGGGGG...GGGGGGGG........GGGGGGGG
        GGGGGGGGG...GGGGGGGGGGGGGGGGGGGGGGGG
        GGGGGGGGG...GGGGGGGGGGGGGGGGGGGGGGGG
        ########## #########################
        GGGGGGGGGGGGGGGGGGGGGGGGGGGGGGGGGGGG
        `),
      legend: { ...STREET, ".": { ...STREET["."], continuesOutside: true } },
    },
    joinedWalls: { sealed: [], continueOutside: "beside" },
    // The doors at the top of the steps lead to the flats and the precinct.
    terrace: {
      houses: feet({
        whiteboard: "1,2",
        bookcase: "3,2 31,2",
        "server-rack": "4,2 19,2",
        "flat-door": "6,2 27,2 33,2",
        "filing-cabinet": "8,2",
        aisle: "10,2",
        "shop-door": "12,2 35,2",
        television: "14,2",
        fridge: "16,2 23,2 29,2",
        "fire-door": "18,2",
        "precinct-door": "21,2",
        "office-door": "25,2",
      }),
      steps: [
        [5, 2],
        [20, 2],
        [21, 2],
        [26, 2],
        [32, 2],
      ],
    },
    scenery: feet({
      lamppost: "2,6 13,6 24,6 34,6 1,14 21,14 26,14",
      "office-plant": "8,6 19,6 30,6 2,17 7,16 14,17 20,16 30,17 34,16 2,23 20,23 25,23 30,22 34,23",
      bench: "11,6 27,6 22,18 26,18 31,11",
      bin: "16,6 20,14",
      "street-sign": "34,11",
      roadworks: "28,8 30,8",
      planter: "12,12 20,12 22,21 27,21",
      produce: "8,11 8,13 3,11",
      "price-sign": "10,11",
      "kitchen-worktop": "18,11",
      "dining-table": "14,13 18,14 5,20 29,4",
      column: "24,20",
      trolley: "8,22",
      ramp: "10,23",
    }),
    fadingPieces: ["column"],
    closed: cells("10,24 28,4 30,4 13,13 15,13 17,14 19,14 4,20 6,20"),
    weather: { kind: "rain", intensity: 0.5 },
  },
  // Three bedrooms and a shared sitting room, above the caretaker's and the student's flats.
  "map-modern-flats": {
    groundPlan: {
      layout: drawing(`
        ######################
        ##yy#####yyyy##yy##yy#
        #.....#......#.......#
        #.....#......#.......#
        #.....#rrrrrr#.......#
        #####.#rrrrrr#...#####
        #.....#......#.......#
        #.....#### ###.......#
        #....................#
        #...rrrrrrrrrrrrrr...#
        #...rrrrrrrrrrrrrr...#
        #########....#########
        #########....#########
        #ooooooo#....#ooooooo#
        #oooooooo....oooooooo#
        #.......#....#.......#
        #.......#....#.......#
        #.......#....#.......#
        #.......#....#.......#
        ##########.###########
        ########## ###########
        oooooooooooooooooooooo
        `),
      legend: FLAT,
    },
    joinedWalls: { sealed: [], continueOutside: "beside", glazed: true },
    scenery: feet({
      bed: "2,4",
      lamppost: "3,4 12,6 20,4 7,18",
      "office-plant": "5,3",
      bookcase: "8,3 15,18",
      television: "12,3",
      sofa: "8,6",
      "pot-plant": "2,7 20,7",
      "fire-door": "2,18",
      fridge: "2,13 20,13",
      oven: "4,13 18,13",
      counter: "6,13",
      "kitchen-worktop": "15,13",
      "dining-table": "5,17",
      desk: "19,18",
      trolley: "17,18",
      "street-sign": "13,8",
      planter: "12,18",
    }),
    fadingPieces: ["bookcase", "fire-door"],
    closed: cells("10,20 7,2 8,2 1,17 2,17 4,17 6,17 14,17 15,17 18,17 20,17 18,18"),
    tops: feet({ "street-sign": "4,5 19,5 8,7" }),
  },
  "map-modern-precinct": {
    groundPlan: {
      layout: drawing(`
        ######################
        ######################
        ######################
        #====================#
        #====================#
        #====================#
        #........====........#
        #........====........#
        #........====........#
        #........====........#
        #........====........#
        #........====........#
        #........====........#
        #........====........#
        #........====........#
        #........mmmm........#
        #........mmmm........#
        #######www www########
        .........mmm..........
        ......................
        `),
      legend: { ...PRECINCT, ".": { ...PRECINCT["."], continuesOutside: true } },
    },
    joinedWalls: { sealed: [], continueOutside: "beside", glazed: true },
    terrace: {
      houses: feet({
        "shop-door": "2,2 12,2",
        "flat-door": "4,2 16,2",
        "precinct-door": "6,2 14,2",
        "office-door": "8,2 20,2",
        "fire-door": "10,2 18,2",
      }),
      steps: [],
    },
    scenery: feet({
      bench: "5,5 17,5",
      "office-plant": "2,5 20,5 9,16 14,16",
      column: "8,6 13,6",
      aisle: "3,9 5,9 7,9",
      freezer: "3,12 5,12",
      till: "6,15 16,15",
      produce: "16,9 18,9 20,9 16,11 18,11",
      trolley: "2,16 20,16",
      "price-sign": "20,12",
      planter: "3,19 19,19",
      bin: "7,19",
    }),
    fadingPieces: ["aisle", "column"],
    closed: cells("10,17 2,8 3,8 4,8 5,8 6,8 7,8"),
  },
  "map-modern-car-park": {
    joinedWalls: { sealed: [], continueOutside: "beside" },
    scenery: feet({
      "concrete-pillar": "14,11 23,11 32,13 14,20 23,20",
      "security-light": "14,6 23,6 16,24 23,24",
      whiteboard: "14,3",
      desk: "22,3",
      "water-cooler": "16,3",
      "office-chair": "25,6",
      // Cars that were left here when the car park closed.
      bed: "3,4 9,4 28,4 26,24 32,24 18,20 21,20",
      sofa: "20,12 6,16",
      counter: "35,15",
      dumpster: "38,11",
      "fly-tipping": "6,4 32,4 29,24",
      "oil-drum": "36,3 37,3 17,15 26,7",
      // Trolleys that have rolled down here, or got stuck at a pillar.
      trolley: "3,20 5,20 3,22 5,22 7,22 13,16 31,10 12,9",
      produce: "3,12 8,13 3,24 6,24",
      planter: "9,24",
      "street-sign": "30,18",
      chainlink: "34,19 37,19",
      roadworks: "27,10 16,11 25,20",
      till: "36,24",
      "price-sign": "38,22",
      ramp: "34,7",
    }),
    fadingPieces: ["concrete-pillar"],
    closed: cells("19,25 5,3 6,3 31,3 32,3 28,23 29,23 21,3 25,5"),
    tops: feet({
      "server-rack":
        "1,3 4,3 7,3 10,3 26,3 29,3 16,20 19,20 22,20 16,18 19,18 22,18 24,24 27,24 30,24 33,24 24,22 27,22 30,22",
    }),
    lighting: {
      ambientColor: "#071420",
      ambientOpacity: 1,
      darkness: 0.45,
      playerLightRadius: 7,
      followTimeOfDay: false,
    },
    lamps: {
      "carpark-foreman": { color: "#ffd08a", radius: 7, intensity: 0.95, flicker: 0.05 },
      "carpark-street-ramp": { color: "#dfe8ff", radius: 5, intensity: 0.9, flicker: 0 },
    },
  },
};
