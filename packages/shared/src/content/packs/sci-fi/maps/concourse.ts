/*
 * Describes the hub where the game begins, with three hatches that lead to the other maps of the
 * pack. The drawing places the tiles and the legend, built on DECK, gives this map's letters their
 * people, notice and doors. L is a wall lamp in DECK but is redefined here as the lower hatch, so
 * another L in the drawing would be a second hatch with the same id and not a lamp. The corridor
 * junction is a ready-made room of 9 by 7 tiles; from 3, 6 it reaches column 11 and row 12.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, DECK } from "../legends";

const { objectSheet, person, thing } = packThings("sci-fi");

/**
 * Counting from zero, the hatches are H at 7, 25, L at 16, 24 and D at 29, 25. The doors of the
 * other maps lead back to a tile two rows above each: 7, 23 for H, 16, 22 for L and 29, 23 for D.
 * If a hatch moves, the target in the partner map has to move with it. Basso describes the hatches
 * as west, middle and east, so their order matters to his lines as well. He and Teague also name
 * the keys F5 and F in plain text, which will not follow a change of controls.
 */
export const CONCOURSE_MAP: GenreMapSpec = {
  id: "map-sci-fi-concourse",
  name: "The Concourse",
  template: "town",
  tilesetId: "tileset-sci-fi-deck",
  backgroundColor: "#12161c",
  tags: ["sci-fi", "station", "hub"],
  // The sound of a crowd instead of music.
  music: track("concourse"),
  battleMusic: track("alert"),
  ambience: track("hum"),
  layout: drawing(`
    ####################################
    #..................................#
    #..kk..............................#
    #..kk.............................A#
    #..................................#
    #..................................#
    #.......:::::::::::::::::::........#
    #.......:::::::::::::::::::........#
    #..................................#
    #..................................#
    #..................................#
    #..................................#
    #==========.======================.#
    #.........Q.....S..................#
    #.........=........................#
    #.........=.......................N#
    #.........=........................#
    #.........=................ttt.....#
    #.........=................t.t.....#
    #.........=................ttt.....#
    #.........=........................#
    #.........=........................#
    #.........=........................#
    #....=========================.....#
    #......=........L............=.....#
    #######H#####################D######
    `),
  legend: {
    ...DECK,
    L: {
      ...DECK["="],
      door: {
        id: "concourse-lower-hatch",
        name: "Hatch to the Lower Decks",
        spriteAssetId: objectSheet("airlock"),
        to: { mapId: "map-sci-fi-lower-decks", x: 18, y: 24 },
      },
    },
    D: {
      ...DECK["."],
      door: {
        id: "concourse-dock-hatch",
        name: "Hatch to the Cargo Dock",
        spriteAssetId: objectSheet("blast-door"),
        to: { mapId: "map-sci-fi-cargo-dock", x: 10, y: 16 },
      },
    },
    H: {
      ...DECK["."],
      door: {
        id: "concourse-habitat-hatch",
        name: "Hatch to the Habitat Ring",
        spriteAssetId: objectSheet("blast-door"),
        to: { mapId: "map-sci-fi-habitat-ring", x: 10, y: 20 },
      },
    },
    A: cell(
      "deck",
      person(
        "concourse-administrator",
        "Lund",
        "administrator",
        "Captain Ruane went down to mend the hull, and asked the dark if anyone was there. It answered the same " +
          "evening. I sealed the lower decks and wrote home for orders. They'll be here in nine years. " +
          "Whatever you do down there until then, you do without them.",
      ),
    ),
    Q: cell(
      "deck",
      person(
        "concourse-quartermaster",
        "Basso",
        "quartermaster",
        "Three hatches, all along the south wall. West is the habitat ring, for a bunk. East is the cargo dock. " +
          "The middle one goes down to the lower decks. Ruane went that way with my good lamp. If you follow him, " +
          "press F5 first: it saves. I've lost enough this month.",
      ),
    ),
    S: cell(
      "deck",
      person(
        "concourse-marine",
        "Teague",
        "marine",
        "Something came up the middle hatch on Tuesday. It had Lindqvist's name on its chest, and didn't answer to " +
          "it. When its arm went back, I held F, and I'm still here. Mind your head on the way down: F doesn't help with the hatch.",
      ),
    ),
    N: cell(
      "deck",
      thing("concourse-notice", "Notice", "readable", "bay-sign", {
        text: "LOWER DECKS SEALED. If anything down there asks you a question, do not answer it. Lund, Administrator.",
      }),
    ),
  },
  rooms: [{ stampId: "stamp-sci-fi-corridor-junction", x: 3, y: 6 }],
};
