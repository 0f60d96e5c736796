/*
 * Defines the shopping precinct as an interior map with a single door to the high street. Its
 * drawing is laid out with the shared `PRECINCT` symbols, and the legend adds three containers to
 * open, one person to talk to and the door. No room is stamped onto it, so the drawing alone gives
 * the layout that the map hands on.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, PRECINCT } from "../legends";
import { crate, holdall, locker } from "../things";

/**
 * Only the door's picture and the person come from these helpers; the containers come ready-made
 * from `things` and take nothing but their text.
 */
const { objectSheet, person } = packThings("modern");

/**
 * The door `D` is at (10, 17), and the street sends the player to (10, 16), directly above it in
 * the short passage between two walls. The way out leads to (20, 3), two rows below the precinct's
 * door on the street. The sums in the texts follow the kind of container: £25 in a crate, £11 in a
 * locker and £18 in a holdall, here and in the pack's rooms. The calls pass no amount, only the
 * words, so a new text should keep to the sum of its kind.
 */
export const PRECINCT_MAP: GenreMapSpec = {
  id: "map-modern-precinct",
  name: "Northgate Precinct",
  template: "interior",
  tilesetId: "tileset-modern-precinct",
  backgroundColor: "#18171a",
  tags: ["modern", "shops", "precinct"],
  music: track("indoors"),
  battleMusic: track("trouble"),
  ambience: track("shoppers"),
  layout: drawing(`
    ######################
    ##ww##ww##ww##ww##ww##
    #....................#
    #..aaa.....o....aaa..#
    #..aaa..........aaa..#
    #....................#
    #..==================#
    #..==================#
    #....................#
    #..zzz.....o....qqq..#
    #..zzz..........qqq..#
    #....................#
    #.....t..H.....t.....#
    #....................#
    #..K.......R.......Y.#
    #....................#
    #........#..#........#
    #........#Dw#........#
    #mmmmmmmm#mm#mmmmmmmm#
    ##########mm##########
    `),
  legend: {
    ...PRECINCT,
    K: cell(
      "tile-floor",
      crate("Oranges, packed in beer mats so that they can't roll. Among them the driver's tip: £25."),
    ),
    R: cell(
      "tile-floor",
      locker("One shoe with a thick sole, one with a thin. There's £11 in the thin one."),
    ),
    Y: cell(
      "tile-floor",
      holdall(
        "A rope, a torch, and £18 for the taxi home. Somebody packed for the car park, and thought again.",
      ),
    ),
    H: cell(
      "tile-floor",
      person(
        "precinct-office-worker",
        "Office Worker",
        "office-worker",
        "I work upstairs. If I lift my feet, my chair rolls to the west window, where you can see the ramp. I've waved to everybody who went down. If one of them comes up again, I'd like a wave back.",
      ),
    ),
    D: {
      ...PRECINCT["."],
      door: {
        id: "precinct-street-door",
        name: "Out to the High Street",
        spriteAssetId: objectSheet("front-door"),
        to: { mapId: "map-modern-high-street", x: 20, y: 3 },
      },
    },
  },
};
