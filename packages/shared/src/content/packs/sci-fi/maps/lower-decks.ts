/*
 * Describes the dungeon below the concourse, the one map of the pack with encounters and a battle
 * background of its own. DERELICT supplies the tiles, and the legend adds two special cells, both
 * copies of its bare floor: U carries the door back up and X carries the captain as a foe. The foe
 * names its enemy record, sprite and portrait through ids, so those have to keep matching the
 * pack's records and art.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { DERELICT } from "../legends";

const { battleground, objectSheet, castSheet, encounter, portrait } = packThings("sci-fi");

/**
 * Visitors from the concourse land at 18, 24, diagonally above the hatch U at 19, 25. That column
 * runs straight up a corridor three tiles wide to Ruane at 18, 5. The corridor walls end at row
 * 23, so row 24 opens onto the floor on both sides, where the debris and scorch marks lie. The
 * hull breach room is 9 wide: from column 30 it ends at 38, the last one inside the outer wall.
 */
export const LOWER_MAP: GenreMapSpec = {
  id: "map-sci-fi-lower-decks",
  name: "The Lower Decks",
  template: "dungeon",
  tilesetId: "tileset-sci-fi-derelict",
  backgroundColor: "#0a0d12",
  tags: ["sci-fi", "derelict", "dungeon"],
  music: track("derelict"),
  battleMusic: track("alert"),
  battleBackground: battleground("lower-decks"),
  ambience: track("decompression"),
  encounterSteps: 26,
  encounters: [
    encounter("scavengers", 12),
    encounter("infected", 8),
    encounter("maintenance", 7),
    encounter("drone-flight", 5),
  ],
  layout: drawing(`
    ########################################
    #......................................#
    #......................................#
    #...........#############..............#
    #...........#...........#..............#
    #...........#.....X.....#..............#
    #...........#...........#..............#
    #...........####...#####...............#
    #..............#...#...................#
    #..............#...#...................#
    #......uu......#...#......uu...........#
    #......uu......#...#......uu...........#
    #..............#...#...................#
    #..............#...#...................#
    #....xx........#...#........xx.........#
    #....xx........#...#........xx.........#
    #..............#...#...................#
    #..............#...#...................#
    #..............#...#...................#
    #..............#...#...................#
    #..............#...#...................#
    #......ff......#...#......ff...........#
    #..............#...#...................#
    #..............#...#...................#
    #...............E......................#
    ###################U####################
    `),
  legend: {
    ...DERELICT,
    U: {
      ...DERELICT["."],
      door: {
        id: "lower-concourse-hatch",
        name: "Hatch to the Concourse",
        spriteAssetId: objectSheet("airlock"),
        to: { mapId: "map-sci-fi-concourse", x: 16, y: 22 },
      },
    },
    X: {
      ...DERELICT["."],
      foe: {
        id: "lower-breach-captain",
        name: "Captain Ruane",
        spriteAssetId: castSheet("breach-captain"),
        portraitAssetId: portrait("breach-captain"),
        enemyIds: ["enemy-sci-fi-breach-captain"],
        text: "The radio at his ear isn't plugged in. He hears it out, nods, and turns to you. \"It says you've come to hang up.\"",
        victoryAudioAssetId: track("secured"),
      },
    },
  },
  rooms: [{ stampId: "stamp-sci-fi-hull-breach", x: 30, y: 1 }],
};
