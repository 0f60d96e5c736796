/*
 * Describes the inn as data: two prepared rooms, a tavern and a kitchen, are placed over a drawing
 * that supplies the floor below them, the exit and the guest's corner. Chest and bed are events
 * laid on wall cells of the drawing.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { INTERIOR } from "../legends";

const { objectSheet } = packThings("fantasy");

/**
 * The street door puts the player at (12, 10), two cells above the exit at (12, 12). The chest
 * covers (20, 9) and (21, 9), and the bed covers (22, 10) and (22, 11). One legend entry serves
 * both cells of a piece, so they share an id and a text. If the scenery moves, these characters
 * must move with it. The way out leads to (5, 11), in front of the village cottage that carries
 * the inn's name.
 */
export const GREEN_MAN_MAP: GenreMapSpec = {
  id: "map-fantasy-green-man",
  name: "The Green Man",
  template: "interior",
  tilesetId: "tileset-fantasy-interior",
  backgroundColor: "#140f0b",
  tags: ["fantasy", "interior", "inn"],
  music: track("green-man"),
  battleMusic: track("battle"),
  ambience: track("hearth"),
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
    ################,,,#cc###
    ######,,,,,,,,,,,,,###b##
    ######,,,,,,,,,,,,,###b##
    ############X############
    `),
  legend: {
    "#": INTERIOR["#"],
    ",": INTERIOR[","],
    // The scenery draws the bed and the chest. Each of their cells has an event, so that players can use them from
    // all sides.
    c: {
      ...INTERIOR["#"],
      event: {
        id: "green-man-room-chest",
        name: "Guest's Chest",
        role: "readable",
        text: "Somebody's good boots. He went down into the barrow in his old ones, and has paid until Sunday.",
      },
    },
    b: {
      ...INTERIOR["#"],
      event: {
        id: "green-man-room-bed",
        name: "Guest's Bed",
        role: "rest",
        text: "The guest won't be back tonight. You sleep under a good quilt, and nothing hurts.",
      },
    },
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
