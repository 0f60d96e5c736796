import type { MapScene } from "../scenery-specs";
import { feet } from "../writing/scenery-pieces";

/** By map id. */
export const SCI_FI_SCENES: Readonly<Record<string, MapScene>> = {
  "map-sci-fi-concourse": {
    joinedWalls: { sealed: [] },
    scenery: feet({
      crate: "3,3 5,3 7,21",
      canister: "7,3",
      notice: "10,3 32,9",
      console: "31,3 17,21",
      planter: "27,3 16,5 23,5 30,22 12,23",
      "mess-table": "16,9 23,9 29,9 25,17 30,17 25,21",
      strut: "13,19 20,19",
      locker: "3,19 6,19",
    }),
    tops: feet({
      notice: "14,0 20,0 26,0",
      "emergency-light": "14,25 18,25",
      // What came up the middle hatch on Tuesday did not wipe its feet.
      debris: "19,22 15,18",
    }),
  },
  "map-sci-fi-habitat-ring": {
    joinedWalls: { sealed: [[9, 21]] },
    scenery: feet({
      planter: "3,3 7,3 3,6 7,6 19,19",
      "mess-table": "14,6 19,6 18,11",
      console: "5,18",
      tank: "16,19",
    }),
    // Whose turn it is to water the beans, and whose to look out.
    tops: feet({ notice: "11,0 8,7 14,7" }),
  },
  "map-sci-fi-cargo-dock": {
    joinedWalls: { sealed: [] },
    scenery: feet({
      pallet: "4,4 8,4 16,15",
      drum: "14,4 17,4",
      crane: "5,14",
      console: "16,9",
      canister: "3,8",
    }),
    tops: feet({ notice: "10,1", "emergency-light": "5,1 13,1" }),
    // The dark does not return tools.
    mounted: feet({ canister: "21,5", "lab-crate": "21,11" }),
  },
  "map-sci-fi-lower-decks": {
    joinedWalls: { sealed: [] },
    scenery: feet({
      "emergency-light": "33,2 36,2 16,24",
      debris: "31,6 8,11 27,11",
      "fallen-strut": "37,6 8,21 27,21",
      "dead-console": "14,6",
      vent: "4,5 10,8 3,12 11,15 4,19 12,22 24,9 31,12 23,16 33,17 30,21 37,20",
    }),
    tops: feet({
      "emergency-light": "16,3 20,3 14,7 20,7 15,23 19,23 17,25 21,25",
      debris: "6,17 12,14 23,10 34,14 36,22 18,16",
    }),
    // Bright enough to fight in; what lies ahead shows as lights in the dark.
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
