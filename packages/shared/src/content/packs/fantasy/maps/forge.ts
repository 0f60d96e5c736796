/*
 * Describes the forge as a mostly solid drawing with a strip of stone floor at the bottom, above
 * which the smithy room is placed.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { INTERIOR } from "../legends";

const { objectSheet } = packThings("fantasy");

/**
 * The exit X is at (6, 11), and the village door puts the player at (6, 9), two cells above it, so
 * arriving doesn't mean standing on the exit. The way out leads to (29, 11), which is tied to the
 * position of the cottage in the village.
 */
export const FORGE_MAP: GenreMapSpec = {
  id: "map-fantasy-forge",
  name: "Greenhollow Forge",
  template: "interior",
  tilesetId: "tileset-fantasy-interior",
  backgroundColor: "#140f0b",
  tags: ["fantasy", "interior", "shop"],
  // No music here: the street's music continues.
  battleMusic: track("battle"),
  ambience: track("hearth"),
  layout: drawing(`
    #############
    #############
    #############
    #############
    #############
    #############
    #############
    #############
    #############
    ####,,,,,####
    ####,,,,,####
    ######X######
    `),
  legend: {
    "#": INTERIOR["#"],
    ",": INTERIOR[","],
    X: {
      ...INTERIOR[","],
      door: {
        id: "forge-street-door",
        name: "Out to the Street",
        spriteAssetId: objectSheet("oak-door"),
        to: { mapId: "map-fantasy-greenhollow", x: 29, y: 11 },
      },
    },
  },
  rooms: [{ stampId: "stamp-fantasy-smithy", x: 1, y: 1 }],
};
