import type { MapScene } from "../scenery-specs";
import { feet } from "../writing/scenery-pieces";

const FLAME = "#ffc070";
const TORCH = { color: FLAME, radius: 3.5, intensity: 0.9, flicker: 0.25 };
const FIRE = { color: FLAME, radius: 5, intensity: 1, flicker: 0.3 };
const DAYLIGHT = { color: "#fff0d0", radius: 4, intensity: 0.85, flicker: 0 };

/** The same lamp in each of the things that a map numbers. */
const lampsOf = (id: string, count: number, lamp: typeof TORCH) =>
  Object.fromEntries(
    Array.from({ length: count }, (_, index) => [index === 0 ? id : `${id}-${index + 1}`, lamp]),
  );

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
      "field-sign": "10,11",
      "field-bush": "25,4 32,20",
      "field-tree": "8,4 13,24 21,24 25,18 28,24 33,24",
      // Somebody has lit a candle beside the way down.
      shrine: "8,24",
      pine: "2,24",
    }),
    // The herbalist's comfrey: the slimes have been at the rows.
    groundCover: feet({
      fern: "27,2 29,2 33,2 27,4 31,4 33,4 2,2 12,21 24,21 26,22 31,24 33,16 27,15 17,24",
    }),
    // The sun goes down over it, as it did on the forty.
    lighting: { ambientColor: "#ff9c40", ambientOpacity: 0.1 },
  },
  "map-fantasy-green-man": {
    joinedWalls: { sealed: [] },
    scenery: feet({
      hearth: "10,2 18,2",
      table: "3,5 11,5 3,8 11,8 20,5",
      shelf: "5,2",
      crate: "18,11",
    }),
    lighting: { ambientColor: "#ff9a3c", ambientOpacity: 0.1, followTimeOfDay: false },
  },
  "map-fantasy-forge": {
    joinedWalls: { sealed: [] },
    scenery: feet({ hearth: "7,2", "tool-rack": "3,2", workbench: "3,6", anvil: "6,5" }),
    lighting: { ambientColor: "#ff7a2c", ambientOpacity: 0.14, followTimeOfDay: false },
  },
  "map-fantasy-barrow": {
    scenery: feet({
      pillar: "15,6 23,6 16,15 23,15",
      // Laid for supper.
      table: "15,10 23,10",
      grave: "18,6 20,6",
      spikes: "11,17 13,18 15,19",
      rubble: "33,18 33,23",
    }),
    lighting: {
      ambientColor: "#0a0b1e",
      ambientOpacity: 1,
      darkness: 0.52,
      playerLightRadius: 4.5,
      followTimeOfDay: false,
    },
    lamps: {
      ...lampsOf("map-fantasy-barrow-barrow-brazier", 2, FIRE),
      ...lampsOf("stamp-fantasy-crypt-chamber-brazier", 2, { ...FIRE, radius: 6 }),
      "barrow-grey-king": { ...FIRE, radius: 4 },
      "barrow-surface-gate": DAYLIGHT,
      "stamp-fantasy-dungeon-cell-prisoner": { ...TORCH, radius: 4 },
    },
  },
};
