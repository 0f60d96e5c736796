/*
 * Draws the rooms of the wastes from text grids and exports them as one list. Rooms that need
 * nothing beyond the shared legend pass `WASTES` itself; the camp and the wreck field add one
 * letter each, for a thing that stands on ash.
 */
import { packRooms } from "../../writing/pack-rooms";
import { cell, WASTES } from "../legends";
import { chest, FIRE } from "../things";

const room = packRooms("post-apoc", "wastes", "Wastes");

const ROAD_CAMP = room(
  "road-camp",
  "Road Camp",
  ["wastes", "camp", "road"],
  `
  ::::::::::
  :""....g.:
  :"k......:
  :..F.k...:
  :.....""":
  ::::::::::
  `,
  { ...WASTES, F: cell("ash", FIRE) },
);

/**
 * `S` is the one letter that this room adds. Its text repeats the 16 tokens that `chest` puts in.
 */
const WRECK_FIELD = room(
  "wreck-field",
  "Wreck Field",
  ["wastes", "salvage", "open"],
  `
  ..........
  .ww....T..
  .....ww...
  ..o.S.....
  ......ww..
  .T.ww...o.
  ..........
  `,
  {
    ...WASTES,
    S: cell("ash", chest("A glovebox, pulled out whole. 16 tokens, and a map of a road that isn't there.")),
  },
);

const TOXIC_SEEP = room(
  "toxic-seep",
  "Toxic Seep",
  ["wastes", "hazard", "blight"],
  `
  ..........
  ..%%%...o.
  .%%%%%%...
  .o%%%%%%..
  ...%%%..o.
  ..........
  `,
  WASTES,
);

/** Two overlapping barriers, which force vehicles to slow down and turn. */
const CHECKPOINT = room(
  "checkpoint",
  "Checkpoint",
  ["wastes", "barricade", "road"],
  `
  ::::::::::
  :xxxxx..g:
  :........:
  :k.......:
  :..xxxxxx:
  ::::::::::
  `,
  WASTES,
);

export const WASTES_ROOMS = [ROAD_CAMP, WRECK_FIELD, TOXIC_SEEP, CHECKPOINT];
