/*
 * Describes how two grounds meet, as pairs of an outline and a style that fills both sides of it.
 * `groundPainter` reads the edge from the inner ground and calls the style with the outer ground
 * first and the inner one second. A "soft" outline is drawn in the tiles of both grounds, while an
 * outline with an inset is drawn only in the inner ground's tile.
 */
import type { Paint } from "../../drawing/paints";
import { grassOverPath, overgrowth, paving, pond, rug } from "../../terrain/contour-styles";
import { boardwalk, drift, hemmed, inlaid, puddle } from "../../terrain/flat-edges";
import type { Edge } from "./surface-look";

/** Worn ground with overhanging grass. */
export const TRODDEN: Edge = {
  outline: "soft",
  // The path is the inner ground and carries the edge, but the overhanging grass takes the outer
  // ground's paint.
  style: (grass, path) => grassOverPath(grass.texture, path.texture, grass.paint),
};
/** Plants that spread over bare ground. */
export const CREEPING: Edge = {
  outline: "soft",
  style: (ground, plants) => overgrowth(ground.texture, plants.texture, plants.paint),
};
/** Dust or ash. */
export const DRIFTED: Edge = {
  outline: "soft",
  style: (ground, dust) => drift(ground.texture, dust.texture),
};

/** Dug earth around a bed. */
export const TILLED: Edge = {
  outline: "soft",
  // Unlike `DRIFTED`, this also passes the outer ground's paint, for the earth around the bed.
  style: (ground, bed) => drift(ground.texture, bed.texture, ground.paint),
};

export const SHORE: Edge = {
  outline: { inset: 5, radius: 10 },
  style: (land, water) => pond(land.texture, water.texture, land.paint, water.paint),
};
export const PUDDLE: Edge = {
  outline: { inset: 4, radius: 11 },
  style: (ground, water) => puddle(ground.texture, water.texture, water.paint),
};
/** Water that has flooded the ground. */
export const FLOODED: Edge = {
  outline: { inset: 2 },
  // Same style as `PUDDLE`. Without a radius, the outline is a soft one moved by 2 pixels, not a
  // rounded one.
  style: (ground, water) => puddle(ground.texture, water.texture, water.paint),
};
export const KERB: Edge = {
  outline: { inset: 1, radius: 4 },
  style: (ground, stones) => paving(ground.texture, stones.texture, stones.paint),
};
export const BOARDWALK: Edge = {
  outline: { inset: 1, radius: 1 },
  style: (ground, boards) => boardwalk(ground.texture, boards.texture, boards.paint),
};
export const INLAID: Edge = {
  outline: { inset: 1, radius: 3 },
  style: (ground, plates) => inlaid(ground.texture, plates.texture, plates.paint),
};
/** A path between two rows of lamps. */
export const lampLit = (lamps: Paint): Edge => ({
  outline: INLAID.outline,
  style: (ground, plates) => inlaid(ground.texture, plates.texture, plates.paint, lamps),
});
export const GOLD_HEM: Edge = {
  outline: { inset: 3, radius: 3 },
  style: (floor, cloth) => rug(floor.texture, cloth.texture, cloth.paint),
};
export const HEM: Edge = {
  outline: { inset: 3, radius: 2 },
  style: (floor, cloth) => hemmed(floor.texture, cloth.texture, cloth.paint),
};
export const FRAYED: Edge = {
  outline: { inset: 4, radius: 8 },
  style: (ground, loose) => drift(ground.texture, loose.texture),
};

/** Like `CREEPING` and `DRIFTED`, for grounds that can be next to more than one other ground. */
export const CREEPING_ALONE: Edge = { ...CREEPING, outline: { inset: 2 } };
/**
 * The outline must come after the spread to replace "soft". The neighbor's tile then stays plain,
 * so this edge doesn't depend on what the neighbor draws.
 */
export const DRIFTED_ALONE: Edge = { ...DRIFTED, outline: { inset: 2 } };
