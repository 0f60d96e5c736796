/*
 * Draws the settlement's shelter, an interior with a single door that leads back to the Commons.
 * It has no encounters, and its cots, fire, radio and cabinet are things placed on the concrete
 * floor through the map's own legend keys.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, SHELTER } from "../legends";
import { BULB, cabinet, cot, FIRE, radio } from "../things";

const { objectSheet } = packThings("post-apoc");

/**
 * Two inherited keys are replaced, which works because SHELTER is spread first. The table t stands
 * on boards to match the = cells around it, and L loses its wall because both lamps hang over
 * floor cells inside the room. The door D is at (10, 18), and the Commons send the player to (10,
 * 17), the cell above it. It is the only door in the pack's four maps with its own reach.
 */
export const LONGHOUSE_MAP: GenreMapSpec = {
  id: "map-post-apoc-longhouse",
  name: "The Longhouse",
  template: "interior",
  tilesetId: "tileset-post-apoc-shelter",
  backgroundColor: "#16140f",
  tags: ["post-apocalyptic", "shelter", "home"],
  music: track("longhouse"),
  battleMusic: track("raid"),
  layout: drawing(`
    ######################
    #yy##yy##yy##yy##yy###
    #....................#
    #.C.C.C.......C.C.C..#
    #L..................L#
    #....................#
    #..mmmmmmmmmmmmmmmm..#
    #..m==============m..#
    #..m=tttttttttttt=m..#
    #..m==============m..#
    #..mmmmmmmmmmmmmmmm..#
    #....................#
    #..V.....R......K....#
    #....................#
    #.a.a.a.......a.a.a..#
    #....................#
    #........#..#........#
    #........#..#........#
    #########.D.##########
    ######################
    `),
  legend: {
    ...SHELTER,
    t: cell("salvage-boards", "long-table"),
    L: cell("concrete", BULB),
    C: cell("concrete", cot("The blanket is still warm from the last watch. You sleep until the next one.")),
    V: cell("concrete", FIRE),
    R: cell(
      "concrete",
      radio(
        "A woman reads out the names of towns. After each one she waits a while, in case somebody answers.",
      ),
    ),
    K: cell(
      "concrete",
      cabinet("Buttons, string, and a jar marked FOR WHOEVER IS SHORT. You take 10 tokens."),
    ),
    D: {
      ...SHELTER["."],
      door: {
        id: "longhouse-commons-door",
        name: "Out to the Commons",
        spriteAssetId: objectSheet("commons-gate"),
        to: { mapId: "map-post-apoc-commons", x: 10, y: 3 },
        reach: 1.7,
      },
    },
  },
};
