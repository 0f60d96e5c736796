/*
 * Draws the tunnels under the other maps, with four encounter groups and one boss standing in a
 * patch of growth. Two maps lead down here, the Commons by a hatch and Old Town by a stair, and
 * both arrive at the same cell. The map's only door to another map goes to the Commons, so a
 * visitor from Old Town comes up in a different place.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { DEEP } from "../legends";

/**
 * castSheet and portrait give the boss's two pictures, which share the key "overseer".
 */
const { battleground, objectSheet, castSheet, encounter, portrait } = packThings("post-apoc");

/**
 * U is at (19, 25) in the bottom wall, and both ways down arrive at (18, 24), in the last open
 * row. X copies the "*" cell so that the boss stands on growth like the cells around him. The 9 by
 * 7 fungus chamber at (30, 1) reaches column 38, right beside the east wall, and its door falls on
 * (34, 7), above open floor.
 */
export const UNDERWORKS_MAP: GenreMapSpec = {
  id: "map-post-apoc-deep",
  name: "The Underworks",
  template: "dungeon",
  tilesetId: "tileset-post-apoc-deep",
  backgroundColor: "#0c1012",
  tags: ["post-apocalyptic", "tunnels", "dungeon"],
  music: track("deep"),
  battleMusic: track("raid"),
  battleBackground: battleground("underworks"),
  ambience: track("seepage"),
  encounterSteps: 24,
  encounters: [
    encounter("blighted", 12),
    encounter("raiders", 6),
    encounter("crawlers", 8),
    encounter("bloom", 6),
  ],
  layout: drawing(`
    ########################################
    #......................................#
    #......................................#
    #.########..###########..###...........#
    #.########..#.*********..###...........#
    #.########..#.***X*****..###...........#
    #...........#.*********..###...........#
    #...........#.*********..###...........#
    #...,,,,,...#............###...........#
    #...,,,,,..............................#
    #...,,,,,..............................#
    #.....................##########.......#
    #.....########........##########.......#
    #.....########.........................#
    #......................................#
    #......................................#
    #......................................#
    #................##.........######.....#
    #................##.........######.....#
    #..........###...##...,,,,.............#
    #................##...,,,,.............#
    #.###............##...,,,,.....hhhhh...#
    #.###............##............hhhhh...#
    #..............................hhhhh...#
    #......................................#
    ###################U####################
    `),
  legend: {
    ...DEEP,
    U: {
      ...DEEP["."],
      door: {
        id: "deep-commons-hatch",
        name: "Hatch to the Commons",
        spriteAssetId: objectSheet("barricade-gate"),
        to: { mapId: "map-post-apoc-commons", x: 2, y: 24 },
      },
    },
    X: {
      ...DEEP["*"],
      foe: {
        id: "deep-overseer",
        name: "The Overseer",
        spriteAssetId: castSheet("overseer"),
        portraitAssetId: portrait("overseer"),
        enemyIds: ["enemy-post-apoc-overseer"],
        text: 'He writes the time in a swollen book, then lifts his hammer. "Back inside. Nobody leaves until I am relieved."',
        victoryAudioAssetId: track("held"),
      },
    },
  },
  rooms: [{ stampId: "stamp-post-apoc-fungus-chamber", x: 30, y: 1 }],
};
