/*
 * Describes the barrow as data: a drawing of characters, a legend that gives each character its
 * cell, and prepared rooms placed at cell coordinates. The player comes in from the village at the
 * bottom, goes up a corridor past a side passage to the east, and finds the Grey King near the
 * top.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { CRYPT } from "../legends";
import { BRAZIER } from "../things";

const { battleground, objectSheet, castSheet, encounter, portrait } = packThings("fantasy");

/**
 * Coordinates count from 0 at the top left. The gate X is at (19, 26), and the village gate puts
 * the player at (19, 25), the cell just above it. The way back leads to (5, 23) in the village, so
 * a change to either drawing can affect both doors. The king stands at (19, 4) with wall around
 * him in the drawing, so the floor there has to come from the crypt chamber placed at (13, 3). In
 * F, the id follows the BRAZIER spread so that it takes precedence, and both F cells carry that
 * same id.
 */
export const BARROW_MAP: GenreMapSpec = {
  id: "map-fantasy-barrow",
  name: "Barrow of the Grey King",
  template: "dungeon",
  tilesetId: "tileset-fantasy-crypt",
  backgroundColor: "#0b0d12",
  tags: ["fantasy", "dungeon", "crypt"],
  music: track("barrow"),
  battleMusic: track("battle"),
  battleBackground: battleground("barrow"),
  ambience: track("deeps"),
  encounterSteps: 45,
  encounters: [
    encounter("crypt-guard", 12),
    encounter("cult-circle", 8),
    encounter("crypt-things", 9),
    encounter("slimes", 6),
  ],
  layout: drawing(`
    ########################################
    ########################################
    ########################################
    ########################################
    ###################K####################
    ########################################
    ########################################
    ########################################
    ########################################
    ########################################
    ########################################
    ########################################
    ###################..###################
    ################........################
    ################.F....F.################
    ################........################
    ###################..###################
    ###################.x###################
    ###################..###################
    ###################..###################
    ###################..###################
    ###################dd###################
    ###################dd....xx......u######
    ###################dd.............######
    ##################dddd##################
    ##################dddd##################
    ###################X####################
    ########################################
    `),
  legend: {
    "#": CRYPT["#"],
    ".": CRYPT["."],
    d: CRYPT.d,
    u: CRYPT.u,
    x: CRYPT.x,
    F: { ...CRYPT["."], event: { ...BRAZIER, id: "barrow-brazier" } },
    X: {
      ...CRYPT.d,
      door: {
        id: "barrow-surface-gate",
        name: "Up to Greenhollow",
        spriteAssetId: objectSheet("iron-gate"),
        to: { mapId: "map-fantasy-greenhollow", x: 5, y: 23 },
      },
    },
    K: {
      ...CRYPT["."],
      foe: {
        id: "barrow-grey-king",
        name: "The Grey King",
        spriteAssetId: castSheet("dark-knight"),
        portraitAssetId: portrait("dark-knight"),
        enemyIds: ["enemy-fantasy-dark-knight"],
        text: "They buried a king, and the Dark Knight got up. I have laid forty-one places. Sit down.",
        victoryAudioAssetId: track("victory"),
      },
    },
  },
  rooms: [
    { stampId: "stamp-fantasy-crypt-chamber", x: 13, y: 3 },
    { stampId: "stamp-fantasy-trapped-corridor", x: 6, y: 16 },
    { stampId: "stamp-fantasy-dungeon-cell", x: 28, y: 16 },
  ],
};
