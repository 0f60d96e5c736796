/*
 * Builds the battle backgrounds of a pack from a table of places. For each place of the pack,
 * picturesOf returns the asset id, the path and a function that draws the landscape when it is
 * called. The drawing goes from back to front: wall or skyline, floor, patches, objects, then
 * light over everything. Materials and scenery are named without the pack's prefix, which the code
 * adds before it looks them up.
 */
import { battleBackgroundAssetId, battleBackgroundPath } from "@halvane/shared/content/packs/pack-paths";
import type { GenrePack } from "@halvane/shared/content/packs/pack-record";
import type { Paint } from "../drawing/paints";
import type { PicturesOfPack } from "../drawing/picture-family";
import { Landscape, type Light, ridge } from "../terrain/landscape";
import type { Surface } from "../terrain/surface";
import { TILE } from "../terrain/tile-size";
import { SURFACES_OF_PACK } from "./grounds/looks";
import { sceneryPictures } from "./grounds/scenery-pictures";
import { ruinedSkyline } from "./themes/ruin";

/**
 * Battle backgrounds for the packs' maps, made from their tilesets. Objects are along the wall and at both sides. The
 * center and the lower third stay empty, because the fighters are there.
 */
const WIDTH = 640;
const HEIGHT = 360;
/** The row where the wall meets the floor. */
const FOOT = 118;

/**
 * One place. The floor and the patches must name materials with a ground look, and the wall one
 * with a wall look, because draw takes those results without a check.
 */
interface Battleground {
  readonly tileset: string;
  /** The wall's material. Undefined outdoors. */
  readonly wall?: string;
  readonly floor: string;
  /** Other grounds on the floor. */
  readonly patches?: readonly (readonly [material: string, x: number, y: number, rx: number, ry: number])[];
  /** Left edge and base of each object, by the id of its scenery. */
  readonly things: Readonly<Record<string, readonly (readonly [x: number, foot: number])[]>>;
  /**
   * Without lights, draw skips the candlelight step.
   */
  readonly lights?: readonly Light[];
}

/**
 * The keys are the pack's id, a hyphen and the name of the place; picturesOf finds a pack's places
 * by that prefix. A negative x, or one near 640, lets an object run off the side of the view.
 * Objects with the same base are drawn in the order they have here, so a later one covers an
 * earlier one.
 */
const BATTLEGROUNDS: Readonly<Record<string, Battleground>> = {
  "fantasy-barrow": {
    tileset: "crypt",
    wall: "crypt-wall",
    floor: "crypt-floor",
    patches: [
      ["crypt-dirt", 96, 312, 92, 24],
      ["crypt-dirt", 540, 268, 84, 20],
    ],
    things: {
      pillar: [
        [40, 134],
        [168, 134],
        [440, 134],
        [568, 134],
      ],
      brazier: [
        [212, 136],
        [396, 136],
      ],
      shrine: [[288, 121]],
      grave: [
        [96, 134],
        [128, 138],
        [484, 138],
        [520, 134],
      ],
      rubble: [
        [-8, 216],
        [590, 232],
      ],
    },
    lights: [
      [228, 112, 180, 0.85],
      [412, 112, 180, 0.85],
      [320, 250, 380, 0.6],
    ],
  },
  "modern-car-park": {
    tileset: "backlot",
    wall: "concrete-wall",
    floor: "cracked-asphalt",
    patches: [
      ["puddle", 108, 316, 76, 15],
      ["gravel", 556, 288, 76, 18],
    ],
    things: {
      "concrete-pillar": [
        [36, 140],
        [200, 140],
        [408, 140],
        [572, 140],
      ],
      ramp: [[272, 122]],
      "oil-drum": [
        [164, 136],
        [448, 138],
      ],
      dumpster: [[90, 140]],
      "fly-tipping": [[492, 140]],
      "security-light": [
        [226, 130],
        [350, 130],
      ],
      roadworks: [
        [-10, 232],
        [588, 226],
      ],
    },
    lights: [
      [250, 136, 210, 0.8],
      [390, 136, 210, 0.8],
      [320, 250, 400, 0.78],
    ],
  },
  "post-apoc-underworks": {
    tileset: "deep",
    wall: "tunnel-wall",
    floor: "wet-stone",
    patches: [
      ["growth", 84, 300, 84, 22],
      ["silt", 552, 320, 92, 20],
    ],
    things: {
      sump: [[288, 124]],
      "hung-lantern": [
        [216, 134],
        [392, 134],
      ],
      stalagmite: [
        [-12, 210],
        [586, 218],
      ],
      fungus: [
        [64, 138],
        [520, 140],
      ],
      cage: [[140, 136]],
      "grate-door": [[444, 120]],
    },
    lights: [
      [238, 100, 180, 0.85],
      [414, 100, 180, 0.85],
      [88, 120, 110, 0.4],
      [546, 120, 110, 0.4],
      [320, 250, 400, 0.78],
    ],
  },
  "post-apoc-old-town": {
    tileset: "ruins",
    floor: "broken-road",
    patches: [
      ["ash-drift", 132, 306, 104, 24],
      ["weedbreak", 548, 290, 88, 22],
    ],
    things: {
      "burnt-car": [[470, 158]],
      "dead-tree": [[8, 158]],
      column: [
        [126, 142],
        [402, 142],
      ],
      rubble: [
        [176, 146],
        [588, 226],
      ],
      grave: [[346, 136]],
      signpost: [[-6, 228]],
    },
  },
  "sci-fi-lower-decks": {
    tileset: "derelict",
    wall: "broken-wall",
    floor: "dark-deck",
    patches: [
      ["scorch", 120, 304, 96, 24],
      ["scorch", 548, 272, 70, 17],
    ],
    things: {
      "dead-console": [[272, 124]],
      "sealed-door": [
        [160, 120],
        [416, 120],
      ],
      strut: [
        [120, 136],
        [488, 136],
      ],
      "emergency-light": [
        [234, 138],
        [374, 138],
      ],
      "derelict-crate": [[40, 142]],
      debris: [
        [540, 146],
        [-10, 226],
      ],
      "fallen-strut": [[560, 222]],
    },
    lights: [
      [250, 120, 170, 0.8],
      [390, 120, 170, 0.8],
      [320, 250, 400, 0.8],
    ],
  },
};

/** The grounds and walls of a pack in their colors, by material id. */
function surfacesOf(pack: GenrePack) {
  // Collects the materials of all the pack's tilesets, because a look can ask for the color of any
  // other material through paintOf. If an id occurs twice, the last color counts.
  const colors = new Map(
    pack.tilesetSpecs.flatMap(({ materials }) => materials.map(({ id, color }) => [id, color])),
  );
  // Replaces the first character of the color with a literal "#", which gives the string the form
  // that Paint needs. An id that no tileset has throws here.
  const paintOf = (id: string): Paint => `#${colors.get(`${pack.id}-${id}`)!.slice(1)}`;
  return (id: string) => {
    // Looks are found by the short id, colors by the one with the prefix. The result has either a
    // wall or a ground, never both.
    const look = SURFACES_OF_PACK[pack.id]![id]!;
    return "wall" in look
      ? { wall: look.wall(paintOf(id), paintOf).fronts }
      : { ground: look.texture(paintOf(id), paintOf) };
  };
}

function draw(
  pack: GenrePack,
  { tileset, wall, floor, patches = [], things, lights }: Battleground,
): Landscape {
  const surfaceOf = surfacesOf(pack);
  const groundOf = (id: string): Surface => surfaceOf(id).ground!;
  const view = new Landscape(WIDTH, HEIGHT);
  if (wall) {
    const { upper, foot } = surfaceOf(wall).wall!;
    // Covers the width in steps of the foot piece, so the upper piece must be at least as wide or
    // gaps would show. The last column may run past the right edge.
    for (let x = 0; x < WIDTH; x += foot.w) {
      view.put(foot.crop(0, 0, foot.w, TILE), x, FOOT - TILE);
      // Stacks the upper wall from just above the foot piece to the top. It continues while y is
      // above -TILE, so a row that is only partly visible is still drawn.
      for (let y = FOOT - 2 * TILE; y > -TILE; y -= TILE) view.put(upper.crop(0, 0, upper.w, TILE), x, y);
    }
    view.ground(() => FOOT, groundOf(floor), "#1c1a26");
  } else {
    // Outdoors the skyline takes the place of the wall. It starts 156 rows above the view, so only
    // its lower part can show, and the ground is drawn over it. The pack needs a themeSpec for its
    // palette.
    view.put(ruinedSkyline(pack.themeSpec!.palette as Parameters<typeof ruinedSkyline>[0]).image, 0, -156);
    view.ground(ridge(7, FOOT, 7), groundOf(floor), "#a89c8c");
  }
  // The index goes into the last argument, so two patches of the same material don't get the same
  // value.
  for (const [index, [material, x, y, rx, ry]] of patches.entries())
    view.patch(x, y, rx, ry, groundOf(material), "#5c5a5e", index + 2);
  const pictureOf = sceneryPictures(pack, `tileset-${pack.id}-${tileset}`);
  // Turns the table into one list, sorted by base, so objects that stand nearer to the viewer
  // cover those behind them. Sorting within each kind of scenery wouldn't be enough, because
  // different kinds overlap too.
  const placed = Object.entries(things)
    .flatMap(([piece, places]) =>
      places.map(([x, foot]) => ({ picture: pictureOf(`${pack.id}-${piece}`), x, foot })),
    )
    .sort((one, other) => one.foot - other.foot);
  // The table gives the base of an object, but put takes the top edge: a picture 60 high with its
  // base at 134 starts at row 74.
  for (const { picture, x, foot } of placed) view.put(picture, x, foot - picture.h);
  if (lights) view.candlelight(lights);
  return view;
}

/**
 * The hyphen in the prefix keeps out packs whose id is only the beginning of another word. A pack
 * without places gets an empty list.
 */
export const picturesOf: PicturesOfPack = (pack) =>
  Object.entries(BATTLEGROUNDS)
    .filter(([place]) => place.startsWith(`${pack.id}-`))
    .map(([place, ground]) => {
      // Removes the pack's id and the hyphen: "sci-fi-lower-decks" becomes "lower-decks" for the
      // pack "sci-fi".
      const assetId = battleBackgroundAssetId(pack.id, place.slice(pack.id.length + 1));
      return {
        assetId,
        path: battleBackgroundPath(assetId),
        record: [ground, pack.tilesetSpecs],
        draw: () => draw(pack, ground).image,
      };
    });
