import { setts } from "../../../terrain/built-floors";
import { carpet, dirt, flagstones, grass, planks, stoneTiles, water } from "../../../terrain/materials";
import { blossoms, leafLitter, scrub } from "../../../terrain/open-grounds";
import { boardedWall, masonryWall, timberFrame } from "../../../terrain/wall-fronts";
import { thatchedRoof, tiledRoof } from "../../../terrain/wall-openings";
import { CREEPING, GOLD_HEM, KERB, SHORE, TRODDEN } from "../edges";
import type { SurfaceLooks } from "../surface-look";

export const FANTASY_SURFACES: SurfaceLooks = {
  grass: { texture: (paint) => grass(1, paint) },
  meadow: { texture: (paint, paintOf) => blossoms(scrub(paintOf("grass")), paint) },
  dirt: { texture: (paint) => dirt(5, paint) },
  path: { texture: (paint) => dirt(3, paint), edge: TRODDEN },
  water: { texture: (paint) => water(0, 5, paint), edge: SHORE },

  cobble: { texture: (paint) => setts(paint) },
  "village-grass": { texture: (paint) => grass(1, paint) },
  flagstone: { texture: (paint) => flagstones(paint, 7, 2), edge: KERB },
  plaster: { wall: (paint) => ({ fronts: timberFrame(paint), cap: "ground #8a4a3c", core: 3 }) },
  thatch: { texture: thatchedRoof },
  "tile-roof": { texture: tiledRoof },

  boards: { texture: (paint) => planks(paint) },
  "stone-floor": { texture: (paint) => stoneTiles(paint) },
  rug: { texture: (paint) => carpet(paint), edge: GOLD_HEM },
  timber: { wall: (paint) => ({ fronts: boardedWall(paint), cap: paint, core: 1 }) },

  "forest-floor": { texture: (paint) => grass(4, paint) },
  "leaf-litter": { texture: (paint) => leafLitter(paint) },
  moss: { texture: (paint) => grass(6, paint), edge: CREEPING },
  stream: { texture: (paint) => water(0, 5, paint), edge: SHORE },

  "crypt-floor": { texture: (paint) => stoneTiles(paint, 17) },
  "crypt-dirt": { texture: (paint) => dirt(7, paint) },
  "crypt-wall": { wall: (paint) => ({ fronts: masonryWall(paint), cap: paint, core: 1 }) },
  blood: { texture: (paint) => dirt(9, paint) },
};
