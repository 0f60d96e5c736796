import type { TileDefinition } from "../../model/tilesets";

/** One bit for each neighbor of a cell, with its position in the 3 × 3 block around the cell. */
export const AUTOTILE_MASK_BITS = [
  { bit: 1, label: "NW", row: 0, column: 0 },
  { bit: 2, label: "N", row: 0, column: 1 },
  { bit: 4, label: "NE", row: 0, column: 2 },
  { bit: 8, label: "W", row: 1, column: 0 },
  { bit: 16, label: "E", row: 1, column: 2 },
  { bit: 32, label: "SW", row: 2, column: 0 },
  { bit: 64, label: "S", row: 2, column: 1 },
  { bit: 128, label: "SE", row: 2, column: 2 },
] as const;

type NeighborLabel = (typeof AUTOTILE_MASK_BITS)[number]["label"];

export const NEIGHBOUR_BITS = Object.fromEntries(
  AUTOTILE_MASK_BITS.map(({ label, bit }) => [label, bit]),
) as Record<NeighborLabel, number>;

export const AUTOTILE_CORNERS = ["nw", "ne", "sw", "se"] as const;

const { N, E, S, W, NW, NE, SW, SE } = NEIGHBOUR_BITS;
const SIDES = N | E | S | W;

export const CORNER_NEIGHBOURS = {
  nw: { vertical: N, horizontal: W, diagonal: NW },
  ne: { vertical: N, horizontal: E, diagonal: NE },
  sw: { vertical: S, horizontal: W, diagonal: SW },
  se: { vertical: S, horizontal: E, diagonal: SE },
} as const;

/** The mask of a cell whose neighbors all connect: a tile without edges. */
export const SOLID_MASK = 255;

/** All combinations of connected neighbors. */
export const EVERY_MASK: readonly number[] = Array.from({ length: 256 }, (_, mask) => mask);

/** The 47 masks that variants can have, in ascending order. A mask's index is the index of its variant. */
export const AUTOTILE_MASKS: readonly number[] = [...new Set(EVERY_MASK.map(normalizeMask))].sort(
  (a, b) => a - b,
);

export const AUTOTILE_VARIANT_COUNT = AUTOTILE_MASKS.length;

const VARIANT_INDEXES = Uint8Array.from(EVERY_MASK, (mask) => AUTOTILE_MASKS.indexOf(normalizeMask(mask)));

export const AUTOTILE_LAYOUTS = ["blob47", "a2-blocks"] as const;

export interface AutotileAssignment {
  /** The index in the tileset's list of tiles, not a tile id. */
  tileIndex: number;
  mask: number;
}

export interface NeighbourQuery {
  connects(x: number, y: number): boolean;
}

/** Removes corners from the mask unless both sides next to them connect. */
export function normalizeMask(mask: number): number {
  let normalized = mask & SIDES;
  for (const corner of AUTOTILE_CORNERS) {
    const { vertical, horizontal, diagonal } = CORNER_NEIGHBOURS[corner];
    const all = vertical | horizontal | diagonal;
    if ((mask & all) === all) normalized |= diagonal;
  }
  return normalized;
}

/** The mask of a cell before it's normalized. `query` is also called for cells outside the map. */
export function neighbourMask(query: NeighbourQuery, x: number, y: number): number {
  let mask = 0;
  for (const { bit, row, column } of AUTOTILE_MASK_BITS) {
    if (query.connects(x + column - 1, y + row - 1)) mask |= bit;
  }
  return mask;
}

export function variantIndexForMask(mask: number): number {
  return VARIANT_INDEXES[mask & SOLID_MASK]!;
}

/** Returns the variant for the mask, or else the one that differs in the fewest neighbors. */
export function chooseVariant(variants: readonly TileDefinition[], mask: number): TileDefinition | undefined {
  const target = normalizeMask(mask);
  let best: TileDefinition | undefined;
  let bestDistance = Number.POSITIVE_INFINITY;
  for (const variant of variants) {
    const distance = popCount(normalizeMask(variant.autotileMask ?? 0) ^ target);
    if (distance === 0) return variant;
    if (distance < bestDistance) {
      best = variant;
      bestDistance = distance;
    }
  }
  return best;
}

export function popCount(value: number): number {
  let count = 0;
  for (let rest = value; rest !== 0; rest &= rest - 1) count += 1;
  return count;
}

export function maskHasBit(mask: number, bit: number): boolean {
  return (mask & bit) !== 0;
}

export function toggleMaskBit(mask: number, bit: number): number {
  return maskHasBit(mask, bit) ? mask & ~bit : mask | bit;
}

/** Assigns masks to the tiles from `startIndex` on. Empty if the layout doesn't fit. */
export function autotileAssignments(
  layout: string,
  startIndex: number,
  availableTiles: number,
): AutotileAssignment[] {
  if (layout !== "blob47" || availableTiles - startIndex < AUTOTILE_VARIANT_COUNT) return [];
  return AUTOTILE_MASKS.map((mask, position) => ({ tileIndex: startIndex + position, mask }));
}
