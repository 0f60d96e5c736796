/*
 * Defines an underground dungeon map as plain data: a character drawing, a legend that turns each
 * character into a cell, and the settings for music and fights. The legend starts from the shared
 * `BACK_LOT` symbols and adds two of its own, one for the way out and one for a foe with his own
 * speech. The door names its target map and cell by value, so it has to be kept in step with the
 * street map's drawing. `scenes.ts` dresses the same map and refers to it, to the door and to the
 * foe by their ids.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { BACK_LOT } from "../legends";

/**
 * The helpers are bound to the pack id, so the calls below pass short keys such as "car-park",
 * while map, tileset and enemy ids are written out in full.
 */
const { battleground, objectSheet, castSheet, encounter, portrait } = packThings("modern");

/**
 * Cells count from 0 at the top left of the drawing. `U` is at (19, 25) in the bottom wall, and
 * whoever comes down from the street arrives at (18, 24), one row inside it. The way back leads to
 * (10, 23) on the street, just above the ramp door at (10, 24). The bay stamp is 9 by 7 cells, so
 * at (30, 1) it takes columns 30 to 38, right up to the outer wall, and its opening comes out at
 * columns 33 to 35 of row 7. Check these numbers again after moving a wall or a door.
 */
export const CAR_PARK_MAP: GenreMapSpec = {
  id: "map-modern-car-park",
  name: "Car Park, Level -2",
  template: "dungeon",
  tilesetId: "tileset-modern-backlot",
  backgroundColor: "#0c0e12",
  tags: ["modern", "underground", "dungeon"],
  music: track("undercroft"),
  battleMusic: track("trouble"),
  battleBackground: battleground("car-park"),
  ambience: track("dripping"),
  encounterSteps: 26,
  encounters: [
    encounter("hooligans", 12),
    encounter("looters", 8),
    encounter("vermin", 8),
    encounter("drone-patrol", 5),
  ],
  layout: drawing(`
    ########################################
    #......................................#
    #...........#############..............#
    #...........#...........#..............#
    #...........#...........#..............#
    #.........###.....X.....#..##..........#
    #.........##...............##..........#
    #......................................#
    #..######..............................#
    #......................................#
    #...~~~................................#
    #...~~~................................#
    #.........##...............##..........#
    #.........##...............##..........#
    #...............######.................#
    #......................................#
    #......................................#
    #..............................######..#
    #......................................#
    #.........##...............##..........#
    #.........##...............##..........#
    #..............................~~~~....#
    #..............................~~~~....#
    #......................................#
    #......................................#
    ###################U####################
    `),
  legend: {
    ...BACK_LOT,
    U: {
      ...BACK_LOT["."],
      door: {
        id: "carpark-street-ramp",
        name: "Up to the High Street",
        spriteAssetId: objectSheet("shutter"),
        to: { mapId: "map-modern-high-street", x: 10, y: 23 },
      },
    },
    X: {
      ...BACK_LOT["."],
      foe: {
        id: "carpark-foreman",
        name: "The Foreman",
        spriteAssetId: castSheet("foreman"),
        portraitAssetId: portrait("foreman"),
        enemyIds: ["enemy-modern-foreman"],
        text: "He lays a spirit level across your shoulders and reads the bubble. \"Thought so. You're the bit that's sticking up.\"",
        victoryAudioAssetId: track("sorted"),
      },
    },
  },
  rooms: [{ stampId: "stamp-modern-car-park-bay", x: 30, y: 1 }],
};
