/**
 * The content of one tile of an environment plan's sheet. The plan's `cells` has one entry for each tile id, and tile
 * k is at column k % columns, row ⌊k / columns⌋. `materialId` refers to one of the tileset's materials, or, if
 * `scenery` is set without `small`, to the pack's scenery. Check the fields in this order:
 *
 * - `scenery` with `small`: the whole object in one cell, on the ground that its material names as `base`.
 * - `scenery`: the cell (x, y) of a scenery object, on a transparent background.
 * - `contour`: the material with `phase`, and `under` for each neighbor whose bit isn't set in `mask`. The mask isn't
 *   normalized: a corner can be missing while its sides are set, and vice versa.
 * - `mask`: the same with one of the 47 masks of `AUTOTILE_MASKS`. Without `under`, the rest is transparent.
 * - Otherwise, the plain material with `phase`.
 *
 * Phases 0 to 3 are the cells of a repeating 2 × 2 block, row by row.
 */
export interface TileArtCell {
  materialId: string;
  phase: number;
  mask?: number;
  under?: string;
  contour?: boolean;
  /** Set for walls: the surrounding ground is visible at their edges. */
  transparent?: boolean;
  scenery?: { x: number; y: number; small?: boolean };
}
