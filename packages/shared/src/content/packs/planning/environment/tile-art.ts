/**
 * What the sheet shows at one tile. An environment plan's `cells` hold one of these for each tile id, and tile k is
 * drawn at column k % columns, row ⌊k / columns⌋ of the sheet. Look up `materialId` among the tileset's materials, or
 * among the pack's scenery when `scenery` is there and not `small`. In the order in which a drawing program asks:
 *
 * - `scenery` with `small`: the whole thing in one cell, on the ground that its material names as `base`.
 * - `scenery`: the cell (x, y) of a scenery object, on nothing.
 * - `contour`: the material with `phase`, and `under` in the place of each neighbour whose bit `mask` lacks. The mask
 *   is raw: a corner may be missing while its sides are there, and the other way round.
 * - `mask`: the same with one of the 47 masks of `AUTOTILE_MASKS`. Without `under` the material ends in nothing.
 * - Else the plain material with `phase`.
 *
 * Phases 0 to 3 are the four cells of a square, row by row, that repeats over the map.
 */
export interface TileArtCell {
  materialId: string;
  phase: number;
  mask?: number;
  under?: string;
  contour?: boolean;
  /** A wall: what lies around it shows at its edges. */
  transparent?: boolean;
  scenery?: { x: number; y: number; small?: boolean };
}
