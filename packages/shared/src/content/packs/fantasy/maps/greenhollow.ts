/*
 * Describes the village that links the other maps. Its drawing sets out the street, the lanes and
 * the outdoor events, and the legend gives each character a cell, partly with a person or a sign
 * on it. Houses, the keep courtyard and the market are prepared rooms, and two of the cottages get
 * a door that leads to the inn or the forge. The lane on the left runs down to the barrow gate.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, VILLAGE } from "../legends";

const { objectSheet, person, thing } = packThings("fantasy");

/**
 * Doors work in pairs, so both ends must agree. The barrow gate B is at (5, 24), and players who
 * come back arrive at (5, 23), just above it. The inn and the forge use the same cottage, placed
 * at (1, 6) and (25, 6), and their exits lead to (5, 11) and (29, 11): in both cases 4 cells right
 * and 5 down from the cottage's corner. Moving a cottage therefore means changing the exit of its
 * interior too. The third cottage, at (1, 16), gets no door target. The pack's starting point is
 * (5, 13), on the street, so that cell has to stay walkable.
 */
export const GREENHOLLOW_MAP: GenreMapSpec = {
  id: "map-fantasy-greenhollow",
  name: "Greenhollow",
  template: "town",
  tilesetId: "tileset-fantasy-village",
  backgroundColor: "#1a1f18",
  tags: ["fantasy", "village", "hub"],
  music: track("greenhollow"),
  battleMusic: track("battle"),
  ambience: track("woodland"),
  layout: drawing(`
    WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW
    WggggggggggggggggggggggggggggggggggW
    Wg....gggggggggggggggggggggggggggggW
    Wg.kb.ggggggggggggggggggggggggggggGW
    Wg....gggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    Wggggggggggggggggggggggggggggggggg.W
    W..................................W
    W.........E.....H..................W
    Wggggggggg.gggggggggggggggggg.gggggW
    Wggggggggs.gggggggggggggggggg.ggggeW
    Wggggggggg.gggggggggggggggg.....gggW
    Wggggggggg.gggggggggggggggg.....gggW
    Wggggggggg.gggggggggggggggg..o..gggW
    Wggggggggg.gggggggggggggggg.....gggW
    Wggggggggg.gggggggggggggggg.....gggW
    Wggggggggg.ggggggggggggggggggggggggW
    Wggggggggg.ggggggggggggggggggggggggW
    W..........ggggggggggggggggggggggggW
    WgggWBWggggggggggggggggggggggggggggW
    WWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWW
    `),
  legend: {
    W: VILLAGE.W,
    ".": VILLAGE["."],
    g: VILLAGE.g,
    b: VILLAGE.b,
    k: VILLAGE.k,
    o: cell("cobble", "well"),
    B: {
      ...VILLAGE["."],
      door: {
        id: "greenhollow-barrow-gate",
        name: "Barrow Gate",
        spriteAssetId: objectSheet("iron-gate"),
        to: { mapId: "map-fantasy-barrow", x: 19, y: 25 },
      },
    },
    G: cell(
      "village-grass",
      person(
        "greenhollow-gardener",
        "Herbalist",
        "cleric",
        "Mind the comfrey. The slimes took most of it down into the barrow. Cut one open and you'll have it back, and it still closes a wound.",
      ),
    ),
    E: cell(
      "cobble",
      person(
        "greenhollow-elder",
        "Village Elder",
        "elder",
        "This lane ends at the barrow gate. The Warden took forty men through it, to put the Grey King back to bed. If you go after them, see Brannoc at the forge first, and press F5: it saves. The Warden was in a hurry.",
      ),
    ),
    H: cell(
      "cobble",
      person(
        "greenhollow-guard",
        "Keep Guard",
        "guard",
        "I stood watch in the barrow once. When an arm goes back, hold F. Strike when it has come down. If you forget, there's a cell off the east passage with a dry bed in it.",
      ),
    ),
    s: cell("village-grass", {
      id: "greenhollow-signpost",
      name: "Signpost",
      role: "readable",
      text: "One arm points to the forge. The other points down the lane, and somebody has tried to saw it off.",
    }),
    e: cell(
      "village-grass",
      thing("greenhollow-noticeboard", "Notice Board", "readable", "signpost", {
        text: "By order of the keep, nobody goes into the barrow. Under it, in charcoal: and nobody comes out of it, please.",
      }),
    ),
  },
  rooms: [
    {
      stampId: "stamp-fantasy-thatched-cottage",
      x: 1,
      y: 6,
      doors: { door: { name: "The Green Man", to: { mapId: "map-fantasy-green-man", x: 12, y: 10 } } },
    },
    { stampId: "stamp-fantasy-keep-courtyard", x: 11, y: 1 },
    {
      stampId: "stamp-fantasy-thatched-cottage",
      x: 25,
      y: 6,
      doors: { door: { name: "Forge Door", to: { mapId: "map-fantasy-forge", x: 6, y: 9 } } },
    },
    { stampId: "stamp-fantasy-market-plaza", x: 11, y: 14 },
    { stampId: "stamp-fantasy-thatched-cottage", x: 1, y: 16 },
  ],
};
