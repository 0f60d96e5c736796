import type { MapScene } from "../scenery-specs";
import { feet } from "../writing/scenery-pieces";

/** By map id. */
export const MODERN_SCENES: Readonly<Record<string, MapScene>> = {
  "map-modern-high-street": {
    scenery: feet({
      lamppost: "3,6 25,6 13,14 20,14 8,24 25,24",
      bench: "9,5 14,19 19,19",
      planter: "14,5 30,5 4,16 32,16 4,21 32,21",
      bin: "11,5",
      "street-sign": "13,23",
      roadworks: "31,8",
      produce: "17,3",
    }),
  },
  "map-modern-flats": {
    scenery: feet({
      bed: "2,4 5,4",
      bookcase: "20,3 20,10",
      sofa: "8,3 8,10",
      television: "12,3",
      "pot-plant": "13,6 2,13 20,13",
      "dining-table": "13,11",
      fridge: "2,18 20,18",
      counter: "4,18 17,18",
      oven: "7,18",
      "kitchen-worktop": "14,18",
    }),
  },
  "map-modern-precinct": {
    scenery: feet({
      aisle: "4,4 8,4 15,4 19,4",
      column: "11,4 11,10",
      freezer: "4,10 8,10",
      produce: "15,10 19,10",
      till: "6,13 15,13",
      trolley: "6,17",
      "price-sign": "16,17",
    }),
  },
  "map-modern-car-park": {
    scenery: feet({
      "concrete-pillar": "14,11 23,11 14,20 23,20",
      "security-light": "16,6 22,6 16,24",
      dumpster: "3,3",
      "fly-tipping": "26,16 32,4",
      "oil-drum": "13,6 36,3",
      trolley: "4,22",
      ramp: "19,24",
    }),
  },
};
