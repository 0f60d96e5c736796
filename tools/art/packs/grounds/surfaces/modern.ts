/*
 * Maps the materials of the modern grounds to recipes for floors and walls. Most recipes are one
 * call, and the small functions above the table build those that need several steps: they draw a
 * base texture, then add details to that same surface and return it. Materials that lie on another
 * one ask for its paint by id, so the base color has a single source.
 */
import type { Paint } from "../../../drawing/paints";
import { carpetTiles, checkedFloor, pavers, polishedTiles, ribbedMat } from "../../../terrain/built-floors";
import { grass, planks, water } from "../../../terrain/materials";
import { asphalt } from "../../../terrain/open-grounds";
import { scatter } from "../../../terrain/scatter";
import { looseStones } from "../../../terrain/scattered-grounds";
import type { Surface } from "../../../terrain/surface";
import { brickWall, castConcrete, framedPanels, plainWall } from "../../../terrain/wall-fronts";
import { glassWall, shopFront, wallWindow } from "../../../terrain/wall-openings";
import type { WallLook } from "../../../terrain/wall-tiles";
import { slabTop, smoothTop } from "../../../terrain/wall-tops";
import { HEM, INLAID, KERB, PUDDLE } from "../edges";
import type { SurfaceLooks } from "../surface-look";

/** A dash in the middle of the lane, in every cell. */
function roadLine(paint: Paint, road: Paint): Surface {
  // The base is drawn first because the dashes are painted over it.
  const result = asphalt(road);
  // The texture is 64 pixels wide and high and holds two by two cells of 32, so the second start
  // is the first plus 32: 13 and 45, 5 and 37. A dash of 22 leaves 5 pixels free on both sides of
  // its cell.
  for (const y of [13, 45]) {
    for (const x of [5, 37]) {
      // Null leaves the road visible, which makes the paint look worn: the pixels (0, 0), (3, 2)
      // and (6, 4) give 0, 31 and 62 and stay bare. The top row has level 4, the bottom row level
      // 2 and the rest level 3.
      result.rect(x, y, 22, 5, paint, (i, j) =>
        (i * 7 + j * 5) % 31 === 0 ? null : j === 4 ? 2 : j === 0 ? 4 : 3,
      );
    }
  }
  return result;
}

/** Mown stripes with a few daisies. */
function mownGrass(paint: Paint): Surface {
  const result = grass(1, paint);
  // Shades the left half alone. When the texture repeats, this gives stripes 32 pixels wide.
  result.shade(0, 0, 32, 64, 1);
  // The value r picks the flower: below 0.5 a single pixel, otherwise three pixels, of which the
  // one marked x is gold.
  for (const { x, y, r } of scatter(64, 64, 19, 5))
    result.stamp(x, y, r < 0.5 ? ["6"] : [".6", "6x"], "bone", { x: ["gold", 5] });
  return result;
}

/**
 * Draws shards on cracked asphalt. The value r selects one of three shapes, so 0.5 gives the
 * second one, a short diagonal of two pixels.
 */
function brokenGlass(paint: Paint, ground: Paint): Surface {
  const result = asphalt(ground, 1);
  for (const { x, y, r } of scatter(64, 64, 6, 71)) {
    result.stamp(x, y, r < 0.4 ? ["5.", "42"] : r < 0.7 ? [".6", "5."] : ["4"], paint);
  }
  return result;
}

/**
 * Shared by the plaster wall and the window, so that the wall around the glass matches the wall
 * next to it.
 */
const plasterWall = (paint: Paint): WallLook => ({
  fronts: plainWall(paint, "cream"),
  ...smoothTop("ground #5d5a64"),
  isSolid: true,
});

export const MODERN_SURFACES: SurfaceLooks = {
  asphalt: { texture: (paint) => asphalt(paint) },
  pavement: { texture: (paint) => pavers(paint), edge: KERB },
  "road-line": { texture: (paint, paintOf) => roadLine(paint, paintOf("asphalt")) },
  verge: { texture: mownGrass },
  "brick-wall": { wall: (paint) => ({ fronts: brickWall(paint), ...slabTop("pave") }) },
  shopfront: { texture: (paint) => shopFront(paint) },

  floorboards: { texture: (paint) => planks(paint, 9, 64, 0) },
  rug: { texture: (paint) => carpetTiles(paint), edge: HEM },
  lino: { texture: checkedFloor },
  "plaster-wall": { wall: plasterWall },
  window: { texture: (_, paintOf) => wallWindow(plasterWall(paintOf("plaster-wall"))) },

  "carpet-tile": { texture: (paint) => carpetTiles(paint) },
  vinyl: { texture: (paint) => polishedTiles(paint), edge: INLAID },
  partition: { wall: (paint) => ({ fronts: framedPanels(paint), ...smoothTop("ground #6b7280") }) },
  "glass-wall": { texture: (paint) => glassWall(paint) },

  "tile-floor": { texture: (paint) => pavers(paint, 32, 32) },
  "polished-floor": { texture: (paint) => polishedTiles(paint), edge: INLAID },
  "entrance-mat": { texture: ribbedMat },
  "shop-wall": { wall: (paint) => ({ fronts: brickWall(paint), ...smoothTop("ground #77757c") }) },
  "display-window": { texture: (paint) => shopFront(paint) },

  "cracked-asphalt": { texture: (paint) => asphalt(paint, 1) },
  puddle: { texture: (paint) => water(0, 6, paint), edge: PUDDLE },
  gravel: {
    // The asphalt gets the same paint and the same argument 1 as the cracked asphalt, so the
    // gravel lies on matching ground.
    texture: (paint, paintOf) => looseStones(asphalt(paintOf("cracked-asphalt"), 1), paint),
  },
  "concrete-wall": {
    // The second color of the fronts is fixed, while the top follows the material's paint.
    wall: (paint) => ({ fronts: castConcrete(paint, "ground #c07a3e"), ...smoothTop(paint) }),
  },
  "broken-glass": { texture: (paint, paintOf) => brokenGlass(paint, paintOf("cracked-asphalt")) },
};
