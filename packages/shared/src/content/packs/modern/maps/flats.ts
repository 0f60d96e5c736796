/*
 * Defines the interior map of the flats, where the player can rest, open a locker and talk to two
 * people. The drawing gives the positions, and the legend adds to the shared `FLAT` symbols the
 * cells that carry text or a door. Because the additions come after the spread, they win over a
 * shared symbol with the same letter. The single door leads back to the high street, and a living
 * room stamp is laid over the upper part of the drawing.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, FLAT } from "../legends";
import { bed, LIGHT, locker } from "../things";

const { objectSheet, person } = packThings("modern");

/**
 * The door `D` is at (10, 20), and the street's door to the flats puts the player at (10, 19), in
 * the two-cell passage above it. Going out leads to (5, 3), two rows below the street door at (5,
 * 1). The living room stamp is 9 by 7 cells, so at (6, 1) it takes columns 6 to 14 and rows 1 to
 * 7. The gaps in the wall of row 5 are at columns 5 and 15, just outside it, and stay open. A
 * wider stamp, or one moved sideways by a cell, would close one of them.
 */
export const FLATS_MAP: GenreMapSpec = {
  id: "map-modern-flats",
  name: "The Flats",
  template: "interior",
  tilesetId: "tileset-modern-flat",
  backgroundColor: "#17141a",
  tags: ["modern", "flat", "home"],
  music: track("indoors"),
  battleMusic: track("trouble"),
  layout: drawing(`
    ######################
    ##yyy##yyy##yy##yyyy##
    #....................#
    #....................#
    #.b.b.b.......V.V.V..#
    #N###.#########.####N#
    #....................#
    #....................#
    #...................k#
    #....rrrrrrrrrrrr....#
    #....rrrrrrrrrrrr....#
    #....rrrrrrrrrrrr....#
    #....................#
    #......s...v...s.....#
    #....................#
    #..M......K.......T..#
    #....................#
    #oooooooo....oooooooo#
    #cccccccc....cccccccc#
    ##########..##########
    ##########Dy##########
    ##########oo##########
    `),
  legend: {
    ...FLAT,
    N: cell("floorboards", "plaster-wall", LIGHT),
    V: cell(
      "floorboards",
      bed("Two phone books under the low legs, and it's flat as a pond. You sleep, and nothing hurts."),
    ),
    K: cell(
      "floorboards",
      locker("A plane, a file, the shavings of every door in the house, and the tea money: £11."),
    ),
    M: cell(
      "floorboards",
      person(
        "flats-caretaker",
        "Caretaker",
        "caretaker",
        "I plane the doors on Tuesdays, and by Friday they stick again. If you're going down that ramp, have a lie-down first. Any of the three single beds. The tea money's in my locker. I won't count it.",
      ),
    ),
    T: cell(
      "floorboards",
      person(
        "flats-student",
        "Student",
        "student",
        "I put a marble on the floor, for my coursework. It went out of the door, across the road and down the ramp. In the morning it was back, on my pillow.",
      ),
    ),
    D: {
      ...FLAT["."],
      door: {
        id: "flats-street-door",
        name: "Out to the High Street",
        spriteAssetId: objectSheet("front-door"),
        to: { mapId: "map-modern-high-street", x: 5, y: 3 },
      },
    },
  },
  rooms: [{ stampId: "stamp-modern-living-room", x: 6, y: 1 }],
};
