import type { MapScene } from "../scenery-specs";
import { feet } from "../writing/scenery-pieces";

/** By map id. */
export const FANTASY_SCENES: Readonly<Record<string, MapScene>> = {
  "map-fantasy-greenhollow": {
    // The drawn cottages make room for houses with a face of their own.
    clearings: {
      terrain: "fantasy-village-grass",
      width: 9,
      height: 5,
      at: [
        [1, 6],
        [25, 6],
        [1, 16],
      ],
    },
    scenery: feet({
      "vale-inn": "5,10",
      "vale-forge": "29,10",
      "vale-cottage": "5,20",
      well: "17,6 29,18",
      table: "13,16 21,16",
      "stall-sign": "13,18 22,18",
      barrel: "2,11 14,18",
      crate: "3,3 22,20",
      anvil: "27,12",
      "field-sign": "8,14",
      fern: "29,2 32,3",
      "field-bush": "25,4",
      "field-tree": "8,4 13,24 21,24 25,18 28,24 33,23",
    }),
  },
  "map-fantasy-green-man": {
    scenery: feet({
      hearth: "10,2 18,2",
      table: "3,5 11,5 3,8 11,8 20,5",
      shelf: "5,2",
      crate: "18,11",
    }),
  },
  "map-fantasy-forge": {
    scenery: feet({ hearth: "7,2", "tool-rack": "3,2", workbench: "3,6", anvil: "6,5" }),
  },
  "map-fantasy-barrow": {
    scenery: feet({
      pillar: "15,6 23,6 15,10 23,10 16,15 23,15",
      grave: "18,6 20,6",
      spikes: "11,17 13,18 15,19",
      rubble: "33,18 33,23",
    }),
  },
};
