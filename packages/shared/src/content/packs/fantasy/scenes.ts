/*
 * Describes the dressing of four maps, keyed by map id: ground drawn over parts of a map, scenery
 * at given positions, extra closed cells and light. Ground plans reuse the legends of the rooms,
 * so a letter has the same meaning in both. The three maps below or inside buildings switch
 * followTimeOfDay off, while the village leaves it unset. Lamps are attached by event id, and some
 * of these ids contain the id of a room and of a thing in it, so a rename there has to be repeated
 * here.
 */
import { cells } from "../../written-cells";
import type { MapScene } from "../scenery-specs";
import { drawing } from "../writing/drawing";
import { feet } from "../writing/scenery-pieces";
import { CRYPT, INTERIOR, VILLAGE } from "./legends";

/**
 * Torch and fire share this color, so a change here tints both kinds of flame.
 */
const FLAME = "#ffc070";
/**
 * This object is also the type of lampsOf's lamp parameter. A field added here becomes required in
 * whatever is passed to that function.
 */
const TORCH = { color: FLAME, radius: 3.5, intensity: 0.9, flicker: 0.25 };
/**
 * Larger and livelier than a torch. Where one fire needs another size, it is copied with a new
 * radius, so the shared object stays as it is. With a count of 2, lampsOf gives the first event
 * the plain id and the second the id ending in -2; there is no -1.
 */
const FIRE = { color: FLAME, radius: 5, intensity: 1, flicker: 0.3 };
/**
 * Zero flicker keeps this light steady. It belongs to the gate that leads to the surface.
 */
const DAYLIGHT = { color: "#fff0d0", radius: 4, intensity: 0.85, flicker: 0 };

/** Gives the same lamp to several events whose ids are numbered. */
const lampsOf = (id: string, count: number, lamp: typeof TORCH) =>
  Object.fromEntries(
    Array.from({ length: count }, (_, index) => [index === 0 ? id : `${id}-${index + 1}`, lamp]),
  );

/**
 * Positions are written column first, and a piece stands on the middle of its bottom row. The
 * clearing at [1, 6] is 9 by 5 and covers columns 1 to 9 and rows 6 to 10. The inn at 5,10 is 7
 * wide, fills columns 2 to 8 and has its door at column 5, so a house and its clearing must move
 * together. In the barrow plan, empty strings hold rows in place: six of them put the first dots
 * in rows 6 to 8, under the opened floor at 19,8. Removing one shifts the rest up.
 */
export const FANTASY_SCENES: Readonly<Record<string, MapScene>> = {
  "map-fantasy-greenhollow": {
    // Woods enclose the village.
    groundPlan: {
      layout: drawing(`
        gggggggggggggggggggggggggggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        ggggggggggg             gggggggggggg
        gggg...gggg             gggg...ggggg
        ....................................
        ....................................
        gggggggggg.             ggggg.gggggg
        gggggggggg.             ggggg.gggggg
        gggggggggg.             gggg...ggggg
        gggggggggg.             ggg.....gggg
        gggggggggg.             ggg.....gggg
        gggggggggg.             ggg.....gggg
        gggggggggg.             gggg...ggggg
        gggg.......             gggggggggggg
        gggg...gggg             gggggggggggg
        gggg...gggg             gggggggggggg
        ggggg ggggg             gggggggggggg
        gggggggggggggggggggggggggggggggggggg
        `),
      legend: VILLAGE,
    },
    // Clears the simple cottages, which are replaced by detailed houses.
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
      barrel: "9,10 14,18 25,10 12,10",
      crate: "10,11 22,20 34,11 22,10",
      "field-sign": "9,15",
      "field-fence": "27,2 30,2",
      "field-bush": "10,6 25,4 26,18 33,21",
      "field-tree": "1,4 8,4 34,9 1,15 26,22 30,24 13,25 21,25",
      pine: "5,3 34,19 34,25 24,25 17,25",
      // The stairs to the king's barrow. Players should be able to find them.
      stairs: "5,24",
      boulder: "3,24 8,24 1,25",
      // A lit candle beside the way down.
      shrine: "10,24",
    }),
    closed: cells("17,5 29,17 4,24 5,24 6,24"),
    fadingPieces: ["well", "shrine"],
    // The herbalist's comfrey, which the slimes have damaged.
    groundCover: feet({
      fern: "27,4 29,4 32,4 12,21 24,20 27,25 33,16 27,15 1,22",
    }),
    // Sunset.
    lighting: { ambientColor: "#ff9c40", ambientOpacity: 0.1 },
  },
  // The taproom with its long table. Behind it are the kitchen, the cellar and a guest room.
  "map-fantasy-green-man": {
    groundPlan: {
      layout: drawing(`


                        ,,,,,,,
                        ,,,,,,,
                        ,,,,,,,
             rrrrr      ,,,,,,,
             rrrrr      ,,,,,,,
             rrrrr

                            ....
         ,,,,,             .....
         ,,,,,              ....

        `),
      legend: INTERIOR,
    },
    joinedWalls: { sealed: [], continueOutside: true },
    scenery: feet({
      hearth: "10,2 18,2",
      table: "3,5 11,5 3,8 11,8 7,7 20,5",
      shelf: "5,2",
      stump: "2,6 4,6 10,6 12,6",
      barrel: "1,11 2,11 3,11 16,6",
      crate: "18,11",
      bed: "23,11",
      chest: "21,9",
    }),
    closed: cells("12,12 22,9 23,9"),
    lighting: { ambientColor: "#ff9a3c", ambientOpacity: 0.1, followTimeOfDay: false },
  },
  "map-fantasy-forge": {
    joinedWalls: { sealed: [], continueOutside: true },
    scenery: feet({
      hearth: "7,2",
      "tool-rack": "3,2",
      workbench: "3,6",
      anvil: "6,5",
      rubble: "10,7",
      barrel: "2,7 4,10",
      crate: "8,10",
    }),
    closed: cells("6,11"),
    lighting: { ambientColor: "#ff7a2c", ambientOpacity: 0.14, followTimeOfDay: false },
  },
  "map-fantasy-barrow": {
    groundPlan: {
      layout: [
        ...Array<string>(6).fill(""),
        ...Array<string>(3).fill("                  ..."),
        "",
        "",
        "",
        "                    #",
        ...Array<string>(8).fill(""),
        ...Array<string>(3).fill("                   .."),
        ...Array<string>(2).fill("                  ...."),
      ],
      legend: CRYPT,
    },
    joinedWalls: { sealed: [], continueOutside: true },
    scenery: feet({
      pillar: "15,6 23,6 16,15 23,15",
      // Tables laid for supper.
      table: "15,8 23,8 15,10 23,10",
      grave: "22,22 24,22 27,22 29,22",
      spikes: "11,17 13,18 15,19",
      rubble: "33,18 33,23",
    }),
    fadingPieces: ["pillar"],
    closed: cells("19,26"),
    // The opened floor through which the king first left the barrow.
    tops: feet({ "field-tree": "19,8" }),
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
