import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { FANTASY_TRACK } from "../audio";
import { INTERIOR } from "../legends";

const { objectSheet } = packThings("fantasy");

export const GREEN_MAN_MAP: GenreMapSpec = {
  id: "map-fantasy-green-man",
  name: "The Green Man",
  template: "interior",
  tilesetId: "tileset-fantasy-interior",
  backgroundColor: "#140f0b",
  tags: ["fantasy", "interior", "inn"],
  music: FANTASY_TRACK.tavern,
  battleMusic: FANTASY_TRACK.battle,
  ambience: FANTASY_TRACK.hearth,
  layout: drawing(`
    #########################
    #########################
    #########################
    #########################
    #########################
    #########################
    #########################
    #########################
    ################,,,######
    ################,,,######
    ######,,,,,,,,,,,,,######
    ######,,,,,,,,,,,,,######
    ############X############
    `),
  legend: {
    "#": INTERIOR["#"],
    ",": INTERIOR[","],
    X: {
      ...INTERIOR[","],
      door: {
        id: "green-man-street-door",
        name: "Out to the Street",
        spriteAssetId: objectSheet("oak-door"),
        to: { mapId: "map-fantasy-greenhollow", x: 5, y: 11 },
      },
    },
  },
  rooms: [
    { stampId: "stamp-fantasy-tavern", x: 1, y: 1 },
    { stampId: "stamp-fantasy-cottage-kitchen", x: 15, y: 1 },
  ],
};
