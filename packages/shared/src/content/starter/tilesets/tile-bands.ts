import { AUTOTILE_MASKS, EVERY_MASK } from "../../../maps/terrain/autotile-masks";
import type { TilesetWord } from "./tileset-specs";

/**
 * The order of the tiles in all art tilesets. Both the drawing program and the tileset records use these tables, so
 * they always match.
 */
const MATERIAL_KINDS = ["grass", "dirt", "stone", "water", "wood", "floor", "wall", "carpet"] as const;
export type MaterialKind = (typeof MATERIAL_KINDS)[number];

export interface MaterialBand {
  readonly kind: MaterialKind;
  /** A square number, because the variants form a repeating block on the map. */
  readonly variants: number;
  readonly firstTile: number;
}

export interface ContourBand {
  readonly material: MaterialKind;
  readonly under: MaterialKind;
  readonly masks: readonly number[];
  readonly firstTile: number;
}

export const ATLAS_COLUMNS = 32;
const NAMED_TILE_COUNT = 64;
const FIRST_CONTOUR_TILE = 106;
/** Each edge tile has one version per cell of a repeating 2 × 2 block. */
export const CONTOUR_PHASES = 4;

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

type Contour = readonly [material: MaterialKind, under: MaterialKind];

/** Pairs of materials with blended edges. The first two pairs of a list have a tile for each of the 256 masks. */
const OUTDOOR_CONTOURS: readonly Contour[] = [
  ["dirt", "grass"],
  ["grass", "dirt"],
  ["stone", "grass"],
  ["stone", "dirt"],
  ["stone", "floor"],
  ["water", "grass"],
];
const CONTOURS: Readonly<Partial<Record<TilesetWord, readonly Contour[]>>> = {
  interior: [
    ["carpet", "wood"],
    ["stone", "wood"],
    ["water", "wood"],
    ["carpet", "floor"],
    ["stone", "floor"],
    ["water", "floor"],
  ],
  dungeon: [
    ["dirt", "floor"],
    ["grass", "floor"],
    ["grass", "dirt"],
    ["stone", "floor"],
    ["carpet", "floor"],
    ["water", "floor"],
  ],
};

export const contourBands = (tileset: TilesetWord): readonly ContourBand[] =>
  numbered<Omit<ContourBand, "firstTile">>(
    FIRST_CONTOUR_TILE,
    (CONTOURS[tileset] ?? OUTDOOR_CONTOURS).map(([material, under], index) => ({
      material,
      under,
      masks: index < 2 ? EVERY_MASK : AUTOTILE_MASKS,
    })),
    (band) => band.masks.length * CONTOUR_PHASES,
  );

export const FIRST_STAMP_TILE = 2906;
export const TILE_COUNT = 3560;

export const contourGroup = (material: string, under: string) => `verdant-${material}-on-${under}`;
