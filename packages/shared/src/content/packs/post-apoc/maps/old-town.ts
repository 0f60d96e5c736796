/*
 * Draws the ruins east of the Commons, with random encounters, a walled hut that holds a chest,
 * and two ways out. The west gate leads back to the Commons and the southern stair goes down to
 * the Underworks.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, RUINS } from "../legends";
import { chest } from "../things";

const { battleground, objectSheet, encounter } = packThings("post-apoc");

/**
 * The "+" is redefined without DOOR, so the hut's opening at (11, 10) is drawn as a door but
 * carries no door thing. It is the only gap in the walls around the chest at (11, 8). W is at (0,
 * 12), and the Commons send the player to (2, 12), two cells further in. The music is the Commons
 * track, so changing that track is heard on both maps.
 */
export const OLD_TOWN_MAP: GenreMapSpec = {
  id: "map-post-apoc-old-town",
  name: "Old Town",
  template: "town",
  tilesetId: "tileset-post-apoc-ruins",
  backgroundColor: "#171512",
  tags: ["post-apocalyptic", "ruins", "outside"],
  music: track("commons"),
  battleMusic: track("raid"),
  battleBackground: battleground("old-town"),
  ambience: track("ashwind"),
  encounterSteps: 30,
  encounters: [encounter("strays", 10)],
  layout: drawing(`
    ########################
    #......................#
    #......................#
    #..~~~~~~~~~~~~~~~~~...#
    #..~..u.....z.....u~...#
    #..~...............~...#
    #..~..o..#####..o..~...#
    #..~.....#...#.....~...#
    #........#.S.#.........#
    #..""....#...#....""...#
    #..""....##+##....""...#
    #......................#
    W......................#
    #..~~~~~~~~~~~~~~~~~...#
    #..~..v.v...v.v....~...#
    #..~...............~...#
    #..~..z..h.....u...~...#
    #..~...............~...#
    #..""..........g..""...#
    #..""..............."..#
    #..........U...........#
    ########################
    `),
  legend: {
    ...RUINS,
    "+": cell("broken-road", "ruin-door"),
    S: cell("broken-road", chest("Under the blankets, a lunch tin with 16 tokens and a note: BACK BY SIX.")),
    W: {
      ...RUINS["."],
      door: {
        id: "oldtown-commons-gate",
        name: "Gate to the Commons",
        spriteAssetId: objectSheet("barricade-gate"),
        to: { mapId: "map-post-apoc-commons", x: 34, y: 17 },
      },
    },
    U: {
      ...RUINS["."],
      door: {
        id: "oldtown-deep-stair",
        name: "Stair to the Underworks",
        spriteAssetId: objectSheet("barricade-gate"),
        to: { mapId: "map-post-apoc-deep", x: 18, y: 24 },
      },
    },
  },
  rooms: [{ stampId: "stamp-post-apoc-burial-row", x: 13, y: 1 }],
};
