/*
 * Describes the crew's living area, with bunks, lockers, two people and a hatch back to the
 * concourse. Its legend starts from HABITAT and replaces the plain bunk b with one that has a
 * text, while N is a lamp on the floor. Visitors arrive at 10, 20, the tile above the hatch C, and
 * two ready-made rooms fill the bare floor at the top of the drawing.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, HABITAT } from "../legends";
import { bunk, LAMP, locker, supply } from "../things";

const { objectSheet, person } = packThings("sci-fi");

/**
 * Both rooms are 9 by 7 and lie in rows 1 to 7, hydroponics in columns 1 to 9 and the observation
 * deck in 12 to 20. Their doors fall at 5, 7 and 16, 7, so the middle bunk at 5, 8 and locker 3 at
 * 16, 8 stand right in front of them, just as Odile and the locker's text say. Moving a room, that
 * bunk or that locker makes those lines untrue. The keys 1, 2 and 3 become strings, so they match
 * the digits in the drawing.
 */
export const HABITAT_MAP: GenreMapSpec = {
  id: "map-sci-fi-habitat-ring",
  name: "The Habitat Ring",
  template: "interior",
  tilesetId: "tileset-sci-fi-habitat",
  backgroundColor: "#14181c",
  tags: ["sci-fi", "habitat", "crew"],
  music: track("station"),
  battleMusic: track("alert"),
  layout: drawing(`
    ######################
    #....................#
    #....................#
    #....................#
    #....................#
    #....................#
    #....................#
    #....................#
    #N.b.b.b....1.2.3...N#
    #..................t.#
    #....................#
    #....................#
    #..rrrrrrrrrrrrrrrr..#
    #..rrrrrrrrrrrrrrrr..#
    #....................#
    #..B..K...........M..#
    #....................#
    #....................#
    #....................#
    #........#..#........#
    #........#..#........#
    #########.C.##########
    ######################
    `),
  legend: {
    ...HABITAT,
    b: cell("hab-floor", bunk("You sleep until the lights turn back to day. Every wound has closed.")),
    1: cell(
      "hab-floor",
      locker("LINDQVIST. A good coat, half a letter home, and 9 credits. You leave the letter."),
    ),
    2: cell("hab-floor", locker("Your own: the socks you were looking for, and 9 credits you weren't.")),
    3: cell(
      "hab-floor",
      locker(
        "RUANE. He pushed it across the door of the observation deck himself. Inside lie 9 credits, marked FOR BASSO'S LAMP.",
      ),
    ),
    K: cell(
      "hab-floor",
      supply("Twine, seed beans, and 14 credits from the sale of the station's only melon."),
    ),
    N: cell("hab-floor", LAMP),
    C: {
      ...HABITAT["."],
      door: {
        id: "habitat-concourse-hatch",
        name: "Hatch to the Concourse",
        spriteAssetId: objectSheet("blast-door"),
        to: { mapId: "map-sci-fi-concourse", x: 7, y: 23 },
        reach: 1.7,
      },
    },
    B: cell(
      "hab-floor",
      person(
        "habitat-botanist",
        "Odile",
        "botanist",
        "The bunk in front of the hydroponics bay is there on purpose. My beans used to climb towards the lamps. Since " +
          "Ruane had his answer, they grow towards whoever is talking.",
      ),
    ),
    M: cell(
      "hab-floor",
      person(
        "habitat-medic",
        "Fenna",
        "medic",
        "Take a bunk before you go down, and another each time you come up. Whenever Ruane was losing, he reached " +
          "for fire. You don't walk away from fire, you dodge. All the burns I've dressed were on the backs of people walking.",
      ),
    ),
  },
  rooms: [
    { stampId: "stamp-sci-fi-hydroponics", x: 1, y: 1 },
    { stampId: "stamp-sci-fi-observation-deck", x: 12, y: 1 },
  ],
};
