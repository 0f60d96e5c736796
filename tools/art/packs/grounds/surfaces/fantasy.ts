/*
 * Maps each material of the fantasy grounds to a recipe for its picture, either a floor texture
 * with an optional edge or a wall made of fronts and a top. A recipe gets the material's own paint
 * and can ask for the paint of another material by its id. That keeps mixed grounds in step: the
 * meadow, the cobbles and the blood take the color of the ground they lie on from that ground's
 * record.
 */
import { pavers, setts } from "../../../terrain/built-floors";
import { carpet, dirt, flagstones, grass, planks, water } from "../../../terrain/materials";
import { blossoms, leafLitter, scrub } from "../../../terrain/open-grounds";
import { puddles } from "../../../terrain/puddles";
import { furrows, looseEarth } from "../../../terrain/scattered-grounds";
import { boardedWall, masonryWall, roofPost, timberFrame } from "../../../terrain/wall-fronts";
import { thatchedRoof, tiledRoof } from "../../../terrain/wall-openings";
import { slabTop, timberTop } from "../../../terrain/wall-tops";
import { CREEPING, GOLD_HEM, KERB, SHORE, TRODDEN } from "../edges";
import type { SurfaceLooks } from "../surface-look";

export const FANTASY_SURFACES: SurfaceLooks = {
  grass: { texture: (paint) => grass(1, paint) },
  meadow: { texture: (paint, paintOf) => blossoms(scrub(paintOf("grass")), paint) },
  dirt: { texture: (paint) => furrows(paint) },
  path: { texture: (paint) => dirt(3, paint), edge: TRODDEN },
  water: { texture: (paint) => water(0, 5, paint), edge: SHORE },

  cobble: { texture: (paint, paintOf) => setts(paint, paintOf("village-grass")) },
  "village-grass": { texture: (paint) => grass(1, paint) },
  flagstone: { texture: (paint) => flagstones(paint, 7, 2, 0), edge: KERB },
  plaster: {
    // The top has a fixed paint, so the material's color changes the fronts alone. The crypt wall
    // below passes its own paint to both.
    wall: (paint) => ({ fronts: timberFrame(paint), ...slabTop("slab") }),
  },
  thatch: { texture: thatchedRoof },
  "tile-roof": { texture: tiledRoof },

  boards: { texture: (paint) => planks(paint, 9, 64, 0) },
  "stone-floor": { texture: (paint) => pavers(paint, 32, 16) },
  rug: { texture: (paint) => carpet(paint), edge: GOLD_HEM },
  timber: {
    // The spread adds the parts of the top beside the fronts, so that both end up in one wall
    // look.
    wall: (paint) => ({
      fronts: boardedWall(paint),
      ...timberTop(paint),
      isSolid: true,
      post: roofPost(paint, "wood"),
    }),
  },

  "forest-floor": { texture: (paint) => grass(4, paint) },
  "leaf-litter": { texture: (paint) => leafLitter(paint) },
  moss: { texture: (paint) => grass(6, paint), edge: CREEPING },
  stream: { texture: (paint) => water(0, 5, paint), edge: SHORE },

  "crypt-floor": { texture: (paint) => flagstones(paint, 12, 2, 0) },
  "crypt-dirt": { texture: (paint) => looseEarth(paint) },
  "crypt-wall": { wall: (paint) => ({ fronts: masonryWall(paint), ...slabTop(paint), isSolid: true }) },
  blood: {
    // The ground under the puddles repeats the call of the crypt floor, with its paint and the
    // same numbers 12, 2 and 0. Change both together, or the blood will lie on a different floor
    // from the one around it.
    texture: (paint, paintOf) =>
      puddles(flagstones(paintOf("crypt-floor"), 12, 2, 0), water(0, 6, paint), paint),
  },
};
