/*
 * Builds two open-air rooms whose drawings use legends written out in full, without a shared one.
 * The rooms belong to different settings, "forest" and "field", so packRooms is called separately
 * for each, while both take their things and people from one builder pair.
 */
import { packRooms } from "../../writing/pack-rooms";
import { packThings } from "../../writing/pack-things";
import { cell } from "../legends";

const { thing, person } = packThings("fantasy");

/**
 * The stream reaches the top, right and bottom edges of the drawing. Its cell is copied with
 * continuesOutside set, which marks that the water does not stop at the room's border.
 */
const FOREST_SHRINE = packRooms("fantasy", "forest", "Wilds")(
  "forest-shrine",
  "Forest Shrine",
  ["exterior", "forest", "shrine"],
  `
  t..tf.ss..t
  ......ss.f.
  .t....sss..
  ....S..ssss
  .f......sss
  ...u...ss..
  t.....ss..f
  ..f..ss..t.
  .t...ss...u
  `,
  {
    ".": cell("forest-floor"),
    t: cell("forest-floor", "pine"),
    f: cell("forest-floor", "fern"),
    u: cell("forest-floor", "stump"),
    s: { ...cell("stream"), continuesOutside: true },
    S: cell(
      "forest-floor",
      thing("shrine", "Forest Shrine", "readable", "shrine-statue", {
        text: "Moss has grown over the face. The bowl at its feet is full of acorns, all of them this year's.",
      }),
    ),
  },
);

/**
 * The path leaves through a gap two cells wide in the bottom fence, at columns 8 and 9, so it is
 * marked as continuing outside. Moving the path means moving that gap as well.
 */
const FARMSTEAD_PLOT = packRooms("fantasy", "field", "Wilds")(
  "farmstead-plot",
  "Farmstead Plot",
  ["exterior", "farm", "field"],
  `
  TFFFFFFFFFFFT
  F...........F
  F.ddddd.ddd.F
  F.ddddd.ddd.F
  F...P...pp..F
  F.ddddd.pp..F
  F.ddddd.pp..F
  F......Spp..F
  TFFFFFFFppFFT
  `,
  {
    ".": cell("grass"),
    F: cell("grass", "field-fence"),
    T: cell("grass", "field-tree"),
    d: cell("dirt"),
    p: { ...cell("path"), continuesOutside: true },
    S: cell(
      "grass",
      thing("signpost", "Signpost", "readable", "signpost", {
        text: "North, the mill. South, Greenhollow. Down, in a child's hand, the King.",
      }),
    ),
    P: cell(
      "grass",
      person(
        "farmer",
        "Farmer",
        "farmer",
        "Good black earth. Two spades down it's barrow, though, so I plow shallow and I don't whistle.",
      ),
    ),
  },
);

export const WILDS_ROOMS = [FOREST_SHRINE, FARMSTEAD_PLOT];
