import { AUTOTILE_MASKS } from "../../maps/autotile-masks";

/**
 * How the tiles of every art tileset are numbered. The drawing program lays out the pictures by these tables
 * and the tileset records are built from them, so neither can drift from the other.
 */
export const MATERIAL_KINDS = ["grass", "dirt", "stone", "water", "wood", "floor", "wall", "carpet"] as const;
export type MaterialKind = (typeof MATERIAL_KINDS)[number];

export interface MaterialBand {
  readonly kind: MaterialKind;
  /** A square number: the variants form a block that repeats over the map. */
  readonly variants: number;
  readonly firstTile: number;
}

export interface ContourBand {
  readonly material: MaterialKind;
  readonly under: MaterialKind;
  readonly masks: readonly number[];
  readonly firstTile: number;
}

export const NAMED_TILE_COUNT = 64;
/** A contour tile exists once for each place in a block of two by two cells. */
export const CONTOUR_PHASES = 4;
const EVERY_MASK = Array.from({ length: 256 }, (_, mask) => mask);

function numbered<T>(first: number, bands: readonly T[], sizeOf: (band: T) => number) {
  let firstTile = first;
  return bands.map((band) => {
    const result = { ...band, firstTile };
    firstTile += sizeOf(band);
    return result;
  });
}

export const MATERIAL_BANDS: readonly MaterialBand[] = numbered(
  NAMED_TILE_COUNT,
  MATERIAL_KINDS.map((kind) => ({ kind, variants: kind === "wood" || kind === "floor" ? 9 : 4 })),
  (band) => band.variants,
);

export const CONTOUR_BANDS: readonly ContourBand[] = numbered<Omit<ContourBand, "firstTile">>(
  106,
  [
    { material: "dirt", under: "grass", masks: EVERY_MASK },
    { material: "grass", under: "dirt", masks: EVERY_MASK },
    { material: "stone", under: "grass", masks: AUTOTILE_MASKS },
    { material: "stone", under: "dirt", masks: AUTOTILE_MASKS },
    { material: "stone", under: "floor", masks: AUTOTILE_MASKS },
    { material: "water", under: "grass", masks: AUTOTILE_MASKS },
  ],
  (band) => band.masks.length * CONTOUR_PHASES,
);

export const FIRST_STAMP_TILE = 2906;
export const TILE_COUNT = 3560;

export const contourGroup = (material: string, under: string) => `verdant-${material}-on-${under}`;
