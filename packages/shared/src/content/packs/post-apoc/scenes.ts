/*
 * Turns the pack's map drawings into landscapes: for each map id, a scene lists the pieces to
 * place, the floors to lay over the ground, light, and in some cases weather and patches of soft
 * ground. Pieces go by their ids from `scenery.ts` without the prefix, and `feet` turns strings of
 * `x,y` pairs into placements. What a piece looks like depends on the tileset, so `barricade`
 * above the commons is a washing line, and `wreck` in the deep is a plank bridge. Floors reuse
 * entries of the shared legends, and `drawing` supplies the rows of floors and patches.
 */
import { cells } from "../../written-cells";
import type { MapScene } from "../scenery-specs";
import { drawing } from "../writing/drawing";
import { feet } from "../writing/scenery-pieces";
import { COMMONS, DEEP, RUINS, SHELTER } from "./legends";

/**
 * Ground and base of the weed patches in the old town, spread into each patch beside its own `at`
 * and `rows`. These are full material ids with the pack's prefix, unlike the scenery names, and
 * both belong to the ruins tileset. An `x` in `rows` is counted from `at`: the patch at `[2, 8]`
 * begins with `..xx..`, so its first row covers the cells 4,8 and 5,8.
 */
const WEEDS = { terrain: "post-apoc-weedbreak", base: "post-apoc-broken-road" };
/**
 * Used for the single growth patch in the deep. The tileset gives this material a movement cost of
 * 2 and names the same base, wet stone, for it. The patch at `[13, 5]` starts with `....xx...`,
 * which puts growth on 17,5 and 18,5, and its six rows end at y 10.
 */
const GROWTH = { terrain: "post-apoc-growth", base: "post-apoc-wet-stone" };
/**
 * Silt blends into the same wet stone as the growth. Its two patches are separate from the `s`
 * cells in the deep's laid floor, which come from the `DEEP` legend, so a change here leaves those
 * cells as they are.
 */
const SILT = { terrain: "post-apoc-silt", base: "post-apoc-wet-stone" };

/**
 * One steady light, shared by the three lamps of the deep, so a change here alters them all. The
 * lamps are keyed by event id, which means that an event renamed elsewhere has to be renamed in
 * `lamps` too, or it loses its light. The radius of 5 is smaller than the 7 of the light around
 * the player.
 */
const LAMPLIGHT = { color: "#ffd9a0", radius: 5, intensity: 1, flicker: 0 };
/** Evening sun and lit lamps. */
const WARM = "#ff9a3c";

/**
 * A foot is the middle of a piece's bottom row, or the right one of two middle cells: the 4 by 3
 * stall at 21,10 covers x 19 to 22 and y 8 to 10. `tops` and `overhead` drop the bottom row, so
 * the 3 by 2 barricade at 7,15 hangs over x 6 to 8 at y 14. The `laidFloors` legends make `.` an
 * empty entry, so ground that is `.` in a shared legend is written `,` here. In the longhouse, the
 * door leaf at 11,18 doesn't block by itself, so `closed` lists its cell.
 */
export const POST_APOC_SCENES: Readonly<Record<string, MapScene>> = {
  "map-post-apoc-commons": {
    joinedWalls: { sealed: [], continueOutside: "beside" },
    scenery: feet({
      watchpost: "3,3 32,3 32,24 4,24",
      sandbags: "3,6 32,6 32,15 32,19",
      "water-butt": "8,9 25,7 8,23 28,23",
      stall: "21,10 27,16",
      "long-table": "19,17",
      "supply-crate": "25,10 30,17",
      notice: "19,15",
      "cook-fire": "21,19",
      "salvage-shelf": "28,9",
      "dead-tree": "3,10",
    }),
    tops: feet({
      "hung-lantern": "4,25 14,25",
      notice: "28,1",
      bunk: "16,16 25,20",
      marker: "6,18",
      rubble: "15,9",
      sump: "2,24",
    }),
    fadingPieces: ["salvage-shelf", "watchpost"],
    overhead: feet({ barricade: "7,15 28,21" }),
    laidFloors: {
      legend: { ".": {}, "=": COMMONS["="], q: COMMONS.q, ",": COMMONS["."] },
      layout: drawing(`
        ....................................
        ....................................
        ....................................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===......=====............
        .==================================.
        .==================================.
        ..........===....................==.
        ..........===....................==.
        ..........===....................==.
        ..........===............==========.
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..........===.......................
        ..===========.......................
        ..........===.......................
        `),
    },
    lighting: { ambientColor: WARM, ambientOpacity: 0.1 },
  },
  "map-post-apoc-longhouse": {
    joinedWalls: { sealed: [[9, 18]], continueOutside: "beside", glazed: true },
    scenery: feet({
      "long-table": "6,8 10,8 15,8",
      "salvage-shelf": "3,15 6,15 15,15 18,15",
      stove: "19,7",
      "supply-crate": "3,7",
    }),
    tops: feet({
      "hung-lantern": "3,1 19,1",
      notice: "8,1 12,1",
      bunk: "13,14",
      marker: "16,17",
    }),
    doorLeaves: feet({ column: "11,18" }),
    closed: cells("9,18 11,18"),
    fadingPieces: ["salvage-shelf", "stove"],
    overhead: feet({ barricade: "10,4" }),
    laidFloors: {
      legend: { ".": {}, "=": SHELTER["="], m: SHELTER.m },
      layout: drawing(`
        ......................
        ......................
        ..mmmmmm.....mmmmmm...
        ..mmmmmm.....mmmmmm...
        ......................
        ......................
        ......................
        ....==============....
        ....==============....
        ....==============....
        ..........==..........
        ..........==..........
        ..........==..........
        ..........==..........
        ..........==..........
        ..........==..........
        ..........==..........
        ..........==..........
        `),
    },
    lighting: { ambientColor: WARM, ambientOpacity: 0.14 },
  },
  "map-post-apoc-old-town": {
    joinedWalls: { sealed: [], continueOutside: "beside" },
    scenery: feet({
      grave: "14,2 17,2 20,2 14,4 17,4 20,4 6,14 9,14 13,14",
      rubble: "6,4 15,16",
      "burnt-car": "11,5 6,17",
      column: "6,7",
      "ruin-door": "11,10",
      rebar: "10,17",
      signpost: "16,19",
      "dead-tree": "20,18",
    }),
    tops: feet({
      "hung-lantern": "9,21 13,21",
      rubble: "4,18 14,12 21,7 2,5",
      marker: "2,12 4,12 18,12 20,12",
      sandbags: "16,7 2,2",
      bunk: "13,18",
      "cook-fire": "12,16",
      "supply-crate": "9,16",
      sump: "12,20",
    }),
    fadingPieces: ["burnt-car", "ruin-door"],
    // Dust that the wind has blown against the walls.
    laidFloors: {
      legend: { ".": {}, ",": RUINS["."], "~": RUINS["~"], '"': RUINS['"'] },
      layout: drawing(`
        ............,...........
        .~~~~~~~~~~~,...........
        .,~~~~~~~~~~,,..........
        ..,~~~~~~~~~~,.......,,.
        ..,~,,,,,,,,,,......,,~.
        ..,~,...............,~~.
        ..,~,...............,~~.
        ..,~,...............,,~.
        ..,,.................,,.
        ........................
        ........................
        ........................
        ........................
        .....................,,.
        ....................,,~.
        ..,~,.............,~,~~.
        ..,~,.............,~,,~.
        .,,,,,,,.........,,,,,,.
        .,""""",,...,,,,,,"""",.
        .,,,"""",..,,~~~,""",,,.
        ...,,"",,..,~~~~~,"",...
        ....,,,,.........,,,,...
        `),
    },
    weather: { kind: "ash", intensity: 1 },
    lighting: { ambientColor: "#18202c", ambientOpacity: 0.18 },
    patches: [
      {
        ...WEEDS,
        at: [2, 8],
        rows: drawing(`
          ..xx..
          .xxxx.
          xxx...
          .xx...
          `),
      },
      {
        ...WEEDS,
        at: [16, 8],
        rows: drawing(`
          ...xx.
          ..xxx.
          .xxxx.
          ..xx..
          `),
      },
      {
        ...WEEDS,
        at: [2, 17],
        rows: drawing(`
          .xxx..
          xxxxx.
          ..xxxx
          ...xx.
          `),
      },
      {
        ...WEEDS,
        at: [17, 17],
        rows: drawing(`
          ..xx..
          .xxxx.
          xxx...
          .xx...
          `),
      },
    ],
  },
  "map-post-apoc-deep": {
    joinedWalls: { sealed: [[34, 1]], continueOutside: "beside" },
    scenery: feet({
      "hung-lantern": "34,2 5,17 29,17 16,24",
      fungus: "31,3 37,3 31,6 6,10 27,20",
      stalagmite: "36,6 27,10 6,24",
      sump: "28,15",
      cage: "6,20",
      "dead-tree": "26,8",
    }),
    // The fungus in this chamber reaches its wall.
    uncovered: cells("30,2 30,3 30,5 30,6"),
    fadingPieces: ["sump", "burnt-car"],
    tops: feet({
      "hung-lantern": "6,5 30,12 18,22 17,25 21,25",
      rubble: "33,14 10,1 28,2 36,20",
      // All these mushrooms belong to one fungus, so there are fewer of them farther away from it.
      fungus: "14,7 22,6 20,12 15,13 23,10 16,2 21,2 11,9 24,6 25,2 29,10 12,2 33,9 3,6 36,13",
      // Remains of a defense in the western passage.
      sandbags: "3,8 5,8 8,8 10,8",
      bunk: "9,19 15,21",
      "cook-fire": "12,21",
      "supply-crate": "9,22",
      wreck: "4,13 23,19",
    }),
    overhead: feet({ "burnt-car": "9,17" }),
    laidFloors: {
      legend: { ".": {}, ",": DEEP["."], s: DEEP[","] },
      layout: drawing(`
        ........................................
        ........................................
        ........................................
        ........................................
        ........................................
        ........................................
        ........................................
        ........................................
        .....,,,,...............................
        ...,,,,,,,,.............................
        ..,,,,,sss,,............................
        ..,ssssssss,............................
        ..,ssssssss,............................
        ..,sssssss,,............................
        ..,,sssssss,,,,,,,,,,,,,,,,,,,..........
        ...,,ssssssssssssssssssssssss,,.........
        ....,,,,,,,,ssssssssssssssssss,.........
        ...........,,,,,,..,sssss,,,............
        ...................,,sss,,..............
        ....................,sss,,..............
        ....................,,sss,,.............
        ...................,,sssss,,............
        ...................,sssssss,............
        ...................,,,ssss,,............
        .....................,,ss,,.............
        ......................,,,,..............
        `),
    },
    lighting: {
      ambientColor: "#04100e",
      ambientOpacity: 1,
      darkness: 0.4,
      playerLightRadius: 7,
      followTimeOfDay: false,
    },
    lamps: {
      "deep-commons-hatch": LAMPLIGHT,
      "deep-overseer": LAMPLIGHT,
      "stamp-post-apoc-fungus-chamber-door": LAMPLIGHT,
    },
    patches: [
      {
        ...GROWTH,
        at: [13, 5],
        rows: drawing(`
          ....xx...
          ..xxxxx..
          .xxxxxxxx
          xxxxxxxx.
          ..xxxxx..
          ....xxx..
          `),
      },
      {
        ...SILT,
        at: [3, 9],
        rows: drawing(`
          ...xx...
          .xxxxxx.
          xxxxxxxx
          ..xxxxx.
          ....xx..
          `),
      },
      {
        ...SILT,
        at: [20, 20],
        rows: drawing(`
          ..xxx..
          .xxxxx.
          xxxxxxx
          ..xxxx.
          ...xx..
          `),
      },
    ],
  },
};
