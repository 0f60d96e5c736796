/*
 * Defines the town map that links the other three: its doors lead to the flats, the precinct and
 * the car park, and each of those has one door back. Every link is written twice, once in each
 * map, as a map id and a target cell, and nothing here derives one from the other. The people, the
 * notice, the bin and the cash machine are legend cells too, so moving one means moving its letter
 * in the drawing. A shop frontage is stamped over the right part of the top wall.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, STREET } from "../legends";
import { bin, cashMachine, notice } from "../things";

/**
 * Ids such as "street-barista" are written out per person, while the key after the name picks the
 * figure, so the same figure can appear elsewhere under another id.
 */
const { objectSheet, person } = packThings("modern");

/**
 * The doors are at (5, 1), (20, 1) and (10, 24). Coming back through them puts the player at (5,
 * 3), (20, 3) and (10, 23), on open pavement and not on the door itself. The frontage stamp is 13
 * cells wide, so at (21, 1) it ends at column 33, and its two `+` cells land at columns 26 and 32.
 * The street's scenery is lined up with these columns, so a shift here has to be repeated in
 * `scenes.ts`. Two of the speeches name the keys F5 and F, and must change if those controls do.
 */
export const HIGH_STREET_MAP: GenreMapSpec = {
  id: "map-modern-high-street",
  name: "High Street",
  template: "town",
  tilesetId: "tileset-modern-street",
  backgroundColor: "#14171d",
  tags: ["modern", "town", "hub"],
  music: track("high-street"),
  battleMusic: track("trouble"),
  ambience: track("traffic"),
  layout: drawing(`
    ####################################
    #ww##F##wwww##wwww##Pwwwwwwwwwwwwww#
    #..................................#
    #..................................#
    #..p.....................p.........#
    #........e.i..n..............n.....#
    #..................................#
    ,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,
    ------------------------------------
    ,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,,
    #..................................#
    #....S..........B...........O......#
    #..................................#
    #..A............................K..#
    #.............p....p...............#
    #..nGGGGG...GGGG..GGGGG.GGGGGGGGn..#
    #..GGGGGG...GGGG..GGGGG.GG.....GG..#
    #..GGGGGG...GGGG..GGGGG.GG.....GG..#
    #..GGGGGG...G..e..e..GG........GG..#
    #..GGGGGG...G........GG.GG.....GG..#
    #..GGGGGG...GGGG..GGGGG.GG.....GG..#
    #..nGGGGG...GGGG..GGGGG.GGGGGGGGn..#
    #..............N...................#
    #..................................#
    #.......##C##...........p..........#
    ####################################
    `),
  legend: {
    ...STREET,
    K: cell(
      "pavement",
      bin("Chip paper, one roller skate, and £5 in coppers, all slid into the downhill corner."),
    ),
    A: cell("pavement", cashMachine("You ask for your balance. POOR, it says. TRY LEANING TO THE LEFT.")),
    N: cell(
      "pavement",
      notice(
        "CAR PARK CLOSED. Below it, a card: LOST, one green marble. Last seen going down the ramp.",
        "street-notice",
      ),
    ),
    S: cell(
      "pavement",
      person(
        "street-shopkeeper",
        "Shopkeeper",
        "shopkeeper",
        "Put an orange down anywhere in this street, and it rolls over the road, over the grass and down the car park ramp. I've lost a whole crate. I never hear them land. Press F5 before you go after them: it saves. You, not the oranges.",
      ),
    ),
    B: cell(
      "pavement",
      person(
        "street-barista",
        "Barista",
        "barista",
        "One beer mat under the table leg in March, and six today. The Foreman wanted a level floor in the car park, so he took an inch off every pillar. Ours is on top of it. If it's ever five again, coffee's on me.",
      ),
    ),
    O: cell(
      "pavement",
      person(
        "street-police",
        "Police Officer",
        "police",
        "Car park's closed. I went down to tell the Foreman so, and he swung at me. I should have held F while he swung, and hit him when he stopped to read his spirit level. In my report, I did.",
      ),
    ),
    F: {
      ...STREET["."],
      door: {
        id: "street-flats-door",
        name: "To the Flats",
        spriteAssetId: objectSheet("front-door"),
        to: { mapId: "map-modern-flats", x: 10, y: 19 },
      },
    },
    P: {
      ...STREET["."],
      door: {
        id: "street-precinct-door",
        name: "To the Precinct",
        spriteAssetId: objectSheet("front-door"),
        to: { mapId: "map-modern-precinct", x: 10, y: 16 },
      },
    },
    C: {
      ...STREET["."],
      door: {
        id: "street-carpark-ramp",
        name: "Down to the Car Park",
        spriteAssetId: objectSheet("shutter"),
        to: { mapId: "map-modern-car-park", x: 18, y: 24 },
        reach: 1.7,
      },
    },
  },
  // The shop is directly beside the precinct's door. One cell further west, the shop's end wall would cover the door.
  rooms: [{ stampId: "stamp-modern-shop-frontage", x: 21, y: 1 }],
};
