/*
 * Draws the dock rooms as stamps on top of DOCK, adding cargo, a rack and a sign where a room
 * needs them.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { cell, DOCK } from "../legends";
import { cargo, RACK } from "../things";

const room = packRooms("sci-fi", "dock", "Dock");
const { thing } = packThings("sci-fi");

/**
 * The ! tiles form a closed frame of 7 by 3 around five floor tiles, which is the stripe that the
 * sign G warns about. G and the cargo K stand just outside it.
 */
const CARGO_BAY = room(
  "cargo-bay",
  "Cargo Bay",
  ["dock", "cargo", "industrial"],
  `
  ##L#####L##
  #aa..m..kk#
  #aa.....kk#
  #.........#
  #.!!!!!!!.#
  #G!.....!K#
  #.!!!!!!!.#
  #####+#####
  `,
  {
    ...DOCK,
    G: cell(
      "apron",
      thing("sign", "Bay Sign", "readable", "bay-sign", {
        text: "BAY FOUR. NOBODY INSIDE THE STRIPE WHILE THE ARM IS MOVING. This means you, Tov.",
      }),
    ),
    K: cell("apron", cargo("Half a piano, and 22 credits saved towards the other half.")),
  },
);

/**
 * The % corners are void, which cuts the 9 by 7 block down to a cross with an airlock at either
 * end.
 */
const DOCKING_ARM = room(
  "docking-arm",
  "Docking Arm",
  ["dock", "airlock", "approach"],
  `
  %%%###%%%
  %%#...#%%
  ##.===.##
  +=======+
  ##.===.##
  %%#...#%%
  %%%###%%%
  `,
  DOCK,
);

const LOADING_RAMP = room(
  "loading-ramp",
  "Loading Ramp",
  ["dock", "ramp", "freight"],
  `
  ####L####
  #.!sss!.#
  #.!sss!.#
  #.!sss!.#
  #K!sss!R#
  #.......#
  ####+####
  `,
  {
    ...DOCK,
    K: cell("apron", cargo("Marked FRAGILE, and it was. Among the pieces lie 22 credits, unbroken.")),
    R: cell("apron", RACK),
  },
);

export const DOCK_ROOMS = [CARGO_BAY, DOCKING_ARM, LOADING_RAMP];
