import type { MapScene } from "../scenery-specs";
import { drawing } from "../writing/drawing";
import { feet } from "../writing/scenery-pieces";
import { FLAT, STREET } from "./legends";

/** By map id. */
export const MODERN_SCENES: Readonly<Record<string, MapScene>> = {
  "map-modern-high-street": {
    groundPlan: {
      layout: drawing(`
        ####################################
        ##### #######..##### ##### ##### ###
        #############..#####################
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
    // Behind the doors at the top of the steps lie the flats and the precinct.
    terrace: {
      houses: feet({
        bed: "1,2",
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
      "street-sign": "34,11 13,14",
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
    weather: { kind: "rain", intensity: 0.5 },
  },
  "map-modern-flats": {
    joinedWalls: { sealed: [] },
    scenery: feet({
      bed: "2,4",
      bookcase: "5,3 20,3 2,10 20,11",
      sofa: "8,3 4,13",
      television: "12,3",
      "pot-plant": "13,6 2,7 20,7 12,15",
      "dining-table": "8,11 13,11",
      desk: "19,13",
      fridge: "2,18 20,18",
      counter: "4,18 17,18",
      oven: "7,18",
      "kitchen-worktop": "14,18",
      "water-cooler": "8,18",
    }),
  },
  "map-modern-precinct": {
    scenery: feet({
      aisle: "4,4 6,4 8,4 15,4 17,4 19,4",
      column: "11,4 11,10",
      freezer: "4,10 6,10 8,10",
      produce: "15,10 17,10 19,10",
      till: "6,13 16,13",
      "office-plant": "10,14 13,14 2,2 20,2",
      trolley: "3,17 5,17 7,17",
      "price-sign": "14,17",
      bench: "18,17 7,7 16,7",
    }),
  },
  "map-modern-car-park": {
    joinedWalls: { sealed: [] },
    scenery: feet({
      "concrete-pillar": "6,15 14,11 23,11 32,13 14,20 23,20 6,6",
      "security-light": "14,6 23,6 16,24 23,24",
      whiteboard: "14,3",
      desk: "22,3",
      "water-cooler": "16,3",
      produce: "3,12 8,13 3,14",
      dumpster: "3,3 38,11",
      "fly-tipping": "26,16 32,4 6,24 38,15",
      "oil-drum": "8,3 9,3 36,3 37,3 17,15 26,7",
      // Whatever rolls ends up here, or at one of the pillars on its way.
      trolley: "3,20 5,20 3,22 5,22 7,22 13,16 31,14 12,9",
      "street-sign": "17,17 30,18",
      planter: "36,24",
      "office-chair": "25,6",
      chainlink: "3,17 6,17 34,19 37,19",
      roadworks: "9,17 27,10 16,11 25,20",
      till: "27,24",
      "price-sign": "30,24",
      ramp: "34,7",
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
