/*
 * Maps the materials of the wasteland grounds to recipes, many of which put layers on top of each
 * other: a base texture is the argument of the function that adds straw, tufts or puddles. Several
 * materials refer to each other, such as the packed dirt and the plot, or the broken road and the
 * weeds. This cannot loop, because a recipe asks for the paint of the other material and not for
 * its finished texture.
 */
import type { Paint } from "../../../drawing/paints";
import { setts } from "../../../terrain/built-floors";
import { dirt, planks } from "../../../terrain/materials";
import {
  brokenRoad,
  crackedEarth,
  murkyWater,
  plantedRows,
  pouredSlabs,
  puffballs,
  scrub,
  strawLayer,
  strayStraw,
  tufted,
  windblown,
  worn,
} from "../../../terrain/open-grounds";
import { shallowPuddles, tussocks } from "../../../terrain/scattered-grounds";
import { brickWall, canvasWall, corrugatedWall, masonryWall, scrapWall } from "../../../terrain/wall-fronts";
import { boardedWindow } from "../../../terrain/wall-openings";
import type { WallLook } from "../../../terrain/wall-tiles";
import { plateTop, slabTop, smoothTop, timberTop } from "../../../terrain/wall-tops";
import { BOARDWALK, CREEPING_ALONE, DRIFTED_ALONE, FLOODED, FRAYED, TILLED } from "../edges";
import type { SurfaceLooks } from "../surface-look";

/**
 * Used for the wall itself and for the boarded window, which gets the whole wall look to draw its
 * surroundings.
 */
const tarpWall = (paint: Paint): WallLook => ({
  fronts: canvasWall(paint),
  ...smoothTop("ground #5b4a3c"),
  isSolid: true,
});

export const POST_APOC_SURFACES: SurfaceLooks = {
  ash: { texture: (paint) => windblown(paint) },
  "cracked-earth": { texture: (paint) => crackedEarth(paint), edge: FRAYED },
  scrub: { texture: (paint, paintOf) => tussocks(windblown(paintOf("ash")), paint) },
  "scrap-wall": { wall: (paint) => ({ fronts: scrapWall(paint), ...timberTop(paint) }) },
  "tox-pool": { texture: (paint, paintOf) => shallowPuddles(windblown(paintOf("ash")), paint) },

  "packed-dirt": {
    // Read from the inside out: dirt, then straw in the color of the boardwalk, then tufts in the
    // color of the plot.
    texture: (paint, paintOf) => tufted(strayStraw(dirt(3, paint), paintOf("boardwalk")), paintOf("plot")),
  },
  boardwalk: { texture: (paint) => planks(paint, 9, 64, 0), edge: BOARDWALK },
  plot: { texture: (paint, paintOf) => plantedRows(paint, paintOf("packed-dirt")), edge: TILLED },
  corrugate: { wall: (paint) => ({ fronts: corrugatedWall(paint), ...plateTop(paint) }) },

  concrete: { texture: (paint) => pouredSlabs(paint) },
  "salvage-boards": { texture: (paint) => planks(paint, 9, 64, 0), edge: BOARDWALK },
  strawmat: { texture: (paint, paintOf) => strawLayer(pouredSlabs(paintOf("concrete")), paint) },
  "tarp-wall": { wall: tarpWall },
  "boarded-window": { texture: (paint, paintOf) => boardedWindow(paint, tarpWall(paintOf("tarp-wall"))) },

  "broken-road": { texture: (paint, paintOf) => tufted(brokenRoad(paint), paintOf("weedbreak")) },
  "ash-drift": { texture: (paint) => windblown(paint, 50), edge: DRIFTED_ALONE },
  weedbreak: {
    // The worn places show the broken road, drawn in that material's paint. The road in turn takes
    // the paint of these weeds for its tufts, so a new color for either one shows in both.
    texture: (paint, paintOf) => worn(scrub(paint, 56), brokenRoad(paintOf("broken-road")), paint),
    edge: CREEPING_ALONE,
  },
  "ruined-wall": { wall: (paint) => ({ fronts: brickWall(paint, "slab"), ...slabTop(paint) }) },

  "wet-stone": { texture: (paint, paintOf) => tufted(setts(paint), paintOf("growth")) },
  growth: {
    // The puffballs have the paint of the spores, and the plants below them have the material's
    // own.
    texture: (paint, paintOf) => puffballs(scrub(paint, 58), paintOf("spores"), 66, 0.3),
    edge: CREEPING_ALONE,
  },
  // Shallow water with visible debris.
  silt: { texture: (paint) => murkyWater(paint, "ground #3f6a70"), edge: FLOODED },
  "tunnel-wall": {
    // Growth covers the foot of the wall and its top, but not the upper part or the cap. The
    // pieces are therefore taken apart and put together by hand, where other walls simply spread
    // the top.
    wall: (paint, paintOf) => {
      const growth = paintOf("growth");
      // Both sizes are passed on to the masonry, so the bricks of this wall can be changed without
      // touching other walls.
      const { foot, upper } = masonryWall(paint, { width: 32, height: 16 });
      const { cap, top } = slabTop(paint);
      return { fronts: { foot: tufted(foot, growth), upper }, cap, top: tufted(top, growth) };
    },
  },
  spores: { texture: (paint, paintOf) => puffballs(setts(paintOf("wet-stone")), paint) },
};
