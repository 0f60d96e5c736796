/*
 * Extends each seeded tileset with the same three sets of tiles: solid materials, contour edges
 * between two materials, and the cells of stamp designs. The ids of the added tiles come from the
 * band tables and `FIRST_STAMP_TILE` rather than from array positions in the tileset, while group
 * names tie solid tiles to their contour tiles.
 */
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { createSeededTilesets, toTile } from "./seeded-tilesets";
import { artStampCells } from "./stamp-designs";
import {
  CONTOUR_BANDS,
  CONTOUR_PHASES,
  type ContourBand,
  contourGroup,
  FIRST_STAMP_TILE,
  MATERIAL_BANDS,
  type MaterialBand,
  type MaterialKind,
} from "./tile-bands";

const ATLAS_COLUMNS = 32;
const SOLID_MASK = 255;

const MATERIAL_COLORS: Readonly<Record<MaterialKind, string>> = {
  grass: "#5b9949",
  dirt: "#bd9468",
  stone: "#9b9fab",
  water: "#3683aa",
  wood: "#8f6049",
  floor: "#687086",
  wall: "#596077",
  carpet: "#8a3040",
};

/** The group that a material's solid tiles belong to, so that painting one of them finds its edges. */
const GROUP_PARTNERS: Readonly<Partial<Record<MaterialKind, MaterialKind>>> = {
  grass: "dirt",
  dirt: "grass",
  stone: "grass",
  water: "grass",
};

const contourTags = (under: string, phase: number) => [
  "renaissance",
  `texture-${phase}`,
  "terrain-contour",
  `blend-under-${under}`,
];

/**
 * For grass and dirt, the variant number doubles as the texture phase in the tags. Both have an
 * entry in `GROUP_PARTNERS`, which is what makes `under!` valid.
 */
function materialTile(kind: MaterialKind, variant: number, id: number): TileDefinition {
  const under = GROUP_PARTNERS[kind];
  const blends = kind === "grass" || kind === "dirt";
  const tile = toTile(
    {
      name: `Material ${kind} ${variant}`,
      color: MATERIAL_COLORS[kind],
      terrain: kind,
      category: "Materials",
      collisionKind: kind === "water" ? "water" : "passable",
      tags: blends ? contourTags(under!, variant) : ["renaissance"],
    },
    id,
  );
  // Wood, floor, wall and carpet have no partner and stay outside any autotile group.
  return under ? { ...tile, autotileGroup: contourGroup(kind, under), autotileMask: SOLID_MASK } : tile;
}

const materialTiles = ({ kind, variants, firstTile }: MaterialBand): TileDefinition[] =>
  Array.from({ length: variants }, (_, variant) => materialTile(kind, variant, firstTile + variant));

/**
 * Each mask takes `CONTOUR_PHASES` ids in a row. In the band that starts at 106, the mask at index
 * 3 with phase 2 gets 106 + 3 × 4 + 2 = 120. Reordering `masks` would therefore renumber the
 * tiles.
 */
function contourTiles({ material, under, masks, firstTile }: ContourBand): TileDefinition[] {
  return masks.flatMap((mask, index) =>
    Array.from({ length: CONTOUR_PHASES }, (_, phase) =>
      toTile(
        {
          name: `Rounded ${material} on ${under} ${mask} · ${phase}`,
          color: MATERIAL_COLORS[material],
          terrain: material,
          category: "Rounded edges",
          collisionKind: material === "water" ? "water" : "passable",
          autotileGroup: contourGroup(material, under),
          autotileMask: mask,
          tags: contourTags(under, phase),
        },
        firstTile + index * CONTOUR_PHASES + phase,
      ),
    ),
  );
}

/**
 * The id follows the position in `artStampCells`, so that list must keep its order for existing
 * ids to stay the same.
 */
const stampTiles = (): TileDefinition[] =>
  artStampCells().map(({ design, layer, number }, index) =>
    toTile(
      {
        name: `${design.name} ${number}`,
        color: "#6f7f5c",
        terrain: design.key,
        category: design.category,
        layer,
        tags: ["renaissance", design.key],
      },
      FIRST_STAMP_TILE + index,
    ),
  );

/** The tilesets of the current art set, new records on every call: building them is quicker than copying. */
export function createStarterTilesets(): Tileset[] {
  return createSeededTilesets().map((tileset) => ({
    ...tileset,
    name: `Verdant · ${tileset.name}`,
    columns: ATLAS_COLUMNS,
    tiles: [
      ...tileset.tiles,
      ...MATERIAL_BANDS.flatMap(materialTiles),
      ...CONTOUR_BANDS.flatMap(contourTiles),
      ...stampTiles(),
    ],
  }));
}
